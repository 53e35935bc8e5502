package com.cv.vodariro.peer;

import java.io.BufferedInputStream;
import java.io.ByteArrayOutputStream;
import java.io.DataInputStream;
import java.io.EOFException;
import java.io.IOException;
import java.io.OutputStream;
import java.net.Socket;
import java.net.SocketTimeoutException;
import java.nio.BufferUnderflowException;

/** A client's connection: the handshake, and packets in both directions. */
abstract class Link implements Runnable {
    private static final int ENCRYPTION = 1;
    private static final int[] KEY_LENGTHS = {16, 24, 32};
    private static int keysGiven;

    protected final Platform platform;
    private final String name;
    private final Socket socket;
    private final byte[] vector;
    private byte[] key;
    private boolean hasOwnKey;
    /** Everything that answers one message travels together. */
    private final ByteArrayOutputStream answers = new ByteArrayOutputStream();

    Link(Platform platform, String name, Socket socket) {
        this.platform = platform;
        this.name = name;
        this.socket = socket;
        key = platform.settings.bytes("defaultKey");
        vector = platform.settings.bytes("aesVector");
    }

    /** Every message after the handshake. */
    protected abstract void take(Message in);

    /** The client has sent nothing for as long as it was given by {@link #awaitSilence}. */
    protected void onSilence() {}

    protected void onEnd() {}

    @Override
    public final void run() {
        int id = 0;
        try (socket) {
            socket.setTcpNoDelay(true);
            DataInputStream input =
                    new DataInputStream(new BufferedInputStream(socket.getInputStream()));
            while (true) {
                Message message = receive(input);
                synchronized (platform) {
                    if (socket.isClosed()) {
                        return; // what came before the end is lost
                    }
                    if (message == null) {
                        onSilence();
                    } else {
                        id = message.id;
                        handle(message);
                    }
                    flush();
                }
            }
        } catch (BufferUnderflowException tooShort) {
            platform.fail(name, "message " + id + " ends early");
        } catch (Mismatch mismatch) {
            platform.fail(name, "message " + id + ": " + mismatch.getMessage());
        } catch (IOException over) {
            // Clients leave without a word.
        } finally {
            synchronized (platform) {
                onEnd();
            }
        }
    }

    private Message receive(DataInputStream input) throws IOException {
        int first;
        try {
            first = input.read();
        } catch (SocketTimeoutException silence) {
            socket.setSoTimeout(0);
            return null;
        }
        if (first < 0) {
            throw new EOFException();
        }
        socket.setSoTimeout(0);
        int length = first | input.readUnsignedByte() << 8;
        int id = input.readUnsignedByte() | input.readUnsignedByte() << 8;
        return new Message(id, Codes.decrypt(input.readNBytes(length), key, vector));
    }

    private void handle(Message in) {
        switch (in.id) {
            case 1 -> {
                Mismatch.check("encryption version", ENCRYPTION, in.i32());
                in.end();
                send(new Packet(1).i32(
                        platform.has(Fault.OTHER_ENCRYPTION) ? ENCRYPTION + 1 : ENCRYPTION));
            }
            case 11 -> {
                in.end();
                Mismatch.unless(!hasOwnKey, "a second key is asked for");
                byte[] newKey = Codes.newKey(KEY_LENGTHS[keysGiven++ % KEY_LENGTHS.length]);
                send(new Packet(12).u8(newKey.length).raw(newKey));
                key = newKey;
                hasOwnKey = true;
            }
            default -> {
                Mismatch.unless(hasOwnKey, "the handshake is not over");
                take(in);
            }
        }
    }

    /** Goes out when the message at hand is done with, or with {@link #flush}. */
    protected final void send(Packet packet) {
        byte[] body = packet.body();
        answers.writeBytes(new Packet(0).i16(body.length, packet.id).body());
        answers.writeBytes(Codes.encrypt(body, key, vector));
    }

    protected final void flush() throws IOException {
        OutputStream output = socket.getOutputStream();
        byte[] bytes = answers.toByteArray();
        answers.reset();
        if (!platform.has(Fault.SINGLE_BYTES)) {
            output.write(bytes);
            return;
        }
        for (byte single : bytes) {
            output.write(single);
        }
    }

    protected final void awaitSilence(int milliseconds) {
        try {
            socket.setSoTimeout(milliseconds);
        } catch (IOException gone) {
            // The next reading will notice.
        }
    }

    protected final void close() {
        try {
            flush();
            socket.close();
        } catch (IOException gone) {
            // It is closed either way.
        }
    }

    protected final void tell(String event) {
        platform.tell(name + " " + event);
    }
}
