package com.cv.vodariro.peer;

import java.io.ByteArrayOutputStream;

/** A message to the client, written field by field. */
final class Packet {
    final int id;
    private final ByteArrayOutputStream body = new ByteArrayOutputStream();

    Packet(int id) {
        this.id = id;
    }

    Packet u8(int... values) {
        return numbers(1, values);
    }

    Packet i16(int... values) {
        return numbers(2, values);
    }

    Packet i32(int... values) {
        return numbers(4, values);
    }

    Packet i64(int... values) {
        for (int value : values) {
            i32(value, value >> 31);
        }
        return this;
    }

    Packet text(String... texts) {
        for (String text : texts) {
            if (text.length() < 245) { // chat lines refuse the next ten in this form
                u8(text.length());
            } else {
                u8(255).i16(text.length());
            }
            raw(text.getBytes(Codes.BYTES));
        }
        return this;
    }

    Packet raw(byte[] bytes) {
        body.writeBytes(bytes);
        return this;
    }

    byte[] body() {
        return body.toByteArray();
    }

    private Packet numbers(int width, int[] values) {
        for (int value : values) {
            for (int i = 0; i < width; ++i) {
                body.write(value >> 8 * i);
            }
        }
        return this;
    }
}
