/*
 * Takes the server's replies into the player's state and tells the rest of the game.
 * ParseServerResponse sets the time, applies each member, lays the pending offline changes on top,
 * and only then dispatches the keys and asks for a save. Code that changes the state itself calls
 * Dispatch for the key, so that the friend index and the displays of goods follow. The clocks and
 * checkers get a reference to this model and are restarted by Init or halted by Clear; the getters
 * give a plain fallback where a record or clock is missing.
 */
#include "data/model/ServerModel.h"

#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "data/model/BeforeAnswer.h"
#include "data/model/GoodsSignal.h"
#include "data/model/LastReply.h"
#include "data/model/ServerModelCache.h"
#include "data/model/clocks/HeartSimulator.h"
#include "data/model/clocks/InfinityHeartChecker.h"
#include "data/model/clocks/InfinityItemChecker.h"
#include "data/model/clocks/TamsinSupportChecker.h"
#include "data/model/clocks/TimeSimulator.h"
#include "data/model/records/Episode.h"
#include "data/model/records/Error.h"
#include "data/model/records/Friend.h"
#include "data/model/records/Maintenance.h"
#include "data/model/records/Message.h"
#include "data/model/records/RecordJson.h"
#include "data/model/records/StageInfo.h"
#include "data/model/records/UserEventGift.h"
#include "data/model/records/UserInfo.h"
#include "data/model/records/UserProfile.h"
#include "data/statics/Statics.h"
#include "engine/Guard.h"
#include "engine/Log.h"
#include "engine/Single.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Text.h"
#include "server/offline/OfflineValidationDataManager.h"

ServerModel& ServerModel::Instance() { return Single<ServerModel>(); }

// The base class has already cleared the fields, so false is enough.
ServerModel::ServerModel() { Init(false); }
ServerModel::~ServerModel() = default;

// One of the model's helpers starts anew: the one that is there, else a new one.
template <class Clock> static void RestartClock(std::shared_ptr<Clock>& clock, ServerModel& model) {
    // A new clock gets the model in its constructor, so Init is called only on one that was there
    // before. That one is kept, so pointers to it remain good.
    if (!clock) {
        clock = std::make_shared<Clock>(model);
        return;
    }
    clock->Stop();
    clock->Init(model);
}

template <class Clock>
static void ReplaceClock(std::shared_ptr<Clock>& clock, std::shared_ptr<Clock> by, ServerModel& model) {
    // The old clock is stopped first, since others may still hold it and it would go on working on
    // this model beside the new one.
    if (clock) clock->Stop();
    clock = std::move(by);
    if (clock) clock->Init(model);
}

template <class Checker> static void RenewChecker(std::shared_ptr<Checker>& checker, ServerModel& model) {
    // Unlike the clocks, a checker is made anew each time. The old one is cleared for those who
    // still hold it.
    if (checker) checker->Clear();
    checker = std::make_shared<Checker>(model);
}

// Removes all listeners too, so whoever wants to hear of changes has to subscribe again
// afterwards.
void ServerModel::Init(bool clear) {
    if (clear) QorServerModel::Clear();
    RestartClock(timeSimulator, *this);
    RestartClock(heartSimulator, *this);
    RemoveAllListeners();
    RenewChecker(infinityHeartChecker, *this);
    RenewChecker(TamsinSupportChecker, *this);
    RenewChecker(InfinityItemChecker, *this);
}

// Listeners stay, and the helpers stay too but are halted; Init sets them going again.
void ServerModel::Clear() {
    QorServerModel::Clear();
    timeSimulator->Stop();
    heartSimulator->Stop();
    infinityHeartChecker->Clear();
    TamsinSupportChecker->Clear();
    InfinityItemChecker->Clear();
}

void ServerModel::SetTimeSimulator(std::shared_ptr<TimeSimulator> clock) {
    ReplaceClock(timeSimulator, std::move(clock), *this);
}

void ServerModel::SetHeartSimulator(std::shared_ptr<HeartSimulator> clock) {
    ReplaceClock(heartSimulator, std::move(clock), *this);
}

// False means that no member was applied. The time may have been taken even so, if data is there
// but is no object.
bool ServerModel::ParseServerResponse(std::string_view text) {
    const Json reply = Json::Parse(text);
    if (!reply.Has("data")) return false;
    // A missing time reads as 0, which would throw the clock back to 1970.
    if (const double time = reply["_stm"].AsDouble(); time != 0) _stm = time;
    // Comes after the new time and before the members, so that the clock has moved on when they
    // are read.
    if (timeSimulator) timeSimulator->Simulate();

    Json data = reply["data"];
    if (!data.IsObject()) return false;
    if (data.Has("user_attr") && !data["user_attr"].IsObject()) {  // whoever shows goods relies on it
        Log::Warning("The reply's user_attr is no object, and is skipped");
        data.Remove("user_attr");
    }
    // Set before any member is applied, so that code called from here on can tell what this reply
    // brought.
    LastReply::Instance().data = data;
    // Otherwise the error of an earlier reply would pass for one of this reply.
    error = nullptr;
    // Has to run before the loop, while the model still holds the values from before the reply.
    if (!data.Has("error")) BeforeAnswer::Look();
    for (const auto& [key, value] : data.Members())
        Guarded(key, [&, key = key, value = value] {
            // The new record is in place before it is decoded, so error isn't null even if
            // decoding breaks off.
            if (key == "error") ServerDatas::DecodeFromJson(*(error = std::make_shared<ServerDatas::Error>()), value);
            else if (key == "statics") Statics::Instance().Parse(value);
            else if (!Apply(key, value)) Log::Warning(Text::Format("The reply key {0} has no reader", key));
        });
    // The reply may not know of these changes yet, and its members have just overwritten them.
    // They go back in before the listeners look.
    Guarded("the pending changes", [&] { OfflineValidationDataManager::Instance().PutPendingOnTopOf(data); });

    // A second loop, so that listeners see the whole reply: one that waits for user_attr already
    // finds the new item_set.
    for (const auto& [key, value] : data.Members()) Dispatch(key);
    ServerModelCache::SaveSoon(ServerModelCache::EChangedBy::SERVER);
    return true;
}

