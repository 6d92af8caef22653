#include "social/inbox/MessageBoxTableView.h"

#include <algorithm>
#include <optional>

#include "app/AppControllers.h"
#include "core/platform/NetworkHelper.h"
#include "data/model/ServerModel.h"
#include "data/model/clocks/HeartSimulator.h"
#include "data/model/clocks/InfinityHeartChecker.h"
#include "data/model/records/UserAttr.h"
#include "device/adverts/ADsWrapper.h"
#include "engine/Log.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"
#include "events/EventController.h"
#include "events/prizes/PopupDeliveryComplete.h"
#include "events/prizes/PopupWinEvent.h"
#include "events/royale/DiradAdizuz.h"
#include "server/KeptCalls.h"
#include "server/Server.h"
#include "server/ServerReach.h"
#include "server/UnseenRewards.h"
#include "shop/offers/JukeboxPackage.h"
#include "social/FriendManager.h"
#include "social/PopupHeartBox.h"
#include "social/hearts/PopupHeartFull.h"
#include "social/hearts/PopupHeartRequest.h"
#include "social/inbox/MessageBoxCell.h"
#include "social/inbox/MessageInfo.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/OnOpened.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"
#include "ui/rewards/PopupCommonReward.h"

COMPONENT(MessageBoxTableView);

using EventHelper::JukeboxPackage;
using ServerDatas::Message;
using enum ServerDatas::EMessageType;

namespace {

// How many more hearts the player may take. None while hearts are endless.
int RoomForHearts() {
    return ServerModel::Instance().AreHeartsEndless() ? 0
                                                      : std::max(HEART_MAX() - ServerDatas::UserAttr::GetHeart(), 0);
}

bool HasExpired(const Message& message) {
    return message.expire > 0 && ServerModel::Instance().serverTime().UnixMilliseconds() > message.expire;
}

void ShowReward(const UnseenRewards::Reward& reward, PopupManager::ClosedCallback closed = {}) {
    PopupManager::Instance().Show<PopupCommonReward>({{"item_ids", reward.items}, {ON_OPENED, reward.receipt}},
                                                     std::move(closed));
}

// Accepting. The letters leave the box once the server has answered, at once or days later.
using Ids = std::vector<std::string>;

std::string KeyOf(const Ids& letters) { return "letters/" + letters.front(); }

std::string Hearts(std::size_t count) { return Text::Format("5:0:{0}", int(count)); }

// The server accepts what is gone already, and pays nothing for it. So the request lists the letters before it accepts
// these, and what isn't among them has been taken on another device. A repeated answer lists them as the first one did.
const KeptCalls ACCEPTED("message/accept", [](const Json& note, const KeptCalls::Answer& answer) {
    ServerModel& model = ServerModel::Instance();
    const Json success = answer.data["success"], listed = answer.data["message_set"];
    if (!answer || (success && !success.AsBool())) return;  // the time of a gift has run out
    const Ids letters = Text::Split(note["letters"].AsText(), ',');
    std::size_t found = 0;
    for (const std::string& id : letters) {
        found += !listed || listed.Has(id) ? 1 : 0;  // calls of older games bring no list
        if (listed[id]["m_type"].AsInt() == int(SOCIAL_ROYALE_HEART)) EventHelper::DiradAdizuz::CountMessage();
        model.message_set.Remove(id);
    }
    if (found > 0) UnseenRewards::Add(KeyOf(letters), found == letters.size() ? note["goods"].AsText() : Hearts(found));
});

// The answer to an earlier tap may have been lost, so that comes first. True once these letters are accepted or have
// expired.
void Accept(const Ids& letters, const std::string& goods, const ServerCallback& onTried) {
    ServerModel::Instance().success = true;  // unless the server says otherwise
    Server& server = Server::Instance();
    if (ACCEPTED.Unanswered().empty())
        return ACCEPTED.Send(Json::Object().Set("letters", Text::Join(letters, ",")).Set("goods", goods),
                             Json::Array()
                                 .Add(server.message_list({}, false, 0, true))
                                 .Add(server.message_accept({}, letters, {}, true)),
                             onTried);
    KeptCalls::SendAgain([=](bool isAnswered) {
        if (isAnswered && ServerModel::Instance().message_set.Has(letters.front()))
            return Accept(letters, goods, onTried);
        onTried(isAnswered);
    });
}

std::string GoodsIn(const MessageInfo& letter) {
    return letter.reward_item_ids.empty() && letter.HasHeartReward() ? Hearts(1) : letter.reward_item_ids;
}

}  // namespace

