/*
 * Starts graph requests and matches Java's replies to them. Each request gets a JavaFacebook peer
 * that keeps the two callbacks; the reply names the peer by its handle, and deliver() picks one
 * callback and lets the peer go.
 */
#include "social/FacebookRequest.h"

#include "Jni/JavaConverter.h"
#include "Jni/JavaString.h"
#include "base/GxLog.h"
#include "ext/GxJSONConverter.h"
#include "ext/RHDict.h"

namespace {

const char* nameOf(GxHttpMethod method) {
    switch (method) {
    case GxHttpMethod::Post:
        return "POST";
    case GxHttpMethod::Put:
        return "PUT";
    case GxHttpMethod::Delete:
        return "DELETE";
    default:
        return "GET";
    }
}

} // namespace

void FacebookRequest::createForGraphPath(const std::string& path, Completion done, Failure failed) {
    createForGraphPath(path, nullptr, GxHttpMethod::Get, std::move(done), std::move(failed));
}

void FacebookRequest::createForGraphPath(const std::string& path, GxDictionary* parameters, GxHttpMethod method,
                                         Completion done, Failure failed) {
    gxLog("runForGraphPath : graphPath=%s", path.c_str());
    // `failed` is copied, not moved, because it is still needed below when no peer can be made.
    facebook::JavaFacebook* peer = facebook::JavaFacebook::create(std::move(done), failed);
    if (!peer) {
        if (failed)
            failed();
        return;
    }
    const JavaString javaPath(path), javaMethod(nameOf(method));
    // Java has one method with parameters and one without. Missing parameters, and those that
    // convert to null, take the shorter one.
    if (const JavaObject* json = parameters ? JavaConverter::convert(parameters) : nullptr) {
        peer->CallBooleanMethod(false, "runForGraphPathJNI",
                                "(Ljava/lang/String;Lorg/json/JSONObject;Ljava/lang/String;)Z", javaPath.data(),
                                json->getObject(), javaMethod.data());
    } else {
        peer->CallBooleanMethod(false, "runForGraphPathJNI", "(Ljava/lang/String;Ljava/lang/String;)Z", javaPath.data(),
                                javaMethod.data());
    }
}

namespace facebook {

JavaFacebook* JavaFacebook::create(FacebookRequest::Completion done, FacebookRequest::Failure failed) {
    auto* peer = createPeer<JavaFacebook>(nullptr, kJavaClass, Twin::IntField);
    if (peer) {
        peer->done_ = std::move(done);
        peer->failed_ = std::move(failed);
    }
    return peer;
}

void JavaFacebook::deliver(int64_t handle, const std::string& reply) {
    // Adopting the peer ties its life to this function, so it goes once its callback has run. A
    // handle without a peer is ignored.
    const auto peer = GxPointer<JavaFacebook>::adopt(dynamic_cast<JavaFacebook*>(find(handle)));
    if (!peer)
        return;
    const RHDict answer = reply.empty() ? nullptr : GxJSONConverter::getDictionary(reply);
    // An empty reply, one that gives no dictionary and one with a filled "is_error" all count as
    // failures. At most one callback runs.
    const bool hasFailed = answer.isNull() || !answer.getString("is_error").empty();
    if (hasFailed && peer->failed_)
        peer->failed_();
    else if (!hasFailed && peer->done_)
        peer->done_(answer);
}

} // namespace facebook
