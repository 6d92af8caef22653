#include "events/EventController.h"

#include <algorithm>

#include "core/ExtensionMethod.h"
#include "core/files/FileIOExtension.h"
#include "core/platform/NetworkHelper.h"
#include "data/model/records/Message.h"
#include "data/model/records/UserEventGift.h"
#include "data/model/records/campaigns/EventCampaign.h"
#include "data/model/records/events/EventProgress.h"
#include "data/model/records/team/TeamUserInfo.h"
#include "engine/Log.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "server/KeptCalls.h"
#include "server/Server.h"
#include "server/UnseenRewards.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "storage/KeySettings.h"
#include "team/TeamSystemHelper.h"
#include "world/WorldMapManager.h"
#include "world/hud/WorldMapUI.h"

using ServerDatas::EMessageType;

EventController::EventReward::EventReward(Campaign campaign, std::string_view itemText)
    : targetEvent(std::move(campaign)) {
    if (ExtensionMethod::IsNullOrEmpty(itemText)) return;
    if (itemText == EVENT_GIFTS) {
        isEventGiftReward = true;
        rewardType = OFFLINE_GOODS;
        rewardQuantity = 1;
    } else if (Text::Split(itemText, ':').size() == 3) {
        itemData = ItemIdsData(itemText);
        rewardType = itemData.item_type;
        rewardSubType = itemData.item_subId;
        rewardQuantity = itemData.item_count;
    } else {
        rewardType = UNKNOWN;
    }
}

bool EventController::EventReward::isLottery() const {
    return targetEvent && targetEvent->msg_type == int(EMessageType::MSG_EVENT_GIFT_TICKET);
}

ServerModel::Messages EventController::EventReward::GetRewardMessages() const {
    return targetEvent ? ServerModel::Instance().GetMessagesByCampaign(targetEvent->campaign) : ServerModel::Messages();
}

// As a controller

void EventController::InitializeController() {
    UpdateManualy();
    LoadFromFile();
}

void EventController::FinalizeController() {
    _storage.Clear();
    _enabledEvents.clear();
    ExpiredEventHandler = {};
}

static void ShowTeamBadge() {
    const auto map = WorldMapManager::Instance();
    if (map && map->worldMapUI()) map->worldMapUI()->ShowTeamBadge();
}

// A team's leader may have let the player in since they asked.
static void OnRequestRead(bool) {
    ShowTeamBadge();
    if (const int team = TeamSystemHelper::TeamID())
        for (auto* event : EventHelper::EventInstances()) event->OnJoinTeam(team);
}

void EventController::OnEnterLobby() {
    if (!NetworkHelper::IsOnline()) return;
    const auto& me = ServerModel::Instance().my_team_user_info;
    if (me && me->GetStatus() == ServerDatas::TeamUserInfo::EStatus::waiting)
        Server::Instance().team(OnRequestRead, false);
    else if (TeamSystemHelper::IsValidMember()) Server::Instance().team_notice([](bool) { ShowTeamBadge(); }, false);
}

// The campaigns

void EventController::RequestEssentialServerModel(Json& batch) const {
    Server& server = Server::Instance();
    batch.Add(server.event_campaign({}, true));
    const auto names = GetCampaignsByConditionType(ALL_CONDITIONS);
    if (names.empty()) return;
    batch.Add(server.event_user_event({}, names, true));
    batch.Add(server.eventgift_stat({}, Text::Join(names, ","), true));
}

void EventController::UpdateManualy() {
    for (const Campaign& campaign : Campaigns(_enabledEvents)) {
        if (!campaign->isExpired_uiOut()) continue;
        std::erase(_enabledEvents, campaign);
        ExpiredEventHandler.Raise(campaign->campaign, campaign->id);
    }
    _enabledEvents = ServerStatics::Events::GetEnabledEvents();
    _enabledEventGifts = ServerStatics::EventGifts::GetEnabledEvents();
    const auto& open = ServerModel::Instance().event_campaign_list;
    std::erase_if(_enabledEvents, [&](const Campaign& campaign) {
        return std::ranges::find(open, campaign->campaign, &ServerDatas::EventCampaign::campaign) == open.end();
    });
}

void EventController::ForgetOpenCampaigns() {
    ServerModel::Instance().event_campaign_list.clear();
    _areCampaignsForgotten = true;
}

EventController::Campaigns EventController::GetEventsByConditionType(int type) const {
    Campaigns found;
    for (const Campaign& campaign : _enabledEvents)
        if (campaign->condition_type == type && EEventCondition::IsValid(type)) found.push_back(campaign);
    return found;
}

std::vector<std::string> EventController::GetCampaignsByConditionType(int type) const {
    std::vector<std::string> names;
    for (const Campaign& campaign : type == ALL_CONDITIONS ? _enabledEvents : GetEventsByConditionType(type))
        names.push_back(campaign->campaign);
    return names;
}

