#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

#include "engine/files/Preferences.h"
#include "engine/values/Text.h"
#include "storage/LocalDataManager.h"

// What this device remembers when the game ends. A value is declared once, with its type and its owner, and nothing
// else spells its key. So nobody reads what another player left, or another round of an event:
//
//   static constexpr DeviceValue<std::string> SIZE{"HVN_TEXTURE_SIZE"};  // of the device, until somebody signs out
//   static constexpr PlayerValue<int> TRIES{"STAGE_TRIES"};              // of the player who is signed in
//   static constexpr PlayerValue<bool> IS_SEEN{"MISSION_SEEN_{0}"};      // the same, one for each mission
//   static constexpr RoundValue<int> PLACE{"SEEN_PLACE_{0}"};            // of the player in a round; {0} is the event
//
//   TRIES.Set(TRIES.Get() + 1);
//   if (!IS_SEEN.Of(mission.id).Get()) …
//   PLACE.In({EventId(), round->subevent_id}).Set(3);                    // in any other round it is still 0
//
// What has to be there on the player's other devices too is a PlayerFlag or a RoundFlag (data/model/PlayerFlag.h).

// What fits into Preferences.
template <class T>
concept Storable = std::is_same_v<T, std::string> || std::is_same_v<T, std::int64_t> || std::is_same_v<T, int> ||
                   std::is_same_v<T, bool> || std::is_enum_v<T>;

// Of the device: its settings, and who plays here. Signing out forgets them all.
template <Storable T, class Key = const char*> class DeviceValue {
public:
    constexpr explicit DeviceValue(Key key) : _key(std::move(key)) {}
    DeviceValue<T, std::string> Of(const Text::Value& id) const {
        return DeviceValue<T, std::string>(Text::Format(_key, id));
    }

    bool Has() const { return Preferences::Has(_key); }
    T Get(T otherwise = {}) const {
        if constexpr (std::is_same_v<T, std::string>) return Preferences::GetText(_key, otherwise);
        else if constexpr (std::is_same_v<T, std::int64_t>)
            return Text::ParseLong(Preferences::GetText(_key)).value_or(otherwise);
        else return T(Preferences::GetInt(_key, int(otherwise)));
    }
    void Set(const T& value) const {
        if constexpr (std::is_same_v<T, std::string>) Preferences::SetText(_key, value);
        else if constexpr (std::is_same_v<T, std::int64_t>) Preferences::SetText(_key, Text::From(value));
        else Preferences::SetInt(_key, int(value));
    }
    void Forget() const { Preferences::Delete(_key); }

private:
    Key _key;
};

// Says of a player's value that older games kept it for the device, under the same key. Whoever asks first has it.
enum class EOnce { THE_DEVICES };

// Of the player who is signed in; it outlives signing out. Can be of any type that a field of a record can have, and
// what belongs together is best one record.
template <class T, class Key = const char*> class PlayerValue {
public:
    constexpr explicit PlayerValue(Key key) : _key(std::move(key)) {}
    constexpr PlayerValue(Key key, EOnce) : _key(std::move(key)), _wasTheDevices(true) {}
    PlayerValue<T, std::string> Of(const Text::Value& id) const {
        PlayerValue<T, std::string> one(Text::Format(_key, id));
        one._wasTheDevices = _wasTheDevices;
        return one;
    }

    bool Has() const {
        TakeOver();
        return Memory().HasUserData<T>(_key);
    }
    T Get(T otherwise = {}) const { return Has() ? Memory().GetUserData<T>(_key) : otherwise; }
    void Set(T value) const {
        Memory().SetUserData<T>(_key, std::move(value), true);
        if (_wasTheDevices && Memory().HasUserData<T>(_key)) Preferences::Delete(_key);
    }
    void Forget() const {
        if (Has()) Memory().RemoveUserData<T>(_key);
    }

private:
    template <class, class> friend class PlayerValue;

    static LocalDataManager& Memory() { return LocalDataManager::Instance(); }

    void TakeOver() const {
        if constexpr (Storable<T>)
            if (_wasTheDevices && Preferences::Has(_key) && !Memory().HasUserData<T>(_key))
                Set(DeviceValue<T, Key>(_key).Get());
    }

    Key _key;
    bool _wasTheDevices = false;
};

// A round of a live event: the event's id, and the subevent_id of its row.
struct RoundId {
    int event = 0, number = 0;

    bool operator==(const RoundId&) const = default;
};

// Two events may count their rounds alike. So a key without a place for the event's id doesn't compile, unless it says
// that only one event uses it.
enum class EKeyOf { ONE_EVENT };
namespace KeyOfRound {
consteval void Check(std::string_view key) {
    if (key.find("{0}") == std::string_view::npos) throw "of which event?";
}
}  // namespace KeyOfRound

// Of the player in one round of an event. Only the round that was written last is remembered.
template <class T> class RoundValue {
public:
    consteval explicit RoundValue(const char* key) : _key(key) { KeyOfRound::Check(key); }
    constexpr RoundValue(const char* key, EKeyOf) : _key(key) {}

    // What holds in a round. It reads as T() in every other.
    class InRound {
    public:
        bool Has() const { return _round.Get() == _id; }
        T Get(T otherwise = {}) const { return Has() ? _value.Get() : otherwise; }
        void Set(T value) const {
            const LocalDataManager::OneChange change;
            _round.Set(_id);
            _value.Set(std::move(value));
        }
        void Forget() const {
            if (Has()) _round.Forget();
        }

    private:
        friend class RoundValue;
        InRound(const std::string& key, RoundId round)
            : _value(key), _round(key + "@round"), _id(Text::Format("{0}/{1}", round.event, round.number)) {}

        PlayerValue<T, std::string> _value;
        PlayerValue<std::string, std::string> _round;
        std::string _id;
    };
    InRound In(RoundId round) const { return {Text::Format(_key, round.event), round}; }
    InRound In(int number) const { return In(RoundId{0, number}); }  // of the one event

private:
    const char* _key;
};

// Whether something has happened in this round.
template <> class RoundValue<bool>::InRound {
public:
    bool Get() const { return _last.Get() == _number; }
    void Set(bool value) const {
        if (value) _last.Set(_number);
        else if (Get()) _last.Forget();
    }

private:
    friend class RoundValue;
    InRound(const std::string& key, RoundId round) : _last(key), _number(round.number) {}

    PlayerValue<int, std::string> _last;  // the last round in which it has
    int _number;
};
