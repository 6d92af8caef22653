/*
 * A button that fades in over the stage, ignores taps for its first moments, then asks the manager
 * to skip the tutorial, and fades out and destroys itself on Leave.
 */
#include "stage/tutorials/InGameTutoSkipButton.h"

#include "engine/interface/CanvasGroup.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/GameObject.h"
#include "puzzle/board/LayerManager.h"
#include "stage/display/InGameUI.h"
#include "stage/tutorials/InGameTutoManager.h"
#include "stage/tutorials/TutorialDepth.h"

COMPONENT(InGameTutoSkipButton);

void InGameTutoSkipButton::Init() {
    transform->SetParent(LayerManager::it().InGameUI()->CanvasTransform().Get(), Transform::EKeep::LOCAL);
    GetComponent<RectTransform>()->SetAnchoredPosition({-160, -45});
    TutorialDepth::Lift(*gameObject, TutorialDepth::SKIP_BUTTON);
    Tween::Fade(*GetComponent<CanvasGroup>(), 1, FADE_TIME);
    Invoke(DEAF_TIME, [this] { _isActive = true; });
}

void InGameTutoSkipButton::Leave() {
    // A timer still running from Init would make the button active again while it fades out.
    CancelInvokes();
    _isActive = false;
    const auto look = GetComponent<CanvasGroup>();
    look->blocksTouches = false;
    // The fade of Init may still be running, and both would pull at the same alpha.
    Tween::Kill(*look);
    Tween::Fade(*look, 0, FADE_TIME / 2).OnComplete([this] { GameObject::Destroy(gameObject); });
}

void InGameTutoSkipButton::OnButtonEvent(Button&) {
    if (_isActive) InGameTutoManager::it().SkipTutorial();
}
