#include "Jni/JavaBridge.h"

extern "C" JNIEXPORT jint JNI_OnLoad(JavaVM* machine, void* reserved) {
    JavaBridge::setVirtualMachine(machine);
    return JavaBridge::kVersion;
}
