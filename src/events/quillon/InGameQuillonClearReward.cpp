/*
 * Plays the reward box of Quillon and hands over its prizes. Display starts the routine, which
 * brings the box in and opens the angel popup; closing that popup sends the box away and calls
 * back. The object destroys itself at the end, and the callback is kept until then so that the
 * caller can go on.
 */
#include "events/quillon/InGameQuillonClearReward.h"

#include <utility>

#include "engine/interface/RectTransform.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "events/quillon/Quillon.h"
#include "events/rewards/PopupAngelReward.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "sound/SoundManager.h"

COMPONENT(InGameQuillonClearReward);

void InGameQuillonClearReward::Describe(Fields& field) { FIELDS(field, _skeleton); }

void InGameQuillonClearReward::Display(std::function<void()> inCallback) {
    const auto prizes = UnseenRewards::Of(EventHelper::Quillon::REWARDS);
    if (!_skeleton || !prizes) {
        // With nothing to show the caller still gets its callback, or it would wait for good.
        GameObject::Destroy(gameObject);
        return inCallback();
    }
    _callback = std::move(inCallback);
    StartRoutine(Co_Display(prizes));
}

Routine InGameQuillonClearReward::Co_Display(UnseenRewards::Reward prizes) {
    constexpr Vector2 OFF_SCREEN{3000, 0};
    transform->SetParent(LayerManager::it().EffectLayer()->CanvasEffectLayer().Get(), Transform::EKeep::LOCAL);
    RectTransform& place = *GetComponent<RectTransform>();
    // The box waits two frames off screen and moves to its place just as "start" begins.
    place.SetAnchoredPosition(OFF_SCREEN);
    co_await NextFrame();
    co_await NextFrame();
    place.SetAnchoredPosition({});
    _skeleton->Play("start");
    SoundManager::Instance().PlaySFX("Quillon_RewardBox");
    co_await Seconds(1);
    // The popup opens over the running animation. WhileThere ties its callback to this object,
    // which may be gone when the popup closes.
    PopupAngelReward::Show(WhileThere(*this, [this] { OnAngelPopupClosed(); }), false,
                           {PopupAngelReward::Paid(prizes)});
    co_await Seconds(0.6);
    // The loop begins 1.6 seconds after "start", whether or not the popup is still open.
    _skeleton->Play("idle", true);
}

void InGameQuillonClearReward::OnAngelPopupClosed() {
    constexpr float BELOW_THE_SCREEN = -1000;
    RectTransform& place = *GetComponent<RectTransform>();
    // The lambda holds the game object and not this component. Only the height changes, so the box
    // drops straight down.
    Tween::MoveAnchored(place, {place.AnchoredPosition().x, BELOW_THE_SCREEN}, 0.3).OnComplete([object = gameObject] {
        GameObject::Destroy(object);
    });
    // Called at once, without waiting for the 0.3 seconds of the slide. The exchange empties
    // _callback first, so a second close can't call it again.
    if (const auto callback = std::exchange(_callback, nullptr)) callback();
}
