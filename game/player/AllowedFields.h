#pragma once

#include "ext/RHDict.h"

#include <vector>

/// A key that a record from a stranger may have, and what may stand there.
struct AllowedField {
    enum Kind {
        Text,   // One line, cut to so many bytes.
        Label,  // The same, perhaps with its twin "localized...".
        Name,   // A plain name of at most so many bytes, or empty.
        Number, // Whole, and at most this.
        Size,   // A measure of looks. Beyond this it is this.
        Record,
        List,   // Of at most so many records.
        Shifts, // The recording of a race.
    };

    const char* key;
    Kind kind;
    int limit = 0;
    /// Of a record, and of each record in a list.
    std::vector<AllowedField> fields = {};
};
using AllowedFields = std::vector<AllowedField>;

/// A new record with what is allowed; all other keys are left out. Null when a value is none that a game writes, since
/// the record could mean something else without it.
RHDict copyAllowed(const RHDict& received, const AllowedFields& fields);
