// The two logs of advertising: the service's events for developers, and the player's steps for the accounts.

#include "core/platform/NetworkHelper.h"
#include "core/platform/QorBuildSettings.h"
#include "data/model/records/shop/AdUserInfo.h"
#include "data/statics/Setting.h"
#include "data/statics/rewards/AdvertiseReward.h"
#include "device/adverts/ADs.h"
#include "device/adverts/ADsWrapper.h"
#include "engine/Log.h"
#include "engine/values/Text.h"
#include "server/Server.h"
#include "server/ServerRequestManager.h"

static constexpr Setting ADVERTISE_LOG_ENABLE{"ADVERTISE_LOG_ENABLE", 1};  // 1: the steps of an advert are logged

void ADsWrapper::EnqueueLog_Develop(const std::string& text) {
    if (ADVERTISE_LOG_ENABLE() == 1) logQueue_Develop.push_back(text);
}

void ADsWrapper::EnqueueLog_Quorbix(AdsType placement, QuorbixLogType logType) {
    // Indexed by QuorbixLogType, so both tables follow its order: Exposure, Show, Click, Reward. A
    // video's Exposure has an empty letter and goes unlogged, while an interstitial has a letter
    // for each step.
    static constexpr std::string_view logStr_video[] = {"", "s", "c", "r"},
                                      logStr_interstitial[] = {"s", "m", "c", "i"};
    const Row row = ServerDatas::AdUserInfo::GetAdsByPlacement(int(placement));
    // Show is logged only if the placement can be played right now, cool time included. The other
    // steps need just a row.
    if (!row || (logType == QuorbixLogType::Show && !IsAvailable(placement, false))) return;

    const bool isVideo = !IsInterstitial(Form(row->form));
    const std::string_view letter = (isVideo ? logStr_video : logStr_interstitial)[int(logType)];
    if (letter.empty()) return;
    // A watched video whose row has tier 2 and type 3 becomes "ad/r/2/3"; an interstitial gives
    // "adi/i/2/3".
    logQueue_Quorbix.push_back(Text::Format("{0}/{1}/{2}/{3}", isVideo ? "ad" : "adi", letter, row->tier, row->type));
}

// A batch that fails is not sent again.
Routine ADsWrapper::AutoSendLog() {
    for (;;) {
        co_await Seconds(LOG_INTERVAL);
        if (logQueue_Quorbix.empty() && logQueue_Develop.empty()) continue;
        // While offline, or while another answer is awaited, the entries stay queued for a later
        // round.
        if (ServerRequestManager::Instance().IsWaitingForServerResponse() || !NetworkHelper::IsOnline()) continue;

        Json calls = Json::Array();
        // The queue is emptied as the batch is built, so an entry added afterwards falls into the
        // next one.
        for (const std::string& entry : std::exchange(logQueue_Quorbix, {}))
            calls.Add(Server::Instance().logs_stats({}, entry, Json::Object(), true));
        for (const std::string& entry : std::exchange(logQueue_Develop, {})) calls.Add(_LogBatch_Develop(entry));
        Server::Instance().batch({}, calls);
    }
}

Json ADsWrapper::_LogBatch_Develop(const std::string& text) {
    // The adapter is asked for at sending, not when the text was queued. Without a service the
    // name is blank and becomes "Unknown".
    std::string mediation(Text::Trim(ADS() ? ads->GetMediationAdapterClassName() : ""));
    if (mediation.empty()) mediation = "Unknown";
    if (!QorBuildSettings::IsService()) Log::Warning(Text::Format("ads - {1}[{0}] ", mediation, text));
    const Json values = Json::Object().Set("mediation", mediation).Set("text", text);
    return Server::Instance().logs_stats({}, "ADs", values, true);
}