// The friend index is rebuilt before the listeners run, as they may search it. MessageGoods comes
// after them, and twice when a reply has both user_attr and item_set.
void ServerModel::Dispatch(EEventListenerKey key) {
    if (key == EEventListenerKey::friend_set) UpdateFriendSet();
    ServerModelListeners::Dispatch(key);
    if (key == EEventListenerKey::user_attr || key == EEventListenerKey::item_set)
        MessageBroker::Publish(MessageGoods{});
}

// A key without a member in the enum is passed over; its value has been applied all the same.
void ServerModel::Dispatch(std::string_view key) {
    if (const auto known = FindEnum<EEventListenerKey>(key)) Dispatch(*known);
}

std::string ServerModel::user_id() const { return user_info ? user_info->id : ""; }
int ServerModel::currentStage() const { return stage_info ? stage_info->current_stage : 0; }

int ServerModel::currentEpisode() const {
    // World 3, for example, is looked up under "3".
    const auto world = episode_hvn_set.Get(Text::From(int(GameConfig::GetWorldInfo())));
    return world ? ExtensionMethod::IntValue(world->area) : 1;
}

// Init makes the heart clock before this checker, so it can be null while the model is being
// built.
bool ServerModel::AreHeartsEndless() const { return infinityHeartChecker && infinityHeartChecker->IsPlaying(); }

// Endless hearts decide first, so the count may be 0 then.
bool ServerModel::HasHeart() const {
    return AreHeartsEndless() || (heartSimulator && heartSimulator->HeartCount() > 0);
}

int ServerModel::latestErrorCode() const {
    return error ? ExtensionMethod::IntValue(error->code.value_or("")) : NOERROR;
}

std::string ServerModel::latestErrorMessage() const { return error ? error->msg.value_or("") : ""; }

std::shared_ptr<ServerDatas::Maintenance> ServerModel::GetMaintenance() const {
    // The first enabled one in the server's order wins.
    for (const auto& maintenance : maintenance_list)
        if (maintenance->IsEnabled()) return maintenance;
    return nullptr;
}

std::shared_ptr<ServerDatas::UserEventGift> ServerModel::GetUserEventGift(std::string_view giftCode) const {
    for (const auto& gift : user_event_gift_list)
        if (gift->gift_code == giftCode) return gift;
    return nullptr;
}

bool ServerModel::IsAllowedProfileOpen(std::string_view userId) const {
    const auto profile = user_profile_set.Get(userId);
    // A user without a profile here counts as not allowed, and so does any value but the text "1".
    return profile && profile->img_visible == "1";
}

auto ServerModel::GetMessagesByType(ServerDatas::EMessageType type) const -> Messages {
    // The result shares its records with the set. A later reply replaces those in the set, and
    // this list keeps the old ones.
    Messages messages;
    for (const auto& [id, message] : message_set)
        if (message->GetMessageType() == type) messages.push_back(message);
    return messages;
}

auto ServerModel::GetMessagesByCampaign(std::string_view campaign) const -> Messages {
    Messages messages;
    for (const auto& [id, message] : message_set)
        if (message->campaign == campaign) messages.push_back(message);
    return messages;
}

void ServerModel::UpdateFriendSet() {
    // Emptied first, since a friend's user id may have changed and the old one would still lead to
    // the record.
    friend_set_by_user_id.Clear();
    for (auto& [platformId, record] : friend_set) {
        // The platform id is the key of the set; with it in the record, whoever finds a friend by
        // user id knows it too.
        record->platform_id = platformId;
        if (!ExtensionMethod::IsNullOrEmpty(record->user_id)) friend_set_by_user_id.Set(record->user_id, record);
    }
    _dirtyFriendSet = true;
}

// DateTime() stands for a time that isn't known, when there is no clock.
DateTime ServerModel::serverTime() const { return timeSimulator ? timeSimulator->serverTime() : DateTime(); }
DateTime ServerModel::localServerTime() const { return timeSimulator ? timeSimulator->localServerTime() : DateTime(); }

bool ServerModel::UpdateStm() {
    const double now = DateTime::UtcNow().UnixMilliseconds();
    // The time only moves forward: with _stm at 1000, a device clock at 1500 sets 1500 and gives
    // true, while one at 900 changes nothing and gives false.
    if (_stm > now) return false;
    _stm = now;
    return true;
}

void ServerModel::RefreshInfinityItemData() {
    infinityHeartChecker->UpdateData(false);
    InfinityItemChecker->UpdateData();
    TamsinSupportChecker->UpdateData();
}
