#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "core/QORBehaviour.h"

class Animator;
class Renderer;

// An animated object whose clips say when they are over (OnAnimationComplete), when something has to happen
// (OnTriggered) and what is heard (PlaySound).
class AnimationObject : public QORBehaviour {
public:
    void Play(std::string_view state, std::function<void()> onComplete = {}, std::function<void()> onTriggered = {});
    void Stop(bool setActiveFalse);
    void StopAnimation();
    void Clear();  // for the next use
    void SetAnimatorEnabled(bool enabled);
    std::vector<Ref<Renderer>> ChangeSortingLayerInChildren(std::string_view name);

    // What the clips call.
    void OnAnimationComplete();
    void OnTriggered();
    void PlaySound(std::string_view soundKey);  // "clip,clip@group"
    bool OnAnimationCall(std::string_view operation, const std::string& text) override;
    std::vector<std::string> RequiredCalls(std::string_view state) const override;

protected:
    void Awake() override;

private:
    Ref<Animator> _animator;
    std::function<void()> _onComplete, _onTriggered;
};
