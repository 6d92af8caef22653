#include "puzzle/stage/InGameMissionUI.h"

#include "puzzle/blocks/Block.h"
#include "stage/InGameObjectPoolManager.h"

void InGameMissionUI::FlyObject(Block& block, float /*secondsUntilShown*/) { block.OnArrivedAtUI(); }
void InGameMissionUI::UpdateMissionUI(Ref<Block> block) { InGameObjectPoolManager::it().PushBlock(block, 0); }
