#pragma once

#include "base/GxArray.h"
#include "base/GxDictionary.h"
#include "base/GxGeometry.h"
#include "base/GxString.h"

class GxNode;
class RHArray;

/// A record: typed access to a shared dictionary whose scalars are all texts. Copies share the dictionary, so setters
/// are const. Without a dictionary every getter gives its default and every setter does nothing; an object of the wrong
/// kind counts as missing.
class RHDict {
public:
    RHDict() = default;
    RHDict(GxDictionary* dictionary);
    RHDict(const GxPointer<GxDictionary>& dictionary) : dictionary_(dictionary) {}
    virtual ~RHDict() = default;
    /// A new, empty, autoreleased dictionary.
    static GxDictionary* create() { return GxDictionary::create(); }

    virtual void resetDict(GxDictionary* dictionary);
    GxDictionary* data() const { return dictionary_; }
    operator GxDictionary*() const { return dictionary_; }
    bool isNull() const { return dictionary_.isNull(); }
    /// Deep and autoreleased.
    GxDictionary* copy() const;

    // Scalars. The fallback stands for a missing or empty text; any other text is parsed.
    int getInt(std::string_view key, int fallback = 0) const;
    long long getLongLongInt(std::string_view key) const;
    double getDouble(std::string_view key, double fallback = 0) const;
    bool getBool(std::string_view key, bool fallback = false) const;
    std::string getString(std::string_view key) const;
    /// Never null.
    GxString* getGxString(std::string_view key) const;
    GxString* getGxString(std::string_view key, GxString* fallback) const;
    GxPoint getPoint(std::string_view key, GxPoint fallback = {}) const;

    void setInt(std::string_view key, int value) const;
    void setDouble(std::string_view key, double value) const;
    void setBool(std::string_view key, bool value) const;
    void setString(std::string_view key, std::string value) const;
    void setPoint(std::string_view key, GxPoint value) const;

    // Containers are shared, and never null: a missing one gives a new empty one that isn't stored.
    GxArray* getArray(std::string_view key) const;
    GxDictionary* getDictionary(std::string_view key) const;
    RHArray getArrayEx(std::string_view key) const;
    RHDict getDictionaryEx(std::string_view key) const { return getDictionary(key); }
    bool hasDictionary(std::string_view key) const { return getObject<GxDictionary>(key); }
    template <class T = GxObject>
    T* getObject(std::string_view key) const {
        return dictionary_ ? dictionary_.data()->get<T>(key) : nullptr;
    }

    // Null changes nothing.
    void setArray(std::string_view key, GxArray* array) const;
    void setDictionary(std::string_view key, GxDictionary* dictionary) const;
    void setNode(std::string_view key, GxNode* node) const;

    // Keys. Copying shares the source's objects.
    bool hasObject(std::string_view key) const { return getObject(key); }
    int count() const;
    std::vector<std::string> getAllKeys() const;
    void copyKeysFromDict(const std::vector<std::string>& keys, const RHDict& source) const;
    void copyAll(const RHDict& source) const;
    void removeKeys(const std::vector<std::string>& keys) const;

    // Display texts. The twin of "name" is "localizedName"; it holds a key of the text table.
    /// The twin's translation; without one, the plain key's text.
    std::string getLocalizedString(std::string_view key) const;
    std::string getLocalizedReference(std::string_view key) const;
    GxArray* getLocalizedArray(std::string_view key) const;
    RHArray getLocalizedArrayEx(std::string_view key) const;
    GxDictionary* getLocalizedDictionary(std::string_view key) const;
    RHDict getLocalizedDictionaryEx(std::string_view key) const { return getLocalizedDictionary(key); }

    // "startDate" is "yyyy-MM-dd HH:mm", or seconds with a decimal point. The last parse is kept in the record.
    double getStartDate() const;
    void setStartDate(double seconds) const;
    double getDateImpl(const std::string& text) const;

    // Colours, from "r,g,b[,a]" under one key or from the keys "Red", "Green" and "Blue"
    GxColor3B getColor3B(std::string_view key, GxColor3B fallback) const;
    GxColor4B getColor4B(std::string_view key, GxColor4B fallback) const;
    GxColor4F readAsColor4F() const;
    GxColor3B readAsRGB() const;

    // Game data
    static std::string getCarKey(int index);
    GxDictionary* getCarDictionary(int index) const { return getDictionary(getCarKey(index)); }
    /// A new empty dictionary for an index outside "WorkerModel".
    GxDictionary* getWorkerDictionary(int index) const;
    bool isOffer() const;

    /// For the log; the arguments indent the braces and the entries.
    std::string prettyPrint(int outer = 0, int inner = 2) const;

private:
    /// The string under the key, unless it is empty.
    GxString* findText(std::string_view key) const;
    void setObject(std::string_view key, GxObject* object) const;
    std::string twinOrPlainKey(std::string_view key) const;

    GxPointer<GxDictionary> dictionary_;
};
