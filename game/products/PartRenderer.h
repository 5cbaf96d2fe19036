#pragma once

#include "ext/QVNSingleton.h"

#include <string>

class GxSprite;

/// The pictures and names of the parts that a model is collected from. The four kinds are the objective types 15 to 18.
class PartRenderer : public QVNSingleton<PartRenderer> {
public:
    static constexpr int kFirstPart = 15;
    static constexpr int kLastPart = 18;

    virtual ~PartRenderer() = default;

    /// Null for any other kind.
    virtual GxSprite* getSpriteByPartIndex(int partIndex, int carIndex);
    /// Empty for any other kind.
    virtual std::string getPartName(int partIndex);
    /// The model may still be a mystery, so it is named by its number.
    std::string describePart(int partIndex, int carIndex);

protected:
    static bool isPart(int partIndex) { return partIndex >= kFirstPart && partIndex <= kLastPart; }
};
