// How QorVXP learns the player's Facebook friends, and which of them play.

#include <algorithm>

#include "account/QorParloSDK.h"
#include "account/QorVXP.h"
#include "account/platform/ParloUser.h"
#include "core/platform/QorPaymentSettings.h"
#include "data/model/ServerModel.h"
#include "data/model/StoredTimes.h"
#include "data/model/records/account/ServerPlatformInfo.h"
#include "data/statics/Setting.h"
#include "engine/Log.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/objects/Scene.h"
#include "engine/platform/Sharing.h"
#include "engine/values/FieldsJson.h"
#include "engine/values/Text.h"
#include "server/LoginUnderWay.h"
#include "server/Server.h"
#include "server/ServerLog.h"
#include "server/UnseenAnswer.h"
#include "storage/Stored.h"

namespace {

using QorParlo::Model::FacebookFriend;
using FriendPage = QorParlo::Model::ResultFacebookFriendList;

// When something was done last for this player, and for how many minutes that is enough.
struct FriendsInterval {
    DeviceValue<std::string> last;  // by the player's id
    Setting<int> minutes;

    // The key holds the player's id, so another player on this device has intervals of their own.
    DeviceValue<std::string, std::string> Last() const { return last.Of(ServerModel::Instance().user_id()); }
    void Begin() const { Last().Set(DateTime::UtcNow().ToText()); }
    // Without a readable time nothing is running. A time that lies ahead doesn't count either, so
    // a clock that was set back can't prolong the wait. With 30 minutes begun at 10:00, it runs at
    // 10:20, but not at 10:40 or at 9:50.
    bool IsRunning() const {
        const auto since = DateTime::Parse(Last().Get());
        return since &&
               !StoredTimes::HasPassedOrLiesAhead(TimeSpan::FromMinutes(minutes()), *since, DateTime::UtcNow());
    }
};

// Minutes for which the list of Facebook friends is kept
constexpr Setting LIST_KEPT{"facebook_friend_list_update_interval_min", 0};
constexpr FriendsInterval FRIENDS_CACHED{DeviceValue<std::string>("FACEBOOK_LOCAL_CACHE_TIME_{0}"), LIST_KEPT};

// Minutes until the game server is told of the list again
constexpr Setting LIST_SENT{"friend_list_gs_send_interval_min", 0};
// Separate from the interval above: a list that comes from the file may still have to be sent, and
// a new one may not.
constexpr FriendsInterval FRIENDS_SENT{DeviceValue<std::string>("PRV_FRIEND_LIST_SEND_TIME_{0}"), LIST_SENT};

// The first entry for an id stays, so a friend who appears on two pages is counted once. Each is
// copied, as the page doesn't outlive the answer.
void AddFriends(const FriendPage& page, QorVXP::FacebookFriends& friends) {
    for (const FacebookFriend& one : page.friendList)
        if (!friends.Has(one.id)) friends.Set(one.id, std::make_shared<FacebookFriend>(one));
}

// Before that the server would refuse it. A return to the title drops it, since the next start asks anew.
Routine Co_OnceLoggedIn(std::function<void()> report) {
    // The Ref becomes empty with its scene, which ends the wait even while the login is still
    // open. The test after the loop tells the two endings apart.
    const Ref<Scene> begunIn = &Scene::Active();
    while (LoginUnderWay::isOpen && begunIn) co_await NextFrame();
    if (begunIn) report();
}

}  // namespace

// 1: the steps of linking with Facebook are reported
static constexpr Setting FACEBOOK_LOG_ENABLE{"facebook_log_enable", 1};

// Friends' ids stay out of it: the game server takes them for logins.
void QorVXP::FacebookLog(const std::string& step, const std::string& content) {
    // Any value but 1 turns the reports off. Callers build their text all the same.
    if (FACEBOOK_LOG_ENABLE() != 1) return;
    const Json entry = Json::Object().Set("step", step).Set("content", content);
    ServerLog::SendLog(EServerMethod::LOGS_STATS, "facebook/friend", entry, true);
}

// Counts the list in use, not the pages that are still arriving.
void QorVXP::LogFriendCount(const char* step) const {
    FacebookLog(Text::Format("GetFacebookFriendsList/{0}", step), "count " + Text::From(_facebookFriendsList.Count()));
}

// The list

const QorVXP::FacebookFriends& QorVXP::CachedFacebookFriendList() {
    // While there are no friends in memory, each call reads the file again. The reference is to
    // the member itself, so its content changes when a new list arrives.
    if (_facebookFriendsList.Count() == 0) LoadFromLocalFacebookFriendList();
    return _facebookFriendsList;
}

