#pragma once

#include <string>

#include "engine/objects/Object.h"
#include "engine/objects/Routine.h"

class Image;
class Label;
namespace ServerDatas {
struct RoyaleRaceInfo;
}

// What the rows and the leader of a team in the lantern show have in common: who it is, and how much they shine.
namespace RoyaleFace {

void Show(const ServerDatas::RoyaleRaceInfo* data, bool isMine, Ref<Image> photo, Ref<Label> name, Ref<Label> score);
std::string ScoreText(int score);                                // "1,250 points"
Routine Co_ChangePoint(Ref<Label> score, int from, int to);      // counts, and jumps meanwhile
Routine Co_ChangeTeamPoint(Ref<Label> score, int from, int to);  // only counts

}  // namespace RoyaleFace
