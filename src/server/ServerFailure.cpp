#include "server/ServerFailure.h"

#include "data/model/ServerModel.h"
#include "data/model/records/Error.h"
#include "data/statics/Statics.h"
#include "data/statics/service/ErrorMsgs.h"
#include "locale/ProjectExtensions.h"
#include "server/ServerRequestManager.h"
#include "ui/popup/SimplePopup.h"

bool ServerFailure::IsAnswerLost() {
    const auto error = ServerModel::Instance().error;
    const std::string code = error ? error->code.value_or("") : WIPED;
    return code == ServerRequestManager::REQUEST_FAILED || code == ServerRequestManager::NO_USABLE_REPLY ||
           code == WIPED;
}

std::string ServerFailure::Text() {
    const ServerModel& model = ServerModel::Instance();
    const std::string words = model.latestErrorMessage();
    if (ProjectExtensions::HasLocale(words)) return ProjectExtensions::Locale(words);
    const auto row = Statics::Instance().error_msgs.Get(model.latestErrorCode());
    return ProjectExtensions::Locale(row ? row->msg : "E_NETWORK_ERROR");
}

void ServerFailure::Alert(std::function<void()> onRead, const std::string& title) {
    SimplePopup::Alert(Text(), std::move(onRead), title);
}

void ServerFailure::AlertOfRefusal() {
    if (!IsAnswerLost()) SimplePopup::Alert("E_NETWORK_ERROR", {}, {}, true);
}
