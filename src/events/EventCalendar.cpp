#include "events/EventCalendar.h"

#include <algorithm>

#include "core/platform/NetworkHelper.h"
#include "data/model/ServerModel.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/messages/Notice.h"
#include "engine/SingleValue.h"
#include "engine/Time.h"
#include "server/Server.h"
#include "server/UnseenAnswer.h"

static constexpr double FIRST_PAUSE = 20, LONGEST_PAUSE = 300;  // seconds

static SingleValue<DateTime> askedOn{DateTime()};
static SingleValue<double> nextTry{0};              // Time::real
static SingleValue<double> nextPause{FIRST_PAUSE};  // after a failure

static DateTime Today() { return ServerModel::Instance().localServerTime().Date(); }

void EventCalendar::Collect(bool isFromServer) {
    const auto isForOthers = [](const auto&, const auto& row) { return !row->CheckEnabled(); };
    Statics::Instance().permanent_event.RemoveIf(isForOthers);
    Statics::Instance().notice.RemoveIf(isForOthers);
    askedOn = isFromServer ? Today() : DateTime();
    if (isFromServer) nextPause = FIRST_PAUSE;
}

bool EventCalendar::IsDue() { return askedOn != Today() && Time::real >= nextTry && NetworkHelper::IsOnline(); }

// A server that goes on failing is asked less and less. That there is no network says nothing of it: whoever opens
// their laptop in the morning has none for some seconds.
void EventCalendar::Renew(std::function<void()> onRenewed) {
    askedOn = Today();
    Server::Instance().init_session(UnseenAnswer{[onRenewed = std::move(onRenewed)](bool isSuccess) {
        if (isSuccess) {
            Collect(true);
            return onRenewed();
        }
        askedOn = DateTime();
        if (!NetworkHelper::IsOnline()) nextPause = FIRST_PAUSE;
        nextTry = Time::real + nextPause;
        nextPause = std::min(2 * nextPause, LONGEST_PAUSE);
    }});
}
