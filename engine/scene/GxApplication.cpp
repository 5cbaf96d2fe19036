#include "scene/GxApplication.h"

namespace {

GxApplication* instance = nullptr;

} // namespace

GxApplication* GxApplication::get() {
    return instance;
}

GxApplication::GxApplication() {
    instance = this;
}

GxApplication::~GxApplication() {
    if (instance == this)
        instance = nullptr;
}
