package com.tulvex.revhavengearmill.play;

import com.tulvex.revhavengearmill.Installation;
import com.tulvex.revhavengearmill.device.Word;
import java.io.IOException;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.ArrayList;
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
            List<String> failures = play(script, stage, List.of(arguments).contains("--keep-going"));
            passed = failures.isEmpty();
            Path log = write(script, ".log", stage.log);
            Path journal = write(script, ".journal", stage.journal);
            if (!passed) {
                excerpt(stage.log.lines()).forEach(line -> System.out.println("  | " + line));
                System.out.println("  See " + log + " and " + journal.getFileName());
            }
            System.out.println(passed ? script + ": passed" : String.join("\n", failures));
        }
        System.exit(passed ? 0 : 1);
    }

    /** What went wrong, and where. */
    private static List<String> play(Path script, Stage stage, boolean keepGoing) throws IOException {
        Interpreter interpreter = new Interpreter(stage);
        List<String> lines = Files.readAllLines(script);
        List<String> failures = new ArrayList<>();
        for (int i = 0; i <= lines.size() && (keepGoing || failures.isEmpty()); i++) {
            boolean atEnd = i == lines.size();
            try {
                if (atEnd)
                    stage.quitIfRunning();
                else if (!Word.split(lines.get(i)).isEmpty())
                    interpreter.run(Word.split(lines.get(i)));
            } catch (IOException | RuntimeException problem) {
                String where = atEnd ? i + ": quitting at the end" : (i + 1) + ": " + lines.get(i).strip();
                Object reason = problem instanceof Failure ? problem.getMessage() : problem;
                failures.add(script + ":" + where + "\n  " + reason);
            }
        }
        return failures;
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
