#include "puzzle/obstacles/trams/TramTunnel.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "puzzle/InGameResourceManager.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/EObstacleType.h"
#include "puzzle/obstacles/MissionBlockManager.h"
#include "puzzle/obstacles/trams/TramBlock.h"
#include "puzzle/obstacles/trams/TramController.h"
#include "puzzle/obstacles/trams/TramTowingTractor.h"
#include "puzzle/obstacles/trams/TramTunnelFakeTram.h"

COMPONENT(TramTunnel);

void TramTunnel::Describe(Fields& field) { FIELDS(field, _renderer, _normalArrowSprite, _arrowAnimator, _fakeTram); }

void TramTunnel::Init(int cell, int direction, int railBefore, int railAfter, EType type) {
    _index = cell;
    _direction = direction;
    _connectedRailIndexBefore = railBefore;
    _connectedRailIndexAfter = railAfter;
    _tunnelType = type;
    Draw();
    if (type == EType::MIDDLE) ShowCarInCorner();
    if (type == EType::START) CreateWaitingCar();
}

void TramTunnel::Clear() {
    if (_fakeTram) _fakeTram->Clear();
}

TramTunnelFakeTram& TramTunnel::FakeTram() const { return *_fakeTram; }
EFakeTramType TramTunnel::FakeTramType() const { return _fakeTram->FakeTramType(); }

void TramTunnel::ShowCarInCorner() {
    if (const auto car = Cast<TramBlock>(LayerManager::it().BlockLayer()->GetBlockAt(_index)))
        car->SetIniitalFakeTunnel(*this);
}

// A train that isn't out yet always has its next car in the tunnel.
void TramTunnel::CreateWaitingCar() const {
    const Ref<TramTowingTractor> train =
        MissionBlockManager::it().TramController()->GetTractorAt(_connectedRailIndexAfter);
    if (train && !train->IsFull()) TramBlock::CreateInTunnel(_index);
}

// Looks. Arches are drawn on the right and arrows point to the left; the other side is their mirror image.

void TramTunnel::Draw() {
    const InGameResourceManager& resources = InGameResourceManager::it();
    const auto mirror = [](Transform& part, bool isMirrored) { part.SetLocalScale({isMirrored ? -1.f : 1.f, 1, 1}); };
    _renderer->sprite = resources.GetSprite(Text::From(BodyType()), "obstacles");
    mirror(*_renderer->transform, (_tunnelType == EType::START && _direction == EDirection::LEFT) ||
                                      (_tunnelType == EType::END && _direction == EDirection::RIGHT));
    _fakeTram->SetFakeTramSprite(_index, _connectedRailIndexBefore, _direction);

    _normalArrowSprite->sprite =
        resources.GetSprite(Text::Format("obstacle_{0}_arrow_{1}_{2}", int(EObstacleType::TRAM_TUNNEL_CROSS_TOP),
                                         GetDirectionString(), _tunnelType == EType::END ? 1 : 0));
    mirror(*_normalArrowSprite->transform, _direction == EDirection::RIGHT);
    mirror(*_arrowAnimator->transform, _direction == EDirection::RIGHT);
    ShowArrow(false);
}

int TramTunnel::BodyType() const {
    using namespace EObstacleType;
    const bool isUp = _direction == EDirection::TOP, isDown = _direction == EDirection::BOTTOM;
    if (_tunnelType == EType::MIDDLE) {
        const bool opensDownwards = isDown || (!isUp && _index < _connectedRailIndexBefore);
        return opensDownwards ? TRAM_TUNNEL_CROSS_BOTTOM : TRAM_TUNNEL_CROSS_TOP;
    }
    if (!isUp && !isDown) return TRAM_TUNNEL_EDGE_HORIZON;
    if (_tunnelType == EType::START) return isUp ? TRAM_TUNNEL_EDGE_VERTICAL : TRAM_TUNNEL_CROSS_BOTTOM;
    return isUp ? TRAM_TUNNEL_END_BOTTOM : TRAM_TUNNEL_EDGE_VERTICAL;
}

const char* TramTunnel::GetDirectionString() const {
    switch (_direction) {
        case EDirection::TOP: return "top";
        case EDirection::BOTTOM: return "bottom";
        case EDirection::LEFT:
        case EDirection::RIGHT: return "left";
        default: return "";
    }
}

void TramTunnel::ShowArrow(bool isMoving) {
    _normalArrowSprite->gameObject->SetActive(!isMoving);
    _arrowAnimator->gameObject->SetActive(isMoving);
}

void TramTunnel::DisplayArrowMotion() {
    StopRoutine(_arrowMotionRoutine);
    _arrowMotionRoutine = StartRoutine(Co_DisplayArrowMotion());
}

Routine TramTunnel::Co_DisplayArrowMotion() {
    ShowArrow(true);
    _arrowAnimator->Play(
        Text::Format("FX1_TramTunnel_arrow_{0}{1}", GetDirectionString(), _tunnelType == EType::END ? 2 : 1));
    co_await Seconds(ARROW_MOTION_SECONDS);

    _arrowAnimator->Rebind();
    ShowArrow(false);
}
