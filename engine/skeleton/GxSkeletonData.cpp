/*
 * Reads a Spine JSON file and its atlas into data that skeletons share. `load` first looks for a
 * copy still in use; otherwise `readFiles` parses both files and a `Reader` fills in bones, then
 * slots, skins and animations. Names of bones become indexes on the way, and lengths are
 * multiplied by the scale, so nothing needs converting at play time. A fault that spoils the whole
 * skeleton is thrown as `Broken` and ends in `load`, while a missing picture costs only that
 * picture.
 */
#include "skeleton/GxSkeletonData.h"

#include "base/GxLog.h"
#include "base/GxSafeName.h"
#include "files/GxFileUtils.h"
#include "skeleton/GxAtlas.h"

#include <algorithm>
#include <cjson/cJSON.h>
#include <cmath>
#include <stdexcept>
#include <tuple>

namespace {

using Json = const cJSON*;

// Its text is the reason that `load` logs.
struct Broken : std::runtime_error {
    using runtime_error::runtime_error;
};

// Each of these takes null, and a value of the wrong kind, as missing.

Json member(Json object, const char* key) {
    // Null for anything but an object, so lookups can be chained without checks between them.
    return cJSON_IsObject(object) ? cJSON_GetObjectItemCaseSensitive(object, key) : nullptr;
}

// cJSON links the items of arrays and objects alike, so this serves both; a number or a string has
// no children.
std::vector<Json> childrenOf(Json container) {
    std::vector<Json> children;
    for (Json child = container ? container->child : nullptr; child; child = child->next)
        children.push_back(child);
    return children;
}

// Items of an array have no key and give an empty string.
std::string keyOf(Json value) {
    return value->string ? value->string : "";
}

// Infinity and NaN fail the comparison too and give the fallback, so they never reach a transform.
float toNumber(Json value, float fallback = 0) {
    constexpr double kLimit = 1e9;
    return cJSON_IsNumber(value) && std::abs(value->valuedouble) < kLimit ? value->valuedouble : fallback;
}

float number(Json object, const char* key, float fallback = 0) {
    return toNumber(member(object, key), fallback);
}

std::string text(Json object, const char* key, const std::string& fallback = {}) {
    const Json value = member(object, key);
    return cJSON_IsString(value) ? value->valuestring : fallback;
}

/// "RRGGBBAA"
GxColor4F colorOf(Json object) {
    // "FF800040" gives red 1, green 128/255, blue 0 and alpha 64/255. With any other length all
    // bits are set, which is opaque white.
    const std::string digits = text(object, "color");
    const unsigned long bits = digits.size() == 8 ? std::strtoul(digits.c_str(), nullptr, 16) : ~0ul;
    const auto part = [bits](int shift) { return (bits >> shift & 0xff) / 255.0f; };
    return {part(24), part(16), part(8), part(0)};
}

// A curve comes as a list of four numbers, as a number with "c2" to "c4" beside it, or as the word
// "stepped". In any other case the key keeps its default curve.
void readCurve(Json json, GxTimeline::Key& key) {
    const Json curve = member(json, "curve");
    if (const std::vector<Json> handles = childrenOf(curve); handles.size() == 4) {
        key.curve = GxTimeline::Curve::Bezier;
        key.firstHandle = {toNumber(handles[0]), toNumber(handles[1])};
        key.secondHandle = {toNumber(handles[2]), toNumber(handles[3])};
    } else if (cJSON_IsNumber(curve)) {
        key.curve = GxTimeline::Curve::Bezier;
        key.firstHandle = {toNumber(curve), number(json, "c2")};
        key.secondHandle = {number(json, "c3", 1), number(json, "c4", 1)};
    } else if (text(json, "curve") == "stepped") {
        key.curve = GxTimeline::Curve::Stepped;
    }
}

// Fills `data` from the parsed JSON. It keeps references to the atlas and the data, so both must
// outlive it.
class Reader {
public:
    Reader(const GxAtlas& atlas, float scale, GxSkeletonData& data) : atlas_(atlas), scale_(scale), data_(data) {}

