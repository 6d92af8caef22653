/*
 * Holds the one pool manager, made on first use; GetBlockAt returns null and PushBlock does
 * nothing.
 */
#include "stage/InGameObjectPoolManager.h"

#include "engine/Component.h"

InGameObjectPoolManager& InGameObjectPoolManager::it() {
    static InGameObjectPoolManager manager;
    return manager;
}

Ref<Block> InGameObjectPoolManager::GetBlockAt(int /*index*/, int /*type*/) { return nullptr; }
void InGameObjectPoolManager::PushBlock(Ref<Block> /*block*/, float /*seconds*/) {}
