/*
 * Compares entries of saved data with entries of the game data and, where they belong together,
 * writes the game data's reference into the saved entry, under the key that GxLocalizedKey makes
 * of the plain one. The functions for whole lists mostly hand both sides to forEachPair and leave
 * it to a callback to decide whether two entries match. copyIfSameText decides by equal text;
 * setTwin writes without asking and serves callers that have decided by other means. Nothing is
 * kept between calls, but addToWorkers and addToMonsters write some of the same keys, so where
 * both match a worker the later call wins.
 */
#include "player/TextReferences.h"

#include "base/GxText.h"
#include "ext/GxLocalize.h"

namespace {

// Elements that aren't dictionaries are skipped, so a place in the result need not be the place in
// the array. Code that pairs by position must read the array itself, as addToQuests does.
std::vector<RHDict> dictionariesIn(const RHArray& array) {
    std::vector<RHDict> dictionaries;
    for (int index = 0; index < array.count(); ++index) {
        if (auto* dictionary = dynamic_cast<GxDictionary*>(array.getObjectAt(index)))
            dictionaries.emplace_back(dictionary);
    }
    return dictionaries;
}

// Offers a stored entry all sources in their order, without stopping at a match. A later match
// therefore overwrites an earlier one. The sources are collected once, before the loop, rather
// than again for each stored entry.
template <class Visit>
void forEachPair(const RHArray& stored, const RHArray& sources, Visit visit) {
    const std::vector<RHDict> allSources = dictionariesIn(sources);
    for (const RHDict& entry : dictionariesIn(stored)) {
        for (const RHDict& source : allSources)
            visit(entry, source);
    }
}

// Compares nothing and doesn't look at the reference, so an empty one would be written too. A
// caller that wants to keep what is stored has to check first.
void setTwin(const RHDict& stored, const RHDict& source, const char* key) {
    stored.setString(GxLocalizedKey(key), source.getLocalizedReference(key));
}

/// True when the texts were equal and the source had a reference to give.
bool copyIfSameText(const RHDict& stored, const char* storedKey, const RHDict& source, const char* sourceKey) {
    const std::string reference = source.getLocalizedReference(sourceKey);
    // Without the test for an empty reference, a source that has none could wipe out one that an
    // earlier source gave.
    if (reference.empty() || source.getString(sourceKey) != stored.getString(storedKey))
        return false;
    stored.setString(GxLocalizedKey(storedKey), reference);
    return true;
}

bool copyIfSameText(const RHDict& stored, const RHDict& source, const char* key) {
    return copyIfSameText(stored, key, source, key);
}

// Joins the rows into one new array, in row order. The workers in it are the saved objects
// themselves, so what is written to them ends up in the saved line.
GxArray* allWorkersOf(const RHArray& workerLine) {
    GxArray* workers = GxArray::create();
    for (int row = 0; row < workerLine.count(); ++row) {
        if (auto* workersOfRow = dynamic_cast<GxArray*>(workerLine.getObjectAt(row)))
            workers->addObjectsFromArray(workersOfRow);
    }
    return workers;
}

std::string bodyPictureOf(const RHDict& figure) {
    return figure.getDictionaryEx("spriteDic").getDictionaryEx("body").getString("imageName");
}

// The shop's name is compared inside the loop over its jobs. A shop without jobs therefore leaves
// "shopName" as it was, and with several jobs the same comparison is merely repeated.
void addToEmployee(const RHDict& employee, const RHDict& shop) {
    for (const RHDict& job : dictionariesIn(shop.getArray("employeeData"))) {
        copyIfSameText(employee, job, "title");
        copyIfSameText(employee, "shopName", shop.getDictionary("generalData"), "name");
    }
}

/// Older data wrote the first placeholder as "%@".
std::string objectiveOf(const RHDict& condition) {
    std::string text = condition.getString("textObjective");
    // Replaces the first placeholder alone: "%@ of %@" becomes "%s of %@". The result is a copy
    // for comparing; the condition keeps its text.
    if (const std::size_t place = text.find("%@"); place != std::string::npos)
        text.replace(place, 2, "%s");
    return text;
}

} // namespace

void TextReferences::addToWorkers(const RHArray& workerLine, const RHArray& workerModels) {
    forEachPair(allWorkersOf(workerLine), workerModels, [](const RHDict& worker, const RHDict& model) {
        copyIfSameText(worker, model, "WorkerModel");
        // The texts lie at two depths in a worker, "WorkerModel" on the worker and the other four
        // in this inner dictionary, while a model has all five side by side.
        const RHDict modelData = worker.getObject<GxDictionary>("workerModelData");
        for (const char* key : {"Name", "title1", "title2", "infoText"})
            copyIfSameText(modelData, model, key);
    });
}

