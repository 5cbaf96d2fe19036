package com.tulvex.revhavengearmill.device;

import java.nio.ByteBuffer;
import java.nio.charset.StandardCharsets;
import java.time.DateTimeException;
import java.time.Instant;
import java.util.Arrays;
import java.util.Base64;

/** Turns a binary property list ("bplist00") into the XML form. */
public final class BinaryPlist {
    private static final byte[] MAGIC = "bplist00".getBytes(StandardCharsets.US_ASCII);
    private static final int TRAILER_SIZE = 32;
    private static final long SECONDS_FROM_1970_TO_2001 = 978_307_200;
    // Objects refer to each other by number, so a few bytes can describe a cycle or gigabytes.
    private static final int MAX_DEPTH = 90;
    private static final int MAX_XML_LENGTH = 16 << 20;

    // An object begins with a byte: its kind in the upper half, its size or value in the lower.
    private static final int BOOLEAN = 0x0, INTEGER = 0x1, REAL = 0x2, DATE = 0x3, DATA = 0x4, ASCII = 0x5, UTF16 = 0x6,
                             ARRAY = 0xA, DICTIONARY = 0xD;
    private static final int FALSE = 0x8, TRUE = 0x9, COUNT_FOLLOWS = 0xF;

    /** Where an object's elements begin, and how many there are. */
    private record Span(int start, int count) {}

    private final byte[] bytes;
    private final int offsetSize;
    private final int referenceSize;
    private final int objectCount;
    private final int root;
    private final int offsetTable;
    private final StringBuilder xml = new StringBuilder();

    /** Null when the bytes are no sound binary property list. */
    public static String toXml(byte[] bytes) {
        if (bytes.length < MAGIC.length + TRAILER_SIZE ||
            !Arrays.equals(bytes, 0, MAGIC.length, MAGIC, 0, MAGIC.length))
            return null;
        try {
            return new BinaryPlist(bytes).document();
        } catch (IllegalArgumentException | IndexOutOfBoundsException | ArithmeticException |
                 DateTimeException damaged) {
            return null;
        }
    }

    private BinaryPlist(byte[] bytes) {
        this.bytes = bytes;
        int trailer = bytes.length - TRAILER_SIZE;
        offsetSize = readSize(trailer + 6, 1);
        referenceSize = readSize(trailer + 7, 1);
        objectCount = readSize(trailer + 8, 8);
        root = readSize(trailer + 16, 8);
        offsetTable = readSize(trailer + 24, 8);
        require(offsetSize > 0 && referenceSize > 0);
        require(offsetTable + (long)objectCount * offsetSize <= trailer);
    }

    private String document() {
        xml.append("<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<plist version=\"1.0\">\n");
        writeObject(root, 0);
        return xml.append("</plist>\n").toString();
    }

    // The formatter loses its place at an arrow case.
    // clang-format off
    private void writeObject(int number, int depth) {
        require(depth < MAX_DEPTH && xml.length() < MAX_XML_LENGTH);
        int at = offsetOf(number);
        int detail = bytes[at] & 0xF;
        switch (kindAt(at)) {
        case BOOLEAN -> writeBoolean(detail);
        case INTEGER -> writeElement("integer", Long.toString(read(at + 1, 1 << detail)));
        case REAL -> writeElement("real", realAt(at + 1, 1 << detail));
        case DATE -> writeElement("date", dateAt(at + 1));
        case DATA -> writeElement("data", dataOf(spanAt(at)));
        case ASCII, UTF16 -> writeElement("string", textAt(at));
        case ARRAY -> writeArray(spanAt(at), depth);
        case DICTIONARY -> writeDictionary(spanAt(at), depth);
        default -> require(false);
        }
    }

    private void writeBoolean(int value) {
        require(value == TRUE || value == FALSE);
        xml.append(value == TRUE ? "<true/>\n" : "<false/>\n");
    }

    private void writeArray(Span values, int depth) {
        xml.append("<array>\n");
        for (int i = 0; i < values.count(); i++)
            writeObject(reference(values, i), depth + 1);
        xml.append("</array>\n");
    }

    /** All the keys come first, then all the values. */
    private void writeDictionary(Span entries, int depth) {
        xml.append("<dict>\n");
        for (int i = 0; i < entries.count(); i++) {
            writeElement("key", textAt(offsetOf(reference(entries, i))));
            writeObject(reference(entries, entries.count() + i), depth + 1);
        }
        xml.append("</dict>\n");
    }

    private void writeElement(String name, String text) {
        // The game's XML parser would read a text of blanks as empty.
        String content = !text.isEmpty() && text.isBlank() ? "<![CDATA[" + text + "]]>" : Xml.escape(text);
        xml.append('<').append(name).append('>').append(content).append("</").append(name).append(">\n");
    }

    private String realAt(int at, int size) {
        require(size == Float.BYTES || size == Double.BYTES);
        ByteBuffer buffer = ByteBuffer.wrap(bytes);
        return size == Float.BYTES ? Float.toString(buffer.getFloat(at)) : Double.toString(buffer.getDouble(at));
    }

    private String dateAt(int at) {
        long secondsSince2001 = (long)ByteBuffer.wrap(bytes).getDouble(at);
        return Instant.ofEpochSecond(SECONDS_FROM_1970_TO_2001).plusSeconds(secondsSince2001).toString();
    }

    private String dataOf(Span data) {
        return Base64.getEncoder().encodeToString(
            Arrays.copyOfRange(bytes, data.start(), data.start() + data.count()));
    }

    private String textAt(int at) {
        Span text = spanAt(at);
        if (kindAt(at) == ASCII)
            return new String(bytes, text.start(), text.count(), StandardCharsets.ISO_8859_1);
        require(kindAt(at) == UTF16);
        return new String(bytes, text.start(), text.count() * Character.BYTES, StandardCharsets.UTF_16BE);
    }

    private int kindAt(int at) {
        return (bytes[at] & 0xFF) >> 4;
    }

    private Span spanAt(int at) {
        int count = bytes[at] & 0xF;
        if (count != COUNT_FOLLOWS)
            return checked(new Span(at + 1, count));
        int countSize = 1 << (bytes[at + 1] & 0xF);
        return checked(new Span(at + 2 + countSize, readSize(at + 2, countSize)));
    }

    private Span checked(Span span) {
        require(span.count() <= offsetTable - span.start());
        return span;
    }

    private int reference(Span span, int index) {
        return readSize(span.start() + Math.multiplyExact(index, referenceSize), referenceSize);
    }

    private int offsetOf(int number) {
        require(number < objectCount);
        int offset = readSize(offsetTable + number * offsetSize, offsetSize);
        require(offset >= MAGIC.length && offset < offsetTable);
        return offset;
    }

    private int readSize(int at, int size) {
        long value = read(at, size);
        require(value >= 0);
        return Math.toIntExact(value);
    }

    private long read(int at, int size) {
        long value = 0;
        for (int i = 0; i < size; i++)
            value = value << Byte.SIZE | bytes[at + i] & 0xFF;
        return value;
    }

    private static void require(boolean sound) {
        if (!sound)
            throw new IllegalArgumentException("damaged property list");
    }
}
