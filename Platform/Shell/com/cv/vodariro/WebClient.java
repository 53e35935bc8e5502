package com.cv.vodariro;

import java.io.ByteArrayOutputStream;
import java.io.IOException;
import java.net.http.HttpClient;
import java.net.http.HttpRequest;
import java.net.http.HttpRequest.BodyPublishers;
import java.net.http.HttpResponse;
import java.net.http.HttpResponse.BodyHandler;
import java.net.http.HttpResponse.BodySubscriber;
import java.net.http.HttpResponse.BodySubscribers;
import java.nio.ByteBuffer;
import java.nio.charset.StandardCharsets;
import java.time.Duration;
import java.util.List;
import java.util.concurrent.CompletableFuture;
import java.util.concurrent.CompletionStage;
import java.util.concurrent.Flow;
import java.util.concurrent.TimeUnit;

/** Requests to web services: exactly one reply for each, in a later frame. */
final class WebClient {
    private static final int CONNECT_SECONDS = 10;
    /** For the whole exchange, the reply's last byte included. */
    private static final int TOTAL_SECONDS = 30;
    private static final int LARGEST_REPLY = 2 << 20;
    private static final int GOOD = 0;
    private static final int NO_REPLY = -1;

    static {
        // Many home routers forget an idle connection within minutes and don't say so: the next
        // request on it would wait for its whole time. The client's own limit is 20 minutes.
        System.setProperty("jdk.httpclient.keepalive.timeout", "30");
    }

    private static final HttpClient CLIENT = HttpClient.newBuilder()
            .version(HttpClient.Version.HTTP_1_1)
            .connectTimeout(Duration.ofSeconds(CONNECT_SECONDS))
            .followRedirects(HttpClient.Redirect.NORMAL)
            .build();

    private WebClient() {}

    /** Posts the body, a form's text, unless it is null. */
    static void request(String url, String body, int key) {
        CompletableFuture<HttpResponse<String>> reply;
        try {
            // A "#" here is part of a player's text: what follows it would never be sent.
            HttpRequest.Builder request =
                    HttpRequest.newBuilder(WebAddress.parse(url.replace("#", "%23")));
            if (body != null) {
                request.header("Content-Type", "application/x-www-form-urlencoded")
                        .POST(BodyPublishers.ofString(body));
            }
            reply = send(request.build(), textBody());
        } catch (IllegalArgumentException badAddress) {
            reply = CompletableFuture.failedFuture(badAddress);
        }
        reply.whenComplete((response, failure) -> answer(response, key));
    }

    private static void answer(HttpResponse<String> response, int key) {
        int status = response == null ? NO_REPLY
                : isGood(response) ? GOOD : response.statusCode();
        String text = status == GOOD ? response.body() : "";
        MainLoop.post(() -> SysFunc.HttpReturn(text, status, key));
    }

    static boolean isGood(HttpResponse<?> response) {
        return response.statusCode() / 100 == 2;
    }

    /** Every reply is read here. One that is larger than any real one fails like a lost connection. */
    static BodyHandler<byte[]> body() {
        return head -> new Body();
    }

    private static BodyHandler<String> textBody() {
        return head -> BodySubscribers.mapping(new Body(),
                bytes -> new String(bytes, StandardCharsets.UTF_8));
    }

    private static final class Body implements BodySubscriber<byte[]> {
        private final CompletableFuture<byte[]> whole = new CompletableFuture<>();
        private final ByteArrayOutputStream received = new ByteArrayOutputStream();
        private Flow.Subscription subscription;

        @Override
        public CompletionStage<byte[]> getBody() {
            return whole;
        }

        @Override
        public void onSubscribe(Flow.Subscription source) {
            subscription = source;
            source.request(Long.MAX_VALUE);
        }

        @Override
        public void onNext(List<ByteBuffer> buffers) {
            for (ByteBuffer buffer : buffers) {
                if (received.size() + buffer.remaining() > LARGEST_REPLY) {
                    subscription.cancel();
                    whole.completeExceptionally(new IOException("The reply has no end"));
                    return;
                }
                byte[] bytes = new byte[buffer.remaining()];
                buffer.get(bytes);
                received.writeBytes(bytes);
            }
        }

        @Override
        public void onError(Throwable failure) {
            whole.completeExceptionally(failure);
        }

        @Override
        public void onComplete() {
            whole.complete(received.toByteArray());
        }
    }

    static <T> CompletableFuture<HttpResponse<T>> send(HttpRequest request, BodyHandler<T> body) {
        CompletableFuture<HttpResponse<T>> exchange = CLIENT.sendAsync(request, body);
        return exchange.copy().orTimeout(TOTAL_SECONDS, TimeUnit.SECONDS)
                .whenComplete((response, failure) -> exchange.cancel(true));
    }
}
