#pragma once

/// What it costs, in cash, to end a wait at once. The windows that sell it ask here.
namespace SpeedUpPrices {

/// A growth step. How much a cash buys is published with the tuning values.
int ofGrowth(double secondsLeft);
int ofBreeding(double secondsLeft);
int ofResearch(double secondsLeft);
int ofCrafting(double secondsLeft);
int ofSales(double secondsLeft);
/// Research and staff shorten the wait and raise the takings, so it never costs less than the cash that it brings.
int ofTakings(double secondsLeft, int cashInDesk);
/// What has no fixed end goes by the working points that are missing.
int ofBuilding(double missingPoints);
/// Chests may name their own price; else `pointsPerCash` is 0.
int ofChest(double missingPoints, int pointsPerCash);

} // namespace SpeedUpPrices
