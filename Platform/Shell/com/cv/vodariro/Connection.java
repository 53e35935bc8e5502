package com.cv.vodariro;

import java.io.ByteArrayOutputStream;
import java.io.IOException;
import java.net.InetAddress;
import java.net.InetSocketAddress;
import java.net.StandardSocketOptions;
import java.nio.ByteBuffer;
import java.nio.channels.ClosedChannelException;
import java.nio.channels.SelectionKey;
import java.nio.channels.Selector;
import java.nio.channels.SocketChannel;
import java.util.concurrent.TimeUnit;

/**
 * The game's one connection. A thread makes it and reads ahead; the game hears on its main thread of
 * waiting bytes, and of a close by the peer after the last of them. It never waits for a server: what
 * it sends before the connection stands goes out then, and one that can't be made counts as closed by
 * the peer. Nothing is heard any more of a connection that was closed here or replaced.
 */
final class Connection {
    private static final int CONNECT_SECONDS = 5;
    private static final int BUFFER_BYTES = 1 << 16;
    private static final int BYTES_WAIT = 0;
    private static final int CLOSED = 1;

    /** Touched by the main thread only. */
    private static Connection current;

    /** For the log. */
    private final String peer;
    private final Selector readable;
    private final ByteBuffer received = ByteBuffer.allocate(BUFFER_BYTES);
    /** Another one for each address of the host that is tried. */
    private SocketChannel channel;
    /** What was sent before the connection stood; null from then on. */
    private ByteArrayOutputStream early = new ByteArrayOutputStream();
    private boolean isShut;
    private boolean ended;

    private Connection(String peer) throws IOException {
        this.peer = peer;
        readable = Selector.open();
    }

    /** False when there is nothing to try. */
    static boolean open(String host, int port) {
        close();
        if (host.isEmpty()) {
            return false; // The system takes no name for this machine.
        }
        try {
            Connection next = new Connection(host + ":" + port);
            current = next;
            Background.WORKERS.execute(() -> next.work(host, port));
            Background.CLOCK.schedule(() -> MainLoop.post(next::giveUp), CONNECT_SECONDS,
                    TimeUnit.SECONDS);
            return true;
        } catch (IOException noSelector) {
            return false;
        }
    }

    static void close() {
        if (current != null) {
            current.shut();
            current = null;
        }
    }

    /** What waits, at most the capacity; null when nothing does. */
    static byte[] receive(int capacity) {
        return current == null ? null : current.take(capacity);
    }

    /** How many bytes were taken: all or none, as the peer would read what follows a part wrongly. */
    static int send(byte[] bytes, int length) {
        return current != null && current.write(ByteBuffer.wrap(bytes, 0, length)) ? length : 0;
    }

    /** A peer that has let the system's whole buffer fill up counts as lost. */
    private synchronized boolean write(ByteBuffer packet) {
        if (early != null) {
            early.write(packet.array(), 0, packet.limit());
            return true;
        }
        try {
            channel.write(packet);
        } catch (IOException lost) {
            // The packet remains, which says it.
        }
        if (packet.hasRemaining()) {
            log("is lost: nothing can be sent any more");
            shut();
        }
        return !packet.hasRemaining();
    }

    /** The connection's own thread. */
    private void work(String host, int port) {
        try (readable) {
            reach(host, port);
            sendEarly();
            do {
                MainLoop.post(this::report);
                readable.select();
            } while (readAvailable());
            log("was closed by the server");
        } catch (IOException | RuntimeException | InterruptedException lost) {
            log((stands() ? "is lost: " : "can't be made: ") + lost);
        }
        shut();
        synchronized (this) {
            ended = true;
        }
        MainLoop.post(this::report);
    }

    /**
     * Nobody misses a connection that was closed here. A server has named the peer, and a terminal
     * would obey control characters.
     */
    private synchronized void log(String end) {
        if (!isShut) {
            String line = "The connection to " + peer + " " + end;
            System.err.println(line.replaceAll("\\p{Cc}", "?"));
        }
    }

    private void reach(String host, int port) throws IOException {
        IOException failure = new IOException("no address");
        for (InetAddress address : InetAddress.getAllByName(host)) {
            SocketChannel attempt = nextChannel();
            try {
                attempt.connect(new InetSocketAddress(address, port));
                attempt.setOption(StandardSocketOptions.TCP_NODELAY, true);
                attempt.configureBlocking(false);
                attempt.register(readable, SelectionKey.OP_READ);
                return;
            } catch (IOException unreachable) {
                attempt.close();
                failure = unreachable;
            }
        }
        throw failure;
    }

    private synchronized void sendEarly() {
        ByteBuffer packets = ByteBuffer.wrap(early.toByteArray());
        early = null;
        write(packets);
    }

    private synchronized SocketChannel nextChannel() throws IOException {
        if (isShut) {
            throw new ClosedChannelException();
        }
        channel = SocketChannel.open();
        return channel;
    }

    /** False at the end of the stream. */
    private synchronized boolean readAvailable() throws IOException, InterruptedException {
        while (!received.hasRemaining() && channel.isOpen()) {
            wait();
        }
        readable.selectedKeys().clear();
        return channel.read(received) >= 0;
    }

    private synchronized byte[] take(int capacity) {
        if (received.position() == 0) {
            return null;
        }
        received.flip();
        byte[] bytes = new byte[Math.min(capacity, received.remaining())];
        received.get(bytes);
        received.compact();
        notifyAll();
        return bytes;
    }

    private synchronized int waiting() {
        return received.position();
    }

    private synchronized boolean isOver() {
        return ended && received.position() == 0;
    }

    private synchronized boolean stands() {
        return early == null;
    }

    /** On the main thread, like report(). */
    private void giveUp() {
        if (this == current && !stands()) {
            log("can't be made in " + CONNECT_SECONDS + " seconds");
            close();
            SysFunc.haveBytes(CLOSED);
        }
    }

    /** The game takes a part of the waiting bytes each time it is told. */
    private void report() {
        int before = Integer.MAX_VALUE;
        while (this == current && waiting() > 0 && waiting() < before) {
            before = waiting();
            SysFunc.haveBytes(BYTES_WAIT);
        }
        if (this != current) {
            return;
        }
        if (isOver()) {
            current = null;
            SysFunc.haveBytes(CLOSED);
        } else if (waiting() > 0) {
            MainLoop.post(this::report);
        }
    }

    private synchronized void shut() {
        isShut = true;
        try {
            if (channel != null) {
                channel.close();
            }
        } catch (IOException alreadyBroken) {
            // It is gone either way.
        }
        readable.wakeup();
        notifyAll();
    }
}
