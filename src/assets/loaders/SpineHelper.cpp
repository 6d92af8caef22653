/*
 * Starts animations on a skeleton and keeps an idle figure moving. PlayByRate chains itself: each
 * animation's completion calls it again, and what is playing then decides whether the first entry
 * comes next or a draw.
 */
#include "assets/loaders/SpineHelper.h"

#include "core/ExtensionMethod.h"
#include "engine/Log.h"
#include "engine/motion/Skeleton.h"
#include "engine/values/Random.h"
#include "sound/SoundManager.h"

namespace {

Skeleton::Handler IgnoringName(std::function<void()> callback) {
    // An empty callback stays an empty handler; wrapped in the lambda, it would throw when called.
    if (!callback) return {};
    return [callback = std::move(callback)](const std::string&) { callback(); };
}

// Null when all rates are 0.
const AnimationRateData* PickByRate(const std::vector<AnimationRateData>& entries) {
    int sum = 0;
    for (const auto& entry : entries) sum += entry.rate;
    // With rates 3 and 1, a drawn 2 falls to -1 at the first entry and takes it; a drawn 3 falls
    // to 0 there, then to -1 at the second. An entry with rate 0 is never taken.
    int drawn = Random::Int(0, sum);
    for (const auto& entry : entries)
        if ((drawn -= entry.rate) < 0) return &entry;
    return nullptr;
}

}  // namespace

const std::string& SpineHelper::GetCurrent(const Skeleton& skeleton) { return skeleton.AnimationName(); }

bool SpineHelper::IsPlaying(const Skeleton& skeleton, std::string_view animationName) {
    return !animationName.empty() && GetCurrent(skeleton) == animationName;
}

void SpineHelper::Play(Skeleton& skeleton, std::string_view animationName, bool loop, std::function<void()> onComplete,
                       std::function<void()> onEvent) {
    skeleton.Play(animationName, loop, IgnoringName(std::move(onComplete)), IgnoringName(std::move(onEvent)));
}

void SpineHelper::PlayByRate(Skeleton& skeleton, std::vector<AnimationRateData> animationRates) {
    if (animationRates.empty()) return Log::Error("No animations to choose from for " + skeleton.gameObject->name);
    // A draw is made only when the first entry was playing. A single entry just repeats.
    const bool picks = animationRates.size() > 1 && IsPlaying(skeleton, animationRates.front().animationName);
    const AnimationRateData* next = picks ? PickByRate(animationRates) : &animationRates.front();
    if (!next) return;
    // Played without looping, so that its completion leads to the next choice. The callback has
    // its own copy of the list but only refers to the skeleton.
    Play(skeleton, next->animationName, false, [&skeleton, animationRates] { PlayByRate(skeleton, animationRates); });
    if (picks && !ExtensionMethod::IsNullOrEmpty(next->sfxName)) SoundManager::Instance().PlaySFX(next->sfxName);
}
