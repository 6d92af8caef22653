#include "app/loading/LoadingPipwickController.h"

#include <vector>

#include "engine/values/Random.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/stage/StageDataManager.h"

const char* LoadingPipwickController::GetSkinName() {
    const StageData& stage = StageDataManager::it().stageData;
    constexpr int RECEIVER = int(EBlockType::RC_RECEIVER_1);
    std::vector<const char*> skins;
    if (stage.HasBlockByType(RECEIVER) || stage.HasBlockByType(RECEIVER + 1) || stage.HasBlockByType(RECEIVER + 2))
        skins.push_back(SKIN_RC_RECEIVER);
    if (stage.missionData.IsMissionType(int(EBlockType::BUSH_BUNNY))) skins.push_back(SKIN_BUSH_BUNNY);
    if (stage.HasBlockByType(int(EBlockType::TRAM))) skins.push_back(SKIN_TRAM);
    if (stage.missionData.IsMissionType(int(EBlockType::CUP_CAKE_LV_1))) skins.push_back(SKIN_CUP_CAKE);
    return skins.empty() ? GetDefaultSkin() : skins[size_t(Random::Int(0, int(skins.size())))];
}
