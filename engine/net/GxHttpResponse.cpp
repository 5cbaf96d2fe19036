/*
 * Joins a transfer's result to its request in an autoreleased response.
 */
#include "net/GxHttpResponse.h"

GxHttpResponse* GxHttpResponse::create(GxHttpRequest* request, GxHttpResult result) {
    return gxAutorelease(new GxHttpResponse(request, std::move(result)));
}
