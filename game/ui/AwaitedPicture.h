#pragma once

#include <string>

class GxNode;

/// Asks for a published picture, and again while the node that stands in for it is shown: the first attempts may fail.
/// An open page draws itself anew when the picture has arrived.
void keepAskingForPicture(GxNode* standIn, const std::string& picture);
