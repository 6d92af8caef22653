/*
 * Posts hearts, or requests for them, to a list of friends in one server batch. Send stamps the
 * friends in the model first, builds the calls from the stamped records, and leaves the rest to a
 * callback: success clears the answered requests from the model, shows the toast and informs the
 * events, while failure takes the stamps back. The helpers need at least one friend or simply
 * count them, and Send answers an empty list before it reaches them.
 */
#include "social/hearts/HeartPost.h"

#include <algorithm>

#include "data/model/ServerModel.h"
#include "data/model/records/Friend.h"
#include "data/model/records/Message.h"
#include "data/model/records/RecordJson.h"
#include "engine/interface/Label.h"
#include "engine/values/FieldsJson.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "events/shared/StagePoints.h"
#include "server/DecideByState.h"
#include "server/Server.h"
#include "sound/SoundManager.h"
#include "ui/IndicatorUI.h"
#include "ui/SimpleLoading.h"

using enum ServerDatas::EMessageType;

namespace {

constexpr float TOAST_SECONDS = 0.75f;

// Matches by user_id, which is what a message is compared with as its sender, not by platform_id.
// A friend who has asked twice gives two ids, so one heart answers both.
std::vector<std::string> RequestsOf(const HeartPost::Friends& friends) {
    std::vector<std::string> ids;
    for (const auto& message : ServerModel::Instance().GetMessagesByType(HEART_REQUEST))
        if (std::ranges::any_of(friends, [&](const auto& known) { return known->user_id == message->sender; }))
            ids.push_back(message->id);
    return ids;
}

void TellThePlayer(const HeartPost::Friends& friends, bool isRequest) {
    using enum IndicatorText;
    const bool isAlone = friends.size() == 1;
    const auto text = isRequest ? (isAlone ? INDICATOR_REQUEST_HEART_ONLY : INDICATOR_REQUEST_HEART)
                                : (isAlone ? INDICATOR_SEND_HEART_ONLY : INDICATOR_SEND_HEART);
    // The name is the first friend's and the count is that of the others: for 3 friends the toast
    // gets the first name and 2.
    IndicatorUI::Show(text,
                      {{IndicatorParam::user_name, Label::Plain(friends.front()->GetNickname())},
                       {IndicatorParam::user_count, Text::From(int(friends.size()) - 1)}},
                      TOAST_SECONDS);
}

}  // namespace

static void TellEvents(bool isRequest, int friends) {
    Json calls = Json::Array();
    // Each event may add calls of its own to the shared list; nothing is sent when none did.
    for (auto* event : EventHelper::EventInstances()) event->OnHeartsPosted(isRequest, friends, calls);
    if (calls.Count() > 0) StagePoints::Send({}, calls);
}

void HeartPost::Send(const Friends& friends, ServerDatas::EMessageType kind, std::function<void(bool)> onAnswered) {
    SoundManager::Instance().PlaySFX("UI_Send_Heart");
    // An empty list counts as a success, though no call is made and no toast appears.
    if (friends.empty()) return onAnswered(true);
    const bool isRequest = kind == HEART_REQUEST;
    const std::vector<std::string> answered = isRequest ? std::vector<std::string>() : RequestsOf(friends);
    std::vector<std::string> receivers;
    Json changes = Json::Object();
    for (const auto& known : friends) {
        // The stamp has to come before EncodeAsJson, or the server would get the old time.
        isRequest ? known->SetHeartRequestTime() : known->SetSendHeartTime();
        receivers.push_back(known->user_id);
        changes.Set(known->platform_id, EncodeAsJson(*known));
    }

    Server& server = Server::Instance();
    Json calls = Json::Array();
    if (!answered.empty()) calls.Add(server.message_accept({}, answered, {}, true));
    calls.Add(server.stage_friend_stage({}, true));
    calls.Add(server.message_send({}, receivers, int(kind), {}, true));
    calls.Add(server.friend_attr_update({}, changes, "changed", true));
    const auto finish = SimpleLoading::ShowUntil([=](bool isSuccess) {
        if (isSuccess) {
            for (const std::string& id : answered) ServerModel::Instance().message_set.Remove(id);
            TellThePlayer(friends, isRequest);
            TellEvents(isRequest, int(friends.size()));
        } else {
            for (const auto& known : friends)
                isRequest ? known->ReturnToRequestHeartTime() : known->ReturnToSendHeartTime();
        }
        onAnswered(isSuccess);
    });
    // Points to the field that the loop has just stamped. The first friend stands for all, because
    // one friend_attr_update carries all the stamps: if the model holds this very time for that
    // friend, the post counts as done.
    const auto lastPost = isRequest ? &ServerDatas::Friend::heart_rqt_tm : &ServerDatas::Friend::heart_snd_tm;
    const auto isPosted = [lastPost, id = friends.front()->platform_id, time = (*friends.front()).*lastPost] {
        const auto known = ServerModel::Instance().friend_set.Get(id);
        return known && (*known).*lastPost == time;
    };
    server.batch(DecideByState({server.friend_list({}, true)}, isPosted, finish), calls);
}
