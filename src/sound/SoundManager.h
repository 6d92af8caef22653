#pragma once

#include <string_view>

#include "core/QORBehaviour.h"
#include "core/Singleton.h"

// Plays the game's sounds by name, in groups with a volume of their own.
class SoundManager : public Singleton<SoundManager> {
public:
    // Delays are milliseconds.
    void Play(std::string_view /*clip*/, std::string_view /*group*/, unsigned /*delay*/ = 0) {}
    void PlaySFX(std::string_view /*clip*/, unsigned /*delay*/ = 0) {}
    void PlayThemaBGM(std::string_view /*clip*/) {}             // in place of the music that plays
    void PlayBGM(std::string_view /*clip*/, unsigned /*delay*/ = 0) {}
    void PlayWithClipAtGroup(std::string_view /*clipAtGroup*/, unsigned /*delay*/ = 0) {}        // "clip@group"

    void StopGroup(std::string_view /*group*/) {}
    void PauseAll() {}
    void ResumeAll() {}                                         // what PauseAll has paused
    void RemoveAllAudioClips() {}                               // frees their memory; who plays one loads it anew
};