EventController::Campaign EventController::GetEventByCampaign(std::string_view name) const {
    const auto found = std::ranges::find(_enabledEvents, name, &ServerStatics::Events::campaign);
    return found == _enabledEvents.end() ? nullptr : *found;
}

EventController::Campaign EventController::GetEventById(int id) const {
    const auto found = std::ranges::find(_enabledEvents, id, &ServerStatics::Events::id);
    return found == _enabledEvents.end() ? nullptr : *found;
}

// Claiming

static Routine Co_SendCampaignCalls(Json calls, std::shared_ptr<std::optional<bool>> answer) {
    answer->reset();
    Server::Instance().batch([answer](bool isSuccess) { *answer = isSuccess; }, calls);
    co_await Until([&] { return answer->has_value(); });
}

static constexpr const char* CLAIMED = "campaigns";

// Earlier ones may still wait to be seen, so each claim has a key of its own.
static const KeptCalls CLAIMS(CLAIMED, [](const Json& claim, bool isCarriedOut) {
    if (isCarriedOut) UnseenRewards::Add(claim["key"].AsText(), claim["goods"].AsText());
});

std::string EventController::EventReward::Goods() const {
    return isLottery() ? "" : Text::Format("{0}:{1}:{2}", rewardType, rewardSubType, rewardQuantity);
}

std::string EventController::GoodsOfLatestRewards() const {
    std::vector<std::string> goods;
    for (const EventReward& reward : GetRewardsByConditionType(ALL_CONDITIONS))
        if (!reward.isLottery()) goods.push_back(reward.Goods());
    return Text::Join(goods, ",");
}

Routine EventController::Co_ClaimRewards(std::shared_ptr<EventController> controller) {
    if (!NetworkHelper::IsOnline()) co_return;
    const auto answer = std::make_shared<std::optional<bool>>();
    const auto onTried = [answer](bool isSuccess) { *answer = isSuccess; };
    if (!CLAIMS.Unanswered().empty()) {  // or the same would be claimed anew
        KeptCalls::SendAgain(onTried);
        co_await Until([&] { return answer->has_value(); });
        if (!**answer) co_return;
    }
    if (controller->_areCampaignsForgotten) {
        Json questions = Json::Array();
        controller->RequestEssentialServerModel(questions);
        co_await Co_SendCampaignCalls(questions, answer);
        controller->_areCampaignsForgotten = !**answer;
    }
    controller->UpdateManualy();
    Json claims = Json::Array();
    controller->UpdateTargetStageClearEvent(claims);
    controller->UpdateStageClearEvent(claims);
    controller->UpdateUnconditionalRewardEvent(claims);
    if (claims.Count() == 0) co_return;

    // What the server has yet to grant must not be announced, also when the player leaves the map meanwhile.
    const std::string goods = controller->GoodsOfLatestRewards();
    const std::string key = Text::Format("{0}/{1}", CLAIMED, ServerModel::Instance().serverTime().UnixMilliseconds());
    auto claimed = std::exchange(controller->_latestRewards, {});
    controller->RequestEssentialServerModel(claims);
    answer->reset();
    CLAIMS.Send(Json::Object().Set("key", key).Set("goods", goods), claims, onTried);
    co_await Until([&] { return answer->has_value(); });
    const bool isGranted = **answer;
    if (isGranted) {
        for (auto& [condition, rewards] : claimed)
            for (EventReward& reward : rewards) reward.receipt = UnseenRewards::Part(key, reward.Goods()).receipt;
        controller->_latestRewards = std::move(claimed);
    } else if (NetworkHelper::IsOnline()) {  // the list may be outdated, and would lead to the same refusal each time
        Json questions = Json::Array();
        controller->RequestEssentialServerModel(questions);
        co_await Co_SendCampaignCalls(questions, answer);
    }
    controller->UpdateManualy();
    controller->OnResponsed(isGranted);
}

void EventController::UpdateTargetStageClearEvent(Json& batch) {
    for (const Campaign& campaign : GetEventsByConditionType(EEventCondition::CLEAR_N_STAGE))
        if (ServerModel::Instance().currentStage() >= campaign->GetConditionValueAsInt())
            ProcessReward(batch, campaign);
}

// Stages are counted from where the player stands when they first meet the campaign.
void EventController::UpdateStageClearEvent(Json& batch) {
    constexpr int STARTED = 1;
    const int stage = ServerModel::Instance().currentStage();
    for (const Campaign& campaign : GetEventsByConditionType(EEventCondition::CLEAR_STAGES)) {
        if (const auto progress = campaign->GetProgress()) {
            if (stage >= progress->GetDataAsInt()) ProcessReward(batch, campaign);
            continue;
        }
        const std::string goal = Text::From(stage + campaign->GetConditionValueAsInt());
        batch.Add(Server::Instance().event_update_event_progress({}, campaign->campaign, STARTED, goal, true));
    }
}

