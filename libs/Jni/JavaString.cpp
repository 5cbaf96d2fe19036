/*
 * Turns native text into a local Java reference and deletes that with the object; without an
 * environment `data()` stays null.
 */
#include "Jni/JavaString.h"

#include "Jni/JavaBridge.h"
#include "base/GxLog.h"

JavaString::JavaString(const std::string& text) {
    if (getEnv(&env_))
        string_ = JavaBridge::toJavaString(env_, text);
    else
        gxLog("Error getEnv");
}

JavaString::~JavaString() {
    if (string_)
        env_->DeleteLocalRef(string_);
}
