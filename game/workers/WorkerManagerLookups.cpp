/*
 * Looks up worker models and monsters by index or name. Names are compared through
 * getFormattedName, so case and spaces don't count. getWorkerByName tries the monsters' own names
 * first, then the story characters behind the worker models, and last the keys of the monster
 * pool, where kFallbackMonster answers for a name nobody has.
 */
#include "workers/WorkerManager.h"

#include "customers/CustomerManager.h"
#include "ext/GxForeach.h"
#include "ext/RHArray.h"
#include "ext/StringUtils.h"
#include "storage/DiskDataManager.h"

namespace {

bool isSameName(const std::string& one, const std::string& other) {
    return WorkerManager::getFormattedName(one) == WorkerManager::getFormattedName(other);
}

RHDict monstersOf(const RHDict& monsterData) {
    return monsterData.getDictionary("MonsterPool");
}

} // namespace

// Big Bob and bigbob both become bigbob.
std::string WorkerManager::getFormattedName(const std::string& name) {
    std::string formatted = StringUtils::trim(StringUtils::toLowerCase(name));
    StringUtils::replace_all(formatted, " ", "");
    return formatted;
}

// An index past the end gives the first model.
GxDictionary* WorkerManager::getWorkerByIndex(int modelIndex) const {
    const RHArray models = getWorkerModels();
    return models.getDictionaryAt(modelIndex < models.count() ? modelIndex : 0);
}

GxDictionary* WorkerManager::getWorkerByName(const std::string& name) {
    if (const std::string key = searchMonsterNameForWorkerName(name); !key.empty())
        return monstersOf(allMonsterData_).getDictionary(key);

    const RHArray characters = RHDict(CustomerManager::get()->getAllCustomerData()).getArray("character");
    for (const RHDict model : GxForeach<GxDictionary>(getWorkerModels())) {
        const RHDict character = characters.getDictionaryAt(model.getInt("characterIndex"));
        if (!character.isNull() && isSameName(character.getString("name"), name)) {
            // Written into the model itself, so the returned dictionary carries the name as it was
            // asked for.
            model.setString("name", name);
            return model;
        }
    }
    return getWorkerByMonsterName(name);
}

GxDictionary* WorkerManager::getWorkerByMonsterName(const std::string& name) const {
    const RHDict monsters = monstersOf(allMonsterData_);
    for (const std::string& key : monsters.getAllKeys()) {
        // Matches the key in the pool, whereas searchMonsterNameForWorkerName matches the name
        // inside the entry.
        if (isSameName(key, name) && monsters.hasDictionary(key))
            return monsters.getDictionary(key);
    }
    gxLog("getWorkerByMonsterName: %s is not a valid monster name", name.c_str());
    return monsters.getObject<GxDictionary>(kFallbackMonster);
}

// Returns the pool key, or an empty string, which sends getWorkerByName on to the characters.
std::string WorkerManager::searchMonsterNameForWorkerName(const std::string& name) const {
    const RHDict monsters = monstersOf(allMonsterData_);
    for (const std::string& key : monsters.getAllKeys()) {
        const RHDict monster = monsters.getDictionary(key);
        if (monster.count() > 0 && isSameName(monster.getString("name"), name))
            return key;
    }
    return {};
}

void WorkerManager::saveMonsterData() {
    DiskDataManager::saveDocument(allMonsterData_.data(), "MonsterData.plist");
}
