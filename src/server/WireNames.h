#pragma once

#include <string>
#include <string_view>

// An enumeration whose members' names go on the wire, written once. TYPE_MEMBERS is the list as text.
#define WIRE_ENUM(Type, ...)         \
    enum class Type { __VA_ARGS__ }; \
    inline constexpr char Type##_MEMBERS[] = #__VA_ARGS__
