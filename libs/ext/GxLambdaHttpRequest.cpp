/*
 * Routes the response through the request itself to the stored callback.
 */
#include "ext/GxLambdaHttpRequest.h"

void GxLambdaHttpRequest::setLambdaResponseCallback(Callback callback) {
    lambda_ = std::move(callback);
    setResponseCallback(
        [this](GxHttpClient* client, GxHttpResponse* response) { runLambdaCallback(client, response); });
}

void GxLambdaHttpRequest::runLambdaCallback(GxHttpClient* client, GxHttpResponse* response) {
    // The local copy stays valid if the callback sets another one or frees this request while it
    // runs.
    if (const Callback lambda = lambda_)
        lambda(client, response);
}
