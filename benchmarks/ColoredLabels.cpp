/*
 * Times the layout of one coloured, centred label. The same text is laid out once before the loop,
 * so the measured rounds only repeat it.
 */
#include "Figure.h"

#include "ext/GxSpriteExt.h"
#include "scene/GxView.h"

namespace {

void layOutKnownWords(benchmark::State& state) {
    GxView::get()->setDesignResolutionSize({480, 320});
    const std::string text = "Your &Gfactory made &Y1250 &CS& and &K3 &DS& while you were away, &O&2boss. "
                             "Hire &Btwo more workers to earn faster!";
    const auto layOut = [&] {
        return GxSpriteExt::makeColoredLabel(text, {200, 0}, GxTextAlignment::Center, 12, kGxWhite, true);
    };
    // Split at its spaces, the text has 20 words, and a sound label has one child for each.
    if (layOut()->getChildCount() != 20)
        return state.SkipWithError("the label lacks words");
    for (auto _ : state) {
        benchmark::DoNotOptimize(layOut());
        GxAutoreleasePool::drain();
    }
}

const Figure kKnownWords("coloured label of 20 known words", layOutKnownWords, std::chrono::microseconds(500));

} // namespace
