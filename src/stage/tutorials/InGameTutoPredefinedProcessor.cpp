#include "stage/tutorials/InGameTutoPredefinedProcessor.h"

#include "puzzle/board/LayerManager.h"
#include "stage/display/InGameUI.h"
#include "stage/items/ItemRemoveAtInfo.h"

void InGameTutoPredefinedProcessor::Process(int id, std::function<void()> onDone) {
    if (id == UNLOCK_ITEM_AX) LayerManager::it().InGameUI()->ItemRemoveAtInfo()->RemoveCover(std::move(onDone));
}
