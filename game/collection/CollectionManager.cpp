#include "collection/CollectionManager.h"

CollectionManager* CollectionManager::get() {
    static CollectionManager instance;
    return &instance;
}
