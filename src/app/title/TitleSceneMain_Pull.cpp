#include <tuple>
#include <utility>

#include "account/QorVXP.h"
#include "account/agegate/AgeGateManager.h"
#include "account/settings/PopupPolicyAgree.h"
#include "app/AppControllers.h"
#include "app/loading/LoadingPicture.h"
#include "app/loading/SeasonSwitch.h"
#include "app/title/TitleSceneMain.h"
#include "app/title/TitleWaits.h"
#include "core/ExtensionMethod.h"
#include "core/ResourceName.h"
#include "core/WorldFiles.h"
#include "core/platform/NetworkHelper.h"
#include "core/platform/QorBuildSettings.h"
#include "core/platform/QorPaymentSettings.h"
#include "core/routines/WaitForAnswer.h"
#include "data/PTEnums.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/clocks/HeartSimulator.h"
#include "data/model/records/UserProfile.h"
#include "data/statics/Setting.h"
#include "data/statics/events/PermanentEvent.h"
#include "device/adverts/ADsWrapper.h"
#include "engine/Log.h"
#include "engine/platform/Attribution.h"
#include "engine/values/DateTime.h"
#include "engine/values/Text.h"
#include "events/EventController.h"
#include "events/EventHelper.h"
#include "events/shared/LatePoints.h"
#include "locale/ProjectExtensions.h"
#include "server/KeptCalls.h"
#include "server/Server.h"
#include "server/ServerFailure.h"
#include "server/ServerReach.h"
#include "server/ServerRequestManager.h"
#include "server/SessionManager.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "stage/InGameMissionFinisher.h"
#include "stage/records/ClearBooks.h"
#include "stage/records/InGameDataManager.h"
#include "storage/Stored.h"
#include "world/WorldMapUserFlagDataManager.h"

// The title's steps that send what the last run has left, and fetch the player's state

namespace {

constexpr PlayerValue<std::string> KOCHAVA_DEVICE_ID{"KOCHAVA_DEVICE_ID", EOnce::THE_DEVICES};  // the server has it
constexpr int SILENT_PULLS = 3;  // that may fail before the player is told

Routine Co_SendBatch(Json calls, WaitForAnswer answer = {}) {
    Server::Instance().batch(answer.Receiver(), calls);
    co_await answer.Wait();
}

// The player has said so.
Routine Co_TryServer() {
    if (!ServerReach::isSilent) co_return;
    const WaitForAnswer answer;
    ServerRequestManager::Instance().TryServer(answer.Receiver());
    co_await answer.Wait();
}

// A reply adds to these and never takes away. So they are emptied for the pull.
auto PulledTables(ServerModel& model) {
    return std::tie(model.item_list, model.item_set, model.mission_stat_set, model.structure_skins_set,
                    model.structure_stat_set, model.character_set, model.user_flag_set, model.friend_set,
                    model.friend_stage_set, model.payment_stats_total_set, model.ev_mission_stat_set,
                    model.pulledWorld);
}

auto Empty(const auto& tables) {
    return std::apply([](auto&... table) { return std::make_tuple(std::exchange(table, {})...); }, tables);
}

static constexpr Setting SESSION_TIMEOUT{"session_timeout", 300.f};  // seconds away after which a new session begins

Json CallsOfFirstPull(const std::string& attributionId) {
    Server& server = Server::Instance();
    Json calls = Json::Array();
    calls.Add(server.userAttr({}, true));
    calls.Add(server.item({}, true));
    calls.Add(server.mission({}, true));
    calls.Add(server.eventworld_mission({}, true));
    calls.Add(server.stage_info({}, true));
    calls.Add(server.wepisode({}, true));
    calls.Add(server.structure({}, {}, true));
    calls.Add(server.skin({}, {}, true));
    calls.Add(server.character({}, {}, true));
    calls.Add(server.userflag({}, true));
    calls.Add(server.payment_payment_stat({}, true));
    calls.Add(server.friend_list({}, true));
    calls.Add(server.stage_friend_stage({}, true));
    if (PopupPolicyAgree::UNSENT.Get()) calls.Add(server.userAgree_update({}, true));
    calls.Add(server.userAgree({}, true));
    calls.Add(server.userProfile({}, true));
    calls.Add(server.team({}, true));

    SessionManager& sessions = SessionManager::Instance();
    const float longestPause = SESSION_TIMEOUT();
    if (sessions.Init(ServerModel::Instance().user_id(), longestPause))
        if (const Json times = sessions.GetSessionTimeData(); times.Count() > 0)
            calls.Add(server.vxp_sessiontime({}, times, true));

    calls.Add(server.roulette_interval({}, false, true));
    if (!QorPaymentSettings::IsEuropeanEdition() && ADsWrapper::Instance().EnableSystem())
        calls.Add(server.advertise({}, true));
    if (!attributionId.empty()) calls.Add(server.kochava_user_set({}, attributionId, true));
    return calls;
}

// 1: a new player's picture is shown to others, in the European edition
static constexpr Setting PROFILE_DEFAULT_VISIBILITY_EU{"profile_default_visibility_eu", 0};
// 1: a new player's picture is shown to others, elsewhere
static constexpr Setting PROFILE_DEFAULT_VISIBILITY_GB{"profile_default_visibility_gb", 1};

void AddProfile(Json& calls) {
    const ServerModel& model = ServerModel::Instance();
    const auto profile = model.user_profile;

    int isVisible =
        QorPaymentSettings::IsEuropeanEdition() ? PROFILE_DEFAULT_VISIBILITY_EU() : PROFILE_DEFAULT_VISIBILITY_GB();
    if (profile && !ExtensionMethod::IsNullOrEmpty(profile->img_visible))
        isVisible = ExtensionMethod::IntValue(profile->img_visible);
    calls.Add(QorVXP::UpdateProfile(isVisible, true));

    // A player who has only told their age was born on this day of that year.
    const bool hasToldAge = UserFlagExtension::USER_AGE.Has();
    const int age = hasToldAge ? UserFlagExtension::USER_AGE.Get() : -1;
    const bool isBirthdayKnown = profile && !ExtensionMethod::IsNullOrEmpty(profile->birthday);
    if (!hasToldAge || age < AgeGateManager::Instance().BasisAge() || isBirthdayKnown) return;
    const std::string birthday = model.localServerTime().AddYears(-age).ToText("yyyyMMdd");
    calls.Add(Server::Instance().userProfile_update_age({}, age, birthday, true));
}

}  // namespace

