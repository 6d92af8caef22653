#pragma once

#include <functional>
#include <memory>
#include <typeindex>

#include "engine/objects/Object.h"

// Messages between parts of the game that do not know each other, by the type of their record. They are
// delivered inside the call that publishes them, in the order of subscription; a subscription ends with its owner.
//
//   MessageBroker::Subscribe<MessageOpenedPopup>(*this, [this](const MessageOpenedPopup& m) { Hide(m.count); });
//   MessageBroker::Publish(MessageOpenedPopup{popup, 1});
class MessageBroker {
public:
    template <class Message> static void Subscribe(Object& owner, std::function<void(const Message&)> receive) {
        Enter(owner, typeid(Message),
              [receive = std::move(receive)](const void* message) { receive(*static_cast<const Message*>(message)); });
    }
    template <class Message> static void Unsubscribe(const Object& owner) { Leave(owner, typeid(Message)); }

    template <class Message> static void Publish(const Message& message) { Deliver(typeid(Message), &message); }
    template <class Message> static bool HasReceivers() { return IsHeard(typeid(Message)); }

    static void Reset();

private:
    using Receive = std::function<void(const void*)>;
    static void Enter(Object& owner, std::type_index type, Receive receive);
    static void Leave(const Object& owner, std::type_index type);
    static bool IsHeard(std::type_index type);
    static void Deliver(std::type_index type, const void* message);
};
