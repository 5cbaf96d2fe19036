/*
 * Keeps test screens by name and starts the application with one of them. Each `TestScreen` object
 * registers a function that makes its node; `prepareLaunch` looks one up and creates the
 * application around it, and the node is made only when the launch has finished.
 */
#include "probe/TestScreen.h"

#include "base/GxSettings.h"
#include "files/GxFileUtils.h"
#include "scene/GxApplication.h"
#include "scene/GxDirector.h"
#include "scene/GxView.h"

#include <algorithm>
#include <map>

namespace {

constexpr GxSize kPhoneSize{480, 320};
constexpr GxSize kTabletSize{560, 420};
constexpr GxColor4F kBackground{0.36f, 0.66f, 0.85f, 1};

std::map<std::string, std::function<GxNode*()>>& screens() {
    // Being local, the map is created at its first use, so `TestScreen` objects that are set up
    // before `main` find it ready, whatever the order of their files.
    static std::map<std::string, std::function<GxNode*()>> byName;
    return byName;
}

/// As in the game: the smallest size of the window's shape that holds the device's design size.
GxSize designSize() {
    const GxSize design = GxSettings::get("device") == "tablet" ? kTabletSize : kPhoneSize;
    const GxSize frame = GxView::get()->getFrameSize();
    // The larger ratio makes both sides fit: a phone in a window of 960 by 540 has 0.5 and 0.593,
    // which gives about 569 by 320.
    return frame * std::max(design.width / frame.width, design.height / frame.height);
}

class ScreenApplication : public GxApplication {
public:
    explicit ScreenApplication(std::function<GxNode*()> make) : make_(std::move(make)) {}

    bool applicationDidFinishLaunching() override {
        GxView::get()->setDesignResolutionSize(designSize());
        GxFileUtils::get()->setSearchPaths({GxSettings::get("lang"), "en"});
        GxDirector::get()->setClearColor(kBackground);
        // `make_` is called last, so a screen can already rely on the design size and the search
        // paths.
        GxDirector::get()->runWithScene(GxScene::createWithChild(make_()));
        return true;
    }

    void applicationDidEnterBackground() override { GxDirector::get()->stopAnimation(); }
    void applicationWillEnterForeground() override { GxDirector::get()->startAnimation(); }
    void applicationWillTerminate() override { GxDirector::get()->end(); }
    void refreshObjects() override {} // The renderer brings its pictures back by itself.

private:
    std::function<GxNode*()> make_;
};

} // namespace

TestScreen::TestScreen(const char* name, std::function<GxNode*()> make) {
    // `emplace` keeps the first screen if a name comes twice.
    screens().emplace(name, std::move(make));
}

bool TestScreen::prepareLaunch(const std::string& name) {
    const auto screen = screens().find(name);
    if (screen == screens().end())
        return false;
    new ScreenApplication(screen->second); // It becomes `GxApplication::get()`.
    return true;
}

std::vector<std::string> TestScreen::names() {
    std::vector<std::string> names;
    for (const auto& [name, make] : screens())
        names.push_back(name);
    return names;
}
