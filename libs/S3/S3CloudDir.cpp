/*
 * Lists a bucket page by page. `listPage` sends one request, and its handler parses the answer,
 * adds the files to a shared array and either calls back or asks for the next page. The success
 * handler holds the directory and the array, so both outlive the caller's references.
 */
#include "S3/S3CloudDir.h"

#include "S3/S3BucketParser.h"
#include "S3/S3CloudFile.h"
#include "S3/S3RequestRAII.h"

namespace {

constexpr std::size_t kFullPage = 1000;

} // namespace

void S3CloudDir::updateFilesListAsync(Callback callback) {
    updateFilesListAsync("", std::move(callback));
}

void S3CloudDir::updateFilesListAsync(const std::string& prefix, Callback callback) {
    if (callback)
        listPage(prefix, "", GxArray::create(), callback);
}

GxCloudFile* S3CloudDir::createFile(const std::string& name) {
    return gxAutorelease(new S3CloudFile(bucket_, name));
}

// With 2300 objects the pages bring 1000, 1000 and 300, and the short one ends the listing. With
// exactly 1000, a second, empty page ends it.
void S3CloudDir::listPage(const std::string& prefix, const std::string& marker, GxArray* found,
                          const Callback& callback) {
    const GxPointer<S3RequestRAII> request = S3RequestRAII::create();
    request->setRequestType(GxHttpMethod::Get);
    if (!prefix.empty())
        request->addQueryItem("prefix", prefix);
    if (!marker.empty())
        request->addQueryItem("marker", marker);

    request->onSuccess = [self = GxPointer(this), prefix, files = GxPointer(found), callback](const std::string& xml,
                                                                                              GxCloudError* error) {
        S3BucketParser parser;
        const GxArray* page = parser.parseFilesList(xml);
        if (!page) {
            error->developerNote = "The answer is no listing.";
            return callback(nullptr, error);
        }
        // Copied now, because the parser owns the page and dies with this handler.
        files->addObjectsFromArray(page);
        if (page->count() < kFullPage)
            return callback(files, nullptr);
        gxLog("S3: MORE THAN 1000 FILES !");
        self->listPage(prefix, static_cast<GxCloudFile*>(page->lastObject())->getName(), files, callback);
    };
    // A failure on a later page drops what was found so far.
    request->onError = [callback](GxCloudError* error) { callback(nullptr, error); };
    request->sign(bucket_, "");
    request->send();
}
