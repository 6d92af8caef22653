#pragma once

#include <concepts>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/values/Json.h"

// Learns only whether a call has succeeded: what the server said, and its error, is in ServerModel by then.
using ServerCallback = std::function<void(bool isSuccess)>;

// The kinds of a call's arguments, and how each becomes text. None is made from a value of another kind, so arguments
// in the wrong order don't compile.
namespace CallArguments {

// An absent text ({}) leaves its parameter out of the request; an empty one is sent.
struct MaybeText {
    MaybeText() = default;
    MaybeText(std::nullopt_t) {}
    MaybeText(const char* given) : text(given) {}
    MaybeText(std::string given) : text(std::move(given)) {}
    MaybeText(std::string_view given) : text(given) {}
    MaybeText(std::optional<std::string> given) : text(std::move(given)) {}
    MaybeText(std::nullptr_t) = delete;
    template <class Named>  // a PlayerFlag
        requires requires(const Named& given) { given.Name(); }
    MaybeText(const Named& given) : text(given.Name()) {}

    std::optional<std::string> text;
};

struct Number {
    template <std::integral T>
        requires(!std::same_as<T, bool>)
    Number(T given) : value(std::int64_t(given)) {}
    operator MaybeText() const;  // "-20"

    std::int64_t value;
};

struct Flag {
    template <std::same_as<bool> T> Flag(T given) : value(given) {}
    operator MaybeText() const;  // "True", "False"

    bool value;
};

struct TextList {
    TextList() = default;
    TextList(std::vector<std::string> given) : items(std::move(given)) {}
    TextList(std::initializer_list<std::string> given) : items(given) {}
    operator MaybeText() const;  // "a,b"; an empty list is sent as ""

    std::vector<std::string> items;
};

struct JsonValue {
    JsonValue() = default;
    JsonValue(Json given) : json(std::move(given)) {}
    operator MaybeText() const;  // none is sent as ""

    Json json;
};

}  // namespace CallArguments
