#pragma once

#include "ext/QVNSingleton.h"

#include <string>

class GxSprite;

/// The pictures and names of the parts that a model is collected from.
class PartRenderer : public QVNSingleton<PartRenderer> {
public:
    virtual ~PartRenderer() = default;

    virtual GxSprite* getSpriteByPartIndex(int partIndex, int carIndex) = 0;
    virtual std::string getPartName(int partIndex) = 0;
};
