#include "social/MessageBoxManager.h"

#include "core/listeners/ObserverManager.h"
#include "data/model/ServerModel.h"
#include "data/model/records/messages/MessageStat.h"
#include "server/Server.h"
#include "server/ServerReach.h"
#include "ui/SimpleLoading.h"

void MessageBoxManager::UpdateMessageNewIcon() {
    const auto& counts = ServerModel::Instance().message_stat;
    if (counts && counts->unread_cnt > 0)
        ObserverManager::it().Dispatch(EObserverEventKey::POST_STAT, {{"newMessage", 1}});
}

void MessageBoxManager::RequestMessage() {
    Server::Instance().message_list(ServerReach::Briefly(SimpleLoading::ShowUntil([](bool) {})), false, 0, false);
}
