#include "assets/loaders/BundleAsset.h"
#include "core/ExtensionMethod.h"
#include "core/platform/NetworkHelper.h"
#include "core/routines/WaitForSignal.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/Time.h"
#include "engine/templates/Template.h"
#include "engine/values/Text.h"
#include "events/burrito/InGameBurritoController.h"
#include "events/quillon/InGameQuillonClearReward.h"
#include "events/quillon/InGameQuillonController.h"
#include "events/quillon/InGameQuillonCutScene.h"
#include "events/quillon/Quillon.h"
#include "events/quillon/QuillonTutorial.h"
#include "events/quillon/UIBookmarkQuillon.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/EnvironmentLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/board/background/InGameBGPainter.h"
#include "puzzle/goals/MissionManager.h"
#include "server/ServerReach.h"
#include "sound/SoundManager.h"
#include "stage/display/clear/InGameClearEffect.h"
#include "stage/display/grid/UIGridButtonBase.h"
#include "stage/events/InGameEventManager.h"
#include "stage/popups/PopupInGameStart.h"
#include "stage/records/Attempt.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "ui/Fading.h"
#include "ui/popup/PopupManager.h"

// Quillon in a stage

namespace EventHelper {

bool Quillon::ActsInStage() const { return (RoundOfStage() && IsBatteryUsable()) || IsTested(); }

Owned<InGameEventController> Quillon::MakeStageController() const { return MakeOwned<InGameQuillonController>(); }

EGridButtonID Quillon::StageButton() const {
    return RoundOfStage() && !IsBatteryFull() && !_isOfflineMode ? EGridButtonID::QUILLON : EGridButtonID::NONE;
}

int Quillon::StageBackground() const {
    return RoundOfStage() && IsBatteryFull() ? InGameBGPainter::BG_ID_EVENT_QUILLON : 0;
}

// Quillon's cut scene plays once for each stage and round. The device notes "ROUND:STAGE" of the last one.

static bool CutSceneActiveRequired() {
    const auto last = ELOCAL_DATA_KEY::QUILLON_INGAME_CUT_SCENE_ACTIVE.Get();
    if (last.empty()) return true;
    const auto parts = Text::Split(last, ':');
    const auto runs = Quillon::It().Running();
    if (parts.size() != 2 || runs.empty()) return false;
    return ExtensionMethod::IntValue(parts[0]) != runs.front()->subevent_id ||
           ExtensionMethod::IntValue(parts[1]) != MissionManager::it().TrimmedStageId();
}

static void SetCutSceneLocalData() {
    const auto runs = Quillon::It().Running();
    if (runs.empty()) return;
    ELOCAL_DATA_KEY::QUILLON_INGAME_CUT_SCENE_ACTIVE.Set(
        Text::Format("{0}:{1}", runs.front()->subevent_id, MissionManager::it().TrimmedStageId()));
}

static void DisplayQuillonCutScene() {
    if (!CutSceneActiveRequired()) return;
    const auto plan = BundleAsset<Template>("quillon", "InGameQuillonCutScene");
    if (!plan) return;
    const auto scene =
        plan->Instantiate<InGameQuillonCutScene>(LayerManager::it().EffectLayer()->CanvasEffectLayer().Get());
    scene->transform->SetLocalPosition({});
    scene->Show([scene] { GameObject::Destroy(scene->gameObject); });
    SetCutSceneLocalData();
}

static bool BeginsWith(const EventBlockDropper* blocks) {
    return blocks && blocks->BlockRange() && blocks->DropsBeforeFirstMove();
}

// Burritos that come before the first move come together with his bombs.
Routine Quillon::Co_EnterStage(Ref<InGameInitialMotionHandler>) {
    constexpr float SECONDS = 1;
    const InGameEventManager& events = InGameEventManager::it();
    if (!events.IsNooklingsQuillonActive()) co_return;
    DisplayQuillonCutScene();
    SoundManager::Instance().PlaySFX("Quillon_Robotnooklings_start");
    LayerManager::it().EnvironmentLayer()->DisplayBgMotion("in", false);
    co_await Seconds(SECONDS);
    if (auto* bombs = InGameQuillonController::InStage(); BeginsWith(bombs)) co_await bombs->Co_DoQuillon();
    if (auto* burritos = events.ControllerOf<InGameBurritoController>(); BeginsWith(burritos))
        co_await burritos->Co_DoBurrito();
}

// The end of a stage

static void DisplayQuillonReward(std::function<void()> callback) {
    const auto plan = BundleAsset<Template>("quillon", "InGameQuillonClearReward");
    const Ref<GameObject> object = plan ? plan->Instantiate() : nullptr;
    if (const auto reward = object ? object->GetComponent<InGameQuillonClearReward>() : nullptr)
        return reward->Display(std::move(callback));
    if (object) GameObject::Destroy(object);
    callback();
}

// The battery that was used up in this stage, as the clear has noted it. Also when the round has ended since it began.
Routine Quillon::Co_CelebrateClear(Ref<InGameClearEffect> scene) {
    const int round = Attempt::RoundOf(EVENT_ID).value_or(0);
    const bool hasHelped = InGameEventManager::it().IsNooklingsQuillonActive() && round != 0;
    if (!hasHelped || GetBackupData(round) == 0) co_return;

    WaitForSignal done, paid;
    if (NetworkHelper::IsOnline()) {
        const auto onTried = [done, paid](bool isSuccess) {
            if (isSuccess) paid.Signal();
            done.Signal();
        };
        ClaimBattery(round, onTried);
        co_await done.Wait();
    }  // else his bookmark claims it later
    scene->HideCharacters();
    if (!paid.GetSignal()) co_return;
    DisplayQuillonReward(done);
    co_await done.Wait();
}

// The popup before a stage

void Quillon::OnStartPopup(PopupInGameStart& popup) {
    if (IsTutorial() && IsActive()) Template::Load(QuillonTutorial::PREFAB_PATH)->Instantiate(popup.transform);
}

Routine Quillon::Co_ExplainAtStart(Ref<PopupInGameStart> popup) {
    const auto bookmark = Cast<UIBookmarkQuillon>(popup->FindBookmark(FACTS.bookmark));
    const auto tutorial = popup->gameObject->GetComponentInChildren<QuillonTutorial>(true);
    if (!IsTutorial() || !bookmark || !tutorial) co_return;
    // While the server is slow there is no quest to explain yet, and the player is free to go.
    for (double waited = 0; waited < ServerReach::PATIENCE && bookmark && !bookmark->IsUpToDate(); co_await NextFrame())
        waited += Time::delta;
    if (!bookmark || !bookmark->IsUpToDate()) co_return;
    co_await Until([popup] { return PopupManager::Instance().topPopup() == popup; });
    co_await tutorial->Co_Show(bookmark);
    co_await RefreshQuest(METHOD_TUTO2, {});
    Fading::Hide(*tutorial->gameObject);
}

void Quillon::AddToStageRecord(Json& events) const {
    if (RoundOfStage()) events.Set("quillon", Gauge());
}

}  // namespace EventHelper
