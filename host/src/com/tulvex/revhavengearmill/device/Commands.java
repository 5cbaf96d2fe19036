package com.tulvex.revhavengearmill.device;

import java.util.List;
import java.util.Map;
import java.util.TreeMap;
import java.util.function.Consumer;

/** Commands by name. One that can't do what it is told throws, which fails the test or the script. */
public final class Commands {
    /** The words after a command's name. */
    public record Arguments(List<String> words) {
        public String text(int index) {
            if (index >= words.size())
                throw new IllegalArgumentException("argument " + (index + 1) + " is missing");
            return words.get(index);
        }

        public String text(int index, String fallback) {
            return index < words.size() ? words.get(index) : fallback;
        }

        public double number(int index) {
            return Double.parseDouble(text(index));
        }

        public boolean flag(int index) {
            if (!text(index).matches("on|yes|off|no"))
                throw new IllegalArgumentException("expected on or off, not " + text(index));
            return text(index).matches("on|yes");
        }
    }

    private final Map<String, Consumer<Arguments>> commands = new TreeMap<>();

    /** For example {@code add("network", arguments -> connected = arguments.flag(0))}. */
    public void add(String name, Consumer<Arguments> command) {
        if (commands.putIfAbsent(name, command) != null)
            throw new IllegalStateException("two commands are named " + name);
    }

    public void run(List<String> words) {
        Consumer<Arguments> command = words.isEmpty() ? null : commands.get(words.get(0));
        if (command == null)
            throw new IllegalArgumentException("no such command; there are " + String.join(", ", commands.keySet()));
        command.accept(new Arguments(words.subList(1, words.size())));
    }
}
