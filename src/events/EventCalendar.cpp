#include "events/EventCalendar.h"

#include "core/platform/NetworkHelper.h"
#include "data/model/ServerModel.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/messages/Notice.h"
#include "engine/SingleValue.h"
#include "engine/Time.h"
#include "server/Server.h"
#include "server/UnseenAnswer.h"

static SingleValue<DateTime> askedOn{DateTime()};
static SingleValue<double> nextTry{0};  // Time::real

static DateTime Today() { return ServerModel::Instance().localServerTime().Date(); }

void EventCalendar::Collect(bool isFromServer) {
    const auto isForOthers = [](const auto&, const auto& row) { return !row->CheckEnabled(); };
    Statics::Instance().permanent_event.RemoveIf(isForOthers);
    Statics::Instance().notice.RemoveIf(isForOthers);
    askedOn = isFromServer ? Today() : DateTime();
}

bool EventCalendar::IsDue() { return askedOn != Today() && Time::real >= nextTry && NetworkHelper::IsOnline(); }

// Whoever opens their laptop in the morning has no network for some seconds.
void EventCalendar::Renew(std::function<void()> onRenewed) {
    static constexpr double PAUSE = 20;  // seconds
    askedOn = Today();
    Server::Instance().init_session(UnseenAnswer{[onRenewed = std::move(onRenewed)](bool isSuccess) {
        if (isSuccess) {
            Collect(true);
            return onRenewed();
        }
        askedOn = DateTime();
        nextTry = Time::real + PAUSE;
    }});
}
