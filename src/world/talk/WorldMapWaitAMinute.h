#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/objects/Component.h"

class Animator;
class Image;
class Label;
class Skeleton;

// "A little later..." as a part of a canvas, where PopupWaitForMinute is a popup. Its state "Play" directs it: the clip
// fades the background, all else follows that, and the clip's calls move the figures, set the text and end it.
class WorldMapWaitAMinute : public Component {
public:
    static constexpr const char* TEMPLATE = "Prefabs/WorldMap/WaitAMinute";

    void Play(std::function<void()> inCallback);  // one that it cuts short is called back first

    void Describe(Fields& field) override;
    bool OnAnimationCall(std::string_view operation, const std::string& text) override;
    std::vector<std::string> RequiredCalls(std::string_view) const override { return {"Finish"}; }

protected:
    void LateUpdate() override { FollowBackground(); }

private:
    struct SpineAnimationInfo {
        std::string Key;
        Ref<Skeleton> Animation;
        void Describe(Fields& field);
    };

    void PlaySpineAnimations(const std::string& inArrKey_AnimName_Loop);  // "pibbo:work1:true,tobble:cheer1:false"
    void ChangeText(const std::string& inLocaleText_DotCount);            // "WAIT_A_MINUTE:2"
    void Finish();
    void FollowBackground();

    Ref<Label> _text;
    Ref<Animator> _animator;
    Ref<Image> _bg;
    std::vector<SpineAnimationInfo> _animInfos;
    std::vector<Ref<Skeleton>> _skelAnimFadeChildren;
    std::vector<Ref<Label>> _textFadeChildren;
    std::vector<Ref<Image>> _imgFadeChildren;

    std::function<void()> _callback;
};
