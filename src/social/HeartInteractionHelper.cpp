#include "social/HeartInteractionHelper.h"

#include <cstdint>

#include "account/SNS.h"
#include "core/ExtensionMethod.h"
#include "data/TimeManager.h"
#include "data/model/ServerModel.h"
#include "data/model/records/Friend.h"
#include "data/model/records/Message.h"
#include "engine/Log.h"
#include "engine/values/Text.h"
#include "server/Server.h"
#include "server/ServerFailure.h"
#include "social/FriendManager.h"
#include "ui/SimpleLoading.h"

void HeartInteractionHelper::Interact(const std::string& userId, ServerDatas::EMessageType kind, bool inUpdateTime,
                                      SuccessCallback onSuccess, ErrorCallback onError) {
    using enum ServerDatas::EMessageType;
    if (!SNS::Instance() || !SNS::Instance()->isLogin())
        return Log::Error("[HEART_INTERACTION_HELPER] sns instance is invalid");
    if (kind != HEART_SEND && kind != HEART_REQUEST)
        return Log::Error("[HEART_INTERACTION_HELPER] invalid heart interaciton type");
    const std::string serviceId = GetKakaoServiceID(userId).value_or("");
    if (ExtensionMethod::IsNullOrEmpty(serviceId) || serviceId == "0")
        return Log::Error(Text::Format("[HEART_INTERACTION_HELPER] friend_set_by_user_id - invalid user ID: {0}, "
                                       "service UserID: {1}",
                                       userId, serviceId));

    Server& server = Server::Instance();
    Json calls = Json::Array();
    if (inUpdateTime) {
        const std::string now = Text::From(std::int64_t(TimeManager::GetUnixTimeStampServerNow()));
        const Json change = Json::Object().Set(kind == HEART_SEND ? "heart_snd_tm" : "heart_rqt_tm", now);
        const Json friends = Json::Object().Set(serviceId, change);
        calls.Add(server.friend_attr_update({}, friends, "changed", true));
    }
    const auto onAnswered = SimpleLoading::ShowUntil([=](bool isSuccess) {
        if (isSuccess && onSuccess) onSuccess();
        if (!isSuccess && onError) onError(ServerModel::Instance().latestErrorCode(), ServerFailure::Text());
    });
    server.QORServer::batch(onAnswered, calls, false);  // also when there is nothing to change
}

void HeartInteractionHelper::Wakeup(const std::string& userId, SuccessCallback onSuccess, ErrorCallback onError) {
    Interact(userId, ServerDatas::EMessageType::HEART_SEND, true, std::move(onSuccess), std::move(onError));
}

std::optional<std::string> HeartInteractionHelper::GetKakaoServiceID(const std::string& userId) {
    const auto known = FriendManager::GetFriendDataBy(userId);
    return known ? std::optional(known->platform_id) : std::nullopt;
}
