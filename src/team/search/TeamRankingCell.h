#pragma once

#include <vector>

#include "engine/Math.h"
#include "ui/QORVerticalTableViewCell.h"

class Button;
class Image;
class Label;
class Sprite;
namespace ServerDatas {
struct TeamRankInfo;
}

// A team's place in the ranking. A tap leads to its card.
class TeamRankingCell : public QORVerticalTableViewCell {
public:
    void Init(const ServerDatas::TeamRankInfo& team);
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

private:
    static constexpr int LAST_SHOWN_RANK = 999;

    void ShowRank(const std::string& rank);
    void Paint(bool isMyTeam);

    Ref<Image> IMG_base, IMG_rank, IMG_emblum;
    Ref<Button> BTN_cell;
    Ref<Label> TXT_rank, TXT_teamName, TXT_memberCount;
    Ref<Label> TXT_level_defualt, TXT_level_zaruzuzid;  // the members' stages, and their points of the icy night
    std::vector<Ref<Sprite>> spr_crown;                 // of the first three
    std::vector<Color> color_font, color_bg;            // of another team, and of the player's own
    int team_id = 0;
};
