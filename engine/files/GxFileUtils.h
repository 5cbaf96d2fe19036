#pragma once

#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// Finds the resources and the writable folder, and reads and writes whole files. Any thread may use it.
/// A "name" is an absolute path, or a relative one that is looked for along the search paths.
/// A file that GxWriteQueue is about to write is waited for.
class GxFileUtils {
public:
    static GxFileUtils* get();

    // Folders are kept and returned with a trailing "/".
    void setResourceRoot(const std::string& folder);
    std::string getResourceRoot() const;
    /// Creates the folder when it is missing, and completes a save that the last run left half moved in it.
    void setWritablePath(const std::string& folder);
    std::string getWritablePath() const;
    /// Replaces the list. Relative entries lie in the resource root, which is always the last entry, an empty one.
    void setSearchPaths(const std::vector<std::string>& folders);
    std::vector<std::string> getSearchPaths() const;

    /// The path in the first search folder that has the file, else empty. An absolute path comes back as it is.
    std::string fullPathForFilename(const std::string& name) const;
    /// `name` in the folder of `otherFile`.
    static std::string fullPathFromRelativeFile(const std::string& name, const std::string& otherFile);
    static bool isAbsolutePath(std::string_view path) { return !path.empty() && path.front() == '/'; }
    /// True for files only, not for folders.
    bool isFileExist(const std::string& name) const;

    /// Nothing when the file is missing or unreadable; the caller logs that.
    std::optional<std::string> readFile(const std::string& name) const;
    /// The same into a text that may have the memory already; false for nothing.
    bool readFileInto(std::string& content, const std::string& name) const;
    /// Writes to `path` + "_temp" and moves that into place: a failure leaves the old file as it was.
    static bool writeFile(const std::string& path, std::string_view content);

    enum class WriteResult { Written, CannotWrite, CannotMove };
    /// `writeFile` for callers that report the failing step.
    static WriteResult replaceFile(const std::string& path, std::string_view content);

private:
    mutable std::mutex mutex_;
    std::string resourceRoot_;
    std::string writablePath_;
    std::vector<std::string> searchPaths_{""};
};
