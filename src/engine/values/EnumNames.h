#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <string_view>
#include <type_traits>

// Members of enumerations by name. An enumeration declares its names once, beside itself:
//
//   enum class EColor { RED, BLUE };
//   inline constexpr EnumName COLOR_NAMES[] = {{"RED", EColor::RED}, {"BLUE", EColor::BLUE}};
//   constexpr EnumNames NamesOf(EColor) { return COLOR_NAMES; }
//
//   NameOf(EColor::BLUE)            "BLUE"
//   FindEnum<EColor>("RED")         EColor::RED
//
// For an enumeration inside a class the two lines follow the class.
struct EnumName {
    template <class E>
        requires std::is_enum_v<E>
    constexpr EnumName(std::string_view name, E value) : name(name), value(static_cast<std::int64_t>(value)) {}

    std::string_view name;
    std::int64_t value;
};

class EnumNames {
public:
    template <std::size_t count>
    constexpr EnumNames(const EnumName (&names)[count]) : _begin(names), _end(names + count) {}

    constexpr const EnumName* begin() const { return _begin; }
    constexpr const EnumName* end() const { return _end; }
    constexpr int Count() const { return static_cast<int>(_end - _begin); }

    std::string_view NameOf(std::int64_t value) const;         // "" when the value has no name
    const EnumName* Find(std::string_view name) const;         // null when there is none
    const EnumName* FindLoosely(std::string_view name) const;  // blanks around it and letter case don't matter

private:
    const EnumName* _begin;
    const EnumName* _end;
};

template <class E>
concept NamedEnum = std::is_enum_v<E> && requires(E value) {
    { NamesOf(value) } -> std::convertible_to<EnumNames>;
};

template <NamedEnum E> std::string_view NameOf(E value) {
    return EnumNames(NamesOf(value)).NameOf(static_cast<std::int64_t>(value));
}

template <NamedEnum E> std::optional<E> FindEnum(std::string_view name) {
    const EnumName* found = EnumNames(NamesOf(E())).Find(name);
    return found ? std::optional(static_cast<E>(found->value)) : std::nullopt;
}

// As texts of tables and scripts are read: " red " is RED too.
template <NamedEnum E> std::optional<E> FindEnumLoosely(std::string_view name) {
    const EnumName* found = EnumNames(NamesOf(E())).FindLoosely(name);
    return found ? std::optional(static_cast<E>(found->value)) : std::nullopt;
}
