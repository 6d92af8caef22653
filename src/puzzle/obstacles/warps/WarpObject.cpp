#include "puzzle/obstacles/warps/WarpObject.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/InGameResourceManager.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/stage/StageData.h"
#include "puzzle/stage/StageSheets.h"
#include "sound/SoundManager.h"

COMPONENT(WarpObject);
static const bool loadsWarps =
    StageSheets::Add("warps", [](const StageData& stage) { return stage.facilityData.HasWarpData(); });

void WarpObject::Describe(Fields& field) { FIELDS(field, _animator); }

void WarpObject::Init(Transform& parent, int index, int direction, bool isSrcWarp) {
    struct Heading {
        Vector2 way;
        float rotation;
    };
    static const Heading HEADINGS[] = {{{0, 1}, 180}, {{1, 0}, 90}, {{0, -1}, 0}, {{-1, 0}, -90}};
    const Heading heading = size_t(direction) < std::size(HEADINGS) ? HEADINGS[direction] : Heading{};

    _index = index;
    _direction = direction;
    _isSrcWarp = isSrcWarp;
    transform->SetParent(&parent, Transform::EKeep::LOCAL);
    const Vector2 shift = heading.way * (isSrcWarp ? POS_DELTA : -POS_DELTA);
    transform->SetLocalPosition({Coordinate::ToBlockPositionIncludingPlant(index) + shift, 0});
    transform->SetLocalRotation(heading.rotation);
    _animator->Renderer()->sprite = InGameResourceManager::it().GetSprite(isSrcWarp ? "warp_in" : "warp_out");
    _animator->Animate(ANIMAION_IDLE_LABEL);
}

void WarpObject::DisplayWarpAnimation() {
    SoundManager::Instance().PlaySFX("Block_Warp");
    _delayedCall.Stop();
    _delayedCall = DelayedCall::Instance().Call(SECONDS_TO_IDLE, [animator = _animator] {
        if (animator) animator->Animate(ANIMAION_IDLE_LABEL);
    });
    _animator->Animate(ANIMAION_WARP_LABEL);
}
