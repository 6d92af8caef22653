#pragma once

#include <concepts>
#include <string>
#include <type_traits>

// A value that the game server gives by name: a number, a switch, an address. It is declared once, beside what reads
// it, with the value that holds while the server gives none:
//
//   static constexpr Setting TUBE_MIN_STAGE{"tube_min_stage", 10};  // the stage from which the tube is open
//   if (stage >= TUBE_MIN_STAGE()) …
//
// One that is given and malformed reads 0 or false. docs/settings.md lists them all with these words, and
// `SETTINGS=keep ./test content` writes it anew. The values are in the tables "systems" of content/.
template <class T> class Setting {
    static_assert(std::same_as<T, int> || std::same_as<T, float> || std::same_as<T, bool> ||
                  std::same_as<T, const char*>);

public:
    constexpr Setting(const char* name, T usual) : _name(name), _usual(usual) {}

    using Value = std::conditional_t<std::same_as<T, const char*>, std::string, T>;
    Value operator()() const;
    bool IsGiven() const;  // by the server
    constexpr T Usual() const { return _usual; }
    constexpr const char* Name() const { return _name; }

private:
    const char* _name;
    T _usual;
};
