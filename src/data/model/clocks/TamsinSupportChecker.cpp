/*
 * Tracks how long the support lasts through a single TimedItem. A change of the player's items
 * works it out anew, and so does each question for the left time while that is zero or less, so
 * that an event opened since then is noticed.
 */
#include "data/model/clocks/TamsinSupportChecker.h"

#include "data/ItemExtension.h"
#include "data/PermanentEventExtension.h"
#include "data/model/ServerModel.h"
#include "engine/Log.h"
#include "engine/values/Text.h"

TamsinSupportChecker::TamsinSupportChecker(ServerModel& model)
    : _model(model), _support(model, ItemExtension::TAMSIN_SUPPORT, PermanentEventExtension::TAMSIN_SUPPORT) {
    model.AddEventListener(*this, EEventListenerKey::item_set);
}

void TamsinSupportChecker::Clear() { _model.RemoveEventListener(*this); }

TimeSpan TamsinSupportChecker::GetLeftTime() {
    if (_support.LeftTime() <= TimeSpan()) UpdateData();
    return _support.LeftTime();
}

void TamsinSupportChecker::UpdateData() {
    _support.Update();
    // The hours are the total, so a time of more than a day keeps its days: 25 hours begin with
    // 25.
    if (const TimeSpan left = _support.LeftTime(); left > TimeSpan())
        Log::Info(Text::Format("[TamsinSupportChecker] Remain Time : {0:00}:{1:00}:{2:00}", int(left.TotalHours()),
                               left.Minutes(), left.Seconds()));
}

void TamsinSupportChecker::ReceiveEvent(EEventListenerKey key) {
    if (key == EEventListenerKey::item_set) UpdateData();
}
