#include "base/GxString.h"

#include "base/GxText.h"

GxString* GxString::create(std::string text) {
    return gxAutorelease(new GxString(std::move(text)));
}

int GxString::intValue() const {
    return gxToInt(getCString());
}

long long GxString::longLongValue() const {
    return gxToLongLong(getCString());
}

float GxString::floatValue() const {
    return static_cast<float>(doubleValue());
}

double GxString::doubleValue() const {
    return gxToDouble(getCString());
}

bool GxString::boolValue() const {
    return gxToBool(text_);
}

GxString* GxString::copy() const {
    return new GxString(text_);
}
