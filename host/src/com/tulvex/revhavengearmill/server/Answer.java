package com.tulvex.revhavengearmill.server;

import static java.nio.charset.StandardCharsets.UTF_8;

import java.util.Map;

record Answer(int status, Map<String, String> headers, byte[] body) {
    static Answer empty(int status) {
        return new Answer(status, Map.of(), new byte[0]);
    }

    static Answer text(int status, String contentType, String text) {
        return new Answer(status, Map.of("Content-Type", contentType), text.getBytes(UTF_8));
    }
}
