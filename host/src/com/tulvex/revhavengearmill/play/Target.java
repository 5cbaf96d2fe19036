package com.tulvex.revhavengearmill.play;

import com.tulvex.revhavengearmill.device.Word;
import org.json.JSONArray;

/** Something on the screen: "a text", a picture.png, a Class, or a place X,Y. */
record Target(Word word) {
    /** In points from the bottom left. */
    record Point(double x, double y) {
        Point toward(Point other, double fraction) {
            return new Point(x + (other.x - x) * fraction, y + (other.y - y) * fraction);
        }
    }

    static Target read(Line line) {
        return new Target(line.word("a target"));
    }

    /** Null when it isn't visible. */
    Point find(GameProcess game) {
        JSONArray places = (JSONArray)game.ask("find", kind(), word.text());
        int at = 2 * (word.ordinal() - 1);
        return at < places.length() ? new Point(places.optDouble(at), places.optDouble(at + 1)) : null;
    }

    /** Where a finger goes. */
    Point locate(GameProcess game) {
        String[] coordinates = word.text().split(",");
        if (!word.quoted() && coordinates.length == 2)
            return new Point(Double.parseDouble(coordinates[0]), Double.parseDouble(coordinates[1]));
        Point place = find(game);
        if (place == null)
            throw new Failure(describeAbsence(game));
        return place;
    }

    String describeAbsence(GameProcess game) {
        return word + " isn't on the screen, which shows: " + game.ask("describe", kind());
    }

    private String kind() {
        if (word.quoted())
            return "text";
        if (word.text().matches("[A-Za-z_][\\w:]*"))
            return "class";
        if (word.text().matches("(?i).+\\.(png|jpe?g|gif)"))
            return "picture";
        throw new Failure(word + " is no text, picture or class");
    }
}
