/*
 * Reports a flying block as arrived at once, without waiting for the given seconds, and hands an
 * arrived block to the object pool.
 */
#include "puzzle/stage/InGameMissionUI.h"

#include "engine/ComponentClasses.h"
#include "puzzle/blocks/Block.h"
#include "stage/InGameObjectPoolManager.h"

static const bool knowsInGameMissionUI = ComponentClasses::Add<InGameMissionUI>("InGameMissionUI");

void InGameMissionUI::FlyObject(Block& block, float /*secondsUntilShown*/) { block.OnArrivedAtUI(); }
void InGameMissionUI::UpdateMissionUI(Ref<Block> block) { InGameObjectPoolManager::it().PushBlock(block, 0); }
