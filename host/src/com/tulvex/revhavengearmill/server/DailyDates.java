package com.tulvex.revhavengearmill.server;

import static java.nio.charset.StandardCharsets.ISO_8859_1;

import com.tulvex.revhavengearmill.device.DeviceClock;
import java.time.Duration;
import java.time.Instant;
import java.time.ZonedDateTime;
import java.time.temporal.ChronoUnit;

/** Fills in the day where a published file leaves it open, so that a daily event is always current. */
final class DailyDates {
    private static final Duration DAY = Duration.ofDays(1);

    private ZonedDateTime midnight = Instant.EPOCH.atZone(DeviceClock.zone());

    /** {{today}} becomes the date, and {{offset}} what its midnight is ahead of UTC. */
    byte[] fillIn(byte[] content) {
        // This character set keeps every byte, whatever the file's own is.
        String text = new String(content, ISO_8859_1);
        if (!text.contains("{{today}}"))
            return content;
        ZonedDateTime day = today();
        return text.replace("{{today}}", day.toLocalDate().toString())
            .replace("{{offset}}", day.getOffset().getId())
            .getBytes(ISO_8859_1);
    }

    /** A day that has begun lasts for its 24 hours, also when a player in another time zone asks. */
    private synchronized ZonedDateTime today() {
        ZonedDateTime now = Instant.ofEpochMilli((long)(DeviceClock.now() * 1000)).atZone(DeviceClock.zone());
        if (now.isBefore(midnight) || !now.isBefore(midnight.plus(DAY)))
            midnight = now.truncatedTo(ChronoUnit.DAYS);
        return midnight;
    }
}
