package com.tulvex.revhavengearmill.device;

import java.io.IOException;
import java.lang.ProcessBuilder.Redirect;
import java.nio.charset.StandardCharsets;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.Locale;
import java.util.Map;
import java.util.function.Consumer;
import java.util.stream.Stream;
import org.json.JSONObject;

/** The device's other programs: browser, mail, alerts, picture picker. Only a game in a window really starts them. */
public final class Desktop {
    private static volatile boolean real;
    private static volatile boolean hasBrowser = true;
    private static volatile String pictureToPick = "";

    private Desktop() {}

    public static void useRealPrograms() {
        real = true;
    }

    /** False when nothing here opens such a link. Links come from downloaded data, so none may name a file. */
    public static boolean open(String url) {
        return (isWebAddress(url) || startsWith(url, "mailto:")) && show(url);
    }

    /** A browser can only be told to post by a page that does so. */
    public static boolean post(String url, JSONObject fields) {
        if (!isWebAddress(url))
            return false;
        if (!real)
            return hasBrowser;
        try {
            Path page = Files.createTempFile("dinoworks", ".html");
            page.toFile().deleteOnExit();
            return show(Files.writeString(page, postingPage(url, fields)).toUri().toString());
        } catch (IOException problem) {
            return false;
        }
    }

    public static void alert(String title, String message, String button) {
        if (real &&
            !launch("zenity", "--info", "--no-markup", "--title=" + title, "--text=" + message, "--ok-label=" + button))
            System.err.println(title + ": " + message);
    }

    /** Answers once, on another thread, with the picture's path; empty when none was chosen. */
    public static void pickPicture(Consumer<String> answer) {
        if (!real) {
            String picture = pictureToPick;
            pictureToPick = "";
            UiThread.post(() -> answer.accept(picture));
            return;
        }
        Thread picker = new Thread(() -> answer.accept(askForPicture()), "picker");
        picker.setDaemon(true);
        picker.start();
    }

    public static void addCommands(Commands commands) {
        commands.add("browser", arguments -> hasBrowser = arguments.flag(0));
        commands.add("picker", arguments -> pictureToPick = Path.of(arguments.text(0)).toAbsolutePath().toString());
    }

    private static boolean isWebAddress(String url) {
        return Stream.of("http://", "https://").anyMatch(scheme -> startsWith(url, scheme));
    }

    private static boolean startsWith(String url, String scheme) {
        return url.toLowerCase(Locale.ROOT).startsWith(scheme);
    }

    private static boolean show(String url) {
        return real ? launch("xdg-open", url) : hasBrowser;
    }

    private static String postingPage(String url, JSONObject fields) {
        StringBuilder page = new StringBuilder("<!DOCTYPE html><meta charset=\"utf-8\">");
        page.append("<form method=\"post\" action=\"" + Xml.escape(url) + "\">");
        for (Map.Entry<String, Object> field : Json.entriesOf(fields).entrySet())
            page.append(String.format("<input type=\"hidden\" name=\"%s\" value=\"%s\">", Xml.escape(field.getKey()),
                                      Xml.escape(field.getValue().toString())));
        return page + "</form><script>HTMLFormElement.prototype.submit.call(document.forms[0])</script>";
    }

    private static String askForPicture() {
        Process picker = start(Redirect.PIPE, "zenity", "--file-selection", "--file-filter=*.png *.jpg *.jpeg *.gif");
        if (picker == null) {
            System.err.println("Choosing a picture needs the program zenity.");
            return "";
        }
        try {
            return new String(picker.getInputStream().readAllBytes(), StandardCharsets.UTF_8).strip();
        } catch (IOException problem) {
            return "";
        }
    }

    /** A browser outlives the program that opened it, so it gets no pipe that would break under it. */
    private static boolean launch(String... command) {
        return start(Redirect.DISCARD, command) != null;
    }

    /** Null when the program isn't installed. No shell sees the arguments. */
    private static Process start(Redirect output, String... command) {
        try {
            return new ProcessBuilder(command).redirectOutput(output).redirectError(Redirect.DISCARD).start();
        } catch (IOException missing) {
            return null;
        }
    }
}
