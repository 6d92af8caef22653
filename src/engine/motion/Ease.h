#pragma once

#include "engine/values/EnumNames.h"

// How a motion runs from its start (0) to its end (1). Where a caller names none it is OUT_QUAD.
enum class EEase {
    LINEAR,
    IN_SINE, OUT_SINE, IN_OUT_SINE,
    IN_QUAD, OUT_QUAD, IN_OUT_QUAD,
    IN_CUBIC, OUT_CUBIC, IN_OUT_CUBIC,
    IN_QUART, OUT_QUART, IN_OUT_QUART,
    IN_QUINT, OUT_QUINT, IN_OUT_QUINT,
    IN_EXPO, OUT_EXPO, IN_OUT_EXPO,
    IN_CIRC, OUT_CIRC, IN_OUT_CIRC,
    IN_ELASTIC, OUT_ELASTIC, IN_OUT_ELASTIC,
    IN_BACK, OUT_BACK, IN_OUT_BACK,
    IN_BOUNCE, OUT_BOUNCE, IN_OUT_BOUNCE,
};

float Eased(EEase ease, float part);

// In the files of the content they are written in small letters: "out_back".
inline constexpr EnumName EASE_NAMES[] = {
    {"LINEAR", EEase::LINEAR},
    {"IN_SINE", EEase::IN_SINE}, {"OUT_SINE", EEase::OUT_SINE}, {"IN_OUT_SINE", EEase::IN_OUT_SINE},
    {"IN_QUAD", EEase::IN_QUAD}, {"OUT_QUAD", EEase::OUT_QUAD}, {"IN_OUT_QUAD", EEase::IN_OUT_QUAD},
    {"IN_CUBIC", EEase::IN_CUBIC}, {"OUT_CUBIC", EEase::OUT_CUBIC}, {"IN_OUT_CUBIC", EEase::IN_OUT_CUBIC},
    {"IN_QUART", EEase::IN_QUART}, {"OUT_QUART", EEase::OUT_QUART}, {"IN_OUT_QUART", EEase::IN_OUT_QUART},
    {"IN_QUINT", EEase::IN_QUINT}, {"OUT_QUINT", EEase::OUT_QUINT}, {"IN_OUT_QUINT", EEase::IN_OUT_QUINT},
    {"IN_EXPO", EEase::IN_EXPO}, {"OUT_EXPO", EEase::OUT_EXPO}, {"IN_OUT_EXPO", EEase::IN_OUT_EXPO},
    {"IN_CIRC", EEase::IN_CIRC}, {"OUT_CIRC", EEase::OUT_CIRC}, {"IN_OUT_CIRC", EEase::IN_OUT_CIRC},
    {"IN_ELASTIC", EEase::IN_ELASTIC}, {"OUT_ELASTIC", EEase::OUT_ELASTIC}, {"IN_OUT_ELASTIC", EEase::IN_OUT_ELASTIC},
    {"IN_BACK", EEase::IN_BACK}, {"OUT_BACK", EEase::OUT_BACK}, {"IN_OUT_BACK", EEase::IN_OUT_BACK},
    {"IN_BOUNCE", EEase::IN_BOUNCE}, {"OUT_BOUNCE", EEase::OUT_BOUNCE}, {"IN_OUT_BOUNCE", EEase::IN_OUT_BOUNCE},
};
constexpr EnumNames NamesOf(EEase) { return EASE_NAMES; }
