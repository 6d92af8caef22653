#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "data/model/FlagVersions.h"
#include "engine/values/Text.h"
#include "storage/Stored.h"

namespace UserFlagExtension {
std::string GetText(std::string_view key);  // "" when there is none
// For good, and for the player's other devices
void Write(const std::string& key, const std::string& value, ETogether how = ETogether::LATER);
}  // namespace UserFlagExtension

// What the server remembers for a player, so that it is there on each of their devices. It works without a network, and
// is in the same save as all else that changes with it. Declared like the values of storage/Stored.h:
//
//   static constexpr PlayerFlag<int> TAKEN{"free_offer_{0}"};   // TAKEN.Of(offer.id).Get()
//   static constexpr RoundFlag<int> POINTS{"PERMANENT_{0}", ETogether::POINTS};  // POINTS.In({EventId(), 7}).Set(30)
//
// Where the later of two writings isn't all that holds after a change of devices, the declaration says what does.
//
// The flags in ServerModel are the only copy: keep none in a field, since another device may have changed it.
template <Storable T, class Key = const char*> class PlayerFlag {
public:
    constexpr explicit PlayerFlag(Key key, ETogether how = ETogether::LATER) : _key(std::move(key)), _how(how) {}
    PlayerFlag<T, std::string> Of(const Text::Value& id) const {
        return PlayerFlag<T, std::string>(Text::Format(_key, id), _how);
    }

    // For calls that name it
    constexpr std::string_view Name() const { return _key; }
    constexpr operator std::string_view() const { return _key; }
    operator std::string() const { return std::string(std::string_view(_key)); }
    constexpr operator const char*() const
        requires std::is_same_v<Key, const char*>
    {
        return _key;
    }

    bool Has() const { return !UserFlagExtension::GetText(_key).empty(); }
    T Get(T otherwise = {}) const { return Read(UserFlagExtension::GetText(_key)).value_or(otherwise); }
    void Set(const T& value) const { UserFlagExtension::Write(_key, Write(value), _how); }
    void Forget() const {
        if (Has()) UserFlagExtension::Write(_key, "", _how);
    }

    // None for what isn't such a value. Any text but "0" and "False" is a yes: "done", or the date of it.
    static std::optional<T> Read(const std::string& text) {
        if (text.empty()) return std::nullopt;
        if constexpr (std::is_same_v<T, std::string>) return text;
        else if constexpr (std::is_same_v<T, bool>) return text != "0" && Text::ParseBool(text).value_or(true);
        else if (const auto number = Text::ParseLong(text)) return T(*number);
        else return std::nullopt;
    }
    static std::string Write(const T& value) {
        if constexpr (std::is_same_v<T, std::string>) return value;
        else if constexpr (std::is_same_v<T, bool>) return value ? "1" : "";
        else return Text::From(std::int64_t(value));
    }

private:
    Key _key;
    ETogether _how;
};

// The same in one round of an event. The flag reads "7_30": the value 30 of round 7.
template <Storable T> class RoundFlag {
public:
    consteval explicit RoundFlag(const char* key, ETogether how = ETogether::LATER) : _key(key), _how(how) {
        KeyOfRound::Check(key);
    }
    constexpr RoundFlag(const char* key, EKeyOf, ETogether how = ETogether::LATER) : _key(key), _how(how) {}

    // What holds in a round. It reads as T() in every other.
    class InRound {
    public:
        bool Has() const { return Find().has_value(); }
        T Get(T otherwise = {}) const { return Find().value_or(otherwise); }
        void Set(const T& value) const { _flag.Set(_round + PlayerFlag<T>::Write(value)); }
        void Forget() const {
            if (Has()) _flag.Forget();
        }

    private:
        friend class RoundFlag;
        InRound(std::string key, RoundId round, ETogether how)
            : _flag(std::move(key), how), _round(Text::From(round.number) + "_") {}

        std::optional<T> Find() const {
            const std::string text = _flag.Get();
            return text.starts_with(_round) ? PlayerFlag<T>::Read(text.substr(_round.size())) : std::nullopt;
        }

        PlayerFlag<std::string, std::string> _flag;
        std::string _round;
    };
    InRound In(RoundId round) const { return {KeyOf(round.event), round, _how}; }
    InRound In(int number) const { return In(RoundId{0, number}); }  // of the one event
    std::string KeyOf(int event) const { return Text::Format(_key, event); }

private:
    const char* _key;
    ETogether _how;
};
