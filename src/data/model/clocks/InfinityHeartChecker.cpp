/*
 * Tracks until when hearts don't run out and whether an event gives them. A change of the player's
 * items makes ReceiveEvent work this out anew, tell the heart display by message and then call the
 * listeners. Asking for the left time once it is below zero does the same without the listeners.
 */
#include "data/model/clocks/InfinityHeartChecker.h"

#include "data/ItemExtension.h"
#include "data/PermanentEventExtension.h"
#include "data/model/ServerModel.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/objects/MessageBroker.h"
#include "locale/ProjectExtensions.h"
#include "ui/rewards/CounterMessages.h"

InfinityHeartChecker::InfinityHeartChecker(ServerModel& model)
    : _model(model), _hearts(model, ItemExtension::INFINITY_HEART, PermanentEventExtension::INFINITY_HEART) {
    model.AddEventListener(*this, EEventListenerKey::item_set);
}

void InfinityHeartChecker::Clear() { _model.RemoveEventListener(*this); }

TimeSpan InfinityHeartChecker::GetLeftTime() {
    if (_hearts.LeftTime() < TimeSpan()) UpdateData(false);
    return _hearts.LeftTime();
}

void InfinityHeartChecker::UpdateData(bool isInit) {
    using namespace PermanentEventExtension;
    _isEvent = false;
    // Here only the flag is cleared: no items are read and no message goes out.
    if (isInit) return;
    const auto run = _hearts.Update();
    if (!run) return MessageBroker::Publish(MessageHeartBanner{false, "", "end"});

    _isEvent = true;
    _eventName = ProjectExtensions::Locale(run->event_name);
    const Runs runs = GetEnableList(Statics::Instance().permanent_event, INFINITY_HEART);
    // The banner names the first run in the list, while _eventName keeps the one open longest, so
    // the two can differ.
    const std::string banner = runs.empty() ? _eventName : ProjectExtensions::Locale(runs.front()->event_name);
    MessageBroker::Publish(MessageHeartBanner{true, banner, "start"});
}

void InfinityHeartChecker::ReceiveEvent(EEventListenerKey key) {
    if (key != EEventListenerKey::item_set) return;
    UpdateData(false);
    Callback.Call(*this);
}
