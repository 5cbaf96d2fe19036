/*
 * Asks the Java error object for its code and text at each call. Without an object the code is 0
 * and the text a fixed placeholder.
 */
#include "online/QVError.h"

game::Error* game::Error::create(jobject object) {
    return tulvex::QVError::create(object);
}

namespace tulvex {

QVError* QVError::create(jobject object) {
    return object ? gxAutorelease(new QVError(object)) : nullptr;
}

int QVError::code() {
    return getObject() ? CallIntMethod(/*isStatic*/ false, "getCode", "()I") : 0;
}

std::string QVError::description() {
    return getObject() ? CallStringMethod("getDescription", "()Ljava/lang/String;") : "<NULL>";
}

} // namespace tulvex