void QorVXP::GetFacebookFriendsList(CALLBACK_FACEBOOK_CONNECT callback, const std::optional<std::string>& nextPath) {
    Log::Info("QorVXP::GetFacebookFriendsList-> FACEBOOK_ID : " + FACEBOOK_ID() + ", SERVER_PID : " + SERVER_PID());
    // The request for a further page passes no callback, so the one who began the round is still
    // the one to be answered.
    if (callback) _callback_ConnectFacebook = std::move(callback);
    // The interval belongs to the player but the file to the Facebook account. After a change of
    // account the file isn't found, and the platform is asked although the interval is running.
    if (FRIENDS_CACHED.IsRunning() && LoadFromLocalFacebookFriendList()) {
        LogFriendCount("1-2");
        return OnGetFriendListEnd(true);
    }
    // Only a first page starts from nothing. Without this, friends left from a round that failed
    // halfway would get into the new list.
    if (!nextPath) _arrivingFriends.Clear();
    FacebookLog("GetFacebookFriendsList/1-1",
                Text::Format("fb_id {0}, count {1}", FACEBOOK_ID(), _facebookFriendsList.Count()));
    // With 100 to a page, 250 friends take three requests if the pages come full: 100, 100 and 50.
    QorParloSDK::Facebook_GetFriendList([](const auto& result) { singleton().OnFriendPage(result); }, "id,picture,name",
                                        nextPath, FRIENDS_A_PAGE);
}

void QorVXP::OnFriendPage(const QorParlo::Model::Result& result) {
    FacebookLog("GetFacebookFriendsList/2-1", Text::Format("api_id {0}, msg {1}", result.api_id, result.GetCodeMsg()));
    const auto* page = result.As<FriendPage>();
    // A failed page ends the round. The pages before it stay in _arrivingFriends and are never
    // shown; the former list remains in use.
    if (!page || !page->IsSuccess()) {
        FacebookLog("GetFacebookFriendsList/3-2", Text::Format("fListIsNull {0}, friendListIsNull True", !page));
        return OnGetFriendListEnd(false);
    }

    AddFriends(*page, _arrivingFriends);
    FacebookLog("GetFacebookFriendsList/3-1",
                Text::Format("fList {0}, count {1}", int(page->friendList.size()), _arrivingFriends.Count()));
    // An empty nextpath marks the last page. Otherwise the path is passed on, which makes the next
    // call add to the arriving friends instead of clearing them.
    if (page->nextpath.empty()) {
        _facebookFriendsList = _arrivingFriends;
        SaveToLocalFacebookFriendList();
        OnGetFriendListEnd(true);
    } else {
        FacebookLog("GetFacebookFriendsList/0-1", "fb_id " + FACEBOOK_ID());
        GetFacebookFriendsList({}, page->nextpath);
    }
    Log::Info("QorVXP::GetFacebookFriendsList()->_facebookFriendsList.Count : " +
              Text::From(_facebookFriendsList.Count()));
}

void QorVXP::AnswerWithFriends(bool isSuccess) const {
    // Called through a copy, since the callback may itself ask for a list with another callback
    // and so replace the member while it runs.
    if (const CALLBACK_FACEBOOK_CONNECT callback = _callback_ConnectFacebook) callback(isSuccess, _facebookFriendsList);
}

// Its cache

std::string QorVXP::GetFacebookCachePath(const std::string& inPid) {
    // The callers here pass FACEBOOK_ID, not SERVER_PID. Reading and writing must use the same id,
    // or the file won't be found.
    return Text::Format("{0}/{1}.dat", Files::SaveFolder(), Crypto::Md5Hex("FacebookFriends" + inPid));
}

bool QorVXP::LoadFromLocalFacebookFriendList() {
    const std::string path = GetFacebookCachePath(FACEBOOK_ID());
    // A missing file is read as empty text, which is no object. In that case the list in memory
    // stays as it was.
    const Json stored = Json::Parse(Files::Read(path).value_or(""));
    if (!stored.IsObject()) return false;

    FriendPage page;
    FromJson(stored, page);
    // AddFriends skips ids that are already there, so without clearing, old entries would win over
    // the stored ones.
    _facebookFriendsList.Clear();
    AddFriends(page, _facebookFriendsList);
    Log::Info(Text::Format("QorVXP::LoadFromLocalFacebookFriendList()->_facebookFriendsList.Count : {0}, path : {1}",
                           _facebookFriendsList.Count(), path));
    return _facebookFriendsList.Count() > 0;
}

void QorVXP::SaveToLocalFacebookFriendList() const {
    // An empty list isn't written and starts no interval, so the platform is asked again next
    // time.
    if (_facebookFriendsList.Count() == 0 || !IsFacebookConnected()) return;
    FriendPage page;
    for (const auto& [id, one] : _facebookFriendsList) page.friendList.push_back(*one);
    // The interval begins only after the file is written; otherwise an older file would pass for a
    // fresh one.
    if (Files::Write(GetFacebookCachePath(FACEBOOK_ID()), ToJson(page).WriteCompact())) FRIENDS_CACHED.Begin();
    else Log::Warning("The list of Facebook friends can't be saved");
}

// Those who play

