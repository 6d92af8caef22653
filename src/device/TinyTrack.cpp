/*
 * Posts queued footprints to the counting server. SendTinyTrack only appends to the queue, and the
 * endless routine begun in Start takes entries from the front. It waits for each post to end
 * before it takes the next, so they go out in the order they were reported.
 */
#include "device/TinyTrack.h"

#include "account/QorVXP.h"
#include "core/ExtensionMethod.h"
#include "core/platform/QORCommon.h"
#include "core/platform/QorBuildSettings.h"
#include "core/platform/QorPaymentSettings.h"
#include "data/statics/Setting.h"
#include "engine/network/HttpRequest.h"
#include "engine/platform/Device.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"

Routine TinyTrack::Co_CheckQueue() {
    for (;;) {
        while (_queue.empty()) co_await Seconds(IDLE_SECONDS);
        // A copy, since pop_front would leave a reference to the front dangling.
        const FootPrintData footprint = _queue.front();
        _queue.pop_front();
        co_await Co_SendTinyTrack(footprint);
        co_await NextFrame();
    }
}

static constexpr Setting FOOT_PRINT_URL_AOS{"foot_print_url_aos", ""};  // who counts the first steps of new players
// 1: the first steps of new players are counted
static constexpr Setting FOOT_PRINT_ACTIVE_AOS{"foot_print_active_aos", 0};

Routine TinyTrack::Co_SendTinyTrack(FootPrintData footprint) {
    const auto [kind, step] = footprint;
    Log::Info(Text::Format("<color=#FF00FF>[SendTinyTrack] {0} : {1}</color>", kind, step));
    const std::string address = FOOT_PRINT_URL_AOS();
    // The footprint has already left the queue, so while this is switched off it is dropped, not
    // kept for later.
    if (FOOT_PRINT_ACTIVE_AOS() == 0 || ExtensionMethod::IsNullOrEmpty(address)) co_return;

    Json body = Json::Object();
    body.Set("gid", QorPaymentSettings::IsEuropeanEdition() ? "hvneu" : "hvngb");
    body.Set("did", Device::UniqueId()).Set("sid", int(kind)).Set("sno", step);
    body.Set("cc", Text::ToLower(QorVXP::VX_COUNTRY_ISO())).Set("cv", QorBuildSettings::CLIENT_VERSION());
    body.Set("os", QORCommon::serverOsKey);

    HttpRequest request(address, "POST");
    request.SetHeader("Method", "POST");
    request.SetBody(body.Write(), "application/json");
    request.SetTimeLimit(TIME_LIMIT_SECONDS);
    request.Send();
    // The request lives in this coroutine until the wait ends, so the reference holds. Its outcome
    // is not read, and a failed post is not repeated.
    co_await Until([&request] { return request.IsDone(); });
    Log::Info(Text::Format("=====> SendTinyTrack sno = {0}", step));
}
