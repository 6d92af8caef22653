#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <string_view>
#include <type_traits>
#include <utility>

// Members of enumerations by name. The compiler knows the names; an enumeration asks for them beside itself:
//
//   enum class EColor { RED, BLUE };
//   constexpr EnumNames NamesOf(EColor) { return MembersOf<EColor>(); }
//
//   NameOf(EColor::BLUE)            "BLUE"
//   FindEnum<EColor>("RED")         EColor::RED
//
// For an enumeration inside a class the line follows the class. One whose numbers don't run from 0 without a gap names
// the first and the last member: MembersBetween<EColor::RED, EColor::BLUE>(). The numbers between them cost the
// compiler time, and have the name "". Members far apart are listed: TheseMembers<EColor::RED, EColor::BLUE>(). Names
// that differ from the members' are an array of EnumName.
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

template <auto value> constexpr std::string_view NameOfMember() {  // "" for a number that is no member
    // Ends with "[value = EColor::RED]", or with "[value = (EColor)7]". Functions have a name too: "[value = &Mix]".
    constexpr std::string_view text = __PRETTY_FUNCTION__;
    constexpr std::size_t begin = text.find_last_of(":) &") + 1;
    return text[begin - 1] == ')' ? "" : text.substr(begin, text.size() - begin - 1);
}

template <auto first, int... steps> struct MembersFrom {
    using E = decltype(first);
    static constexpr EnumName NAMES[] = {{NameOfMember<E(int(first) + steps)>(), E(int(first) + steps)}...};
};

template <auto first, auto last> constexpr EnumNames MembersBetween() {
    return []<int... steps>(std::integer_sequence<int, steps...>) -> EnumNames {
        return MembersFrom<first, steps...>::NAMES;
    }(std::make_integer_sequence<int, int(last) - int(first) + 1>());
}

template <auto... members> struct ListedMembers {
    static constexpr EnumName NAMES[] = {{NameOfMember<members>(), members}...};
};
template <auto... members> constexpr EnumNames TheseMembers() { return ListedMembers<members...>::NAMES; }

template <class E, int count = 0> constexpr EnumNames MembersOf() {
    if constexpr (!NameOfMember<E(count)>().empty()) {
        return MembersOf<E, count + 1>();
    } else {
        static_assert(
            []<int... steps>(std::integer_sequence<int, steps...>) {
                return (NameOfMember<E(count + steps)>().empty() && ...);
            }(std::make_integer_sequence<int, 12>()),
            "It has a gap: use MembersBetween");
        return MembersBetween<E(0), E(count - 1)>();
    }
}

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
