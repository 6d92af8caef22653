/*
 * Keeps one channel of subscriptions per message type and hands a message to its receivers in
 * turn. A subscription ends by losing its owner, not by leaving the list; Tidy erases such entries
 * later, when no delivery is walking the channel.
 */
#include "engine/objects/MessageBroker.h"

#include <algorithm>
#include <deque>
#include <unordered_map>

#include "engine/Guard.h"

namespace {

struct Subscription {
    Ref<Object> owner;  // none once it was removed
    std::function<void(const void*)> receive;
};

// A deque, since receivers may subscribe more while one of them runs.
struct Channel {
    std::deque<Subscription> subscriptions;
    int deliveries = 0;  // under way, one inside another
    size_t tidyAt = 16;

    void Tidy() {
        // Erasing now would shift the entries under a running walk and could destroy the receiver
        // that is being called.
        if (deliveries > 0) return;
        std::erase_if(subscriptions, [](const Subscription& subscription) { return !subscription.owner; });
        // With 20 left, the next tidying is due at 40; with 5, at 16. Doubling keeps the sweeps
        // rare as the list grows.
        tidyAt = std::max<size_t>(16, 2 * subscriptions.size());
    }
};

std::unordered_map<std::type_index, Channel>& AllChannels() {
    static auto* channels = new std::unordered_map<std::type_index, Channel>;
    return *channels;
}

}  // namespace

void MessageBroker::Enter(Object& owner, std::type_index type, Receive receive) {
    Channel& channel = AllChannels()[type];
    if (channel.subscriptions.size() >= channel.tidyAt) channel.Tidy();
    channel.subscriptions.push_back({&owner, std::move(receive)});
}

void MessageBroker::Leave(const Object& owner, std::type_index type) {
    auto channel = AllChannels().find(type);
    if (channel == AllChannels().end()) return;
    for (auto& subscription : channel->second.subscriptions)
        if (subscription.owner == &owner) subscription.owner = nullptr;
}

bool MessageBroker::IsHeard(std::type_index type) {
    const auto channel = AllChannels().find(type);
    return channel != AllChannels().end() &&
           std::ranges::any_of(channel->second.subscriptions, [](const Subscription& one) { return bool(one.owner); });
}

void MessageBroker::Deliver(std::type_index type, const void* message) {
    auto found = AllChannels().find(type);
    if (found == AllChannels().end()) return;

    // The reference stays valid if a receiver subscribes to a new type, since unordered_map does
    // not move its elements.
    Channel& channel = found->second;
    ++channel.deliveries;
    bool isTidy = true;
    // Those who subscribe during this delivery get later messages, not this one.
    for (size_t i = 0, count = channel.subscriptions.size(); i < count; ++i) {
        auto& subscription = channel.subscriptions[i];
        if (Object* owner = subscription.owner.Get())
            Guarded(*owner, "receiving a message", [&] { subscription.receive(message); });
        else isTidy = false;
    }
    --channel.deliveries;
    if (!isTidy) channel.Tidy();
}

void MessageBroker::Reset() {
    for (auto& [type, channel] : AllChannels()) {
        // Inside a delivery Tidy does nothing, but without owners the remaining receivers are
        // skipped.
        for (auto& subscription : channel.subscriptions) subscription.owner = nullptr;
        channel.Tidy();
    }
}
