#include "world/script/SoundData.h"

#include <stdexcept>

#include "engine/values/Text.h"
#include "sound/SoundManager.h"

namespace ScriptEventData {

SoundData::SoundData(std::string_view clipAtGroup) {
    const auto parts = Text::Split(clipAtGroup, '@');
    if (parts.size() < 2) throw std::runtime_error("a sound is written clip@group");
    _clip = parts[0];
    _group = parts[1];
}

void SoundData::Play() const { SoundManager::Instance().Play(_clip, _group); }
void SoundData::Stop() const { SoundManager::Instance().StopClip(_clip, _group); }

}  // namespace ScriptEventData