void QorVXP::OnGetFriendListEnd(bool isSuccess) {
    // isSuccess matters only here, where it tells a failed request from a player without friends.
    // With an earlier list at hand, a failed request goes on like a good one.
    if (_facebookFriendsList.Count() == 0) {
        AnswerWithFriends(isSuccess);
        return LogFriendCount("4-3");
    }
    if (FRIENDS_SENT.IsRunning()) {
        AnswerWithFriends(true);
        return LogFriendCount("4-2");
    }

    LogFriendCount("4-1");
    std::vector<std::string> ids;
    for (const auto& [id, one] : _facebookFriendsList) ids.push_back(id);
    // UpdateFriendList takes everything in this set for players among these friends, so entries of
    // an earlier question have to go first.
    ServerModel::Instance().server_platform_info_set.Clear();
    const auto onAnswered = [](bool isKnown) {
        // From here the callback is answered only after the batch. If the scene ends during the
        // wait, it isn't called for this list.
        if (isKnown) singleton().StartRoutine(Co_OnceLoggedIn([] { singleton().UpdateFriendList(); }));
        else singleton().AnswerWithFriends(true);  // the list itself is good
    };
    Server::Instance().vxp_server_pid(onAnswered, "FACEBOOK", ids, false);
}

// Gathers all calls to the game server into one batch and brings the provider's own friends up to
// date before that is answered.
void QorVXP::UpdateFriendList() {
    const auto& players = ServerModel::Instance().server_platform_info_set;  // by Facebook id
    FacebookLog("GetFacebookFriendsList/5-1", "count " + Text::From(players.Count()));

    Server& server = Server::Instance();
    Json calls = Json::Array();
    std::vector<std::string> playerIds;
    for (const auto& [facebookId, player] : players) {
        if (!player || player->server_pid == SERVER_PID()) continue;
        // Two Facebook ids may lead to one player. If A and B both belong to player 7, and C to
        // the player themselves, playerIds holds 7 once, while A and B each get an attribute call
        // and C gets none.
        if (!std::ranges::count(playerIds, player->server_pid)) playerIds.push_back(player->server_pid);
        const Json attributes = Json::Object().Set(player->server_pid, Json::Object().Set("facebook_id", facebookId));
        calls.Add(server.friend_attr_update({}, attributes, "changed", true));
    }

    SNS::IData* provider = SNS::Instance();
    for (const auto& [facebookId, one] : _facebookFriendsList) {
        const auto player = players.Get(facebookId);
        // Friends already known to the provider are passed over, so a repeated run adds nobody
        // twice. This holds as long as ParloUser::Set makes server_pid the server_platform_id,
        // which is the key used below. Without a provider only the server's side is updated.
        if (!player || !provider || provider->friendsByServiceUserId.Has(player->server_pid)) continue;
        const auto user = std::make_shared<ParloUser>();
        user->Set(*one, player->server_pid);
        // The list and the map share one object and have to be filled together, as the test above
        // looks only at the map.
        provider->friends.push_back(user);
        provider->friendsByServiceUserId.Set(user->server_platform_id, user);
    }

    // Left out when no friend plays, so the server isn't sent an empty list. The stage call always
    // goes, so the batch has at least one call.
    if (!playerIds.empty()) calls.Add(server.friend_list_set({}, playerIds, true));
    calls.Add(server.stage_friend_stage({}, true));
    const auto onAnswered = [](bool isSuccess) {
        // Begun on success only: after a failure the next request for the list sends everything
        // again.
        if (isSuccess) FRIENDS_SENT.Begin();
        singleton().AnswerWithFriends(isSuccess);
    };
    server.batch(UnseenAnswer{onAnswered}, calls);
}

// Inviting the others

static constexpr Setting FACEBOOK_APP_LINK{"facebook_app_link", ""};        // the page to which invitations lead
static constexpr Setting FACEBOOK_APP_LINK_EU{"facebook_app_link_eu", ""};  // that page for the European edition

static std::string FacebookAppLink() {
    return QorPaymentSettings::IsEuropeanEdition() ? FACEBOOK_APP_LINK_EU() : FACEBOOK_APP_LINK();
}

void QorVXP::ShareInvite() {
    Sharing::ShowSheet(
        {.body = "#HAVENOOK", .subject = "#INVITE", .mimeType = "text/html", .chooserTitle = "Select sharing app"});
}

void QorVXP::FacebookInvite() {
    // The outcome is ignored, but the SDK call still takes a callback. Before the provider is
    // initialised the request is simply dropped.
    QorParloSDK::Facebook_Invite([](const auto&) {}, FacebookAppLink());
}

void QorVXP::SendFacebookRequest(const std::string& msg) {
    // The message travels as the content title beside the link; the image and description stay
    // unset.
    QorParloSDK::ShareWidhFacebook([](const auto&) {}, QorParloSDK::ShareType::url, FacebookAppLink(), {}, msg, {}, {});
}
