/*
 * Builds the log line, cutting the address at its first "?" (one without a query stays whole) and
 * adding the note only if there is one.
 */
#include "S3/GxCloudError.h"

#include "base/GxString.h"
#include "base/GxText.h"

const char* GxCloudError::prettyPrint() const {
    std::string line =
        gxFormat("error (url=\"%s\", httpStatusCode=%d, didOccuredAtPostprocess=%s",
                 url.substr(0, url.find('?')).c_str(), httpStatusCode, didOccuredAtPostprocess ? "true" : "false");
    if (!developerNote.empty())
        line += ", developerNote=\"" + developerNote + '"';
    return GxString::create(line + ')')->getCString();
}
