/*
 * Puts the character on the effect canvas, plays one animation and then reports back and destroys
 * its own object, so each instance serves for a single Play.
 */
#include "puzzle/board/background/EnvironmentCharactorEffector.h"

#include <utility>

#include "engine/interface/RectTransform.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"

COMPONENT(EnvironmentCharactorEffector);

void EnvironmentCharactorEffector::Describe(Fields& field) { FIELDS(field, _skeleton); }

void EnvironmentCharactorEffector::Init() {
    transform->SetParent(LayerManager::it().EffectLayer()->CanvasEffectLayerRB().Get(), Transform::EKeep::LOCAL);
    gameObject->GetOrAddComponent<RectTransform>()->SetAnchoredPosition({-200, 0});
}

void EnvironmentCharactorEffector::Play(std::string_view label, std::function<void()> onShown) {
    _callback = std::move(onShown);
    gameObject->SetActive(true);
    _skeleton->Play(label, false, [this](const std::string&) { OnCompleted(); });
}

void EnvironmentCharactorEffector::OnCompleted() {
    // The callback is taken out before it is called, so it can run only once. After Clear there is
    // none, and the object still goes away.
    if (const auto shown = std::exchange(_callback, {})) shown();
    GameObject::Destroy(gameObject);
}
