#include "events/EventCalendar.h"

#include "core/platform/NetworkHelper.h"
#include "data/model/ServerModel.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/messages/Notice.h"
#include "engine/SingleValue.h"
#include "server/Server.h"
#include "ui/SimpleLoading.h"

static SingleValue<DateTime> askedOn{DateTime()};

static DateTime Today() { return ServerModel::Instance().localServerTime().Date(); }

void EventCalendar::Collect() {
    const auto isForOthers = [](const auto&, const auto& row) { return !row->CheckEnabled(); };
    Statics::Instance().permanent_event.RemoveIf(isForOthers);
    Statics::Instance().notice.RemoveIf(isForOthers);
    askedOn = Today();
}

bool EventCalendar::IsDue() { return askedOn != Today() && NetworkHelper::IsOnline(); }

void EventCalendar::Renew(std::function<void()> onRenewed) {
    askedOn = Today();
    Server::Instance().init_session(SimpleLoading::ShowUntil([onRenewed = std::move(onRenewed)](bool isSuccess) {
        if (!isSuccess) return;
        Collect();
        onRenewed();
    }));
}
