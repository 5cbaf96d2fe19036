#include "Jni/JavaBridge.h"
#include "ext/GxThreadExecutor.h"
#include "files/GxPropertyListSerialization.h"
#include "platform/NotificationBridge.h"
#include "platform/PlatformInterface.h"

extern "C" JNIEXPORT jint JNI_OnLoad(JavaVM* machine, void* reserved) {
    JavaBridge::setVirtualMachine(machine);
    GxPropertyListSerialization::setBinaryConverter(PlatformInterface::binToXmlFile);
    // From now on Java's threads may call back, also before the game is launched. They must find these made.
    NotificationBridge::get();
    GxThreadExecutor::get();
    return JavaBridge::kVersion;
}
