// The scripts beside this file show that good runs pass. This shows that bad ones don't.

#include "support/TestProcess.h"

#include <cstdlib>
#include <gmock/gmock.h>

using testing::HasSubstr;

namespace {

#ifdef __SANITIZE_ADDRESS__
// The scripts run in the build that matches this test's own: compiled with the address sanitizer,
// it asks for "check". The case that needs the sanitizer's report is compiled under the same
// condition.
const std::string kBuild = "check";
#else
const std::string kBuild = "release";
#endif

// `failingLine` counts from 1, and `message` need only be a part of the output.
struct BadScript {
    const char* name;
    std::string lines;
    int failingLine;
    std::string message;
};

const std::string kInput = "start screen=Input\n";
const std::string kFaults = "start screen=Faults\n";
const std::string kUnderADialog = "start\nuntil value started == 1 within 2\nback\nwait 1\n";
const std::string kSaved = "start screen=Device\ntap \"Write\"\ntype \"7\"\ntap \"Save\"\n";

const BadScript kBadScripts[] = {
    {"UnknownCommand", "# A comment\n\njump 3\nstep 1", 3, "unknown command jump"},
    {"WordTooMany", "wait 1 2", 1, "didn't expect 2"},
    {"NoGame", "not see \"Twin\"", 1, "the game isn't running"},
    {"UnknownScreen", "start screen=Nowhere", 1, "no such screen"},
    {"UnknownDevice", "start screen=Input device=toaster", 1, "device=toaster isn't understood"},
    {"UnknownSize", "start screen=Input size=huge", 1, "size=huge isn't understood"},
    {"TextNotThere", kInput + "see \"Triplet\"", 2, "which shows: Nothing yet | Twin"},
    {"TextThere", kInput + "not see \"Twin\"#2", 2, "is on the screen"},
    {"UnknownValue", kInput + "not value nonsense == 1", 2, "no such value"},
    {"NeverHolds", kInput + "until value inputFrames > 60 within 1", 2, "inputFrames is 60"},
    {"NoKeyboard", kInput + "type \"Rex\"", 2, "no field has the keyboard"},
    {"UnknownStandIn", kInput + "java nonsense", 2, "no such command"},
    {"LogOutOfOrder", kInput + "back\ntap \"Twin\"\nlog \"Left twin\" \"Back\"", 4, "lacks \"Back\""},
    {"SavedOtherwise", kSaved + "saved Note.dat notes/0 > 7", 5, "notes/0 is 7"},
    {"DialogLeftOpen", kUnderADialog + "step 1", 5, "left at GUI level 1"},
    {"DialogLeftOpenByAnEarlierGame", kUnderADialog + "start\nstep 1", 5, "left at GUI level 1"},
    {"ProcessVanishes", kFaults + "tap \"Vanish\"", 2, "the game crashed"},
    {"CrashAtExit", kFaults + "tap \"Abort at exit\"", 2, "the game crashed"},
    {"ObjectLeaks", kFaults + "tap \"Leak\"\nquit\nvalue survivors == 0", 4, "survivors is 1"},
#ifdef __SANITIZE_ADDRESS__
    {"UseAfterFree", kFaults + "tap \"Use freed\"", 2, "useFreedNode"},
#endif
};

// GoogleTest finds this by the argument's type, and `PrintToStringParamName` makes the test's name
// from it. Names must therefore be unique and consist of letters and digits.
void PrintTo(const BadScript& script, std::ostream* out) {
    *out << script.name;
}

class ScriptFailuresTest : public testing::TestWithParam<BadScript> {};

TEST_P(ScriptFailuresTest, EndTheRunWithLineAndReason) {
    const std::string script = temporaryFolder() + "bad" + GetParam().name + ".play";
    const std::string output = temporaryFolder() + "output";
    writeFile(script, GetParam().lines);

    // Only the standard output goes to the file, so line and reason must be reported there.
    const std::string command = "'" + sourceFolder() + "tools/run-script' " + kBuild + " " + script + " >" + output;
    EXPECT_NE(std::system(command.c_str()), 0);
    EXPECT_THAT(readFile(output), HasSubstr(script + ":" + std::to_string(GetParam().failingLine) + ":"));
    EXPECT_THAT(readFile(output), HasSubstr(GetParam().message));
}

INSTANTIATE_TEST_SUITE_P(, ScriptFailuresTest, testing::ValuesIn(kBadScripts), testing::PrintToStringParamName());

} // namespace
