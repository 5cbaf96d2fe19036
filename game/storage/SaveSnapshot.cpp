#include "storage/SaveSnapshot.h"

#include "base/GxArray.h"
#include "base/GxDictionary.h"
#include "base/GxString.h"
#include "files/GxPropertyListSerialization.h"
#include "graphics/GxSprite.h"

#include <cstdint>
#include <cstring>

namespace {

// A value is its tag and then: a text's length and bytes; an array's values and kEnd; or a dictionary's values, each
// followed by its key's length and bytes, and kEnd.
enum Tag : char { kText, kArray, kDictionary, kEnd };
using Length = std::uint32_t;

class Packer {
public:
    explicit Packer(std::string& bytes) : bytes_(bytes) {}

    void pack(GxDictionary* dictionary) {
        bytes_ += kDictionary;
        for (std::size_t index = 0; dictionary && index < dictionary->count();) {
            const auto& [key, object] = dictionary->begin()[index];
            if (packValue(object)) {
                packText(key);
            } else if (dynamic_cast<GxNode*>(object.data())) {
                dictionary->removeObjectForKey(std::string(key));
                continue;
            }
            ++index;
        }
        bytes_ += kEnd;
    }

    void pack(GxArray* array) {
        bytes_ += kArray;
        for (std::size_t index = 0; array && index < array->count();) {
            GxObject* element = array->objectAtIndex(index);
            if (!packValue(element) && dynamic_cast<GxSprite*>(element))
                array->removeObjectAtIndex(index);
            else
                ++index;
        }
        bytes_ += kEnd;
    }

private:
    /// False for what a property list can't hold.
    bool packValue(GxObject* object) {
        // The three classes are final, and comparing types is quicker than casting.
        const std::type_info& type = typeid(*object);
        if (type == typeid(GxString)) {
            bytes_ += kText;
            packText(static_cast<GxString*>(object)->getText());
        } else if (type == typeid(GxDictionary)) {
            pack(static_cast<GxDictionary*>(object));
        } else if (type == typeid(GxArray)) {
            pack(static_cast<GxArray*>(object));
        } else {
            return false;
        }
        return true;
    }

    void packText(const std::string& text) {
        const auto length = static_cast<Length>(text.size());
        bytes_.append(reinterpret_cast<const char*>(&length), sizeof length).append(text);
    }

    std::string& bytes_;
};

class Unpacker {
public:
    explicit Unpacker(const std::string& bytes) : next_(bytes.data()) {}

    /// Null at the end of a container.
    GxPointer<GxObject> value() {
        switch (*next_++) {
        case kText:
            return GxPointer<GxObject>::adopt(new GxString(std::string(text())));
        case kArray: {
            auto* array = new GxArray;
            while (const GxPointer<GxObject> element = value())
                array->addObject(element);
            return GxPointer<GxObject>::adopt(array);
        }
        case kDictionary: {
            auto* dictionary = new GxDictionary;
            while (const GxPointer<GxObject> object = value())
                dictionary->setObject(text(), object);
            return GxPointer<GxObject>::adopt(dictionary);
        }
        default:
            return nullptr;
        }
    }

private:
    std::string_view text() {
        Length length;
        std::memcpy(&length, next_, sizeof length);
        const std::string_view text(next_ + sizeof length, length);
        next_ = text.data() + length;
        return text;
    }

    const char* next_;
};

} // namespace

SaveSnapshot::SaveSnapshot(GxDictionary* dictionary) {
    Packer(bytes_).pack(dictionary);
}

SaveSnapshot::SaveSnapshot(GxArray* array) {
    Packer(bytes_).pack(array);
}

std::string SaveSnapshot::toXML() const {
    const GxPointer<GxObject> root = Unpacker(bytes_).value();
    if (const auto* array = dynamic_cast<const GxArray*>(root.data()))
        return GxPropertyListSerialization::toXML(array);
    return GxPropertyListSerialization::toXML(static_cast<const GxDictionary*>(root.data()));
}
