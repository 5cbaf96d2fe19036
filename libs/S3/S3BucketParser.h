#pragma once

#include "base/GxArray.h"
#include "files/GxSAXParser.h"

/// Reads one page of a bucket's listing.
class S3BucketParser final : private GxSAXDelegate {
public:
    /// The page's S3CloudFiles, in an array that the parser owns. Null for anything that isn't a listing.
    const GxArray* parseFilesList(std::string_view xml);

private:
    enum class State { Outside, InListing, InBucketName, InEntry, InKey, InLastModified };

    void startElement(const std::string& name) override { performSwitch(name, false); }
    void endElement(const std::string& name) override { performSwitch(name, true); }
    void textHandler(const std::string& text) override;
    void performSwitch(const std::string& element, bool isEnd);
    void spawnFile(const std::string& lastModified);

    GxPointer<GxArray> files_ = GxArray::create();
    std::string bucketName_;
    std::string key_;
    bool sawListing_ = false;
    State state_ = State::Outside;
};
