#pragma once

#include "engine/objects/Object.h"
#include "engine/objects/Routine.h"

class Image;
class Label;
namespace ServerDatas {
struct GroupHeroInfo;
}

// What the rows and the leaders of the hero race show alike: who it is, and how many stages they have cleared.
namespace HeroFace {

void Show(const ServerDatas::GroupHeroInfo* member, bool isMine, Ref<Image> photo, Ref<Label> name, Ref<Label> clears);
Routine Co_ChangePoint(Ref<Label> clears, int from, int to);  // counts, and jumps meanwhile

}  // namespace HeroFace
