#pragma once

#include "net/GxHttpRequest.h"

/// What came of a transfer.
struct GxHttpResult {
    int statusCode = 0;
    std::string headerText;
    std::string body;
    std::string error;
    bool isTooLong = false;
};

class GxHttpResponse : public GxObject {
public:
    static GxHttpResponse* create(GxHttpRequest* request, GxHttpResult result);

    GxHttpRequest* getRequest() const { return request_; }
    /// The whole answer arrived, and its status is 200.
    bool isSuccess() const { return result_.error.empty() && result_.statusCode == 200; }
    /// 0 unless the whole answer arrived.
    int getStatusCode() const { return result_.statusCode; }
    /// The status line and the header lines as they came.
    const std::string& getHeaderText() const { return result_.headerText; }
    /// The bytes as they came, also with an error status; empty after a broken transfer.
    const std::string& getBody() const { return result_.body; }
    /// Why the transfer broke; empty when it didn't, whatever the status. It never holds the path or the query.
    const std::string& getError() const { return result_.error; }
    /// The transfer was broken off since more came than the request allows.
    bool isTooLong() const { return result_.isTooLong; }

private:
    GxHttpResponse(GxHttpRequest* request, GxHttpResult result) : request_(request), result_(std::move(result)) {}

    GxPointer<GxHttpRequest> request_;
    GxHttpResult result_;
};
