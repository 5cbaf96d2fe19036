/*
 * Times a push of the collection scene, one frame, its exit and one more frame. A longer visit of
 * 60 frames runs before the measured loop, which keeps first-time work out of the figure.
 */
#include "Figure.h"
#include "RunningFactory.h"

#include "collection/CollectionLayer.h"
#include "factory/LayerBuilder.h"
#include "player/Player.h"
#include "scene/GxDirector.h"

namespace {

void visitAlbum(int frames) {
    GxDirector::get()->pushScene(LayerBuilder::get()->createCollectionLayer());
    stepFrames(frames);
    Player::get()->getCollectionScene()->exitMenu();
    stepFrames(1);
}

void openAndCloseAlbum(benchmark::State& state) {
    const RunningFactory factory;
    Player::get()->finishTutorial("collection");
    stepFrames(2);
    visitAlbum(60); // Renders the avatars.
    for (auto _ : state)
        visitAlbum(1);
}

const Figure kOpenAlbum("opening and closing the album", openAndCloseAlbum, std::chrono::milliseconds(50));

} // namespace
