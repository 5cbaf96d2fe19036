package com.tulvex.revhavengearmill.server;

import static java.nio.charset.StandardCharsets.UTF_8;

import com.sun.net.httpserver.HttpExchange;
import java.net.URLDecoder;
import java.util.HashMap;
import java.util.Map;
import java.util.Objects;

final class Requests {
    private Requests() {}

    /** Empty when it is missing. */
    static String header(HttpExchange request, String name) {
        return Objects.toString(request.getRequestHeaders().getFirst(name), "");
    }

    static Map<String, String> query(HttpExchange request) {
        Map<String, String> items = new HashMap<>();
        for (String item : Objects.toString(request.getRequestURI().getRawQuery(), "").split("&")) {
            String[] parts = item.split("=", 2);
            if (parts.length == 2)
                items.put(URLDecoder.decode(parts[0], UTF_8), URLDecoder.decode(parts[1], UTF_8));
        }
        return items;
    }
}
