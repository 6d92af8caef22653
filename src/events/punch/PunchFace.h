#pragma once

#include "engine/objects/Object.h"
#include "engine/objects/Routine.h"

class Image;
class Label;
namespace ServerDatas {
struct GroupPunchInfo;
}

// What the rows and the leaders of the Punch race show alike: who it is, and their points.
namespace PunchFace {

void Show(const ServerDatas::GroupPunchInfo* data, bool isMine, Ref<Image> photo, Ref<Label> name, Ref<Label> score);
Routine Co_ChangePoint(Ref<Label> score, int from, int to);  // counts, and jumps meanwhile

}  // namespace PunchFace