    void read(Json root) {
        const Json header = member(root, "skeleton");
        data_.size = GxSize(number(header, "width"), number(header, "height")) * scale_;
        for (Json bone : childrenOf(member(root, "bones")))
            readBone(bone);
        // No bones is the mark of a failed load, which `reportUnknown` relies on, so such a file
        // must count as broken.
        if (data_.bones.empty())
            throw Broken("it has no bones");
        for (Json slot : childrenOf(member(root, "slots")))
            data_.slots.push_back({text(slot, "name"), findBone(text(slot, "bone")), text(slot, "attachment"),
                                   colorOf(slot), text(slot, "blend") == "additive"});
        // Older files keep skins by name, newer ones in a list.
        for (Json skin : childrenOf(member(root, "skins"))) {
            // Either way the skin gets an entry, even if it has no attachments, so `hasSkin` knows
            // it. Two skins of one name are merged.
            if (skin->string)
                readSkin(skin, data_.skins[skin->string]);
            else
                readSkin(member(skin, "attachments"), data_.skins[text(skin, "name")]);
        }
        for (Json animation : childrenOf(member(root, "animations")))
            readAnimation(animation, data_.animations[keyOf(animation)]);
    }

private:
    // Finds only bones that were already read. An unknown name gives up the whole file, since an
    // index must be valid wherever it is used later.
    std::size_t findBone(const std::string& name) const {
        const auto found = boneIndexes_.find(name);
        if (found == boneIndexes_.end())
            throw Broken("there is no bone " + name);
        return found->second;
    }

    // Only the position is a length and takes the scale; the bone's own scale factors stay as they
    // are, or children would be scaled twice.
    GxBonePose poseOf(Json json) const {
        return {GxPoint(number(json, "x"), number(json, "y")) * scale_,
                number(json, "rotation"),
                {number(json, "scaleX", 1), number(json, "scaleY", 1)}};
    }

    void readBone(Json json) {
        GxBone bone;
        bone.name = text(json, "name");
        bone.setup = poseOf(json);
        // The parent is looked up before this bone is registered, so it must come earlier in the
        // file. That ensures the order that `placeBones` needs and rules out cycles.
        if (const std::string parent = text(json, "parent"); !parent.empty())
            bone.parent = static_cast<int>(findBone(parent));
        // `emplace` keeps the first index when a name comes twice.
        boneIndexes_.emplace(bone.name, data_.bones.size());
        data_.bones.push_back(std::move(bone));
    }

    void readSkin(Json json, GxSkeletonData::Skin& skin) const {
        for (Json slot : childrenOf(json)) {
            for (Json attachment : childrenOf(slot)) {
                if (text(attachment, "type", "region") != "region")
                    continue;
                // The atlas knows the picture by its path, or else its name, or else its key. The
                // skin stores it under the key, because that is what a slot's `attachment` refers
                // to.
                const std::string name = text(attachment, "path", text(attachment, "name", keyOf(attachment)));
                const GxAtlas::Region* region = atlas_.findRegion(name);
                // An empty region counts as missing, which also keeps the original size above zero
                // for the divisions in `readAttachment`.
                if (region && region->size.width > 0 && region->size.height > 0)
                    skin[{keyOf(slot), keyOf(attachment)}] = readAttachment(attachment, *region);
                else
                    gxLogOnce("GxSkeleton: the atlas of %s lacks the picture %s", data_.file.c_str(), name.c_str());
            }
        }
    }

    GxSkeletonData::Attachment readAttachment(Json json, const GxAtlas::Region& region) const {
        // The untrimmed picture is stretched to the attachment's size, about its centre.
        const GxSize original = region.originalSize;
        GxBonePose pose = poseOf(json);
        // With a scale of 0.5, a width of 200 and a picture 100 wide, the factor is 0.5 * 200 /
        // 100 = 1. Without a width it is just the scale.
        pose.scale.x *= scale_ * number(json, "width", original.width) / original.width;
        pose.scale.y *= scale_ * number(json, "height", original.height) / original.height;
        const GxTransform toBone = pose.toTransform();

        GxSkeletonData::Attachment attachment{region.page, {}, {}, colorOf(json)};
        const auto [width, height] = region.size;
        const GxPoint corners[] = {{0, 0}, {width, 0}, {0, height}, {width, height}};
        for (std::size_t index = 0; index < std::size(corners); ++index) {
            const auto [x, y] = corners[index];
            // The offset puts the trimmed corner back into the full picture, and the centre
            // becomes the origin. For an original of 100 x 80, a size of 60 x 40 and an offset of
            // (10, 20), the bottom left lands at (-40, -20) and the top right at (20, 20).
            attachment.corners[index] = toBone.apply(corners[index] + region.offset - original.center());
            // On the page y runs downwards, so an upright bottom left lies at (0, height). A
            // rotated region takes up height x width there: at 60 x 40 its bottom left is found at
            // (40, 60) and its top left at (0, 60).
            attachment.pageCorners[index] =
                region.position + (region.rotated ? GxPoint(height - y, width - x) : GxPoint(x, height - y));
        }
        return attachment;
    }