void TextReferences::addToMonsters(const RHArray& workerLine, const RHDict& monsters) {
    GxArray* allMonsters = GxArray::create();
    // Turns the dictionary into an array for forEachPair. When several monsters share a body
    // picture, the order of getAllKeys decides which of them comes last and wins.
    for (const std::string& key : monsters.getAllKeys())
        allMonsters->addObject(monsters.getObject(key));

    forEachPair(allWorkersOf(workerLine), allMonsters, [](const RHDict& worker, const RHDict& monster) {
        if (bodyPictureOf(worker) != bodyPictureOf(monster))
            return;
        // From here the picture has settled the match, so the texts are taken over without being
        // compared. Unlike the worker models, a monster is nested in the same way as the stored
        // worker.
        const RHDict storedData = worker.getDictionary("workerModelData");
        const RHDict monsterData = monster.getDictionary("workerModelData");
        setTwin(worker, monster, "WorkerModel");
        setTwin(storedData, monsterData, "Name");
        setTwin(worker, monster, "name");
        setTwin(storedData, monsterData, "infoText");
    });
}

void TextReferences::addToJobSlots(const RHArray& slots, const RHArray& shopModels) {
    forEachPair(slots, shopModels, [](const RHDict& slot, const RHDict& shop) {
        // Title and benefit are matched separately, so the two references of a slot can come from
        // different jobs.
        for (const RHDict& job : dictionariesIn(shop.getArray("employeeData"))) {
            copyIfSameText(slot, job, "title");
            copyIfSameText(slot, job, "targetBenefit");
        }
        addToEmployee(slot.getDictionary("assignedEmployee"), shop);
    });
}

void TextReferences::addToFriendEmployees(const RHArray& employees, const RHArray& shopModels) {
    forEachPair(employees, shopModels, addToEmployee);
}

void TextReferences::addToParkingSpots(const RHDict& spots, const RHArray& options) {
    // Spots are numbered from 1: with a count of 3 the keys are "spot1", "spot2" and "spot3". The
    // count serves as the highest number, so the numbering must have no gaps.
    for (int number = 1; number <= spots.count(); ++number) {
        forEachPair(spots.getDictionaryEx(gxFormat("spot%i", number)).getArray("carOptionData"), options,
                    [](const RHDict& stored, const RHDict& option) { copyIfSameText(stored, option, "Name"); });
    }
}

void TextReferences::addToConditions(const RHDict& stored, const RHDict& model) {
    forEachPair(
        stored.getArray("Condition"), model.getArray("Condition"), [](const RHDict& condition, const RHDict& source) {
            // copyIfSameText won't do here, because the two sides may differ in the placeholder
            // alone. A stored "Sell %@" and a source "Sell %s" both become "Sell %s" and match.
            const std::string text = objectiveOf(condition);
            if (!text.empty() && text == objectiveOf(source) && !source.getLocalizedReference("textObjective").empty())
                setTwin(condition, source, "textObjective");
        });
}

// The caller has already found the model that belongs to the entry, so no search is made here
// except among the conditions.
void TextReferences::addToCollectionEntry(const RHDict& stored, const RHDict& model) {
    copyIfSameText(stored, model, "Name");
    copyIfSameText(stored, model, "Description");
    const RHDict performance = stored.getDictionary("Performance");
    const RHDict source = model.getDictionary("Performance");
    for (const char* key : {"fuel", "enginePosition", "layout", "engine"}) {
        if (!performance.getLocalizedReference(key).empty() && performance.getString(key) == source.getString(key))
            setTwin(performance, source, key);
    }
    addToConditions(stored, model);
}

void TextReferences::addToItems(const RHArray& stored, const RHArray& items) {
    forEachPair(stored, items,
                [](const RHDict& item, const RHDict& source) { copyIfSameText(item, source, "itemName"); });
}

void TextReferences::addToRelics(const RHArray& stored, const RHArray& relics) {
    forEachPair(stored, relics, [](const RHDict& relic, const RHDict& source) {
        // The name alone identifies the relic. Its effect then follows without a comparison, even
        // if the stored wording differs.
        if (copyIfSameText(relic, source, "itemName"))
            setTwin(relic, source, "effectString");
    });
}

// Relies on the order of the lists: stored quest 2 gets the references of the level's quest 2, and
// likewise for the conditions within it. No text is compared, so a stored list in another order
// would get the wrong texts.
void TextReferences::addToQuests(const RHArray& stored, const RHArray& questsOfLevel) {
    for (int index = 0; index < questsOfLevel.count(); ++index) {
        const RHDict quest = stored.getDictionaryExAt(index);
        const RHDict source = questsOfLevel.getDictionaryExAt(index);
        for (const char* key : {"infoText", "line1String", "line2String", "truckLine"})
            setTwin(quest, source, key);

        const RHArray conditions = quest.getArray("questCondition");
        const RHArray sourceConditions = source.getArray("questCondition");
        // The game data's count sets the number of steps; stored conditions beyond it are left
        // alone.
        for (int place = 0; place < sourceConditions.count(); ++place)
            setTwin(conditions.getDictionaryExAt(place), sourceConditions.getDictionaryExAt(place), "textObjective");
    }
}
