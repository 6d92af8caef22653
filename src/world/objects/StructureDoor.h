#pragma once

#include "engine/objects/Component.h"

// Marks the part of an InteractableStructure that opens, while the others fade.
class StructureDoor : public Component {};
