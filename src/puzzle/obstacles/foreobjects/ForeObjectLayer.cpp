/*
 * Puts the signs for baby blocks and the ends of warps on the board as children of this layer.
 * Init takes them from their pools and notes them in two lists; Clear hands everything in these
 * lists back. A warp effect is played by looking up the end that stands at a given cell and
 * direction.
 */
#include "puzzle/obstacles/foreobjects/ForeObjectLayer.h"

#include <utility>

#include "engine/objects/ComponentClasses.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/cycle/GravityManager.h"
#include "puzzle/obstacles/babies/BabyBlockManager.h"
#include "puzzle/obstacles/foreobjects/EForeObjType.h"
#include "puzzle/obstacles/foreobjects/ForeObjectFactory.h"
#include "puzzle/obstacles/warps/WarpFactory.h"
#include "puzzle/obstacles/warps/WarpObject.h"
#include "puzzle/stage/StageDataManager.h"

COMPONENT(ForeObjectLayer);

// Both steps only append to the lists, so Clear has to come before another Init, or the objects of
// the earlier stage would stay beside the new ones.
void ForeObjectLayer::Init() {
    InitBabyBlockDstEffects();
    InitWarps();
}

void ForeObjectLayer::Clear() {
    // The member list is emptied before the first Push, so it never names an object that is
    // already back in its pool.
    for (const Ref<BabyBlockDstEffect>& sign : std::exchange(_babyBlockDstEffects, {}))
        InGameObjectPoolManager::it().ForeObjectFactory().Push(sign);
    for (const Ref<WarpObject>& warp : std::exchange(_warps, {}))
        InGameObjectPoolManager::it().WarpFactory().Push(warp);
}

// The signs for babies

void ForeObjectLayer::InitBabyBlockDstEffects() {
    InGameObjectPoolManager::it().InitForeObjects();
    for (const CellType& place : BabyBlockManager::it().BabyBlockDatas())
        if (place.type == EForeObjType::BABY_BLOCK_DST) CreateBabyBlockDstEffectAt(place.index);
}

// It stands on the edge over which blocks would fall out of the cell.
void ForeObjectLayer::CreateBabyBlockDstEffectAt(int cell) {
    const Ref<BabyBlockDstEffect> sign = InGameObjectPoolManager::it().ForeObjectFactory().GetObject();
    // When the pool gives nothing, the cell goes without a sign.
    if (!sign) return;

    Vector2 shift;
    float degrees = 0;
    // The remainder makes a direction with END_POINT_DELTA added choose the same edge as the plain
    // one. With no matching case the sign stays unturned in the middle of the cell.
    switch (GravityManager::it().GetGravityAt(cell) % EDirection::END_POINT_DELTA) {
        case EDirection::TOP: shift.y = GameConfig::BLOCK_HALF_HEIGHT, degrees = 180; break;
        case EDirection::RIGHT: shift.x = GameConfig::BLOCK_HALF_WIDTH, degrees = 90; break;
        // The picture is made for this edge, so it needs no turn here.
        case EDirection::BOTTOM: shift.y = -GameConfig::BLOCK_HALF_HEIGHT; break;
        case EDirection::LEFT: shift.x = -GameConfig::BLOCK_HALF_WIDTH, degrees = -90; break;
    }
    sign->transform->SetParent(transform, Transform::EKeep::LOCAL);
    sign->transform->SetLocalPosition(Coordinate::ToBlockPosition(cell) + shift);
    sign->transform->SetLocalRotation(degrees);
    sign->Draw();
    _babyBlockDstEffects.push_back(sign);
}

// The ends of warps

void ForeObjectLayer::InitWarps() {
    // Each warp gives two objects, and its two ends may face different ways.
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
    // The first match ends the search, so of several ends at one place a single one plays. Without
    // a match nothing happens.
    for (const Ref<WarpObject>& warp : _warps)
        if (warp->Index() == index && warp->Direction() == direction) return warp->DisplayWarpAnimation();
}
