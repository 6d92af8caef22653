#include "puzzle/cycle/BlockBoardManager.h"

#include "puzzle/stage/StageDataManager.h"

void BlockBoardManager::Init() { _initialBlockMap = StageDataManager::it().stageData.BlockDatas(); }
