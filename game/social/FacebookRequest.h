#pragma once

#include "Jni/JavaPeer.h"
#include "net/GxHttpRequest.h"

#include <functional>

class GxDictionary;

/// Asks the social network's graph for a path, through Java. Answers come on the main thread.
class FacebookRequest {
public:
    /// Isn't called when the request fails. A reply that is no JSON object is an empty dictionary.
    using Completion = std::function<void(GxDictionary* reply)>;
    using Failure = std::function<void()>;

    static void createForGraphPath(const std::string& path, Completion done = {}, Failure failed = {});
    /// The parameters may be null.
    static void createForGraphPath(const std::string& path, GxDictionary* parameters, GxHttpMethod method,
                                   Completion done = {}, Failure failed = {});
};

namespace facebook {

inline constexpr const char* kJavaClass = "com/tulvex/revhavengearmill/jniFacebook";

/// One graph request, from its start until its reply.
class JavaFacebook : public JavaPeer {
public:
    static constexpr const char* kLogTag = "JavaFacebook";

    /// Null when Java has no such class.
    static JavaFacebook* create(FacebookRequest::Completion done, FacebookRequest::Failure failed);
    /// Ends the request of that peer.
    static void deliver(int64_t handle, const std::string& reply);

private:
    FacebookRequest::Completion done_;
    FacebookRequest::Failure failed_;
};

} // namespace facebook
