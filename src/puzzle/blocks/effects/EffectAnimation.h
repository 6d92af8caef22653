#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "core/QORBehaviour.h"
#include "engine/SingleValue.h"
#include "puzzle/blocks/effects/EInGameEffect.h"

class Animator;
class ParticleSystem;
class Skeleton;
class TrailRenderer;

// One effect: an animated object with particles, which EffectPool plays and takes back. Its clips say when a pass is
// over (EndFrame), when its caller has something to do (OnTriggerEvent) and what is heard (PlaySound).
class EffectAnimation : public QORBehaviour {
public:
    using Callback = std::function<void()>;

    EInGameEffect Type() const { return _type; }
    void SetType(EInGameEffect type) { _type = type; }

    Callback callback;                   // at its end
    Callback onEvent;                    // at the clip's own moment
    int maxLoopCount = 1;                // passes
    static constexpr int ENDLESS = -1;   // as passes: goes on until somebody ends it
    bool autoDestroy = false;            // at its end, in place of going back to the pool
    bool isRemovingCashingData = false;  // its template is forgotten with it
    bool isMain = false;                 // a flag for the caller's use
    bool isRotate = false;
    float zRotation = 0;  // degrees, 0 to 360
    bool isPlay = false;
    std::string prefabPath;

    void SetStateName(std::string_view state);                                 // plays it from its start
    void SetTextureSheet(int sheet);                                           // the frame that its particles show
    void SetSpineData(std::string_view animationAndSkin, bool loops = false);  // "animation@skin"
    void SetSpineAnimation(std::string_view animation);

    // What the clips call.
    void EndFrame();            // a pass is over; the last one ends the effect
    void EndFrameNotDispose();  // like EndFrame, but the effect is not pooled
    void OnTriggerEvent();
    void PlaySound(std::string_view soundKey);  // "clip,clip@group"
    bool OnAnimationCall(std::string_view operation, const std::string& text) override;
    std::vector<std::string> RequiredCalls(std::string_view state) const override;

    void PlayParticle();  // a moment later for each effect that begins in the same frame
    void EnableParticleSystem() { ShowParticles(true); }
    void DeactiveParticleSystem();
    void ClearTrails();
    void Clear();  // for the pool
    void DestroyEffect();

    void Describe(Fields& field) override;

protected:
    void Awake() override;

private:
    friend class EffectPool;

    void BeginUse();  // taken out of the pool
    bool EndPass();   // true after the last one
    void ShowParticles(bool shown);

    static constexpr float DELAY_OF_NEXT = 0.01f;          // seconds between two effects of one frame
    static inline SingleValue<double> prvDisplayTime{-1};  // the scene time at which particles were last started
    static inline SingleValue<float> displayDelayTime{0};  // the delay given to those particles

    EInGameEffect _type = EInGameEffect::BLOCK_EXPLOSION;
    std::vector<Ref<ParticleSystem>> _particleSystemList;
    std::vector<Ref<TrailRenderer>> _trails;
    Ref<Animator> _animator;
    Ref<Skeleton> _skeleton;
    std::string _stateName;
    int _loopCount = 0;  // passes that are over
    long _play = 0;      // incremented at every use
    bool _isPooled = false;
};
