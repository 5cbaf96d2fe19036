#pragma once

#include <optional>
#include <string>

class GxArray;
class GxDictionary;
class RHDict;

/// A save file, read once: for its content, and to know whether it can be trusted.
class SaveOnDisk {
public:
    /// The file of that name among the documents.
    explicit SaveOnDisk(const std::string& name);

    /// Autoreleased; null when the file is missing or unreadable.
    GxDictionary* readDictionary() const;
    GxArray* readArray() const;

    /// False for a file that was changed since the game wrote it, which is logged.
    bool isAsWritten() const;
    /// Whether that is so, and the file's backup is as it was written.
    bool isWorseThanBackup() const;

    // The file, if it is as it was written and of use; else its backup, if that is better. Never null.
    static GxDictionary* loadBetter(const std::string& name, bool (*isUseful)(const RHDict& save));
    static GxArray* loadBetter(const std::string& name, bool (*isUseful)(const GxArray* save));

    /// Works on any thread.
    static bool hasWholeBackup(const std::string& path);

private:
    std::string name_, path_;
    std::optional<std::string> content_; // None when the file is missing.
};
