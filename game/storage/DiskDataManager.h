#pragma once

#include "ext/RHDict.h"

#include <string>
#include <unordered_map>

class GxArray;
class GxDictionary;

/// The store through which the game reads and writes its files, and the table of its texts. Main thread only.
/// Despite the word "Encrypted", every file is a plain XML property list under its plain name.
class DiskDataManager {
public:
    enum Availability { kNotAvailable = 0, kInDocuments = 1, kInResources = 2 };

    static constexpr const char* kBackupSuffix = "_back";

    /// The files written during its life go in together: after a crash all of them are new, or none.
    /// When it begins with the write-on-main-thread flag set, its end waits until they are on disk.
    class SavePass {
    public:
        SavePass();
        SavePass(const SavePass&) = delete;
        SavePass& operator=(const SavePass&) = delete;
        ~SavePass();
    };

    /// Call when the search paths are set.
    static void createInstance();
    /// Null before `createInstance`.
    static DiskDataManager* get();

    // Paths
    static std::string getEncryptedDocumentPath(const std::string& name);
    static std::string getEncryptedResourcePath(const std::string& name);
    static std::string getEncryptedFileName(const std::string& name) { return name; }
    static Availability getFileAvailable(const std::string& name);
    static bool isFileAvailable(const std::string& name) { return getFileAvailable(name) != kNotAvailable; }
    /// In the documents, else among the resources, else empty.
    static std::string getFullPathForFile(const std::string& name);
    /// Where files of older versions would be converted. There are none yet.
    static void convertIfNeeded(const std::string& name) {}

    // Reading. Each waits for a queued write of its file; results are autoreleased.
    /// A table that ships with the game. Empty, never null, when it is missing or unreadable, which is logged once.
    static GxDictionary* loadTable(const std::string& name);
    /// The downloaded copy of such a table if there is one that reads, else the table.
    static GxDictionary* loadFromDiskOrResources(const std::string& name);
    /// A relative name is looked up among the resources. Null when the file can't be read.
    static GxDictionary* createWithContentsOfEncryptedFile(const std::string& path);
    /// Empty, never null, when the file can't be read.
    static GxDictionary* deserializeDictFromEncryptedXML(const std::string& path, const std::string& unused = {});
    static GxArray* deserializeArrayFromEncryptedXML(const std::string& path);
    /// The save file of that name; its backup when it is missing, damaged or without any key. Never null.
    static GxDictionary* loadDictionaryOrBackup(const std::string& name);
    /// The same for a file whose root is an array, but a list that was saved empty stays empty.
    static GxArray* loadArrayOrBackup(const std::string& name);
    /// The path of a save file's backup, if it has one. The log then says that the file itself is of no use.
    static std::optional<std::string> backupInsteadOf(const std::string& name);

    // Writing. Scene nodes are taken out of the caller's data; the rest is copied and written in the background.
    // A write that fails is logged; its data are kept and go in with the next save pass.
    void serializeToEncryptedXML(GxDictionary* dictionary, const std::string& path) const;
    void serializeToEncryptedXML(GxArray* array, const std::string& path) const;
    /// The same, into the documents folder.
    static void saveDocument(GxDictionary* dictionary, const std::string& name) {
        get()->serializeToEncryptedXML(dictionary, getEncryptedDocumentPath(name));
    }
    static void saveDocument(GxArray* array, const std::string& name) {
        get()->serializeToEncryptedXML(array, getEncryptedDocumentPath(name));
    }
    /// While set, a write is complete when its call returns.
    void setWriteOnMainThread(bool flag) { writeOnMainThread_ = flag; }
    /// Copies the save file to its backup, in the background and after the queued writes. A file that is missing,
    /// damaged or without any key leaves the old backup alone.
    static void makeBackup(const std::string& name);
    /// Returns when everything that was handed over is on disk, or has failed.
    static void waitForWrites();

    // Data that a download may replace
    RHDict& getFuelData() { return fuelData_; }
    RHDict& getTreasureData() { return treasureData_; }
    RHDict& getReportData() { return reportData_; }
    RHDict& getMysteryCardsData() { return mysteryCardsData_; }
    /// Also keeps the dictionary for the next start. Null changes nothing.
    void replaceFuelData(GxDictionary* dictionary);
    void replaceTreasureData(GxDictionary* dictionary);
    void replaceReportData(GxDictionary* dictionary);

    static void addSpriteFramesWithEncryptedFile(const std::string& plist);
    static void addSpriteFramesWithEncryptedFile(const std::string& plist, const std::string& texture);

    // Texts
    /// An unknown key is logged and returned as it is.
    std::string getLocalizedString(const std::string& key) const;
    /// Lays the texts that were downloaded from the server over the table.
    void updateLocalizedStrings();

private:
    DiskDataManager() = default;

    void initInstance();
    void loadShippedStrings();
    void replaceData(RHDict& data, GxDictionary* dictionary, const char* fileName) const;

    RHDict fuelData_;
    RHDict treasureData_;
    RHDict reportData_;
    RHDict mysteryCardsData_;
    bool writeOnMainThread_ = false;
    std::unordered_map<std::string, std::string> localizedStrings_{10};
};
