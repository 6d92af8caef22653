#pragma once

// The numbers are those of the map files.
enum class EWalkingAnimalType { DEER, RACCOON, MOUSE, FISH, HEDGEHOG, FROG, UNKNOWN };
enum class EWalkingAnimalDirection { NONE, LEFT_DOWN, RIGHT_DOWN };