// The list

void MessageBoxTableView::Reset(PopupHeartBox& parent) {
    _parent = &parent;
    _msgList = GenerateMsgInfoList();
    _msgHeartTeamList.clear();
    _msgHeartSendList.clear();
    _msgHeartRequestList.clear();
    _msgNormalList.clear();
    for (const Entry& entry : _msgList)
        (entry->IsSocialHeartMessage()     ? _msgHeartTeamList
         : entry->msgType == HEART_SEND    ? _msgHeartSendList
         : entry->msgType == HEART_REQUEST ? _msgHeartRequestList
                                           : _msgNormalList)
            .push_back(entry);
    const auto groups = {&_msgHeartTeamList, &_msgHeartSendList, &_msgHeartRequestList};
    const auto rows = std::ranges::count_if(groups, [](const Entries* group) { return !group->empty(); });
    SetTotalCellCount(1 + int(rows) + int(_msgNormalList.size()));
}

void MessageBoxTableView::Rebuild() {
    if (_parent) Reset(*_parent);
    Refresh();
}

// One request of each friend is enough. While the friends are unknown, so is who has written it.
bool MessageBoxTableView::IsOutdated(const Message& message, std::set<std::string>& senders) {
    if (message.GetMessageType() == HEART_SEND) return false;
    if (message.GetMessageType() != HEART_REQUEST) return HasExpired(message);
    return !FriendManager::GetFriendDataBy(message.sender) || !senders.insert(message.sender).second;
}

MessageBoxTableView::Entries MessageBoxTableView::GenerateMsgInfoList() {
    const bool areFriendsKnown = !ServerModel::Instance().friend_set_by_user_id.IsEmpty();
    std::set<std::string> senders;
    Entries entries;
    std::vector<std::string> expired;
    EventHelper::DiradAdizuz::CheckMessagePolicy(ServerModel::Instance().message_set, expired);
    for (const auto& [id, message] : ServerModel::Instance().message_set) {
        if (message->GetMessageType() == HEART_REQUEST && !areFriendsKnown) continue;
        if (IsOutdated(*message, senders)) expired.push_back(id);
        else entries.push_back(std::make_shared<MessageInfo>(*message));
    }
    DeleteMessages(expired);
    AddJukeboxOffer(entries);
    AddAdvert(entries);
    std::ranges::stable_sort(entries, {}, [](const Entry& entry) {
        const int kind = entry->msgType == LOCAL_JUKEBOX_OFFER ? 0 : entry->msgType == LOCAL_ADVERTISE_REWARD ? 1 : 2;
        return std::pair(kind, entry->tm);
    });
    return entries;
}

void MessageBoxTableView::DeleteMessages(const std::vector<std::string>& ids) {
    if (ids.empty()) return;
    Json calls = Json::Array();
    for (const std::string& id : ids) {
        ServerModel::Instance().message_set.Remove(id);
        calls.Add(Server::Instance().message_delete({}, id, true));
    }
    Server::Instance().batch(ServerReach::Briefly(SimpleLoading::ShowUntil([](bool) {})), calls);
}

void MessageBoxTableView::AddJukeboxOffer(Entries& entries) {
    const JukeboxPackage& jukebox = JukeboxPackage::It();
    if (!NetworkHelper::IsOnline() || !jukebox.IsOnOffer()) return;
    Message offer;
    offer.SetJukeboxLocalMessage(*jukebox.Running().front());
    entries.push_back(std::make_shared<MessageInfo>(offer));
}

