#include "device/AppReview.h"

#include <algorithm>

#include "app/AppManager.h"
#include "core/ExtensionMethod.h"
#include "data/Invitations.h"
#include "data/TimeManager.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/StageInfo.h"
#include "data/model/records/UserFlag.h"
#include "data/statics/Statics.h"
#include "data/statics/Systems.h"
#include "device/PopupAppReview.h"
#include "ui/popup/PopupManager.h"

static std::shared_ptr<ServerDatas::UserFlag> ReviewCountFlag() {
    return ServerModel::Instance().user_flag_set.Get(UserFlagExtension::CURRENT_APPREVIEW_COUNT);
}

void AppReview::ShowPopupReview(const std::function<void()>& onDone) {
    const auto finish = [onDone] {
        if (onDone) onDone();
    };
    if (!CheckAvailable() || !Invitations::Take("review")) return finish();
    const auto ask = [finish](bool) {
        PopupManager::Instance().Show<PopupAppReview>(nullptr, [finish](const Parameters&) { finish(); });
    };
    SendToServer(ask, GetCurrentCount() + 1);
}

bool AppReview::CheckAvailable() {
    const auto& systems = Statics::Instance().systems;
    const ServerModel& model = ServerModel::Instance();
    for (const char* key : {STAGE_ID, TIME_SPACE, BEGIN_COUNT, END_COUNT})
        if (!systems.Has(key)) return false;
    if (!model.stage_info || model.stage_info->current_stage < ExtensionMethod::Get(systems, STAGE_ID, 0)) return false;
    if (GetCurrentCount() >= ExtensionMethod::Get(systems, END_COUNT, 0)) return false;

    const auto flag = ReviewCountFlag();
    if (!flag) return true;
    const DateTime lastAsked = TimeManager::GetTimeFromUnixTimeStamp(ExtensionMethod::DoubleValue(flag->updated), true);
    return model.serverTime() >= lastAsked.AddHours(ExtensionMethod::Get(systems, TIME_SPACE, 0.f));
}

int AppReview::GetCurrentCount() {
    const int begin = ExtensionMethod::Get(Statics::Instance().systems, BEGIN_COUNT, 0);
    const auto flag = ReviewCountFlag();
    return flag ? std::max(begin, ExtensionMethod::IntValue(flag->value)) : begin;
}

void AppReview::SendToServer(Callback callback, int count) {
    UserFlagExtension::CURRENT_APPREVIEW_COUNT.Set(count);
    if (callback) callback(true);
}

void AppReview::SendToServerWithEnd(Callback callback) {
    SendToServer(std::move(callback), ExtensionMethod::Get(Statics::Instance().systems, END_COUNT, 0));
}

void AppReview::OpenMarket() { AppManager::GoToMarket(); }
