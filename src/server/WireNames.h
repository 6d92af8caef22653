#pragma once

#include <string>
#include <string_view>

// An enumeration whose members' names go on the wire, written once. It ends with MAX; TYPE_MEMBERS is the list as text.
#define WIRE_ENUM(Type, ...)              \
    enum class Type { __VA_ARGS__, MAX }; \
    inline constexpr char Type##_MEMBERS[] = #__VA_ARGS__
