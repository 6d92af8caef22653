#pragma once

#include <string_view>

// The sounds that an animation names in one text: "clip,clip@group".
namespace SoundKey {
void Play(std::string_view key);
}
