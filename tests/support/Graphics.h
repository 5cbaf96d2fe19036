#pragma once

#include "graphics/GxBitmap.h"

#include <gmock/gmock.h>

class GxImage;
class GxNode;

// Sprites, frames and labels need no GL context: only tests that look at pixels need this.

/// Opens an off-screen window for the rest of the process, and turns the leak check off. Later calls do nothing.
/// The design size becomes 480 x 320 points, on 960 x 640 pixels.
void startGraphics();
/// The context is destroyed and made anew.
void loseGraphicsContext();

/// The running scene as it is drawn now.
GxImage* drawScreen();
/// The node drawn by itself on a transparent ground; straight alpha, one pixel a point.
GxImage* drawNode(GxNode* node, int width, int height);
/// The colour at a point of the screen, counted from the bottom left.
GxColor4B screenColorAt(GxPoint point);
/// The colour at a point of an image, counted from the bottom left.
GxColor4B colorAt(const GxImage* image, GxPoint point);
/// The smallest rectangle around all that is more than faintly visible, in points from the bottom left.
GxRect paintedArea(const GxImage* image);

/// Writes a PNG into the temporary folder and returns its path. `colors` run by rows from the top left, and are
/// stretched over the size, which is in points.
std::string writePicture(const std::string& name, int width, int height,
                         const std::vector<std::vector<GxColor4B>>& colors, int density = 1);

/// Allows for rounding.
testing::Matcher<GxColor4B> IsColor(GxColor4B expected, int tolerance = 2);
void PrintTo(const GxColor4B& color, std::ostream* out);
