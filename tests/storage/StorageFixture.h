/*
 * Points the file utilities at two folders under the temporary folder before each test body runs,
 * and writes small property lists as text.
 */
#pragma once

#include "files/GxFileUtils.h"
#include "support/LogCapture.h"
#include "support/TestProcess.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

/// Empty folders for the documents and the resources.
class StorageFixture : public testing::Test {
protected:
    StorageFixture() {
        GxFileUtils::get()->setWritablePath(document(""));
        GxFileUtils::get()->setResourceRoot(resource(""));
    }

    static std::string document(const std::string& name) { return temporaryFolder() + "documents/" + name; }
    static std::string resource(const std::string& name) { return temporaryFolder() + "resources/" + name; }

    // Keys and texts go in as they are, so markup characters must come escaped already. An empty
    // list gives an empty dict.
    static std::string plist(const std::vector<std::pair<std::string, std::string>>& texts) {
        std::string xml = "<plist><dict>";
        for (const auto& [key, text] : texts)
            xml += "<key>" + key + "</key><string>" + text + "</string>";
        return xml + "</dict></plist>";
    }

    LogCapture log;
};
