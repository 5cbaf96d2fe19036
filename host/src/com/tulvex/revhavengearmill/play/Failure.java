package com.tulvex.revhavengearmill.play;

/** Ends a script's run. */
final class Failure extends RuntimeException {
    Failure(String message) {
        super(message);
    }
}
