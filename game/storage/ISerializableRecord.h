#pragma once

class GxDictionary;

/// An object's persistent fields, as one of its bases.
class ISerializableRecord {
public:
    virtual ~ISerializableRecord() = default;

    /// Adds or overwrites the record's keys and leaves the others alone.
    virtual void saveDataTo(GxDictionary* dictionary) const = 0;
    virtual void loadDataFrom(GxDictionary* dictionary) = 0;
};
