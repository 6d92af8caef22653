#pragma once

#include <string_view>
#include <vector>

#include "engine/values/Json.h"
#include "engine/values/Random.h"

namespace Local {

// One of the rows, drawn by the weights in that column; none when nothing weighs anything.
inline Json DrawByWeight(RandomSource& random, const std::vector<Json>& rows, std::string_view column) {
    int weights = 0;
    for (const Json& row : rows) weights += row[column].AsInt();
    int lot = random.Int(0, weights);
    for (const Json& row : rows)
        if ((lot -= row[column].AsInt()) < 0) return row;
    return {};
}

}  // namespace Local
