/*
 * Plays an animator state and turns the calls of its clips into callbacks and sounds. Play stores
 * the callbacks and starts the state; OnAnimationCall later receives the clip's calls by name and
 * hands them to the matching method. Stop and Clear halt the animator without calling onComplete.
 */
#include "puzzle/blocks/effects/AnimationObject.h"

#include <cmath>

#include "engine/drawing/Renderer.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "puzzle/blocks/effects/SoundKey.h"

COMPONENT(AnimationObject);

void AnimationObject::Awake() {
    _animator = GetComponent<Animator>();
    StopAnimation();
}

void AnimationObject::Play(std::string_view state, std::function<void()> onComplete,
                           std::function<void()> onTriggered) {
    // The callbacks are replaced before the state starts, so a call early in the clip reaches the
    // new ones. An omitted callback erases the old one.
    _onComplete = std::move(onComplete);
    _onTriggered = std::move(onTriggered);
    gameObject->SetActive(true);
    SetEnabled(true);
    // Without an animator the object is shown, but nothing here will report completion.
    if (!_animator) return;
    _animator->SetEnabled(true);
    _animator->Play(state);
}

void AnimationObject::Stop(bool setActiveFalse) {
    StopAnimation();
    if (setActiveFalse) gameObject->SetActive(false);
}

void AnimationObject::StopAnimation() {
    if (_animator) _animator->Stop();
}

void AnimationObject::Clear() {
    SetEnabled(false);
    transform->SetLocalRotation(0);
    const Vector3 scale = transform->LocalScale();
    // A mirrored object gets its positive scale back: an x of -1 becomes 1.
    transform->SetLocalScale({std::abs(scale.x), std::abs(scale.y), 0});
    StopAnimation();
}

void AnimationObject::SetAnimatorEnabled(bool enabled) {
    if (_animator) _animator->SetEnabled(enabled);
}

std::vector<Ref<Renderer>> AnimationObject::ChangeSortingLayerInChildren(std::string_view name) {
    if (!_animator) return {};
    auto renderers = _animator->gameObject->GetComponentsInChildren<Renderer>();
    for (const auto& renderer : renderers) renderer->SetSortingLayer(name);
    return renderers;
}

void AnimationObject::OnAnimationComplete() {
    // The copy keeps the function alive while it runs, since it may call Play and so replace
    // _onComplete. OnTriggered does the same.
    if (const auto complete = _onComplete) complete();
}

void AnimationObject::OnTriggered() {
    if (const auto triggered = _onTriggered) triggered();
}

void AnimationObject::PlaySound(std::string_view soundKey) { SoundKey::Play(soundKey); }

bool AnimationObject::OnAnimationCall(std::string_view operation, const std::string& text) {
    if (operation == "OnAnimationComplete") OnAnimationComplete();
    else if (operation == "OnTriggered") OnTriggered();
    else if (operation == "PlaySound") PlaySound(text);
    else return false;
    return true;
}

// Each state is held to this call, because onComplete depends on it.
std::vector<std::string> AnimationObject::RequiredCalls(std::string_view /*state*/) const {
    return {"OnAnimationComplete"};
}
