package com.tulvex.revhavengearmill;

import com.tulvex.revhavengearmill.device.Commands;
import com.tulvex.revhavengearmill.device.Desktop;
import com.tulvex.revhavengearmill.device.Journal;
import java.net.URLEncoder;
import java.nio.charset.StandardCharsets;
import java.util.ArrayList;
import java.util.List;
import java.util.stream.Collectors;

/** Collects a mail and hands it to the mail program. `mail off` is a device without one. */
public final class EmailSender {
    private static final List<String> RECIPIENTS = new ArrayList<>();
    private static volatile boolean available = true;
    private static String subject = "";
    private static String body = "";

    private EmailSender() {}

    public static boolean canSendMail() {
        return available;
    }

    public static void setSubject(String text) {
        subject = text;
    }

    /** A mailto link carries plain text only. */
    public static void setMessageBody(String text, boolean isHtml) {
        body = isHtml ? text.replaceAll("(?i)<br\\s*/?>|</p>", "\n").replaceAll("<[^<>]*>", "") : text;
    }

    public static void addRecipient(String address) {
        RECIPIENTS.add(address);
    }

    public static void show() {
        Journal.record("EmailSender.show", RECIPIENTS, subject, body);
        String to = RECIPIENTS.stream().map(EmailSender::encode).collect(Collectors.joining(","));
        Desktop.open("mailto:" + to.replace("%40", "@") + "?subject=" + encode(subject) + "&body=" + encode(body));
        RECIPIENTS.clear();
        subject = "";
        body = "";
    }

    static void addCommands(Commands commands) {
        commands.add("mail", arguments -> available = arguments.flag(0));
    }

    private static String encode(String text) {
        return URLEncoder.encode(text, StandardCharsets.UTF_8).replace("+", "%20");
    }
}
