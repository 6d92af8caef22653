#include "stage/tutorials/InGameTutoCharacter.h"

#include <utility>

#include "assets/loaders/BundleAsset.h"
#include "core/GameConfig.h"
#include "core/platform/QORCommon.h"
#include "engine/Log.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/GameObject.h"
#include "engine/values/Fields.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "stage/tutorials/TutorialDepth.h"

COMPONENT(InGameTutoCharacter);

void InGameTutoCharacter::Describe(Fields& field) { FIELDS(field, _skeleton); }

// Whoever changes sides comes in anew there.
void InGameTutoCharacter::InitData(const InGameTutoCharacterData& data) {
    _data = data;
    _skeleton->transform->SetLocalAngles({0, data.flipX ? 180.f : 0.f, 0});
    if (transform->Parent() == Corner().Get()) return;
    transform->SetParent(Corner().Get(), Transform::EKeep::LOCAL);
    TutorialDepth::Lift(*gameObject, TutorialDepth::CHARACTER);
    GetComponent<RectTransform>()->SetAnchoredPosition(HidingPos());
}

void InGameTutoCharacter::InitWithAssetBundle(const InGameTutoCharacterData& data) {
    InitData(data);
    _skeleton->SetData(BundleAsset<SkeletonData>(data.url, data.name));
    if (!_skeleton->GetData()) Log::Warning("A tutorial lacks " + data.name + " of the bundle " + data.url);
}

Ref<Transform> InGameTutoCharacter::Corner() const {
    using enum EInGameTutoCharacterType;
    const EffectLayer& effects = *LayerManager::it().EffectLayer();
    std::string_view side = _data.align;
    if (side.empty() && _data.type == TOBBLE) side = "left";
    if (side.empty() && _data.type >= QUENBY && _data.type <= TAMSIN_CHEMISTRY) side = "right";
    return side == "left"    ? effects.CanvasEffectLayerLB()
           : side == "right" ? effects.CanvasEffectLayerRB()
                             : effects.CanvasEffectLayerBottom();
}

Vector2 InGameTutoCharacter::NormalPos() const {
    if (_data.IsInAssetBundle() || _data.normalPos != Vector2()) return _data.normalPos;
    const float notch = QORCommon::IsNotchScreen() ? GameConfig::IPHONE_X_RESOLUTION_X_DELTA : 0;
    return {(_data.align == "right" ? -USUAL_X : USUAL_X) + notch, 0};
}

Vector2 InGameTutoCharacter::HidingPos() const {
    return _data.hidePos != Vector2() ? _data.hidePos : Vector2(_data.align == "right" ? HIDING_X : -HIDING_X, 0);
}

void InGameTutoCharacter::Show() {
    _isOut = false;
    if (_skeleton->GetData()) _skeleton->Play(_data.label, _data.loop);
    SlideTo(NormalPos(), {});
}

// Touches wait for whoever moves, so whoever is out already doesn't set off again.
void InGameTutoCharacter::Hide(std::function<void()> onHidden) {
    if (!std::exchange(_isOut, true) || onHidden) SlideTo(HidingPos(), std::move(onHidden));
}

void InGameTutoCharacter::SlideTo(Vector2 position, std::function<void()> onArrived) {
    RectTransform& area = *GetComponent<RectTransform>();
    Tween::Kill(*gameObject);
    _isMoving = onArrived || (area.AnchoredPosition() - position).Length() > 1;  // whose scene before ends may stay
    if (!_isMoving) return;
    Tween::MoveAnchored(area, position, CHARACTER_MOVE_TIME).OnComplete([this, onArrived] {
        _isMoving = false;
        if (onArrived) onArrived();
    });
}
