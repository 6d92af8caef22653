#pragma once

#include "engine/values/EnumNames.h"

// How a motion runs from its start (0) to its end (1). Where a caller names none it is OUT_QUAD.
enum class EEase {
    LINEAR,
    IN_SINE,
    OUT_SINE,
    IN_OUT_SINE,
    IN_QUAD,
    OUT_QUAD,
    IN_OUT_QUAD,
    IN_CUBIC,
    OUT_CUBIC,
    IN_OUT_CUBIC,
    IN_QUART,
    OUT_QUART,
    IN_OUT_QUART,
    IN_QUINT,
    OUT_QUINT,
    IN_OUT_QUINT,
    IN_EXPO,
    OUT_EXPO,
    IN_OUT_EXPO,
    IN_CIRC,
    OUT_CIRC,
    IN_OUT_CIRC,
    IN_ELASTIC,
    OUT_ELASTIC,
    IN_OUT_ELASTIC,
    IN_BACK,
    OUT_BACK,
    IN_OUT_BACK,
    IN_BOUNCE,
    OUT_BOUNCE,
    IN_OUT_BOUNCE,
};

float Eased(EEase ease, float part);

// In the files of the content they are written in small letters: "out_back".
constexpr EnumNames NamesOf(EEase) { return MembersOf<EEase>(); }
