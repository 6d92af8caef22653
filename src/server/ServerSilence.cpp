#include "server/ServerSilence.h"

#include <algorithm>

#include "app/LoadingManager.h"
#include "core/ResourceName.h"
#include "engine/objects/Component.h"
#include "engine/objects/Scene.h"
#include "engine/platform/Device.h"
#include "server/ServerReach.h"
#include "server/WaitingPlayer.h"

// Only that the device is there without a network says nothing about the server. But one that was silent before is
// looked for all the same, or the silence would never end.
void ServerSilence::NoteMissingAnswer() {
    if (Device::NetworkStatus() != "NOT_CONNECTED") {
        _triedAt = Time::real;
        _isSure = _isSure || ServerReach::KeepsWaiting();
        ServerReach::isSilent = true;
    }
    if (ServerReach::isSilent && !_lookOut) _lookOut = _host.StartRoutine(Co_LookOut(_look, _nextPause));
}

bool ServerSilence::NoteAnswer(bool isToSmallQuestion) {
    static constexpr double LONGEST_PAUSE = 120;  // seconds
    _isSure = _isTold = false;
    if (!isToSmallQuestion) _nextPause = FIRST_LOOK;
    if (!ServerReach::isSilent) return false;
    if (isToSmallQuestion) _nextPause = std::min(2 * _nextPause, LONGEST_PAUSE);
    ServerReach::isSilent = false;
    _lookOut.Stop();
    return true;
}

// One lost answer says little, so the first look comes soon. The pause goes on while the computer sleeps.
Routine ServerSilence::Co_LookOut(Look look, double firstPause) {
    for (double pause = firstPause; ServerReach::isSilent; pause = BETWEEN_LOOKS) {
        const double due = Time::real + pause;
        co_await Until([due] { return Time::real >= due; });
        co_await look();
    }
}

// Whoever has found the server silent at the title reads of it on the map.
void ServerSilence::TellPlayer() {
    if (!_isSure || _isTold) return;
    if (Scene::Active().Name() == ResourceName::SCENE_TITLE || LoadingManager::Instance().IsShowing()) return;
    _isTold = true;
    WaitingPlayer::Reads("SERVER_IS_SILENT");
}
