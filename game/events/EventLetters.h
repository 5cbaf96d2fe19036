#pragma once

class RHDict;

/// Pages that came through the player's message folder. Anybody can write there, so a letter is made anew from what it
/// may hold, and what all of them give has a bound (docs/online.md).
namespace EventLetters {

void take(const RHDict& received);
/// So that nobody takes the event for one of the makers'.
void sign(const RHDict& event);
/// Those that an older version has let in as they were.
void checkSaved();
/// How much of "cash" or another currency letters have brought. It says nothing about cheating.
int getGiven(const char* currency);

} // namespace EventLetters
