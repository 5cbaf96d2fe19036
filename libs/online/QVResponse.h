#pragma once

#include "ext/RHDict.h"

namespace tulvex {

/// The envelope of every JSON reply of the backend.
class QVResponse : public GxObject {
public:
    /// An empty dictionary, as a broken reply gives, reads as unsuccessful with error code 0.
    static QVResponse* create(GxDictionary* dictionary);
    static QVResponse* createError(int code);
    bool init(GxDictionary* dictionary);
    bool initWithErrorCode(int code);

    // Null when the data are of another kind.
    GxDictionary* getData() const { return dynamic_cast<GxDictionary*>(data_.data()); }
    GxArray* getArrayData() const { return dynamic_cast<GxArray*>(data_.data()); }

    bool isSuccessful() const { return successful_; }
    int getErrorCode() const { return errorCode_; }
    std::string getMessage() const { return message_; }
    GxArray* getErrors() const { return errors_; }

private:
    GxPointer<GxObject> data_;
    GxPointer<GxArray> errors_;
    std::string message_;
    bool successful_ = false;
    int errorCode_ = 0;
};

} // namespace tulvex
