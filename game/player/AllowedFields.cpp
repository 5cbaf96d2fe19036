/*
 * Rebuilds a received record from new objects, by a table of allowed keys. `copyAllowed` walks the
 * table and sends each value that is there to `copyText`, `copyList` or, for a nested record, back
 * to itself. A null from below travels up: one refused entry refuses its list, then the record
 * around it, and so on to the whole.
 */
#include "player/AllowedFields.h"

#include "base/GxSafeName.h"
#include "base/GxText.h"
#include "ext/GxLocalize.h"
#include "ext/RHArray.h"
#include "racing/RaceRules.h"

#include <algorithm>
#include <cmath>

namespace {

// All of these give null for what no game writes.

GxObject* copyText(const GxString& received, const AllowedField& field) {
    const std::string& text = received.getText();
    const double number = received.doubleValue();
    switch (field.kind) {
    case AllowedField::Text:
    case AllowedField::Label:
        return GxString::create(gxToOneLine(gxCutText(text, field.limit)));
    case AllowedField::Name:
        return text.empty() || (gxIsPlainName(text) && text.size() <= static_cast<std::size_t>(field.limit))
                   ? GxString::create(text)
                   : nullptr;
    // The number is written anew, so with a limit of 10 "007" becomes "7", while "2.5", "-1" and
    // "11" give null.
    case AllowedField::Number:
        return number >= 0 && number <= field.limit && number == std::floor(number)
                   ? GxString::create(gxFormat("%.0f", number))
                   : nullptr;
    // Out of range is bent here, not refused: with a limit of 50, "80" gives 50 and "-3" gives 0.
    case AllowedField::Size:
        return GxString::create(gxFormat("%f", number > 0 ? std::min<double>(number, field.limit) : 0));
    default:
        return nullptr;
    }
}

GxObject* copyShift(const RHArray& received) {
    const int code = received.getIntAt(0, -1);
    const double seconds = received.getStringAt(1)->doubleValue();
    const bool isShift = received.count() == 2 && (code == race::kShiftUp || code == race::kShiftDown) &&
                         seconds >= 0 && seconds <= race::kRecordedSeconds;
    return isShift
               ? GxArray::create({GxString::create(std::to_string(code)), GxString::create(gxFormat("%.5f", seconds))})
               : nullptr;
}

GxObject* copyList(const GxArray& received, const AllowedField& field) {
    const bool isRace = field.kind == AllowedField::Shifts;
    // For a field that is neither a list nor a recording this is -1, so even an empty list, with
    // its 0 entries, is too long and gives null.
    const int longest = isRace ? race::kRecordedShifts : field.kind == AllowedField::List ? field.limit : -1;
    if (static_cast<int>(received.count()) > longest)
        return nullptr;
    GxArray* list = GxArray::create();
    for (GxObject* entry : received) {
        GxObject* copy = isRace ? copyShift(dynamic_cast<GxArray*>(entry))
                                : copyAllowed(dynamic_cast<GxDictionary*>(entry), field.fields).data();
        if (!copy)
            return nullptr;
        list->addObject(copy);
    }
    return list;
}

GxObject* copyValue(GxObject* received, const AllowedField& field) {
    if (const auto* text = dynamic_cast<GxString*>(received))
        return copyText(*text, field);
    if (const auto* list = dynamic_cast<GxArray*>(received))
        return copyList(*list, field);
    return field.kind == AllowedField::Record ? copyAllowed(dynamic_cast<GxDictionary*>(received), field.fields).data()
                                              : nullptr;
}

} // namespace

RHDict copyAllowed(const RHDict& received, const AllowedFields& fields) {
    if (received.isNull())
        return {};
    const RHDict allowed = RHDict::create();
    const auto copy = [&](const std::string& key, const AllowedField& field) {
        GxObject* value = received.getObject(key);
        GxObject* copied = value ? copyValue(value, field) : nullptr;
        if (copied)
            allowed.data()->setObject(key, copied);
        // A missing key is fine; one that is there but was refused is not.
        return copied || !value;
    };
    for (const AllowedField& field : fields) {
        // The twin has the same limit as the label, and may be there without it.
        if (!copy(field.key, field) || (field.kind == AllowedField::Label && !copy(GxLocalizedKey(field.key), field)))
            return {};
    }
    return allowed;
}
