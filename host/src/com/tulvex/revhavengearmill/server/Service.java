package com.tulvex.revhavengearmill.server;

import com.sun.net.httpserver.HttpExchange;
import java.io.IOException;
import java.util.Map;

/** One of the servers that the local server stands in for. Requests come on several threads at once. */
interface Service {
    /** The settings that point a game at this service. */
    Map<String, String> gameSettings(int port);

    /** The one of them that says where the service is. */
    String addressSetting();

    boolean accepts(HttpExchange request);

    Answer answer(HttpExchange request) throws IOException;
}
