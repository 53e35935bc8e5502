package com.cv.vodariro.peer;

import java.io.DataInputStream;
import java.io.IOException;
import java.io.OutputStream;
import java.util.List;
import java.util.concurrent.CompletableFuture;

/**
 * A table in a process of its own. Its messages are {id, length, body} in both directions. Message
 * {@link #PLAYER} tells it who sits down, and comes back with what he has won or lost after each
 * hand and when he leaves.
 */
final class Table {
    static final int PLAYER = 0;

    interface Receiver {
        void receive(Table from, int id, byte[] body);
    }

    /** Comes after its last result, which may still be unread when the process has ended. */
    final CompletableFuture<Void> end = new CompletableFuture<>();
    private final Process process;
    private final Receiver receiver;

    Table(List<String> command, Receiver receiver) {
        this.receiver = receiver;
        try {
            process = new ProcessBuilder(command)
                    .redirectError(ProcessBuilder.Redirect.INHERIT).start();
        } catch (IOException failure) {
            throw new Mismatch("the table can't be started: " + failure.getMessage());
        }
        Main.runAside(this::read);
    }

    private void read() {
        try (DataInputStream input = new DataInputStream(process.getInputStream())) {
            while (true) {
                int id = readWord(input);
                receiver.receive(this, id, input.readNBytes(readWord(input)));
            }
        } catch (IOException over) {
            process.destroy();
        } finally {
            end.complete(null);
        }
    }

    private static int readWord(DataInputStream input) throws IOException {
        return input.readUnsignedByte() | input.readUnsignedByte() << 8;
    }

    void send(int id, byte[] body) {
        try {
            OutputStream output = process.getOutputStream();
            output.write(new Packet(0).i16(id, body.length).raw(body).body());
            output.flush();
        } catch (IOException over) {
            throw new Mismatch("the table has ended");
        }
    }

    /** It ends when nobody speaks to it any more. */
    void close() {
        try {
            process.getOutputStream().close();
        } catch (IOException over) {
            process.destroy();
        }
    }
}
