package com.tulvex.revhavengearmill.play;

import java.util.Map;
import java.util.function.IntPredicate;
import java.util.regex.Pattern;

/** "OP VALUE". Two numbers are compared as numbers; anything else can only be equal or not. */
record Comparison(String operator, String expected) {
    private static final Pattern NUMBER = Pattern.compile("[-+]?[0-9]*\\.?[0-9]+([eE][-+]?[0-9]+)?");
    private static final Map<String, IntPredicate> OPERATORS = Map.ofEntries(
        Map.entry("==", sign -> sign == 0), Map.entry("=", sign -> sign == 0), Map.entry("!=", sign -> sign != 0),
        Map.entry("<", sign -> sign < 0), Map.entry("<=", sign -> sign <= 0), Map.entry(">", sign -> sign > 0),
        Map.entry(">=", sign -> sign >= 0));

    static Comparison read(Line line) {
        String operator = line.text("a comparison");
        if (!OPERATORS.containsKey(operator))
            throw new Failure("expected one of == != < <= > >=, not " + operator);
        return new Comparison(operator, line.text("a value"));
    }

    static boolean isNumber(String text) {
        return NUMBER.matcher(text).matches();
    }

    boolean holdsFor(String actual) {
        IntPredicate test = OPERATORS.get(operator);
        if (isNumber(actual) && isNumber(expected))
            return test.test((int)Math.signum(Double.parseDouble(actual) - Double.parseDouble(expected)));
        boolean asksForOrder = test.test(-1) != test.test(1);
        return !asksForOrder && test.test(actual.equals(expected) ? 0 : 1);
    }
}
