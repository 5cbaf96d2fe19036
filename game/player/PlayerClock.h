#pragma once

#include <string>
#include <vector>

class RHDict;

/// What the saved game remembers of the device's clock, beside the player's record.
class PlayerClock {
public:
    static constexpr const char* kPlay = "play";
    static constexpr const char* kGiftsToFriends = "giftsToFriends";

    static PlayerClock& get();
    void saveTo(const RHDict& save) const;
    void loadFrom(const RHDict& save);

    /// Each day of the calendar serves a purpose once, in whatever order a clock passes the days. False when it has.
    bool useToday(const std::string& purpose);
    bool useDay(const std::string& purpose, double time);
    /// Today was only reached by setting the clock, and serves the player nothing. Once it is put back, the day has yet
    /// to come.
    void skipToday() { useToday(kSkipped); }
    /// By the calendar, since the last save.
    static int getDaysAway();

    /// False after a reboot, and before the first check.
    bool isSameBoot() const;
    void rememberBoot();

    /// By how much of a change all that waits moves: back with the clock, and forward until the clock is right again.
    double follow(double change);
    /// By how much this clock is ahead of the one that a factory from the cloud lived by: what waits there moves along.
    double changeSinceBackup();
    /// An empty battery can do that. How long the device was off shows only when the clock is put right.
    void setBeganBehind(bool behind) { beganBehind_ = behind; }
    bool hasBegunBehind() const { return beganBehind_; }
    /// Once a boot, the clock may jump to where it would be if the device had been off for long.
    bool useAbsence();

private:
    static constexpr const char* kSkipped = "skipped";

    bool isSkipped(double time) const;
    void forgetSkippedDays();
    void renameToday(double change);
    void returnToEarlierDay(double change);

    std::string bootId_;
    std::vector<std::string> usedDays_;
    /// The seconds by which the clock was put back, and not put right since.
    double behind_ = 0;
    bool beganBehind_ = false;
    /// By how much the clock was ahead of the server's when the game was saved.
    double savedLead_ = 0;
    std::string bootWithAbsence_;
};
