#include "events/quillon/Quillon.h"

#include <algorithm>

#include "account/QorVXP.h"
#include "core/ExtensionMethod.h"
#include "core/platform/NetworkHelper.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/events/QuestInfo.h"
#include "data/model/records/events/QuillonInfo.h"
#include "data/statics/Setting.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/events/QuillonQuest.h"
#include "data/statics/world/Bookmark.h"
#include "device/adverts/ADsWrapper.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "events/high_level/HighLevel.h"
#include "events/pizza/Pizza.h"
#include "events/quillon/PopupQuillon.h"
#include "events/quillon/UIBookmarkQuillon.h"
#include "events/shared/Keep.h"
#include "events/shared/RoundRequest.h"
#include "events/shared/StagePoints.h"
#include "server/KeptCalls.h"
#include "server/Server.h"
#include "server/ServerFailure.h"
#include "server/UnseenRewards.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "stage/events/InGameEventManager.h"
#include "stage/popups/PopupInGameStart.h"
#include "stage/records/InGameDataManager.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "ui/popup/PopupManager.h"
#include "world/entry/ArrivalPopups.h"

namespace EventHelper {

static constexpr Setting QUILLON_MAX_GAUGE{"quillon_max_gauge", 5};       // the errands that fill Quillon's battery
static constexpr Setting QUILLON_RESET_PRICE{"quillon_reset_price", 50};  // coins for another quest
// The quests that Quillon explains
static constexpr Setting QUILLON_TUTORIAL_QUEST_ID{"quillon_tutorial_quest_id", "10001,10002"};

void Quillon::Reset() {
    EventBase::Reset();
    _isOfflineMode = false;
    _questBeforeRequest.reset();
}

int Quillon::GetRaceId() const {
    const auto rounds = Running();
    return rounds.empty() ? 0 : rounds.front()->subevent_id;
}

// The battery

int Quillon::Gauge() const {
    const auto& info = ServerModel::Instance().quillon_info;
    return info && !HasOldRecords() ? info->gauge : 0;
}

int Quillon::MaxBattery() { return std::max(1, QUILLON_MAX_GAUGE()); }

bool Quillon::IsBatteryFull() const { return !_isOfflineMode && Gauge() >= MaxBattery(); }

// A claim notes the round of its battery, or that it is for a quest.
static constexpr int QUEST = 0;

static const KeptCalls CLAIMS(Quillon::REWARDS, [](const Json& round, const KeptCalls::Answer& answer) {
    if (answer) UnseenRewards::Add(Quillon::REWARDS, UnseenRewards::PaidFor(answer.data, "quillon/quest_reward"));
    else if (round.AsInt() != QUEST && std::ranges::count(Quillon::It().RunningOrInRewardTime(), round.AsInt(),
                                                          &ServerStatics::PermanentEvent::subevent_id) > 0)
        Quillon::It().SetBackupData(round.AsInt(), 1);
});

static bool IsClaimed(int note) {
    return std::ranges::any_of(CLAIMS.Unanswered(), [note](const Json& claim) { return claim.AsInt() == note; });
}

bool Quillon::IsBatteryUsed(int round) const { return round != 0 && (GetBackupData(round) > 0 || IsClaimed(round)); }

bool Quillon::IsBatteryUsable() const { return IsBatteryFull() && !IsBatteryUsed(); }

// The quest

// While the battery is full, a finished quest stays.
bool Quillon::NeedQuest() const {
    const auto& quest = ServerModel::Instance().quest_info;
    return !quest || HasOldRecords() || ExtensionMethod::IntValue(quest->id) == 0 ||
           (!IsBatteryFull() && quest->quest_reward);
}

const ServerStatics::QuillonQuest* Quillon::CurrentQuest() const {
    if (NeedQuest()) return nullptr;
    const int id = ExtensionMethod::IntValue(ServerModel::Instance().quest_info->id);
    return Statics::Instance().quillon_quest.Get(id).get();
}

bool Quillon::IsTutorial() const { return !UserFlagExtension::QUILLON_TUTORIAL.Get(); }

bool Quillon::IsTutorialQuest() const {
    const ServerStatics::QuillonQuest* quest = CurrentQuest();
    if (!quest) return false;
    return std::ranges::count(Text::Split(QUILLON_TUTORIAL_QUEST_ID(), ','), Text::From(quest->id)) > 0;
}

int Quillon::Price() { return QUILLON_RESET_PRICE(); }

Routine Quillon::RefreshQuest(std::string method, std::function<void(bool isAnswered)> callback) {
    if (!IsActive()) co_return;
    bool isAnswered = false;
    co_await Co_AskForQuest(method, &isAnswered);
    const auto popup = PopupManager::Instance().GetPopup<PopupInGameStart>();
    const auto bookmark =
        popup ? Cast<UIBookmarkQuillon>(popup->FindBookmark(ServerStatics::EBookmarkID::QUILLON)) : nullptr;
    if (isAnswered && bookmark) co_await bookmark->StartRoutine(bookmark->Co_RefreshInfo(true));
    if (callback) callback(isAnswered);
}

static std::string IdOfQuest() {
    const auto& quest = ServerModel::Instance().quest_info;
    return quest ? quest->id : std::string();
}

void Quillon::OnQuestKnown() {
    _questBeforeRequest.reset();
    ADsWrapper::SettleEarned(ADsWrapper::AdsType::QuillonQuestRefresh, IdOfQuest());
}

Routine Quillon::Co_FetchQuest(int race, bool isLocalTime) {
    Json calls = Json::Array();
    calls.Add(Server::Instance().quillon({}, isLocalTime, race, true));
    calls.Add(Server::Instance().userAttr({}, true));
    const RoundRequest request(calls);
    co_await request.Wait();
    if (request.HasSucceeded()) OnQuestKnown();
}

// Another quest may have cost an advert or coins. So as long as nobody knows whether it came, no other is asked for.
Routine Quillon::Co_AskForQuest(std::string method, bool* isAnswered) {
    const auto rounds = Running();
    if (rounds.empty()) co_return;
    const auto round = rounds.front();
    const std::string before = _questBeforeRequest.value_or(IdOfQuest());
    if (_questBeforeRequest) {
        co_await Co_FetchQuest(round->subevent_id, round->IsLocalTimeBase());
        if (_questBeforeRequest) co_return;
    }
    if (IdOfQuest() == before) {
        _questBeforeRequest = before;
        const auto& info = ServerModel::Instance().quillon_info;
        if (method == METHOD_AD && !(info && info->free_change_ticket))
            ADsWrapper::HandInEarned(ADsWrapper::AdsType::QuillonQuestRefresh, before);
        const RoundRequest request([&](const ServerCallback& answered) {
            Server::Instance().quillon_getQuest(answered, round->IsLocalTimeBase(), round->subevent_id, method,
                                                EventKeys(), false);
        });
        co_await request.Wait();
        const bool isLost = !request.HasSucceeded() && ServerFailure::IsAnswerLost();
        if (isLost) co_await Co_FetchQuest(round->subevent_id, round->IsLocalTimeBase());
        else OnQuestKnown();
        if (!request.HasSucceeded() && IdOfQuest() == before) co_return;
    }
    *isAnswered = true;
    if (IdOfQuest() != before) ResetProgressData(round->subevent_id, false);  // those points were for the last one
    if (method == METHOD_TUTO2) UserFlagExtension::QUILLON_TUTORIAL.Set(true);
}

// A quest for wins in a row isn't given to whoever has them already. The whole event drops out then.
static bool HasStreakForQuest(const EventBase& event) {
    int streak = 0;
    if (event.EventId() == HighLevel::EVENT_ID) streak = InGameDataManager::it().GetWinningStreakCount();
    else if (event.EventId() == Pizza::EVENT_ID) streak = Pizza::It().GetGauge();
    else return false;
    return std::ranges::any_of(Statics::Instance().quillon_quest, [&](const auto& entry) {
        const ServerStatics::QuillonQuest& quest = *entry.value;
        return quest.event_id == event.EVENT_KEY() && QuillonQuestManager::It().IsWinningStreakQuest(quest) &&
               quest.goal <= streak;
    });
}

// What quests may be about now.
std::string Quillon::EventKeys() const {
    constexpr const char* FRIENDS = "s:1";
    std::vector<std::string> keys;
    for (const EventBase* event : GetActives())
        if (!HasStreakForQuest(*event)) keys.push_back(event->EVENT_KEY());
    if (QorVXP::IsFacebookConnected() && !ServerModel::Instance().friend_set.IsEmpty()) keys.push_back(FRIENDS);
    return Text::Join(keys, ",");
}

// Rewards

void Quillon::ClaimQuest(const ServerStatics::PermanentEvent& round, ServerCallback onTried) {
    if (IsClaimed(QUEST)) return KeptCalls::SendAgain(std::move(onTried));
    CLAIMS.Send(QUEST, Server::Instance().quillon_questClear({}, round.IsLocalTimeBase(), round.subevent_id, true),
                std::move(onTried));
}

void Quillon::ClaimBattery(int round, ServerCallback onTried) {
    const OfflineValidationDataManager::OneChange change(false);
    ResetBackupData(round);
    CLAIMS.Send(round, Server::Instance().quillon_reward({}, round, true), std::move(onTried));
}

void Quillon::OnHeartsPosted(bool isRequest, int friends, Json& calls) {
    using QuestAction = QuillonQuestManager::Const::Action;
    QuillonQuestManager::It().SnsQuestProcess(isRequest ? QuestAction::Request : QuestAction::Send, friends, calls);
}

static bool IsForQuest(int placement) { return placement == int(ADsWrapper::AdsType::QuillonQuestRefresh); }

void Quillon::OnAdvertSeen(int placement) {
    if (IsForQuest(placement)) return;
    Json calls = Json::Array();
    QuillonQuestManager::It().AdsQuestProcess(calls);
    if (calls.Count() > 0) StagePoints::Send({}, calls);
}

Routine Quillon::Co_TakeAdvertReward(int placement, std::string) {
    if (!IsForQuest(placement)) co_return;
    co_await RefreshQuest(METHOD_AD, {});
}

// Points

void Quillon::AddPoints(const ServerStatics::PermanentEvent& round, int points, bool replacesWaiting, Json& outJson) {
    const int version = round.subevent_id;
    const int before = GetProgressData(version), onTheirWay = StagePoints::OnTheirWay(EVENT_ID, version).progress;
    const int waiting = replacesWaiting ? points - onTheirWay : before + points;
    if (waiting != before) outJson.Add(SetProgressData(version, waiting, true));
    if (waiting == 0 || !NetworkHelper::IsOnline()) return;
    StagePoints::Add(outJson, Server::Instance().quillon_addPoint({}, round.IsLocalTimeBase(), version, waiting, true),
                     {.event = EVENT_ID, .round = version, .progress = waiting});
}

void Quillon::AddLateCalls(Json& calls, int race) {
    ServerStatics::PermanentEvent round;
    round.subevent_id = race;
    round.timer_type = 1;
    AddPoints(round, 0, false, calls);
    if (GetBackupData(race) > 0) ClaimBattery(race, {});
}

// What a stage was worth

std::shared_ptr<ServerStatics::PermanentEvent> Quillon::RowOfStage(bool isClearTime) const {
    const auto round = RoundOfStage(isClearTime);
    for (const auto& [id, row] : Statics::Instance().permanent_event)
        if (round && row->event_id == EVENT_ID && row->subevent_id == *round) return row;
    return nullptr;
}

std::optional<ClearReward> Quillon::UpdateClear(Json& outJson, bool afterUpdated) {
    QuillonQuestManager& quests = QuillonQuestManager::It();
    _countedPoints = 0;
    const auto round = RowOfStage(afterUpdated);
    if (!round) return std::nullopt;
    _countedPoints = quests.UpdatePoint_MainStream(*round, PlayResult::Clear, outJson);
    const int race = round->subevent_id;
    const bool hasHelped = InGameEventManager::it().IsNooklingsQuillonActive() && IsBatteryFull();
    if (hasHelped && !IsBatteryUsed(race)) SetBackupData(race, 1);
    return std::nullopt;
}

std::optional<ClearReward> Quillon::UpdateLastMoves(Json& outJson) {
    if (const auto round = RowOfStage(true))
        QuillonQuestManager::It().UpdatePoint_LastMoves(*round, _countedPoints, outJson);
    return std::nullopt;
}

void Quillon::UpdateFail(Json& outJson, bool) {
    if (const auto round = RowOfStage(false))
        QuillonQuestManager::It().UpdatePoint_MainStream(*round, PlayResult::Fail, outJson);
}

void Quillon::UpdateExit(Json& outJson) {
    if (const auto round = RowOfStage(false))
        QuillonQuestManager::It().UpdatePoint_MainStream(*round, PlayResult::Exit, outJson);
}

// The map

static bool IsIntroduced(const ServerStatics::PermanentEvent& round) {
    return ELOCAL_DATA_KEY::QUILLON_SEASON.In(round.subevent_id).Get();
}

bool Quillon::WorldMapKickCondition_Intro() const {
    if (!NetworkHelper::IsOnline()) return false;
    const auto rounds = Running();
    return !rounds.empty() && rounds.front()->GetLeftTime() > TimeSpan() && !IsIntroduced(*rounds.front());
}

int Quillon::RoundOfRecords() const {
    const auto& info = ServerModel::Instance().quillon_info;
    return info ? ExtensionMethod::IntValue(info->race_id) : 0;
}

bool Quillon::HasOldRecords() const {
    const auto round = RoundOfStage();
    return round && HasOtherRecords(*round);
}

std::function<void()> Quillon::KeepRecords() const {
    return EventHelper::Keep<&ServerModel::quillon_info, &ServerModel::quest_info>();
}

// Quillon's bookmark hands over what a quest and a battery bring, and goes with the round. What was earned by then is
// fetched here, and the arrival shows it.
Routine Quillon::Co_Settle(Row round, bool* isDone) {
    const int race = round->subevent_id;
    *isDone = !IsClaimable(*round);
    if (*isDone) co_return;
    Json calls = Json::Array();
    AddPoints(*round, 0, false, calls);
    calls.Add(Server::Instance().quillon({}, round->IsLocalTimeBase(), race, true));
    calls.Add(Server::Instance().userAttr({}, true));
    const RoundRequest request([&calls](const ServerCallback& answered) { StagePoints::Send(answered, calls); });
    co_await request.Wait();
    if (!request.HasSucceeded() || HasOtherRecords(race)) co_return;

    const auto& quest = ServerModel::Instance().quest_info;
    bool isDue = quest && ExtensionMethod::IntValue(quest->id) != 0 && quest->point >= quest->goal &&
                 !quest->quest_reward && quest->HasBonusReward();
    if (GetBackupData(race) > 0) {
        const RoundRequest claim([&](const ServerCallback& answered) { ClaimBattery(race, answered); });
        co_await claim.Wait();
    }
    if (isDue) {
        const bool isForEarlierQuest = IsClaimed(QUEST);
        const RoundRequest claim([&](const ServerCallback& answered) { ClaimQuest(*round, answered); });
        co_await claim.Wait();
        isDue = isForEarlierQuest || !claim.HasSucceeded();
    }
    *isDone = !isDue && !IsBatteryUsed(race);
}

Routine Quillon::Co_CheckEvent(FlowStatus reason, std::function<bool()> skipProcess) {
    const auto rounds = Running();
    if (!NetworkHelper::IsOnline()) co_return;
    if (rounds.empty()) co_return;
    _isOfflineMode = false;
    const auto round = rounds.front();
    if (reason == FlowStatus::EssentialCheck) {
        co_await Co_FetchQuest(round->subevent_id, round->IsLocalTimeBase());
    } else if (reason == FlowStatus::Intro && !skipProcess() && !IsIntroduced(*round)) {
        co_await ArrivalPopups::Co_Show<PopupQuillon>({});
        ELOCAL_DATA_KEY::QUILLON_SEASON.In(round->subevent_id).Set(true);
    }
}

}  // namespace EventHelper
