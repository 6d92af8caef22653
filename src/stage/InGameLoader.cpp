#include "stage/InGameLoader.h"

#include "app/LoadingManager.h"
#include "app/SceneParamManager.h"
#include "app/StreamingVideo.h"
#include "engine/Log.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/obstacles/cleaner/RobotCleanerManager.h"
#include "server/LeavingAlert.h"
#include "sound/SoundManager.h"
#include "stage/InGame.h"
#include "stage/records/InGameDataManager.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"

COMPONENT(InGameLoader);

void InGameLoader::Describe(Fields& field) { FIELDS(field, _inGame); }

void InGameLoader::Init(bool isRestart) {
    if (!SceneParamManager::Instance().GetParam())
        return Log::Error("GameMain 씬은 인게임테스터나 월드맵을 통해서 실행해주세요!");
    ClearScreen();
    _inGame->Init([this] { OnBuilt(); }, isRestart);
}

void InGameLoader::ClearScreen() {
    PopupManager::Instance().Clear();
    SimpleLoading::Hide();
}

void InGameLoader::OnBuilt() {
    SoundManager::Instance().StopGroup("bgm");
    SoundManager::Instance().RemoveAllAudioClips();
    LoadingManager::Instance().Hiding();  // after that, or its own sound would be cut off
    if (LeavingAlert::isOpen) return;     // nothing opens behind that alert
    if (HasRobotCleanerVideo()) PlayRobotCleanerVideo();
    else _inGame->Process();
}

// Before the stage that introduces the robot cleaner. The stage is silent until it is over.
bool InGameLoader::HasRobotCleanerVideo() const {
    return RobotCleanerManager::IsCleanerStage() && !EveryoneTubeManager::it().IsPlaying();
}

void InGameLoader::PlayRobotCleanerVideo() {
    const auto player = StreamingVideo::Create();
    if (!player) return _inGame->Process();
    player->PlayVideo(StreamingVideo::VideoName_RobotCleaner, WhileThere(*this, [this] { _inGame->Process(); }));
}

void InGameLoader::GoToNextEveryoneTubeStage() {
    ClearScreen();
    _inGame->LoadNextEveryoneTubeLevel();
}
