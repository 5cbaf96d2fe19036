/*
 * Collects a listing's files with a small state machine. Start and end tags move the state through
 * `performSwitch`, `textHandler` stores the bucket's name and the key, and the date completes a
 * file. The results aren't reset between calls, so one parser serves one page.
 */
#include "S3/S3BucketParser.h"

#include "S3/S3CloudFile.h"

const GxArray* S3BucketParser::parseFilesList(std::string_view xml) {
    GxSAXParser::parse(xml, *this);
    return sawListing_ ? files_.data() : nullptr;
}

void S3BucketParser::textHandler(const std::string& text) {
    if (state_ == State::InBucketName)
        bucketName_ = text;
    else if (state_ == State::InKey)
        key_ = text;
    else if (state_ == State::InLastModified)
        spawnFile(text);
}

void S3BucketParser::performSwitch(const std::string& element, bool isEnd) {
    static constexpr struct {
        State outside;
        const char* element;
        State inside;
    } kSwitches[] = {
        {State::Outside, "ListBucketResult", State::InListing},  {State::InListing, "Contents", State::InEntry},
        {State::InListing, "Name", State::InBucketName},         {State::InEntry, "Key", State::InKey},
        {State::InEntry, "LastModified", State::InLastModified},
    };
    // An element that doesn't fit the state changes nothing. The names differ, so at most one row
    // applies to a tag.
    for (const auto& entry : kSwitches) {
        if (state_ == (isEnd ? entry.inside : entry.outside) && element == entry.element)
            state_ = isEnd ? entry.outside : entry.inside;
    }
    if (state_ == State::InListing) {
        sawListing_ = true;
        key_.clear(); // The key of an incomplete entry must not meet the next entry's date.
    }
}

void S3BucketParser::spawnFile(const std::string& lastModified) {
    if (bucketName_.empty() || key_.empty())
        return;
    // Taking the key out keeps a second date from making the same file twice.
    files_->addObject(gxAutorelease(new S3CloudFile(bucketName_, std::exchange(key_, {}), lastModified)));
}
