#pragma once

#include "scene/GxNode.h"

/// The television report about the factory.
class NewsReportTV : public GxNode {
public:
    static NewsReportTV* create();
};