// Axes and what the events know of that the last session could not book any more.
Routine TitleSceneMain::PROC_UPDATE_INGAME_CACHED_DATA() {
    InGameMissionFinisher::RequestUsedAxItemCall();
    for (auto* event : EventHelper::EventInstances()) event->SendUnsent();
    co_return;
}

// The device books a clear as soon as the goals are met. It may have got lost on its way to the server, as when the
// player has been to another device meanwhile; only now it is known what the server has.
void TitleSceneMain::SettleLastClears() {
    InGameDataManager& played = InGameDataManager::it();
    const int next = ServerModel::Instance().currentStage();
    const bool areLost = ClearBooks::BookLost();
    const bool isLastKnown =
        played.HasCachedClearInfo() && ResourceName::GetReverseStageID(played.GetCashedClearInfoStageId()) < next;
    const bool isOnline = _needServerModelUpdate && NetworkHelper::IsOnline();
    if (!areLost && isLastKnown && isOnline) played.RemoveClearInfoCache();
    played.StageClearInfoUpdated = ClearBooks::FinishCutShort() || areLost;
    if (isOnline) ClearBooks::SendTeamPoints();
}

Routine TitleSceneMain::PROC_PRELOAD() {
    LoadingPicture::Background();  // read by the time it covers the title, on a slow machine too
    if (_preloadStep == EPreloadStep::NONE) {
        _preloadStep = EPreloadStep::BEGAN;
        co_await PROC_INIT_CONTROLLERS();
        co_await TRY_TO_PULL_DATA_FROM_GAME_SERVICE_SERVER();
        EventHelper::PreCheck(false);
        co_await TRY_TO_PULL_DATA_FROM_GAME_SERVICE_SERVER2();
        if (_needServerModelUpdate) LatePoints::Send();  // last, so that nobody waits behind them
        SettleLastClears();
        WorldMapUserFlagDataManager::Instance().Init();
        _preloadStep = EPreloadStep::ENDED;
    }
    SendBeacon(7);

    using enum AgeGateManager::ERegulation;
    AgeGateManager& ageGate = AgeGateManager::Instance();
    ageGate.Init(AgeGateManager::EScreenStyle::Landscape, ExtensionMethod::IntValue(QorBuildSettings::XPROMO_APP_ID),
                 ServerModel::Instance().user_id());
    ageGate.SetRegulation(QorPaymentSettings::IsEuropeanEdition() ? GDPR : COPPA);
}

