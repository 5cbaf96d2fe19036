package com.tulvex.revhavengearmill.play;

import com.tulvex.revhavengearmill.device.DeviceClock;
import java.time.ZoneId;
import org.json.JSONArray;

/** The device outlives the game: its clock travels to each game process, and back with every reply. */
final class DeviceState {
    private DeviceState() {}

    static JSONArray capture() {
        return new JSONArray()
            .put((Object)DeviceClock.now())
            .put((Object)DeviceClock.uptime())
            .put(DeviceClock.zone().getId())
            .put(DeviceClock.boots());
    }

    static void restore(JSONArray state) {
        DeviceClock.stopAt(state.optDouble(0), state.optDouble(1));
        DeviceClock.setZone(ZoneId.of(state.optString(2)));
        DeviceClock.setBoots(state.optInt(3));
    }
}
