#include "puzzle/obstacles/foreobjects/ForeObjectLayer.h"

#include <utility>

#include "engine/objects/ComponentClasses.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/obstacles/warps/WarpFactory.h"
#include "puzzle/obstacles/warps/WarpObject.h"
#include "puzzle/stage/StageDataManager.h"

static const bool knowsForeObjectLayer = ComponentClasses::Add<ForeObjectLayer>("ForeObjectLayer");

void ForeObjectLayer::Init() { InitWarps(); }

void ForeObjectLayer::Clear() {
    for (const Ref<WarpObject>& warp : std::exchange(_warps, {}))
        InGameObjectPoolManager::it().WarpFactory().Push(warp);
}

void ForeObjectLayer::InitWarps() {
    for (const WarpData& warp : StageDataManager::it().stageData.facilityData.WarpDatas()) {
        CreateWarpAt(warp.srcIndex, warp.srcDirection, true);
        CreateWarpAt(warp.dstIndex, warp.dstDirection, false);
    }
}

void ForeObjectLayer::CreateWarpAt(int index, int direction, bool isSrcWarp) {
    const Ref<WarpObject> warp = InGameObjectPoolManager::it().WarpFactory().GetObject();
    if (!warp) return;
    warp->Init(*transform, index, direction, isSrcWarp);
    _warps.push_back(warp);
}

void ForeObjectLayer::DisplayWarpEffect(int entrance, int entranceDirection, int exit, int exitDirection) {
    DisplayWarpEffect(entrance, entranceDirection);
    DisplayWarpEffect(exit, exitDirection);
}

void ForeObjectLayer::DisplayWarpEffect(int index, int direction) {
    for (const Ref<WarpObject>& warp : _warps)
        if (warp->Index() == index && warp->Direction() == direction) return warp->DisplayWarpAnimation();
}
