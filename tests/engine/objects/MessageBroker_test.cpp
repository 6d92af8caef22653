/*
 * Checks that messages reach their subscribers inside the Publish call, and that subscriptions may
 * change while one is being delivered. Each receiver appends its object's name and the message's
 * name to heard, so the string shows who got what and in which order.
 */
#include "engine/objects/MessageBroker.h"

#include <string>

#include "Headless.h"
#include "engine/Log.h"
#include "engine/objects/GameObject.h"

namespace {

struct Opened {
    std::string name;
};
struct Closed {};

class MessageBrokerTest : public Headless {
protected:
    std::string heard;
    Ref<GameObject> a = GameObject::Create("a"), b = GameObject::Create("b"), c = GameObject::Create("c");

    void Listen(Ref<GameObject> who, std::function<void()> also = {}) {
        MessageBroker::Subscribe<Opened>(*who, [this, who, also](const Opened& message) {
            heard += who->name + message.name + " ";
            if (also) also();
        });
    }
    std::string Publish(const char* name) {
        heard.clear();
        MessageBroker::Publish(Opened{name});
        return heard;
    }
};

TEST_F(MessageBrokerTest, DeliversInOrderInsideTheCallAlsoToHiddenObjects) {
    EXPECT_EQ(Publish("0"), "");
    Listen(b);
    Listen(a);
    Listen(b);
    a->SetActive(false);
    // Delivery follows the order of subscribing, and b, subscribed twice, hears it twice. One
    // Unsubscribe then removes both.
    EXPECT_EQ(Publish("1"), "b1 a1 b1 ");
    MessageBroker::Publish(Closed{});
    MessageBroker::Unsubscribe<Closed>(*b);
    MessageBroker::Unsubscribe<Opened>(*b);
    EXPECT_EQ(Publish("2"), "a2 ");
}

TEST_F(MessageBrokerTest, ReceiversComeAndGoDuringADelivery) {
    Log::Recorder log;
    Listen(a, [&] {
        GameObject::Destroy(b);
        MessageBroker::Unsubscribe<Opened>(*a);
        for (int i = 0; i < 100; ++i) Listen(c);  // these hear the next one
        // Calls the broker directly, as the fixture's Publish would clear heard. The size check
        // bounds the nesting if a were still to receive the inner message.
        if (heard.size() < 20) MessageBroker::Publish(Opened{"inner"});
        throw std::runtime_error("broken");
    });
    Listen(b);
    Listen(c);
    EXPECT_EQ(Publish("1").substr(0, 14), "a1 cinner cinn");
    EXPECT_EQ(heard.substr(heard.size() - 3), "c1 ");
    EXPECT_TRUE(log.Has(ELog::EXCEPTION, "broken"));
    // Only c is left, with its first subscription and the 100 added ones, each adding the three
    // characters of "c2 ".
    EXPECT_EQ(Publish("2").size(), 101 * 3);
}

TEST_F(MessageBrokerTest, KnowsWhetherAnybodyStillListens) {
    Listen(a);
    EXPECT_TRUE(MessageBroker::HasReceivers<Opened>());
    EXPECT_FALSE(MessageBroker::HasReceivers<Closed>());
    GameObject::Destroy(a);
    // The destroyed object stops counting at once, with no frame in between.
    EXPECT_FALSE(MessageBroker::HasReceivers<Opened>());
}

}  // namespace
