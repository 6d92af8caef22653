#pragma once

#include <optional>
#include <string>

#include "engine/objects/Object.h"
#include "engine/objects/Routine.h"

class Button;
class Image;
class Label;

namespace UiHelper {

// Counts a score up or down within some seconds. The text jumps and a sound plays meanwhile; a height of 0 and "" leave
// them out. The format has one place for the number.
Routine Co_ChangePoint(Ref<Label> text, int prevPoint, int targetPoint, float jumpPower, int jumpNum, float duration,
                       std::string sfxName, std::optional<std::string> strFormat);

// Centres an icon and the text beside it as a pair; either may be null. Their pivots are in their middles.
void FitIconTextPositionX(Ref<Image> icon, Ref<Label> text, float centerX, float gap);

// A shut button pales and takes no press.
void SetOpen(Button& button, bool isOpen);

}  // namespace UiHelper
