#include "Jni/JavaBridge.h"
#include "files/GxPropertyListSerialization.h"
#include "platform/PlatformInterface.h"

extern "C" JNIEXPORT jint JNI_OnLoad(JavaVM* machine, void* reserved) {
    JavaBridge::setVirtualMachine(machine);
    GxPropertyListSerialization::setBinaryConverter(PlatformInterface::binToXmlFile);
    return JavaBridge::kVersion;
}