void MessageBoxTableView::AddAdvert(Entries& entries) const {
    ADsWrapper& adverts = ADsWrapper::Instance();
    adverts.EnqueueLog_Quorbix(ADsWrapper::AdsType::Message, ADsWrapper::QuorbixLogType::Exposure);
    if (!adverts.IsAvailable(ADsWrapper::AdsType::Message, false)) return;
    Message advert;
    advert.SetAdvertiseLocalMessage();
    entries.push_back(std::make_shared<MessageInfo>(advert));
    adverts.EnqueueLog_Quorbix(ADsWrapper::AdsType::Message, ADsWrapper::QuorbixLogType::Show);
}

void MessageBoxTableView::ResetCell(int line, int place, Ref<QORBaseTableViewCell>& cell) {
    using enum MessageBoxCell::E_CELL_TYPE;
    const auto row = Cast<MessageBoxCell>(cell);
    int number = line * _cellCountPerLine + place;
    const auto is = [&number](const Entries& group) { return !group.empty() && number-- == 0; };
    if (is(_msgHeartTeamList)) row->Reset(normal, _msgHeartTeamList.front(), _msgHeartTeamList, *this);
    else if (number-- == 0) row->Reset(invite, nullptr, {}, *this);
    else if (is(_msgHeartSendList)) row->Reset(heart_send, nullptr, _msgHeartSendList, *this);
    else if (is(_msgHeartRequestList)) row->Reset(heart_request, nullptr, _msgHeartRequestList, *this);
    else row->Reset(normal, _msgNormalList.at(size_t(number)), {}, *this);
}

// One message

void MessageBoxTableView::OnAccept_PopupMessage(Entry msgInfo) {
    const bool isFull = msgInfo->HasHeartReward() && RoomForHearts() == 0;
    if (isFull || (msgInfo->HasHeartInfiniteReward() && ServerModel::Instance().AreHeartsEndless()))
        return PopupManager::Instance().Show<PopupHeartFull>();

    switch (msgInfo->msgType) {
        case DETAIL_TEXT_MSG: return AskToDelete(msgInfo);
        case PUSH_AGREE: return;
        case MSG_EVENT_GIFT_PRIZES_INFO: return SimplePopup::Alert("POPUP_KAKAO_EMOTICON_MSG");
        case MSG_EVENT_GIFT_PRIZES: return AskForAddress(msgInfo);
        case LOCAL_JUKEBOX_OFFER: return OpenJukeboxShop();
        case LOCAL_ADVERTISE_REWARD:
            return ADsWrapper::Instance().TryViewAdvertiseWithAgePolicy(ADsWrapper::AdsType::Message, {});
        default: return Accept(msgInfo);
    }
}

// Whoever leaves the letter in another way than by "Delete" keeps it.
void MessageBoxTableView::AskToDelete(const Entry& msgInfo) {
    SimplePopup::Confirm({.text = msgInfo->body,
                          .yesButtonText = "BT_OK",
                          .noButtonText = "BT_DELETE_N",
                          .forGood = SimplePopup::EAnswer::NO},
                         WhileThere(*this, [this, msgInfo] { Accept(msgInfo); }));
}

void MessageBoxTableView::AskForAddress(const Entry& msgInfo) {
    const auto send = WhileThere(*this, [this, msgInfo](const Parameters& answer) {
        if (!answer.Has(PopupWinEvent::USER_INFO)) return;
        const auto onAnswered = SimpleLoading::ShowUntil(
            WhileThere(*this, [this, msgInfo](bool isSuccess) { OnAcceptServerCallback(msgInfo, isSuccess); }));
        AppControllers::Instance().Get<EventController>()->UpdateShippingInfo(
            onAnswered, msgInfo->gift_code, answer.Get<std::string>(PopupWinEvent::USER_INFO), msgInfo->id);
    });
    PopupManager::Instance().Show<PopupWinEvent>({{PopupWinEvent::GIFT_CODE, msgInfo->gift_code}}, send);
}

