/*
 * Sets a tram car up, takes its hits and gives it its looks. InitData blanks the painter, resets
 * the animator and joins a tractor; PostInit then picks sprite and depth, for which the tunnels
 * must exist. A hit on one car is passed to the tractor that the train shares. Drawing comes
 * before animating, because the name of an animation is built from the parts that are shown.
 */
#include "puzzle/obstacles/trams/TramBlock.h"

#include "engine/Log.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/board/BoardEffector.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockRemovalInfo.h"
#include "puzzle/obstacles/MissionBlockManager.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/trams/TramBlockPainter.h"
#include "puzzle/obstacles/trams/TramController.h"
#include "puzzle/obstacles/trams/TramTowingTractor.h"
#include "puzzle/obstacles/trams/TramTunnelFakeTram.h"
#include "sound/SoundManager.h"

// Its life and its looks. How it drives is in TramBlock_Motion.cpp.

COMPONENT(TramBlock);

void TramBlock::Describe(Fields& field) {
    Block::Describe(field);
    FIELDS(field, _painter);
}

Ref<TramBlock> TramBlock::CreateInTunnel(int cell) {
    const Ref<TramBlock> car = Cast<TramBlock>(InGameObjectPoolManager::it().GetBlockAt(cell, EBlockType::TRAM));
    // The pending reset takes the car back to depth 0 when PlaceOnCell next runs.
    car->AdjustTramZPosition(LayerManager::LAYER_DEPTH_OBSTACLE, true);
    return car;
}

void TramBlock::InitData(int index, int type) {
    Block::InitData(index, type);
    // The animator shows again whatever it first saw, so it gets its first look while no part is shown.
    _painter->Clear();
    _animator->Reset();

    if (TramController* trams = MissionBlockManager::it().TramController()) _tractor = trams->AddTram(*this);
    else Log::Error("A tram car was made in a stage without trams");
    // The empty rail is never read: for MIDDLE the painter returns before it looks at the way.
    if (!_tractor) _painter->Draw({}, index, index + 1, 0, ETramType::MIDDLE);
}

// The tunnels are made after the cars, and only now have their say in how a car looks.
void TramBlock::PostInit() {
    if (!_tractor) return;
    _tractor->SetTramBlockSprite(*this, Index());

    // The end marker is no cell, so the exit tunnel is looked up in its place. Ahead of an arch
    // whose fake goes up, the car takes the tunnel's depth, and false keeps that depth when it
    // enters the next cell.
    const int next = _tractor->GetNextIndex(Index());
    const Ref<TramTunnel> ahead = LayerManager::it().ObstacleLayer()->GetTramTunnelAt(
        next == TramTowingTractor::END_POINT_VALUE ? _tractor->DstTunnel() : next);
    if (ahead && ahead->FakeTramType() == EFakeTramType::TO_LEFT_OR_RIGHT)
        AdjustTramZPosition(ahead->transform->Position().z, false);
}

// ReInit runs only InitData, which does not itself reset these flags. An _arrived left true would
// make a reused car ignore its hits.
void TramBlock::Clear() {
    SetPlaceInTrain(-1, ETramType::NONE);
    _moves.clear();
    ClearMovingIndex(EClearedBy::CLEAR);
    _movingDirection = -1;
    _arrived = _isHeadingForEndPoint = _hasBlockRemoved = _zPosDirty = _isJustCreatedInTunnel = false;
    _movedDistance = _lastMovedDistance = 0;
    _removedBlock = nullptr;
    _fakeImageTunnel = nullptr;
    _tractor = nullptr;
    StopAndResetAnimator();
    Block::Clear();
}

bool TramBlock::ReactsToHit() const {
    const TramTowingTractor* tractor = Tractor();
    return tractor && tractor->IsMovable();
}

void TramBlock::GetAttacked(const RemovalRecord& source) {
    const LayerManager& layers = LayerManager::it();
    if (!layers.BlockLayer() || !layers.BlockLayer()->Effector() || !_tractor || _arrived) return;

    // Read before the train is told to move, so that the edge effect shows at the cell that was
    // hit.
    const int cell = Index();
    if (source && source->IsSpecialMatch()) _tractor->PlayHitSound();
    AnimateTram(EBlockAnimationType::HIT);
    _tractor->Move();
    if (const auto effector = layers.BoardLayer()->Effector()) effector->DisplayTileEdgeEffect(cell, 1);
    SoundManager::Instance().PlaySFX("Object_Tram_Hit");
}

TramTowingTractor* TramBlock::Tractor() const { return _tractor.Get(); }

void TramBlock::SetPlaceInTrain(int tramIndex, ETramType role) {
    _tramIndex = tramIndex;
    _tramType = role;
}

// Looks

void TramBlock::Draw(const TramRailInfo& rail, int cell, int nextCell, int tileType) {
    _painter->Draw(rail, cell, nextCell, tileType, _tramType);
    AnimateTram(EBlockAnimationType::IDLE);
}

int TramBlock::TramPainterType() const { return _painter->Type(); }

void TramBlock::AnimateTram(int animationType) {
    // The prefix follows the parts shown at this moment: with _verticalBottom shown it is V2, and
    // the name begins with FX1_Tram_V2_. After the painter's Clear it is empty and nothing plays.
    const std::string prefix(_painter->AnimationPrefix());
    if (prefix.empty()) return;
    _animator->Animate(
        Text::Format("FX1_Tram_{0}_{1}", prefix, std::string(EBlockAnimationTypeUtil::GetLabel(animationType))));
}

void TramBlock::StopAndResetAnimator() { _animator->Animator()->Rebind(); }

void TramBlock::AdjustTramZPosition(float worldDepth, bool resetsAtNextCell) {
    // Each call overwrites the flag, so a later call with false cancels a reset that was still
    // pending.
    _zPosDirty = resetsAtNextCell;
    transform->SetPosition({Vector2(transform->Position()), worldDepth + TramTunnelFakeTram::FAKE_TRAM_Z_POS + 1});
}

void TramBlock::SetIniitalFakeTunnel(TramTunnel& tunnel) {
    // The fake gets the type that the painter drew last, so the car must have been drawn before
    // this call.
    tunnel.FakeTram().SetReadyForFakeTram(_tramType, TramPainterType(), true);
    AdjustTramZPosition(tunnel.transform->Position().z, true);
}
