/*
 * One user flag holds the whole memory of the reviews: its value is the count and its time of
 * update is when the player was last asked. ShowPopupReview tests both through CheckAvailable,
 * stores the raised count and then opens the popup. Agreeing stores the final count, which makes
 * the next test fail.
 */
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
#include "data/statics/Setting.h"
#include "device/PopupAppReview.h"
#include "ui/popup/PopupManager.h"

// Players are asked for a review from when this stage is their next
static constexpr Setting STAGE_ID{"appreviewer_stage_until_prompt", 0};
// Hours until they are asked for a review again
static constexpr Setting TIME_SPACE{"appreviewer_time_before_reminding", 0.f};
// How often new players count as asked for a review already
static constexpr Setting BEGIN_COUNT{"appreviewer_begin_count", 0};
static constexpr Setting END_COUNT{"appreviewer_end_count", 0};  // how often players are asked for a review

static std::shared_ptr<ServerDatas::UserFlag> ReviewCountFlag() {
    return ServerModel::Instance().user_flag_set.Get(UserFlagExtension::CURRENT_APPREVIEW_COUNT);
}

void AppReview::ShowPopupReview(const std::function<void()>& onDone) {
    const auto finish = [onDone] {
        if (onDone) onDone();
    };
    // The invitation is taken last, so none is used up while a review isn't due.
    if (!CheckAvailable() || !Invitations::Take("review")) return finish();
    const auto ask = [finish](bool) {
        PopupManager::Instance().Show<PopupAppReview>(nullptr, [finish](const Parameters&) { finish(); });
    };
    // The count is stored before the popup opens, so a player who quits without answering has
    // still been asked.
    SendToServer(ask, GetCurrentCount() + 1);
}

bool AppReview::CheckAvailable() {
    const ServerModel& model = ServerModel::Instance();
    if (!STAGE_ID.IsGiven() || !TIME_SPACE.IsGiven() || !BEGIN_COUNT.IsGiven() || !END_COUNT.IsGiven()) return false;
    if (!model.stage_info || model.stage_info->current_stage < STAGE_ID()) return false;
    // With a begin of 1 and an end of 3, players are asked at counts 1 and 2, so twice.
    if (GetCurrentCount() >= END_COUNT()) return false;

    const auto flag = ReviewCountFlag();
    // Without a flag there was no earlier request, hence no pause to wait for.
    if (!flag) return true;
    const DateTime lastAsked = TimeManager::GetTimeFromUnixTimeStamp(ExtensionMethod::DoubleValue(flag->updated), true);
    return model.serverTime() >= lastAsked.AddHours(TIME_SPACE());
}

int AppReview::GetCurrentCount() {
    const int begin = BEGIN_COUNT();
    const auto flag = ReviewCountFlag();
    // The larger one wins: a stored 1 with a begin of 2 counts as 2.
    return flag ? std::max(begin, ExtensionMethod::IntValue(flag->value)) : begin;
}

void AppReview::SendToServer(Callback callback, int count) {
    UserFlagExtension::CURRENT_APPREVIEW_COUNT.Set(count);
    // Success is reported at once, without waiting for an answer from the server.
    if (callback) callback(true);
}

void AppReview::SendToServerWithEnd(Callback callback) { SendToServer(std::move(callback), END_COUNT()); }

void AppReview::OpenMarket() { AppManager::GoToMarket(); }
