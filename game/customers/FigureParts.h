#pragma once

/// The tags of a figure's children. A figure faces right until it is flipped.
namespace FigurePart {

constexpr int kLeftLeg = 1;
constexpr int kRightLeg = 2;

// Workers only
constexpr int kLeftArm = 11;
constexpr int kRightArm = 12;
/// A child of the left arm.
constexpr int kHammer = 15;
constexpr int kHelmet = 105;

} // namespace FigurePart
