/*
 * Makes autoreleased requests; what isn't passed here keeps the class's defaults.
 */
#include "net/GxHttpRequest.h"

GxHttpRequest* GxHttpRequest::create(GxHttpMethod method, std::string url) {
    auto* request = gxAutorelease(new GxHttpRequest());
    request->setMethod(method);
    request->setUrl(std::move(url));
    return request;
}