// Offline the cached state stands, unless its log may not wait any longer, or it is of a world that has closed. So it
// does when the server stays out of reach while the network is there, as with a line that has gone dead.
Routine TitleSceneMain::TRY_TO_PULL_DATA_FROM_GAME_SERVICE_SERVER() {
    const auto isUploadDue = [] { return OfflineValidationDataManager::Instance().NeedServerUpdate(); };
    if (!_needServerModelUpdate && !isUploadDue() && GameConfig::HasPulledWorld()) co_return;
    const std::string needsNetwork = ProjectExtensions::Locale("NEED_LOG_VAILDATION_UPDATE");
    if (isUploadDue()) ServerReach::secondsLeft = ServerReach::NO_LIMIT;
    while (isUploadDue() && !NetworkHelper::IsOnline()) {
        co_await TitleWaits::Co_Alert(needsNetwork);
        co_await Co_TryServer();
    }

    ServerModel& model = ServerModel::Instance();
    for (int attempt = 1;; ++attempt) {
        if (ServerRequestManager::Instance().userId().empty()) co_return GoToTitle();

        // The owners of kept calls need the player's flags when they hear of an answer. So they come before the pull.
        const WaitForAnswer heard;
        KeptCalls::SendAgain(heard.Receiver());
        co_await heard.Wait();

        const bool hadMissions = !model.mission_stat_set.IsEmpty();
        const std::string attributionId = KOCHAVA_DEVICE_ID.Has() ? "" : Attribution::DeviceId();
        const WaitForAnswer answer;
        if (heard.IsYes() || KeptCalls::ArePutOff()) {
            auto known = Empty(PulledTables(model));
            co_await Co_SendBatch(CallsOfFirstPull(attributionId), answer);
            if (!answer.IsYes()) PulledTables(model) = std::move(known);
        }
        if (answer.IsYes()) {
            const bool isWhole = !hadMissions || !model.mission_stat_set.IsEmpty();
            if (isWhole) OfflineValidationDataManager::Instance().PutBackUnseenRecords();
            Server::Instance().wendel_reward({}, false);
            SessionManager::Instance().RemoveSessionTimeData();
            PopupPolicyAgree::UNSENT.Forget();
            if (!attributionId.empty()) KOCHAVA_DEVICE_ID.Set(attributionId);
            GameConfig::NotePulledWorld();
            if (isWhole) co_return;
        }
        const bool isGivenUp = attempt >= SILENT_PULLS || !NetworkHelper::IsOnline();
        const bool isOutOfReach = ServerFailure::IsAnswerLost() && isGivenUp;
        if (isOutOfReach && !isUploadDue() && _localServerDataLoaded && LoadCachedState()) {
            ContinueOffline();
            if (GameConfig::HasPulledWorld()) co_return SeasonSwitch::ResyncStatics();
        }
        if (isUploadDue() || !_localServerDataLoaded || isGivenUp) {
            co_await TitleWaits::Co_Alert(needsNetwork);
            co_await Co_TryServer();
        }
    }
}

Routine TitleSceneMain::TRY_TO_PULL_DATA_FROM_GAME_SERVICE_SERVER2() {
    if (!_needServerModelUpdate || !NetworkHelper::IsOnline()) co_return;
    Json calls = Json::Array();
    AddProfile(calls);
    const std::vector<EventHelper::EventBase*> events = EventHelper::EventInstances();
    for (auto* event : events) event->AddPullCalls(calls);
    const auto campaigns = AppControllers::Instance().Get<EventController>();
    campaigns->RequestEssentialServerModel(calls);
    co_await Co_SendBatch(calls);
    campaigns->UpdateManualy();
    for (auto* event : events) co_await event->Co_Pull();
}
