#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "ui/AnimationRateData.h"

class Skeleton;

// Plays the animations of a skeleton, in the world or on a canvas.
namespace SpineHelper {

const std::string& GetCurrent(const Skeleton& skeleton);  // "" when it has none
bool IsPlaying(const Skeleton& skeleton, std::string_view animationName);

// The callbacks end with the next play. A loop completes once a pass.
void Play(Skeleton& skeleton, std::string_view animationName, bool loop = false, std::function<void()> onComplete = {},
          std::function<void()> onEvent = {});

// Idles until another play: the first entry, then one of all chosen by rate, with its sound, then the first again.
void PlayByRate(Skeleton& skeleton, std::vector<AnimationRateData> animationRates);

}  // namespace SpineHelper
