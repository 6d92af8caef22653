/*
 * Plays the animation states of a map object and reports when they end. The plain id and the layer
 * are kept apart, and ConvertAnimationId joins them whenever a state's name is needed. A
 * completion waits in _onEndAnimate while WaitAnimate, run by the map's Updater, checks whether
 * the state still plays; Complete then calls it. Only one completion can wait, so ChangeAnimation
 * with a completion and AnimatedRemove first finish the one before. Removal uses the same path,
 * with a fade for objects that lack the state.
 */
#include <algorithm>
#include <utility>

#include "core/ExtensionMethod.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "engine/objects/IsoTransform.h"
#include "engine/values/Text.h"
#include "world/WorldMapManager.h"
#include "world/objects/WorldObject.h"
#include "world/objects/WorldObjectManager.h"

// With layer 2, "Idle_1" becomes "Idle_1_2", and "Idle_1_3" has its last part replaced, which
// gives "Idle_1_2" as well. An id with no separator or more than two stays as it is, unless it
// starts with TOGGLE_KEY. A toggled id gains a suffix on every conversion, so _currentAniId must
// hold the unconverted one.
std::string WorldObject::ConvertAnimationId(std::string_view inAnimationId, int inLayerId) {
    if (inLayerId < 1 || ExtensionMethod::IsNullOrEmpty(inAnimationId)) return std::string(inAnimationId);
    const auto separators = std::ranges::count(inAnimationId, '_');
    if (inAnimationId.starts_with(TOGGLE_KEY) || separators == 1)
        return Text::Format("{0}_{1}", inAnimationId, inLayerId);
    if (separators == 2) return Text::Format("{0}_{1}", inAnimationId.substr(0, inAnimationId.rfind('_')), inLayerId);
    return std::string(inAnimationId);
}

void WorldObject::ChangeAnimation(std::string inAniId, int inLayerId, Completion onComplete) {
    while (_onEndAnimate) Complete();
    // Stored only after the loop above, which repeats because a completion may itself order an
    // animation and leave a new one waiting.
    _onEndAnimate = std::move(onComplete);
    if (!IsAlive()) return Complete();  // what was pending was its removal

    _currentAniId = std::move(inAniId);
    _currentLayer = inLayerId;
    PlayState(ConvertAnimationId(_currentAniId, _currentLayer), 0);
    if (!_animator) return Complete();
    StopWatching();
    // WaitAnimate takes anything but the expected state for an ending, so checking starts only
    // after the delay. If PlayState fell back to another state or found none, the first check
    // completes.
    Invoke(WATCH_DELAY, [this] { AddWatingAnimate(); });
}

// Leaves a waiting completion in place; a watch that is running follows the new id from here on.
void WorldObject::ChangeAnimation(std::string inAniId, int inLayer, float inNormalizedTime) {
    if (!_manager || !IsAlive()) return;
    _currentAniId = std::move(inAniId);
    _currentLayer = inLayer;
    Reblock();
    PlayState(ConvertAnimationId(_currentAniId, _currentLayer), inNormalizedTime);
}

void WorldObject::SwitchToggle() {
    if (!_animator) return;
    std::string toggled = _currentAniId.starts_with(TOGGLE_KEY) ? _currentAniId.substr(TOGGLE_KEY.size())
                                                                : std::string(TOGGLE_KEY) + _currentAniId;
    // An object without the other state keeps its animation. The float argument picks the overload
    // that has no completion.
    if (HasState(ConvertAnimationId(toggled, _currentLayer))) ChangeAnimation(std::move(toggled), _currentLayer, 0.f);
}

// The animator by itself would also take "T_Idle_1" for "Idle_1" with the name of an object before it.
bool WorldObject::HasState(std::string_view state) const {
    const AnimatorStates::State* found = _animator && _animator->states ? _animator->states->Find(state) : nullptr;
    return found && found->name == state;
}

// A skin needs no idle state of its own: it rests as it was completed.
void WorldObject::PlayState(std::string state, float normalizedTime) {
    if (!_animator) return;
    if (!HasState(state)) {
        const auto parts = Text::Split(state, '_');
        // "Idle_1_2" falls back to "Complete_1_2", and so does "Idle_3_2", as only the layer is
        // kept. For other missing states the method returns and the current one plays on.
        if (parts.size() != 3 || parts[0] != "Idle") return;
        state = Text::Format("Complete_1_{0}", parts[2]);
        if (!HasState(state)) return;
    }
    // Undoes what the former state did to the parts, which would otherwise remain wherever the new
    // state doesn't set them.
    ResetChildTransform();
    _animator->SetEnabled(true);
    _animator->Play(state, normalizedTime);
    // Sprites switched off by DisableTransparentSprites must be on again for the new state to fade
    // them in.
    for (const Ref<SpriteRenderer>& sprite : _autoDisabledSpriteList)
        if (sprite) sprite->SetEnabled(true);
    _autoDisabledSpriteList.clear();
}

