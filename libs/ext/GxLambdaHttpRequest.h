#pragma once

#include "net/GxHttpRequest.h"

/// A request that is its own response target.
class GxLambdaHttpRequest : public GxHttpRequest {
public:
    void setLambdaResponseCallback(Callback callback);
    void runLambdaCallback(GxHttpClient* client, GxHttpResponse* response);

private:
    Callback lambda_;
};
