#include "stage/display/InGameTopCashUI.h"

#include "engine/Time.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "ui/rewards/CounterMessages.h"
#include "ui/rewards/RewardShow.h"

COMPONENT(InGameTopCashUI);

void InGameTopCashUI::Awake() {
    MessageBroker::Subscribe<MessageUpdateCashCount>(*this, [this](const MessageUpdateCashCount& message) {
        if (message.isPlayAnim) UpdateCount();
        else SetCount(message.Count);
    });
}

int InGameTopCashUI::Owned() const { return RewardShow::ShownCash(); }

Routine InGameTopCashUI::Co_CountUp(int from, int to) {
    FitWidth();
    if (to <= from) co_return;
    const double start = Time::real;
    for (int shown = from; shown < to; co_await NextFrame()) {
        const double part = (Time::real - start) / COUNT_UP_TIME;
        shown = part < 1 ? from + int(part * (to - from)) : to;
        Write(shown);
    }
    Punch();
}
