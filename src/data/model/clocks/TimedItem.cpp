/*
 * Works out until when a group of items runs, and asks the server for an event's gift if the
 * player hasn't had it. Update takes the latest expiry among the items, then the event's run that
 * is open longest. TakeGift compares the end of that run with the marks on the items, and
 * AskForGift sends the request. A mark is the end of the event that gave the gift, which keeps it
 * from being asked for twice.
 */
#include "data/model/clocks/TimedItem.h"

#include <algorithm>
#include <utility>

#include "account/QorVXP.h"
#include "core/platform/NetworkHelper.h"
#include "data/ItemExtension.h"
#include "data/PermanentEventExtension.h"
#include "data/model/ServerModel.h"
#include "data/model/records/Item.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/Time.h"
#include "server/Server.h"
#include "ui/SimpleLoading.h"

std::shared_ptr<ServerStatics::PermanentEvent> TimedItem::Update() {
    std::shared_ptr<ServerDatas::Item> latest;
    double lastGift = 0;  // the end of its event
    for (const auto& item : ItemExtension::GetArray(_model.item_set, _groupKey)) {
        if (!latest || item->expiredTime > latest->expiredTime) latest = item;
        // The mark may sit on another item than the one that lasts longest, so it is sought among
        // all of them.
        lastGift = std::max(lastGift, item->eventExpiredTime);
    }
    _expiredTime = DateTime::FromUnixMilliseconds(latest ? latest->expiredTime : 0);
    if (_eventId == PermanentEventExtension::NONE) return nullptr;

    std::shared_ptr<ServerStatics::PermanentEvent> longest;
    for (const auto& run : PermanentEventExtension::GetEnableList(Statics::Instance().permanent_event, _eventId))
        if (!longest || run->end() > longest->end()) longest = run;
    if (longest) TakeGift(*longest, latest, lastGift);
    return longest;
}

TimeSpan TimedItem::LeftTime() const { return _expiredTime - _model.serverTime(); }

// Without a network, what the player has lasts as much longer as the gift would.
void TimedItem::TakeGift(const ServerStatics::PermanentEvent& run, const std::shared_ptr<ServerDatas::Item>& latest,
                         double lastGift) {
    // The server's mark. It takes the zone off whatever the event's clock.
    const double eventEnd = run.end().AddHours(-QorVXP::GLOBAL_TIME_OFFSET()).Plain().UnixMilliseconds();
    if (lastGift >= eventEnd) return;
    if (!NetworkHelper::IsOnline()) {
        // Update has just set the expiry from the items, so repeated calls don't add up.
        _expiredTime = _expiredTime + std::max(run.end() - run.serverTimeLocalOrGmt(), TimeSpan());
        return;
    }
    const bool isLoggedIn = !_model.user_id().empty();  // the clock is ready from the first reply of the sign-in on
    if (isLoggedIn && _askedEventEnd != eventEnd && Time::real >= _pausedUntil) AskForGift(run.id, eventEnd, latest);
}

void TimedItem::AskForGift(int runId, double eventEnd, std::shared_ptr<ServerDatas::Item> latest) {
    // Noted before the request goes out, so that updates made while it is pending don't send
    // another.
    _askedEventEnd = eventEnd;
    const double markBefore = latest ? std::exchange(latest->eventExpiredTime, eventEnd) : 0;
    const auto onAnswered = SimpleLoading::ShowUntil([self = Ref(this), latest, markBefore](bool isGiven) {
        if (isGiven) return;
        if (latest) latest->eventExpiredTime = markBefore;
        // The timer may be gone when the answer comes. The item is held by its own pointer and
        // gets its old mark back first.
        if (!self) return;
        self->_askedEventEnd = 0;
        self->_pausedUntil = Time::real + RETRY_PAUSE;
    });
    // Without an item of the group there is no item id to name, so the group key is sent.
    const std::string itemId = std::to_string(latest ? latest->item_id : _groupKey);
    Server::Instance().item_addByEvent(onAnswered, itemId, runId, QorVXP::GLOBAL_TIME_OFFSET(), false);
}