void WorldObject::ResetChildTransform() {
    for (const ChildTranformData& made : _childTransformInitializer) {
        if (!made.part) continue;
        made.part->gameObject->SetActive(made.Enable);
        made.part->SetLocalPosition(made.LocalPosition);
        made.part->SetLocalAngles(made.LocalRotation);
        made.part->SetLocalScale(made.LocalScale);
    }
}

bool WorldObject::AnimatorIsPlaying(std::string_view id) const {
    return _animator && _animator->IsEnabled() && _animator->IsPlaying() && _animator->NormalizedTime() < 1 &&
           _animator->StateName() == id;
}

void WorldObject::AddWatingAnimate() {
    if (const auto map = WorldMapManager::Instance()) map->Updater.Add(*this, &WorldObject::WaitAnimate);
}

// Ends both stages of a watch: the delayed start and the check in the Updater.
void WorldObject::StopWatching() {
    CancelInvokes();
    if (const auto map = WorldMapManager::Instance()) map->Updater.Remove(*this, &WorldObject::WaitAnimate);
}

void WorldObject::WaitAnimate(float /*deltaTime*/) {
    if (AnimatorIsPlaying(ConvertAnimationId(_currentAniId, _currentLayer))) return;
    // Stopped before Complete, since the completion may start a watch of its own, which a later
    // stop would remove.
    StopWatching();
    DisableTransparentSprites();  // first, because the completion may start a state that fades them in
    Complete();
}

void WorldObject::Complete() {
    // Emptied before the call, so that a completion runs once and can store a successor without
    // losing it.
    if (const Completion pending = std::exchange(_onEndAnimate, {})) pending();
}

void WorldObject::DisableTransparentSprites() {
    if (isInside) return;  // they are only faded
    for (const Ref<SpriteRenderer>& sprite : _spriteList) {
        if (!sprite || !sprite->IsActiveAndEnabled() || sprite->color.a != 0) continue;
        sprite->SetEnabled(false);
        _autoDisabledSpriteList.push_back(sprite);
    }
}

void WorldObject::AnimatedRemove(std::string aniId, Completion onComplete) {
    while (_onEndAnimate) Complete();
    _onEndAnimate = std::move(onComplete);
    _isBeingRemoved = true;
    if (!_animator) return Complete();

    StopWatching();
    _currentAniId = std::move(aniId);
    const std::string state = ConvertAnimationId(_currentAniId, _currentLayer);
    PlayState(state, 0);
    // Asks for the exact state: one that PlayState merely fell back to doesn't count, and the
    // object fades out instead.
    if (HasState(state)) AddWatingAnimate();
    else FadeOut();
}

// Needs an animator, which AnimatedRemove has checked.
void WorldObject::FadeOut() {
    const auto show = [this](float alpha) {
        for (const Ref<SpriteRenderer>& sprite : _spriteList)
            if (sprite) sprite->SetAlpha(alpha);
    };
    if (_spriteList.empty()) return Complete();
    _animator->Stop();  // or a loop would go on setting alphas
    show(1);
    Tween fade = Tween::Value(*this, 1, 0, FADE_SECONDS, show).OnComplete([this] { Complete(); });
    // Wraps the waiting completion, so that the fade's own end and an early Complete take the same
    // way: the tween is stopped, the completion runs and the sprites end at alpha 0.
    _onEndAnimate = [fade, show, onComplete = std::move(_onEndAnimate)]() mutable {
        fade.Kill();
        if (onComplete) onComplete();
        show(0);
    };
}

void WorldObject::ForceMove(Vector3 pos, std::string inAnimName, float sec, Completion onComplete) {
    const auto endMove = [this] {
        if (const Completion pending = std::exchange(_onEndMove, {})) pending();
    };
    _moveTween.Kill();
    // A move that is cut short still reports its end, before the new completion is stored.
    endMove();

    _onEndMove = std::move(onComplete);
    // The start is read after the former completion has run, as that may have moved the object.
    // From x 0 to x 8, a part of 0.25 gives 0 * 0.75 + 8 * 0.25 = 2.
    const auto place = [this, from = Position(), pos](float part) {
        _isoTransform->SetPosition(from * (1 - part) + pos * part);
    };
    _moveTween = Tween::Value(*this, 0, 1, sec, place).OnComplete(endMove);
    ChangeAnimation(std::move(inAnimName), _currentLayer, 0.f);
}
