/*
 * Names the kinds of flying animal, whose values also index FlyingAnimalManager's pools.
 */
#pragma once

enum class EFlyingAnimalType { BIRD, BUTTERFLY, SPARROW };
