#pragma once

/// The tags by which the marks that hang on a button or a card are found again.
namespace MarkTags {

constexpr int kNew = 200;
constexpr int kStars = 250;
constexpr int kBubble = 300;
constexpr int kWaiting = 400;
constexpr int kBadge = 500;

} // namespace MarkTags
