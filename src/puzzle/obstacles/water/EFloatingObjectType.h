#pragma once

// What floats on the water, by the numbers of the stage files.
namespace EFloatingObjectType {

enum : int { NOT_DEFINED = 0, WATER_LEAF = 1, SINK_DELTA = 100, WATER_LEFT_SINKED = 101 };

}