void MessageBoxTableView::OpenJukeboxShop() {
    if (JukeboxPackage::It().IsActive()) return JukeboxPackage::It().OpenShop();
    const auto rebuild = WhileThere(*this, [this] { Rebuild(); });
    SimplePopup::Alert("POPUP_MSG_OFFER_SHOP_EVENT_DONE", rebuild, "EVENT_DONE");
}

// The server is the judge: its answer may have taken a while.
void MessageBoxTableView::TellOfExpiry(const Entry& msgInfo) {
    ServerModel::Instance().message_set.Remove(msgInfo->id);
    SimplePopup::Alert("INBOX_GIFT_EXPIRED");
    Rebuild();
}

void MessageBoxTableView::Accept(const Entry& msgInfo) {
    const auto letter = ServerModel::Instance().message_set.Get(msgInfo->id);
    const auto onAnswered = SimpleLoading::ShowUntil(WhileThere(*this, [this, msgInfo, letter](bool isSuccess) {
        const bool isGone = letter && HasExpired(*letter) && !UnseenRewards::Of(KeyOf({msgInfo->id}));
        if (!isSuccess) KeptCalls::TellIfPutOff();
        if (isSuccess && (isGone || !ServerModel::Instance().success)) TellOfExpiry(msgInfo);
        else OnAcceptServerCallback(msgInfo, isSuccess);
    }));
    ::Accept({msgInfo->id}, GoodsIn(*msgInfo), onAnswered);
}

void MessageBoxTableView::OnAcceptServerCallback(const Entry& msgInfo, bool isSuccess) {
    if (isSuccess) {
        for (const Entry& shown : _msgList)  // the list may have come anew since the tap
            if (shown->id == msgInfo->id) shown->accepted = true;
        ServerModel::Instance().message_set.Remove(msgInfo->id);
        std::erase(_msgList, msgInfo);
        if (const auto reward = UnseenRewards::Of(KeyOf({msgInfo->id}))) ShowReward(reward);
        else if (msgInfo->msgType == MSG_EVENT_GIFT_PRIZES && !msgInfo->gift_code.empty())
            PopupManager::Instance().Show<PopupDeliveryComplete>();
    }
    if (msgInfo->IsJustConfirm()) Rebuild();
    else Refresh();
}

// Hearts of friends and of the team

void MessageBoxTableView::OnAccept_MsgList(const Entries& msgInfoList) {
    if (msgInfoList.front()->msgType == HEART_REQUEST) AnswerRequests(msgInfoList);
    else AcceptHearts(msgInfoList);
}

void MessageBoxTableView::AcceptHearts(const Entries& hearts) {
    const size_t count = std::min(hearts.size(), size_t(RoomForHearts()));
    if (count == 0) return PopupManager::Instance().Show<PopupHeartFull>();
    std::vector<std::string> ids;
    for (size_t index = 0; index < count; ++index) ids.push_back(hearts[index]->id);

    // An earlier tap may have been for fewer of them.
    const auto rebuild = WhileThere(*this, [this](const Parameters&) { Rebuild(); });
    const auto onAnswered = SimpleLoading::ShowUntil([ids, rebuild](bool isSuccess) {
        if (!isSuccess) return KeptCalls::TellIfPutOff();
        if (const auto reward = UnseenRewards::Of(KeyOf(ids))) ShowReward(reward, rebuild);
        else rebuild(Parameters());
    });
    ::Accept(ids, Hearts(count), onAnswered);
}

void MessageBoxTableView::AnswerRequests(const Entries& requests) {
    std::vector<std::string> friends;
    for (const Entry& request : requests) friends.push_back(request->sender_id);
    const auto onClosed = WhileThere(*this, [this](const Parameters& answer) {
        if (answer.Get<bool>(PopupHeartRequest::EParam::B_SUCCESS)) Rebuild();
    });
    PopupManager::Instance().Show<PopupHeartRequest>({{PopupHeartRequest::FRIEND_USER_IDS, Text::Join(friends, ",")}},
                                                     onClosed);
}
