package com.cv.vodariro;

import java.io.IOException;
import java.net.InetAddress;
import java.net.InetSocketAddress;
import java.net.StandardSocketOptions;
import java.nio.ByteBuffer;
import java.nio.channels.SelectionKey;
import java.nio.channels.Selector;
import java.nio.channels.SocketChannel;
import java.util.concurrent.ExecutionException;
import java.util.concurrent.Future;
import java.util.concurrent.TimeUnit;
import java.util.concurrent.TimeoutException;

/**
 * The game's one connection. A thread reads ahead; the game hears of waiting bytes, and of a close
 * by the peer after the last of them, on its main thread. Nothing is heard any more of a connection
 * that was closed here or replaced.
 */
final class Connection {
    private static final int CONNECT_SECONDS = 5;
    private static final int BUFFER_BYTES = 1 << 16;
    private static final int BYTES_WAIT = 0;
    private static final int CLOSED = 1;

    /** Touched by the main thread only. */
    private static Connection current;

    private final SocketChannel channel;
    private final Selector readable;
    private final ByteBuffer received = ByteBuffer.allocate(BUFFER_BYTES);
    private boolean ended;

    private Connection(SocketChannel channel) throws IOException {
        this.channel = channel;
        channel.setOption(StandardSocketOptions.TCP_NODELAY, true);
        channel.configureBlocking(false);
        readable = Selector.open();
        channel.register(readable, SelectionKey.OP_READ);
    }

    /** Returns when the attempt is decided. */
    static boolean open(String host, int port) {
        close();
        if (host.isEmpty()) {
            return false; // The system takes no name for this machine.
        }
        Future<SocketChannel> attempt = Background.WORKERS.submit(() -> reach(host, port));
        try {
            current = new Connection(attempt.get(CONNECT_SECONDS, TimeUnit.SECONDS));
            Background.WORKERS.execute(current::read);
            return true;
        } catch (ExecutionException | TimeoutException | InterruptedException | IOException e) {
            attempt.cancel(true);
            return false;
        }
    }

    private static SocketChannel reach(String host, int port) throws IOException {
        IOException failure = new IOException("no address");
        for (InetAddress address : InetAddress.getAllByName(host)) {
            try {
                return SocketChannel.open(new InetSocketAddress(address, port));
            } catch (IOException unreachable) {
                failure = unreachable;
            }
        }
        throw failure;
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

    /**
     * All or nothing: the peer would read everything after a partial packet wrongly. A peer that has
     * let the system's whole buffer fill up counts as lost, so that the game never waits for it.
     */
    static int send(byte[] bytes, int length) {
        if (current == null) {
            return 0;
        }
        ByteBuffer packet = ByteBuffer.wrap(bytes, 0, length);
        try {
            current.channel.write(packet);
        } catch (IOException lost) {
            // The packet remains, which says it.
        }
        if (packet.hasRemaining()) {
            current.shut();
            return 0;
        }
        return length;
    }

    /** The reading thread. */
    private void read() {
        try (channel; readable) {
            do {
                MainLoop.post(this::report);
                readable.select();
            } while (readAvailable());
        } catch (IOException | RuntimeException | InterruptedException lost) {
            // Closed here or broken: the same for the game, and report() knows which.
        }
        synchronized (this) {
            ended = true;
        }
        MainLoop.post(this::report);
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

    /** On the main thread. The game takes a part of the waiting bytes each time it is told. */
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

    private void shut() {
        try {
            channel.close();
        } catch (IOException alreadyBroken) {
            // It is gone either way.
        }
        readable.wakeup();
        synchronized (this) {
            notifyAll();
        }
    }
}
