/*
 * Plays a pooled effect from the start of a state to its last pass. SetStateName restarts the
 * animator and the particles; the clips then call back by name through OnAnimationCall, and
 * EndFrame either begins the next pass or ends the effect. At the end it is destroyed, or its
 * callback runs and it goes back to EffectPool. BeginUse resets what a caller may have set, so
 * callers set callbacks and passes after it.
 */
#include "puzzle/blocks/effects/EffectAnimation.h"

#include <cmath>
#include <utility>

#include "engine/Time.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/drawing/Screen.h"
#include "engine/drawing/TrailRenderer.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/SkeletonData.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/blocks/effects/EffectPool.h"
#include "puzzle/blocks/effects/SoundKey.h"

COMPONENT(EffectAnimation);

void EffectAnimation::Describe(Fields& field) {
    field("particles", _particleSystemList);
    FIELDS(field, _trails, _skeleton);
}

void EffectAnimation::Awake() {
    _animator = GetComponent<Animator>();
    if (_animator) _animator->Stop();
}

void EffectAnimation::BeginUse() {
    // The counter tells one use from the next: EndFrame compares it to see whether its callback
    // has already put the effect to new use.
    _isPooled = autoDestroy = false;
    _loopCount = 0;
    maxLoopCount = 1;
    callback = onEvent = {};
    ++_play;
}

void EffectAnimation::SetStateName(std::string_view state) {
    isPlay = true;
    gameObject->SetActive(true);
    SetEnabled(true);
    _stateName = state;
    if (_animator) {
        _animator->SetEnabled(true);
        // Rebinding comes before Play, so that a reused object doesn't start from where its last
        // state left it.
        _animator->Rebind();
        _animator->Play(state);
    }
    PlayParticle();
}

// A large blast rolls over the board in place of bursting all at once. One that was used before takes two turns.
// Without a window nobody sees particles, so a test that looks for them opens one.
void EffectAnimation::PlayParticle() {
    if (_particleSystemList.empty() || !Screen::IsOpen()) return;
    // The delay is shared by all effects. For three reused ones at the same scene time, the first
    // shows at 0, the second at 0.02 and the third at 0.04 seconds, as each adds 0.01 before and
    // after its turn.
    if (prvDisplayTime == Time::scene) {
        displayDelayTime = displayDelayTime + DELAY_OF_NEXT;
        Invoke(displayDelayTime, [this] { ShowParticles(true); });
    } else {
        prvDisplayTime = Time::scene;
        displayDelayTime = 0;
        ShowParticles(true);
    }
    if (_play > 0) displayDelayTime = displayDelayTime + DELAY_OF_NEXT;
}

void EffectAnimation::ShowParticles(bool shown) {
    for (const auto& particles : _particleSystemList)
        if (particles) particles->gameObject->SetActive(shown);
}

void EffectAnimation::DeactiveParticleSystem() {
    // Delayed particles may still be waiting; without this they would appear on an effect that is
    // over.
    CancelInvokes();
    ShowParticles(false);
    if (_animator) _animator->Stop();
}

bool EffectAnimation::EndPass() {
    // A clip's late call on an effect already in the pool is ignored.
    if (_isPooled) return false;
    // With maxLoopCount 3, passes one and two start again and the third ends it. With 0 the first
    // pass ends it. ENDLESS is negative, so no pass is counted.
    const bool endsByItself = maxLoopCount >= 0 && ++_loopCount >= maxLoopCount;
    if (endsByItself) {
        DeactiveParticleSystem();
    } else {
        CancelInvokes();
        ShowParticles(false);
        // A copy is passed, because SetStateName takes a view and writes to _stateName itself.
        if (maxLoopCount > 0) SetStateName(std::string(_stateName));  // the next pass
    }
    return endsByItself;
}

void EffectAnimation::EndFrame() {
    if (!EndPass()) return;
    // Destruction comes before the callback, which isn't called in this case.
    if (autoDestroy) return DestroyEffect();
    const long play = _play;
    // Taken out before the call, so it runs once and may set a new callback for the next use.
    if (const Callback ended = std::exchange(callback, {})) ended();
    if (IsAlive() && _play == play) EffectPool::it().ReturnPool(this);  // unless the callback has used it anew
}

void EffectAnimation::EndFrameNotDispose() {
    if (!EndPass()) return;
    // The callback stays in place here, and the object remains with its caller.
    if (const Callback ended = callback) ended();
}

void EffectAnimation::OnTriggerEvent() {
    if (const Callback event = onEvent) event();
}

void EffectAnimation::PlaySound(std::string_view soundKey) { SoundKey::Play(soundKey); }

bool EffectAnimation::OnAnimationCall(std::string_view operation, const std::string& text) {
    if (operation == "EndFrame") EndFrame();
    else if (operation == "EndFrameNotDispose") EndFrameNotDispose();
    else if (operation == "OnTriggerEvent") OnTriggerEvent();
    else if (operation == "PlaySound") PlaySound(text);
    else if (operation == "SetTextureSheet") SetTextureSheet(std::atoi(text.c_str()));
    else return false;
    return true;
}

// An effect that is left without an end would never come back to the pool.
std::vector<std::string> EffectAnimation::RequiredCalls(std::string_view state) const {
    // A state that loops, leads on to another or calls EndFrameNotDispose needs no EndFrame. An
    // unknown state is held to the rule.
    if (const auto* played = _animator->states ? _animator->states->Find(state) : nullptr)
        if (played->clip->loops || !played->next.empty() || played->clip->Calls("EndFrameNotDispose")) return {};
    return {"EndFrame"};
}

void EffectAnimation::SetTextureSheet(int sheet) {
    // The frame is given as a fraction of the sheet: number 3 of 4 by 4 becomes 0.1875.
    for (const auto& particles : _particleSystemList)
        if (particles && particles->hasSheet)
            particles->sheetFrame = float(sheet) / float(particles->sheetColumns * particles->sheetRows);
}

// The data may name its animations with the skin, or without it.
void EffectAnimation::SetSpineData(std::string_view animationAndSkin, bool loops) {
    if (!_skeleton) return;
    const size_t sign = animationAndSkin.find('@');
    if (sign != animationAndSkin.npos) _skeleton->SetSkin(animationAndSkin.substr(sign + 1));
    _skeleton->Reinitialize();
    const auto data = _skeleton->GetData();
    // For "idle@red" the skin is "red"; the whole name is played if the data has such an animation
    // with a length, otherwise "idle". Without the sign both are the same.
    _skeleton->Play(data && data->LengthOf(animationAndSkin) > 0 ? animationAndSkin : animationAndSkin.substr(0, sign),
                    loops);
}

void EffectAnimation::SetSpineAnimation(std::string_view animation) {
    if (_skeleton) _skeleton->Play(animation);
}

void EffectAnimation::ClearTrails() {
    for (const auto& trail : _trails)
        if (trail) trail->Clear();
}

void EffectAnimation::Clear() {
    SetEnabled(false);
    isPlay = isMain = isRotate = false;
    zRotation = 0;
    transform->SetLocalRotation(0);
    const Vector3 scale = transform->LocalScale();
    // Mirrored effects have a negative scale; the next user must not inherit that.
    transform->SetLocalScale({std::abs(scale.x), std::abs(scale.y), 0});
    DeactiveParticleSystem();
    ClearTrails();
}

void EffectAnimation::DestroyEffect() { EffectPool::it().DestroyEffect(this); }