void EventController::UpdateUnconditionalRewardEvent(Json& batch) {
    for (const Campaign& campaign : GetEventsByConditionType(EEventCondition::UNCONDITIONAL_REWARD))
        ProcessReward(batch, campaign);
}

void EventController::ProcessReward(Json& batch, const Campaign& campaign) {
    Server& server = Server::Instance();
    if (campaign->isEventGiftReward()) {
        batch.Add(campaign->msg_type != 0 ? server.eventgift_msg({}, campaign->campaign, 1, true)
                                          : server.eventgift_complete({}, campaign->campaign, true));
        AddReward(campaign->condition_type, campaign);
    } else if (campaign->hasRewards()) {
        batch.Add(server.event_update({}, campaign->campaign, campaign->item_ids, {}, true));
        for (const std::string& item : Text::Split(campaign->item_ids, ','))
            AddReward(campaign->condition_type, campaign, item);
    }
}

void EventController::BoughtOnePlusOneItem(const std::string& marketItemId) {
    const Campaigns sales = GetEventsByConditionType(EEventCondition::INAPPITEM_ONE_PLUS_ONE);
    const auto sale = std::ranges::find(sales, marketItemId, &ServerStatics::Events::condition_val);
    if (sale != sales.end()) Server::Instance().event_update({}, (*sale)->campaign, "", {}, false);
}

void EventController::OnResponsed(bool) { ChangedHandler.Raise(); }

// The latest rewards

int EventController::AddReward(int type, const Campaign& campaign, const std::optional<std::string>& itemText) {
    std::vector<EventReward>& rewards = _latestRewards[type];
    rewards.emplace_back(campaign, itemText.value_or(campaign->item_ids));
    return int(rewards.size());
}

std::vector<EventController::EventReward> EventController::GetRewardsByConditionType(int type) const {
    std::vector<EventReward> found;
    for (const auto& [condition, rewards] : _latestRewards)
        if (type == ALL_CONDITIONS || type == condition) found.insert(found.end(), rewards.begin(), rewards.end());
    return found;
}

void EventController::ClearRewards(const std::vector<int>& types) {
    for (const int type : types) _latestRewards.Remove(type);
}

// Prizes

ServerStatics::EventGifts::List EventController::GetEventGiftByCampaign(std::string_view name) const {
    auto gifts = _enabledEventGifts;
    std::erase_if(gifts, [name](const auto& gift) { return gift->campaign != name; });
    return gifts;
}

std::shared_ptr<ServerStatics::EventGifts> EventController::GetEventGiftByCode(std::string_view code) const {
    const auto found = std::ranges::find(_enabledEventGifts, code, &ServerStatics::EventGifts::code);
    return found == _enabledEventGifts.end() ? nullptr : *found;
}

int EventController::GetLotteryCount() const {
    return int(ServerModel::Instance().GetMessagesByType(EMessageType::MSG_EVENT_GIFT_TICKET).size());
}

void EventController::UpdateShippingInfo(std::function<void(bool)> onComplete, const std::string& giftCode,
                                         const std::string& shippingJson, const std::string& messageId) {
    const ServerModel& model = ServerModel::Instance();
    const auto gift = model.GetUserEventGift(giftCode);
    const auto message = messageId.empty() ? nullptr : model.message_set.Get(messageId);
    if (!gift && !message) {
        Log::Warning("The address was not sent: the player has no prize " + giftCode);
        if (onComplete) onComplete(false);
        return;
    }
    const std::int64_t prizeId = gift ? ExtensionMethod::LongValue(gift->id) : message->user_event_gift_id;
    const std::string& code = gift ? gift->gift_code : message->gift_code;
    const std::string& campaign = gift ? gift->campaign : message->campaign;

    Server& server = Server::Instance();
    Json calls = Json::Array();
    if (!messageId.empty()) calls.Add(server.message_accept({}, std::vector{messageId}, {}, true));
    calls.Add(server.eventgift_update({}, prizeId, code, campaign, shippingJson, true));
    calls.Add(server.eventgift_user_gift({}, campaign, true));
    server.batch(std::move(onComplete), calls);
}

// The file

std::string EventController::GetDataFileName() {
    return Crypto::Md5Hex(KeySettings::Get("CAMPAIGN_STORE") + ServerModel::Instance().user_id());
}

std::string EventController::GetDataFilePath(const std::string& name) { return Files::SaveFolder() + "/" + name; }

void EventController::LoadFromFile() {
    const std::string name = GetDataFileName(), path = GetDataFilePath(name);
    _storage.Clear();
    if (Files::Exists(path)) _storage = FileIOExtension::LoadFromFile<FileMap>(path, name).value_or(FileMap());
}

void EventController::SaveToFile() const {
    const std::string name = GetDataFileName();
    if (FileIOExtension::SaveAsFile(_storage, GetDataFilePath(name), name) == FileIOExtension::EReturn::WRITING_ERROR)
        OfflineValidationDataManager::Instance().TellOfFullDisk();
}
