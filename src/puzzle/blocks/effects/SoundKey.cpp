/*
 * Splits a key at its commas and plays the entries in turn.
 */
#include "puzzle/blocks/effects/SoundKey.h"

#include "engine/values/Text.h"
#include "sound/SoundManager.h"

void SoundKey::Play(std::string_view key) {
    for (const auto& clipAtGroup : Text::Split(key, ",")) SoundManager::Instance().PlayWithClipAtGroup(clipAtGroup);
}
