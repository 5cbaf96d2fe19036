package com.tulvex.revhavengearmill.server;

import static java.nio.charset.StandardCharsets.UTF_8;

import java.io.ByteArrayInputStream;
import java.io.ByteArrayOutputStream;
import java.io.DataInputStream;
import java.io.DataOutputStream;
import java.io.IOException;
import java.util.ArrayList;
import java.util.LinkedHashMap;
import java.util.List;
import java.util.Map;

/** As much of MessagePack as match-making speaks. Values are null, Boolean, Long, String, List and Map. */
final class MessagePack {
    private static final int MAX_DEPTH = 8;

    private MessagePack() {}

    /** Reads short lists, maps and texts, and all integers. Throws for anything else. */
    static Object read(byte[] bytes) throws IOException {
        return read(new DataInputStream(new ByteArrayInputStream(bytes)), 0);
    }

    static byte[] write(Object value) throws IOException {
        ByteArrayOutputStream bytes = new ByteArrayOutputStream();
        write(new DataOutputStream(bytes), value);
        return bytes.toByteArray();
    }

    private static Object read(DataInputStream in, int depth) throws IOException {
        int tag = in.readUnsignedByte();
        if (depth > MAX_DEPTH)
            throw new IOException("nested too deeply");
        if (tag < 0x80 || tag >= 0xe0)
            return (long)(byte)tag;
        if (tag < 0x90) {
            Map<Object, Object> map = new LinkedHashMap<>();
            for (int left = tag & 0xf; left > 0; left--)
                map.put(read(in, depth + 1), read(in, depth + 1));
            return map;
        }
        if (tag < 0xa0) {
            List<Object> list = new ArrayList<>();
            for (int left = tag & 0xf; left > 0; left--)
                list.add(read(in, depth + 1));
            return list;
        }
        if (tag < 0xc0 || tag == 0xd9) {
            byte[] text = new byte[tag == 0xd9 ? in.readUnsignedByte() : tag & 0x1f];
            in.readFully(text);
            return new String(text, UTF_8);
        }
        if (tag < 0xcc || tag > 0xd3)
            throw new IOException("unexpected type " + tag);
        // Four unsigned widths, then four signed ones.
        long number = tag >= 0xd0 ? in.readByte() : in.readUnsignedByte();
        for (int left = (1 << (tag & 3)) - 1; left > 0; left--)
            number = number << 8 | in.readUnsignedByte();
        return number;
    }

    private static void write(DataOutputStream out, Object value) throws IOException {
        if (value instanceof Boolean flag) {
            out.writeByte(flag ? 0xc3 : 0xc2);
        } else if (value instanceof Number number) {
            out.writeByte(0xd3);
            out.writeLong(number.longValue());
        } else if (value instanceof String text) {
            byte[] bytes = text.getBytes(UTF_8);
            writeHead(out, 0xda, bytes.length);
            out.write(bytes);
        } else if (value instanceof List<?> list) {
            writeHead(out, 0xdc, list.size());
            for (Object element : list)
                write(out, element);
        } else if (value instanceof Map<?, ?> map) {
            writeHead(out, 0xde, map.size());
            for (Map.Entry<?, ?> entry : map.entrySet()) {
                write(out, entry.getKey());
                write(out, entry.getValue());
            }
        } else {
            out.writeByte(0xc0);
        }
    }

    private static void writeHead(DataOutputStream out, int tag, int length) throws IOException {
        out.writeByte(tag);
        out.writeShort(length);
    }
}
