package com.cv.vodariro.peer;

import java.nio.ByteBuffer;
import java.nio.ByteOrder;

/** A client's message, read field by field. */
final class Message {
    final int id;
    private final ByteBuffer fields;

    Message(int id, byte[] body) {
        this.id = id;
        fields = ByteBuffer.wrap(body).order(ByteOrder.LITTLE_ENDIAN);
    }

    int u8() {
        return Byte.toUnsignedInt(fields.get());
    }

    int i16() {
        return fields.getShort();
    }

    int i32() {
        return fields.getInt();
    }

    byte[] raw(int length) {
        byte[] bytes = new byte[length];
        fields.get(bytes);
        return bytes;
    }

    String text() {
        int length = u8();
        return new String(raw(length < 255 ? length : Short.toUnsignedInt(fields.getShort())),
                Codes.BYTES);
    }

    void end() {
        Mismatch.check("number of bytes behind the last field", 0, fields.remaining());
    }
}