    void readAnimation(Json json, GxSkeletonData::Animation& animation) const {
        constexpr std::pair<const char*, GxTimeline::Property> kProperties[] = {
            {"rotate", GxTimeline::Property::Rotation},
            {"translate", GxTimeline::Property::Position},
            {"scale", GxTimeline::Property::Scale}};

        for (Json bone : childrenOf(member(json, "bones"))) {
            for (const auto& [name, property] : kProperties) {
                // The bone is looked up even when it has no keys, so an unknown one always breaks
                // the load.
                GxTimeline timeline{findBone(keyOf(bone)), property, {}};
                for (Json key : childrenOf(member(bone, name)))
                    timeline.keys.push_back(readKey(key, property));
                if (timeline.keys.empty())
                    continue;
                // The last key must be the latest for the duration below. Keys with equal times
                // stay in the file's order.
                std::stable_sort(timeline.keys.begin(), timeline.keys.end(),
                                 [](const auto& a, const auto& b) { return a.time < b.time; });
                // The animation lasts as long as its longest timeline.
                animation.duration = std::max(animation.duration, timeline.keys.back().time);
                animation.timelines.push_back(std::move(timeline));
            }
        }
    }

    // Missing values are neutral: 0 for rotation and position, which are added to the setup, and 1
    // for scale, which multiplies it. A rotation uses only `x`, and a position goes through
    // `poseOf` to be scaled.
    GxTimeline::Key readKey(Json json, GxTimeline::Property property) const {
        GxTimeline::Key key;
        key.time = number(json, "time");
        if (property == GxTimeline::Property::Rotation)
            key.value.x = number(json, "angle");
        else if (property == GxTimeline::Property::Position)
            key.value = poseOf(json).position;
        else
            key.value = {number(json, "x", 1), number(json, "y", 1)};
        readCurve(json, key);
        return key;
    }

    const GxAtlas& atlas_;
    float scale_;
    GxSkeletonData& data_;
    // From a bone's name to its place in `data_.bones`.
    std::map<std::string, std::size_t> boneIndexes_;
};

std::string readWhole(const std::string& file) {
    std::optional<std::string> content = GxFileUtils::get()->readFile(file);
    if (!content)
        throw Broken(file + " can't be read");
    return std::move(*content);
}

GxSkeletonData readFiles(const std::string& jsonFile, const std::string& atlasFile, float scale) {
    // The deleter frees the tree on every way out, including a `Broken` thrown by the reader.
    const std::unique_ptr<cJSON, void (*)(cJSON*)> root(cJSON_Parse(readWhole(jsonFile).c_str()), cJSON_Delete);
    if (!root)
        throw Broken("it is no JSON, or nested too deeply");
    const GxAtlas atlas = GxAtlas::parse(readWhole(atlasFile));

    GxSkeletonData data;
    // Set before the reader runs, because its messages name the file.
    data.file = jsonFile;
    for (const std::string& page : atlas.pages) {
        // The page's name comes out of the atlas and is joined to the atlas's path, so it has to
        // be a plain path.
        if (!gxIsPlainPath(page))
            throw Broken("a page of its atlas lies outside its folder");
        data.pages.push_back(GxFileUtils::fullPathFromRelativeFile(page, atlasFile));
    }
    Reader(atlas, scale, data).read(root.get());
    return data;
}

} // namespace

std::shared_ptr<const GxSkeletonData> GxSkeletonData::load(const std::string& jsonFile, const std::string& atlasFile,
                                                           float scale) {
    // Weak pointers let the data go with its last skeleton; the next `load` then reads the files
    // again. The scale is part of the key because it is worked into the coordinates.
    static std::map<std::tuple<std::string, std::string, float>, std::weak_ptr<const GxSkeletonData>> inUse;
    auto& known = inUse[{jsonFile, atlasFile, scale}];
    if (auto data = known.lock())
        return data;

    auto data = std::make_shared<GxSkeletonData>();
    try {
        *data = readFiles(jsonFile, atlasFile, scale);
        // Reached only when reading succeeded. After a failure `data` is still empty and isn't
        // remembered, so a later call tries the files again.
        known = data;
    } catch (const Broken& fault) {
        gxLogOnce("GxSkeleton: cannot load %s: %s", jsonFile.c_str(), fault.what());
    }
    return data;
}
