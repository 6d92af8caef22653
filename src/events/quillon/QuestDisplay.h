#pragma once

#include <string>

class Image;
namespace ServerStatics {
struct QuillonQuest;
}

// How one of Quillon's quests is shown before a stage, in it and in a toast.
namespace QuestDisplay {

std::string TitleOf(const ServerStatics::QuillonQuest& quest);  // with the goal that the player has

// The quest's icon at that height. One for which only cleared stages count has a second icon, the option; where they
// are wide together, they overlap.
void ShowIcons(const ServerStatics::QuillonQuest& quest, Image& icon, Image& option, float height);

}  // namespace QuestDisplay
