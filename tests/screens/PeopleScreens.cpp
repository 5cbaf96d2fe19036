// "PassersBy" shows random people and zombies; "Cast" shows the story's characters, the workers' races and the
// monsters.

#include "customers/CustomerManager.h"
#include "ext/RHArray.h"
#include "graphics/GxLayerColor.h"
#include "probe/TestScreen.h"
#include "screens/BarePlayer.h"
#include "ui/Layout.h"
#include "workers/WorkerManager.h"

namespace {

// Fills rows of ten from the top left, calling makeFigure once for each index in rising order.
// Index 23 is column 3 of row 2, so it stands at x = 24 + 3 * 48 = 168 and y = 288 - 2 * 78 = 132.
// A count of 0 leaves an empty lawn.
GxNode* makeRows(int count, const std::function<GxSprite*(int)>& makeFigure) {
    constexpr int kColumns = 10;
    GxNode* lawn = GxLayerColor::create({150, 205, 170, 255});
    for (int index = 0; index < count; ++index)
        addAt(lawn, makeFigure(index), {24 + index % kColumns * 48, 288 - index / kColumns * 78}).scale(1.8f);
    return lawn;
}

GxNode* makePassersBy() {
    setUpBarePlayer();
    return makeRows(40, [](int index) {
        CustomerManager* people = CustomerManager::get();
        // Of the 40 figures, 0 to 15 are specific customers, 16 to 36 random ones and 37 to 39
        // zombies.
        if (index < 16)
            return people->getASpecificCustomerSprite(index);
        return index < 37 ? people->generateCustomerFrame(people->generateRandomCustomerDictionary())
                          : people->getArandomZombieSprite();
    });
}

GxNode* makeCast() {
    setUpBarePlayer();
    WorkerManager* workers = WorkerManager::get();
    // The figures are gathered first, because their number depends on the data files. The vector
    // owns nothing, so the sprites must live until makeRows adds them.
    std::vector<GxSprite*> cast;
    for (int index = 0; index < RHDict(CustomerManager::get()->getAllCustomerData()).getArrayEx("character").count();
         ++index)
        cast.push_back(workers->getWorkerSpriteForCharacterIndex(index));
    // A race named several times gets as many random picks, here three humans.
    for (const char* race : {"Human", "Human", "Human", "Red", "Blue", "Green", "Purple", "Gold"})
        cast.push_back(workers->generateWorkerSpriteForDic(workers->getARandomWorkerDicForRace(race)));
    const RHDict monsters =
        RHDict(DiskDataManager::loadFromDiskOrResources("MonsterData.plist")).getDictionary("MonsterPool");
    for (const std::string& key : monsters.getAllKeys())
        cast.push_back(workers->getWorkerSpriteForWorkerData(monsters.getDictionary(key), /*dark*/ false));
    // The loop above has drawn the whole pool undarkened, so the imp appears a second time, now
    // dark.
    cast.push_back(workers->getWorkerSpriteForWorkerData(monsters.getDictionary("imp"), /*dark*/ true));
    return makeRows(static_cast<int>(cast.size()), [&](int index) { return cast[index]; });
}

const TestScreen passersBy("PassersBy", makePassersBy);
const TestScreen cast("Cast", makeCast);

} // namespace
