#pragma once

#include <array>
#include <string_view>
#include <vector>

#include "engine/objects/Object.h"
#include "engine/values/EnumNames.h"

class IServerModelListener;

// Who hears that a part of the player's state has changed, in the order in which they were added; twice for whoever was
// added twice.
class ServerModelListeners {
public:
    enum class EEventListenerKey {
        friend_set,
        item_set,
        message_stat,
        stage_info,
        structure_stat_set,
        user_attr,
        user_flag_set
    };

    void AddEventListener(IServerModelListener& listener, EEventListenerKey key);
    void RemoveEventListener(const IServerModelListener& listener, EEventListenerKey key);  // what was added last
    void RemoveEventListener(const IServerModelListener& listener);                         // once from each key
    void RemoveAllListeners();

    // Whoever comes during a dispatch hears the next one; whoever goes hears no more.
    void Dispatch(EEventListenerKey key);
    void Dispatch(std::string_view key);  // nobody listens to other names than those above

private:
    std::array<std::vector<Ref<IServerModelListener>>, 7> _listeners;
};

// A listener is an Object too, so that it drops out when it ends.
class IServerModelListener {
public:
    using EEventListenerKey = ServerModelListeners::EEventListenerKey;

    virtual ~IServerModelListener() = default;
    virtual void ReceiveEvent(EEventListenerKey key) = 0;
};

constexpr EnumNames NamesOf(ServerModelListeners::EEventListenerKey) {
    return MembersOf<ServerModelListeners::EEventListenerKey>();
}
