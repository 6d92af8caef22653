#pragma once

#include <functional>

// What a scene can do to the stage besides talking about it.
namespace InGameTutoPredefinedProcessor {

enum EPredefinedProcess { NONE = -1, UNLOCK_ITEM_AX = 0 };

void Process(int id, std::function<void()> onDone = {});  // an unknown id does nothing

}  // namespace InGameTutoPredefinedProcessor
