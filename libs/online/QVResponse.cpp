/*
 * Unpacks the backend's reply into a response's fields, or builds a failed response from an error
 * code alone.
 */
#include "online/QVResponse.h"

namespace tulvex {

QVResponse* QVResponse::create(GxDictionary* dictionary) {
    return gxCreate<QVResponse>(dictionary);
}

QVResponse* QVResponse::createError(int code) {
    QVResponse* response = gxAutorelease(new QVResponse());
    response->initWithErrorCode(code);
    return response;
}

bool QVResponse::init(GxDictionary* dictionary) {
    const RHDict reply = dictionary;
    errorCode_ = reply.getInt("errorCode");
    data_ = reply.getObject("data");
    // This is no failure: the response is still made, and getData() gives null.
    if (!data_)
        gxLog("data response is null");
    errors_ = reply.getArray("errors");
    // Any text but "1" counts as unsuccessful.
    successful_ = reply.getString("successful") == "1";
    message_ = reply.getString("message");
    return true;
}

bool QVResponse::initWithErrorCode(int code) {
    errorCode_ = code;
    // Gives getData() a non-null result, while successful_ keeps its default of false.
    data_ = GxDictionary::create();
    return true;
}

} // namespace tulvex
