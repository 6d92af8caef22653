#include "server/ServerSilence.h"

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
    if (ServerReach::isSilent && !_lookOut) _lookOut = _host.StartRoutine(Co_LookOut(_look));
}

bool ServerSilence::NoteAnswer() {
    _isSure = _isTold = false;
    if (!ServerReach::isSilent) return false;
    ServerReach::isSilent = false;
    _lookOut.Stop();
    return true;
}

// One lost answer says little, so the first look comes soon.
Routine ServerSilence::Co_LookOut(Look look) {
    for (double pause = FIRST_LOOK; ServerReach::isSilent; pause = BETWEEN_LOOKS) {
        co_await Seconds(pause);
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
