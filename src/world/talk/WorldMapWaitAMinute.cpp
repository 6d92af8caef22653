/*
 * Plays an interlude whose timing lies in an animation clip. Play shows the object and starts the
 * clip, OnAnimationCall sends the clip's named calls to the matching method, and Finish hides the
 * object and calls back. _bg's alpha is the one value the clip has to fade, since FollowBackground
 * copies it to the other parts after each frame's update.
 */
#include "world/talk/WorldMapWaitAMinute.h"

#include <algorithm>
#include <utility>

#include "core/ExtensionMethod.h"
#include "engine/Log.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"

COMPONENT(WorldMapWaitAMinute);

// The callback is taken out before it runs, so it may call Play itself. The loop then also calls
// back what that inner Play has stored, and none is overwritten unheard.
void WorldMapWaitAMinute::Play(std::function<void()> inCallback) {
    while (const auto replaced = std::exchange(_callback, {})) replaced();
    _callback = std::move(inCallback);
    gameObject->SetActive(true);
    _animator->Play("Play");
    // Copied at once, so that the parts don't keep the alpha of the last run until LateUpdate.
    _bg->color = {1, 1, 1, 0};
    FollowBackground();
}

void WorldMapWaitAMinute::FollowBackground() {
    const float alpha = _bg->color.a;
    for (const auto& figure : _skelAnimFadeChildren) figure->slotColor.a = alpha;
    for (const auto& text : _textFadeChildren) text->color.a = alpha;
    for (const auto& image : _imgFadeChildren) image->color.a = alpha;
}

bool WorldMapWaitAMinute::OnAnimationCall(std::string_view operation, const std::string& text) {
    if (operation == "PlaySpineAnimations") PlaySpineAnimations(text);
    else if (operation == "ChangeText") ChangeText(text);
    else if (operation == "Finish") Finish();
    else return false;
    return true;
}

void WorldMapWaitAMinute::PlaySpineAnimations(const std::string& inArrKey_AnimName_Loop) {
    for (const std::string& entry : Text::Split(inArrKey_AnimName_Loop, ',')) {
        auto parts = Text::Split(entry, ':');
        // Parts that are left out become empty strings instead of being read past the end.
        parts.resize(3);
        const auto figure = std::ranges::find(_animInfos, parts[0], &SpineAnimationInfo::Key);
        if (figure == _animInfos.end()) Log::Warning("The interstitial has no figure " + parts[0]);
        else figure->Animation->Play(parts[1], ExtensionMethod::BoolValue(parts[2]));
    }
}

void WorldMapWaitAMinute::ChangeText(const std::string& inLocaleText_DotCount) {
    auto parts = Text::Split(inLocaleText_DotCount, ':');
    parts.resize(2);
    // A negative count gives no dots; cast to size_t it would ask for a huge string. With "KEY:2"
    // the localized text loses its own dots and gets two.
    const std::string dots(size_t(std::max(0, ExtensionMethod::IntValue(parts[1]))), '.');
    _text->SetText(Text::Replace(ProjectExtensions::Locale(parts[0]), ".", "") + dots);
}

void WorldMapWaitAMinute::Finish() {
    gameObject->SetActive(false);
    // Hidden and emptied first, so a callback that calls Play again leaves the new run visible and
    // its callback stored.
    if (const auto callback = std::exchange(_callback, {})) callback();
}

void WorldMapWaitAMinute::SpineAnimationInfo::Describe(Fields& field) { FIELDS(field, Key, Animation); }

void WorldMapWaitAMinute::Describe(Fields& field) {
    FIELDS(field, _text, _animator, _bg, _animInfos, _skelAnimFadeChildren, _textFadeChildren, _imgFadeChildren);
}
