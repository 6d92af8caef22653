/*
 * Shows a text bubble at a fixed place on the effect layer's canvas, and a tap on it asks the
 * manager for the cleaner's picture pages. It fades in on Show, and Leave fades it out and
 * destroys it.
 */
#include "stage/tutorials/InGameTutoSpecialBubbleType6.h"

#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/GameObject.h"
#include "engine/values/Fields.h"
#include "locale/ProjectExtensions.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "stage/tutorials/InGameTutoManager.h"
#include "stage/tutorials/InGameTutoSceneData.h"
#include "stage/tutorials/TutorialDepth.h"
#include "ui/BalancedLines.h"

COMPONENT(InGameTutoSpecialBubbleType6);

void InGameTutoSpecialBubbleType6::Describe(Fields& field) { FIELDS(field, _text); }

void InGameTutoSpecialBubbleType6::Show(const InGameTutoSpecialBubbleData& data) {
    // The parent comes first, as the local position set next counts from it.
    transform->SetParent(LayerManager::it().EffectLayer()->CanvasEffectLayerLB().Get(), Transform::EKeep::LOCAL);
    transform->SetLocalPosition({100, 180, 0});
    TutorialDepth::Lift(*gameObject, TutorialDepth::BUBBLE);
    SetBalancedText(*_text, ProjectExtensions::Locale(data.textId));
    Tween::Fade(*GetComponent<CanvasGroup>(), 1, FADE_TIME);
}

void InGameTutoSpecialBubbleType6::Leave() {
    const auto look = GetComponent<CanvasGroup>();
    // Taps are refused before the fade starts, so a bubble on its way out can't open the pages.
    look->blocksTouches = false;
    // Show's fade takes longer than this one and could still be raising the alpha.
    Tween::Kill(*look);
    Tween::Fade(*look, 0, LEAVE_TIME).OnComplete([this] { GameObject::Destroy(gameObject); });
}

void InGameTutoSpecialBubbleType6::OnButtonEvent(Button&) { InGameTutoManager::it().ShowCleanerImageTutorial(); }
