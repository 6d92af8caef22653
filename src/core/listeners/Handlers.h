#pragma once

#include <algorithm>
#include <any>
#include <functional>
#include <type_traits>
#include <vector>

#include "engine/Guard.h"
#include "engine/objects/Object.h"

// The listeners of one event. A listener is an object with one of its operations, or a plain function; it is called as
// often as it was added, and drops out when its object ends.
//
//   provider.OnLogin.Add(*this, &PopupSetting::OnLogin);
//   provider.OnLogin.Remove(*this, &PopupSetting::OnLogin);
template <class... Arguments> class Handlers {
public:
    template <class Owner> void Add(std::type_identity_t<Owner>& owner, void (Owner::*operation)(Arguments...)) {
        _all.push_back({++_lastNumber, &owner, operation, std::bind_front(operation, &owner)});
    }
    void Add(void (*function)(Arguments...)) { _all.push_back({++_lastNumber, nullptr, function, function}); }

    // Of equal listeners the last one goes.
    template <class Owner> void Remove(std::type_identity_t<Owner>& owner, void (Owner::*operation)(Arguments...)) {
        RemoveLast(&owner, operation);
    }
    void Remove(void (*function)(Arguments...)) { RemoveLast(nullptr, function); }

    bool IsEmpty() const { return std::ranges::all_of(_all, HasEnded); }

    // Whoever is added meanwhile hears the next one; whoever is removed meanwhile is skipped.
    void Raise(Arguments... arguments) {
        std::erase_if(_all, HasEnded);
        for (const Handler& handler : std::vector(_all))
            if (!HasEnded(handler) && std::ranges::count(_all, handler.number, &Handler::number))
                Guarded(handler.owner.Get(), "a handler", [&] { handler.call(arguments...); });
    }

private:
    struct Handler {
        int number;
        Ref<Object> owner;
        std::any operation;
        std::function<void(Arguments...)> call;
    };

    static bool HasEnded(const Handler& handler) { return handler.owner.WasDestroyed(); }

    template <class Operation> void RemoveLast(const Object* owner, Operation operation) {
        const auto last = std::find_if(_all.rbegin(), _all.rend(), [&](const Handler& handler) {
            const auto* same = std::any_cast<Operation>(&handler.operation);
            return same && *same == operation && handler.owner == owner;
        });
        if (last != _all.rend()) _all.erase(last.base() - 1);
    }

    std::vector<Handler> _all;
    int _lastNumber = 0;
};
