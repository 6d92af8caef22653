#include "app/intro/IntroManager.h"

#include "app/AppManager.h"
#include "app/LoadingManager.h"
#include "app/StreamingVideo.h"
#include "core/GameConfig.h"
#include "core/ResourceName.h"
#include "core/routines/WaitForSignal.h"
#include "data/model/ServerModel.h"
#include "data/model/clocks/HeartSimulator.h"
#include "data/statics/service/OfflineAction.h"
#include "device/AnalyticsManager.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"
#include "server/Server.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "server/offline/UploadOfflineLog.h"
#include "sound/SoundManager.h"
#include "stage/InGameStarter.h"
#include "stage/items/InGameItemManager.h"
#include "stage/records/Attempt.h"
#include "ui/popup/PopupManager.h"
#include "ui/rewards/PopupAllClear.h"

COMPONENT(IntroManager);

void IntroManager::Start() {
    AnalyticsManager::SendEvent(AnalyticsManager::EventType::intro_scene_start);
    _video = StreamingVideo::Create();
    if (_video) SoundManager::Instance().PauseAll();
    if (!_video) return OnNextScene();

    _video->SetSubtitle({{0.5f, 3.9f, "FILM_OPENING_1"},
                         {4.3f, 7.9f, "FILM_OPENING_2"},
                         {8.3f, 11.9f, "FILM_OPENING_3"},
                         {12.3f, 15.9f, "FILM_OPENING_4"}});
    _video->PlayVideo(StreamingVideo::VideoName_OccupyNooklingsOpening, WhileThere(*this, [this] { OnNextScene(); }));
    StartRoutine(Co_UncoverFilm());
}

// A film that can't be had leaves the loading screen there until the stage has its own.
Routine IntroManager::Co_UncoverFilm() {
    co_await Until([this] { return _video && _video->HasEntered(); });
    LoadingManager::Instance().Hiding();
}

void IntroManager::OnNextScene() {
    if (_video && _video->IsVideoShowing) _video->Pause();
    ShowPopupPuzzle();
    AnalyticsManager::SendEvent(AnalyticsManager::EventType::intro_scene_end);
}

void IntroManager::ShowPopupPuzzle() {
    const std::string stageId = ResourceName::GetStageID(ServerModel::Instance().currentStage());
    if (InGameStarter::Load(stageId, GameConfig::PrevWorldMapInfo())) {
        StartRoutine(Co_TryToStartGame(stageId));
        return;
    }
    LoadingManager::Instance().Hiding();
    PopupManager::Instance().Show<PopupAllClear>({}, [](const Parameters&) { AppManager::GoToTitle(false); });
}

// Pays the boosters and the heart, if there is one. The stage starts whatever the server answers.
Routine IntroManager::Co_TryToStartGame(std::string stageId) {
    Server& server = Server::Instance();
    ServerModel& model = ServerModel::Instance();
    Json calls = Json::Array();
    {
        const OfflineValidationDataManager::OneChange change;
        Attempt::GiveBack();
        if (const Json boosters = InGameItemManager::it().ConvertEquippedItemToJSON())
            calls.Add(server.item_use({}, ResourceName::GetReverseStageID(stageId), boosters, true));
        std::string paid;
        if (model.HasHeart() && !model.AreHeartsEndless()) {
            calls.Add(server.userAttr_heart_decr({}, 1, model.heartSimulator->IsFull(), true));
            paid = Text::Format("{0}:0:1", ServerStatics::OfflineAction::TYPE_HEART);
        }
        Attempt::Begin(paid);
    }

    UploadOfflineLog();
    model.Dispatch("user_attr");
    WaitForSignal answered;
    server.batch(answered, calls);
    co_await answered.Wait();
    InGameStarter::Start(stageId, 1);
}
