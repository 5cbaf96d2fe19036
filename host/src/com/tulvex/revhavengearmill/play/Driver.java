package com.tulvex.revhavengearmill.play;

import com.tulvex.revhavengearmill.Installation;
import com.tulvex.revhavengearmill.device.Word;
import java.io.IOException;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.List;

/** Plays one script. The exit status says whether it passed. */
public final class Driver {
    private static final int LAST_LINES_SHOWN = 10;
    private static final int REPORT_LINES_SHOWN = 50;

    private Driver() {}

    public static void main(String[] arguments) throws IOException {
        Path script = Path.of(arguments[0]);
        if (!Files.isRegularFile(script)) {
            System.out.println("There is no script " + script);
            System.exit(1);
        }
        boolean passed;
        try (Stage stage = new Stage(script.toAbsolutePath().getParent())) {
            String failure = play(script, stage);
            passed = failure == null;
            Path log = write(script, ".log", stage.log);
            Path journal = write(script, ".journal", stage.journal);
            if (!passed) {
                excerpt(stage.log.lines()).forEach(line -> System.out.println("  | " + line));
                System.out.println("  See " + log + " and " + journal.getFileName());
            }
            System.out.println(passed ? script + ": passed" : failure);
        }
        System.exit(passed ? 0 : 1);
    }

    /** What went wrong, and where; null when nothing did. */
    private static String play(Path script, Stage stage) throws IOException {
        Interpreter interpreter = new Interpreter(stage);
        List<String> lines = Files.readAllLines(script);
        String where = "";
        try {
            for (int i = 0; i < lines.size(); i++) {
                where = (i + 1) + ": " + lines.get(i).strip();
                List<Word> words = Word.split(lines.get(i));
                if (!words.isEmpty())
                    interpreter.run(words);
            }
            where = lines.size() + ": quitting at the end";
            stage.quitIfRunning();
            return null;
        } catch (IOException | RuntimeException problem) {
            return script + ":" + where + "\n  " + (problem instanceof Failure ? problem.getMessage() : problem);
        }
    }

    private static Path write(Path script, String ending, Transcript transcript) throws IOException {
        Path folder = Files.createDirectories(Installation.BUILD.resolve("logs"));
        String name = script.getFileName().toString().replaceFirst("\\.play$", "");
        return Files.write(folder.resolve(name + ending), transcript.lines());
    }

    /** What was logged last, and the beginning of the crash report if one follows. */
    private static List<String> excerpt(List<String> log) {
        int report = 0;
        while (report < log.size() && !GameProcess.CRASH_REPORT.matcher(log.get(report)).find())
            report++;
        return log.subList(Math.max(0, report - LAST_LINES_SHOWN), Math.min(log.size(), report + REPORT_LINES_SHOWN));
    }
}
