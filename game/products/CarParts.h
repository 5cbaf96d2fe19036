#pragma once

#include "base/GxGeometry.h"

#include <string>

/// The parts that the base product is put together from. A model's sheet has a frame "<GFX>_<name>" for each.
namespace CarParts {

/// The step that mounts the part, which is also its tag in the car node.
enum Step {
    kEngine = 1,
    kInterior1,
    kInterior2,
    kInterior3,
    kChassis,
    kPanel1,
    kPanel2,
    kPanel3,
    kDoor1,
    kDoor2,
    kArm1,
    kArm2,
    kExhaust,
    kWheel1,
    kWheel2,
    kWindow = 17
};

/// The steps that mount nothing. From the first axle to the drop, the robot holds the product up.
inline constexpr int kDropStep = 16;
inline constexpr int kPaintStep = 17;
inline constexpr int kQualityCheckStep = 18;

enum class Finish { Own, Paint, Grey };

struct Part {
    Step step;
    /// Its key in "PositionEnd".
    const char* name;
    int zOrder;
    /// Where it waits, hidden, for its step.
    GxPoint start;
    Finish finish = Finish::Own;

    bool isOptional() const { return step == kDoor2 || step == kWindow; }
    std::string getFrameName(const std::string& prefix) const { return prefix + (step == kArm2 ? "arm1" : name); }
};

inline constexpr GxColor3B kGrey{128, 128, 128};
inline constexpr float kPaintSeconds = 10;
inline constexpr int kPartActionTag = 99;

/// In the order in which an avatar draws them.
inline constexpr Part kAll[] = {
    {kEngine, "engine", -4, {50, 70}},
    {kInterior1, "interior1", -2, {44, 40}},
    {kInterior2, "interior2", -8, {44, 40}},
    {kInterior3, "interior3", -2, {44, 40}},
    {kChassis, "chassis", -1, {42, 98.5}},
    {kExhaust, "exhaust1", -10, {35, -40}},
    {kArm1, "arm1", 4, {12, -40}, Finish::Grey},
    {kArm2, "arm2", 4, {44, -40}, Finish::Grey},
    {kPanel1, "panel1", 10, {0, 60}, Finish::Paint},
    {kPanel2, "panel2", 10, {50, 60}, Finish::Paint},
    {kPanel3, "panel3", 10, {20, 80}, Finish::Paint},
    {kDoor1, "door1", 12, {-20, -20}, Finish::Paint},
    {kDoor2, "door2", 12, {-20, -20}, Finish::Paint},
    {kWindow, "window1", 12, {39, 31}},
    {kWheel2, "roue2", 20, {44, -40}},
    {kWheel1, "roue1", 20, {12, -40}},
};

/// Null when there is no such part.
const Part* find(int step);
const Part* find(const std::string& name);

/// Loads the default model's frames, which stand in for missing ones, and gives their prefix.
std::string useDefaultFrames();

GxColor3B getPaintColor(int index);
/// From 1.
int pickPaintColor();

} // namespace CarParts
