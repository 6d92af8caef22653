#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/Math.h"
#include "engine/motion/Ease.h"

class Parameters;

// What the story and the map's objects ask of the map's interface, through the MessageBroker. Without an interface
// nobody calls back: whoever would wait asks MessageBroker::HasReceivers first. A callback may be empty.
namespace MessageWorldMapUI {

// In: from the colour to the clear view. Without time it calls back at once.
struct MessageFadeInOut {
    bool FadeIn = false;
    ::Color Color;
    float Time = 0;    // seconds
    std::string Text;  // stands on the colour after a fade out
    EEase Ease = EEase::LINEAR;
    std::function<void()> Callback;
};

struct MessageBeginNextMissionPanel {
    std::string MissionId;
    float Duration = 0;  // seconds
};

struct MessageEndNextMissionPanel {
    std::string MissionId;
};

struct MessageShowPicture {
    std::function<void()> Callback;  // when it is hidden again
    std::string PictureName;
    std::string Type;  // "Image" or "Prefab"; any other calls back at once
    std::string BeginningAnimationName, EndAnimationName;
    std::vector<std::string> TouchAlerts;  // text keys
    float DelayTime = 0;                   // seconds until a tap closes it
};

struct MessageHidePicture {};

// The bars at the top and the bottom; ignored while the interface is locked.
struct MessageSetAllUIActive {
    bool Active = false;
};

struct MessageShowNormalMissionList {
    std::function<void(bool)> Callback;
};

// The popup in front of the player's next stage.
struct MessageStartPuzzle {};

struct MessageSubtitleReward {
    std::string MissonId;
    std::function<void(const Parameters&)> Callback;
};

struct MessageBtnFastForwardEnable {
    bool Enable = false;
};

struct MessagePlayToWaitAMinute {
    std::function<void()> Callback;  // when the popup has closed
};

// How far a long touch has come.
struct MessageUpdateTouchProgressBarRatio {
    float Ratio = 0;
    Vector3 Position;  // in the world
};

struct MessageCancelSkinSelection {
    std::function<void(bool wasOpen)> Callback;
};

struct MessagePlaySkinSelection {
    std::string GroupId;
    std::function<void(const std::string& skinId)> Callback;
    bool IsMissionMode = false;
    Vector3 TargetPosition;  // in the world
    int order = -1;
};

// The look and the pitch of fast forward.
struct MessageSetNoiseFilter {
    bool Enabled = false;
};

// The mark on a recording of the screen.
struct MessageRecordBI {
    bool Enabled = false;
    std::string BIPath;  // of its picture; empty keeps the one it has
};

struct MessageUILock {
    bool Locked = false;
};

}  // namespace MessageWorldMapUI
