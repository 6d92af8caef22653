#pragma once

#include "ui/QORVerticalTableViewCell.h"

class Button;
class Image;
class Label;
namespace ServerDatas {
struct TeamInfo;
}

// A team that was found. A tap leads to its card.
class TeamSearchCell : public QORVerticalTableViewCell {
public:
    void Init(const ServerDatas::TeamInfo& team);
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

private:
    Ref<Image> IMG_emblum;
    Ref<Button> BTN_base;
    Ref<Label> TXT_teamName, TXT_memberCount, TXT_level_defualt, TXT_level_zaruzuzid;  // as in TeamRankingCell
    int team_id = 0;
};
