/*
 * Turns text into numbers without ever failing for want of one: each typed function hands its
 * parser and a zero to one shared template. The overloads for rows pass the row's value on to
 * those for text, so both follow the same rules.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "data/statics/service/AgeGate.h"
#include "engine/values/Text.h"

// The numbers in the age gate's texts and rows. What is no number reads 0.
namespace AgeGateExtention {

// Empty text never reaches the parser, and a parser that finds no number returns nullopt, which
// also gives the fallback.
template <class T> T TryConvert(std::string_view text, T otherwise, std::optional<T> (*parse)(std::string_view)) {
    return text.empty() ? otherwise : parse(text).value_or(otherwise);
}

inline int ToInt(std::string_view text) { return TryConvert(text, 0, Text::ParseInt); }
// The zero needs the exact type, because T is deduced from it and from the parser alike; a plain 0
// would not compile here.
inline std::int64_t ToLong(std::string_view text) { return TryConvert(text, std::int64_t(0), Text::ParseLong); }
inline float ToFloat(std::string_view text) { return TryConvert(text, 0.f, Text::ParseFloat); }
inline double ToDouble(std::string_view text) { return TryConvert(text, 0.0, Text::ParseDouble); }

inline int ToInt(const ServerStatics::AgeGate& row) { return ToInt(row.value); }
inline std::int64_t ToLong(const ServerStatics::AgeGate& row) { return ToLong(row.value); }
inline float ToFloat(const ServerStatics::AgeGate& row) { return ToFloat(row.value); }
inline double ToDouble(const ServerStatics::AgeGate& row) { return ToDouble(row.value); }

}  // namespace AgeGateExtention
