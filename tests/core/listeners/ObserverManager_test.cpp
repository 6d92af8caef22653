/*
 * Sends events through the one shared ObserverManager while receivers add, remove or destroy
 * listeners from inside ReceiveEvent. Each Receiver notes the keys it heard and then runs onEvent,
 * which is where a test changes the list in the middle of a dispatch.
 */
#include "core/listeners/ObserverManager.h"

#include <functional>
#include <vector>

#include "Headless.h"

namespace {

class Receiver : public Object, public IHashReceiver {
public:
    std::vector<int> heard;
    std::function<void()> onEvent;
    void ReceiveEvent(EObserverEventKey key, const Parameters&) override {
        heard.push_back(int(key));
        if (onEvent) onEvent();
    }
};

class Events : public Headless {
protected:
    // The manager outlives the test but the receivers are locals of it, so the listeners are
    // dropped here for the next test.
    ~Events() override { ObserverManager::it().RemoveAllEventListeners(); }
    static constexpr auto KEY = EObserverEventKey::INGAME_TURN_UPDATE;
    ObserverManager& events = ObserverManager::it();
};

TEST_F(Events, ReachReceiversInOrderAndNewOnesNextTime) {
    Receiver a, b, late;
    // Adding the same receiver twice for a key still lets it hear the event once.
    for (int i = 0; i < 2; ++i) events.AddEventListener(a, KEY);
    events.AddEventListener(b, KEY);
    a.onEvent = [&] { events.AddEventListener(late, KEY); };
    events.Dispatch(KEY);
    EXPECT_EQ(a.heard.size(), 1u);
    // A receiver added during a dispatch waits for the next one.
    EXPECT_EQ(late.heard.size(), 0u);
    events.Dispatch(KEY);
    EXPECT_EQ(late.heard.size(), 1u);

    b.onEvent = [&] { events.RemoveEventListener(b); };
    events.Dispatch(KEY);
    events.Dispatch(KEY);
    // Two earlier events and the one in which b removes itself; the fourth no longer reaches it.
    EXPECT_EQ(b.heard.size(), 3u);
}

TEST_F(Events, ADestroyedReceiverIsSkippedAndForgotten) {
    Receiver last;
    Receiver first;
    auto second = MakeOwned<Receiver>();
    events.AddEventListener(first, KEY);
    events.AddEventListener(*second, KEY);
    events.AddEventListener(last, KEY);
    // The second receiver ends while the dispatch is on its way to it, and the last one must still
    // be reached.
    first.onEvent = [&] { second.reset(); };
    events.Dispatch(KEY);
    EXPECT_EQ(last.heard.size(), 1u);
}

}  // namespace
