#pragma once

#include "ui/QORVerticalTableViewCell.h"

class Button;
class Image;
class Label;
namespace ServerDatas {
struct TeamInfo;
}

// A team that the player can join, with a button that leads to its card.
class TeamJoinCell : public QORVerticalTableViewCell {
public:
    void Init(const ServerDatas::TeamInfo& team, int index);
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

private:
    static constexpr int RECOMMENDED = 3;  // the first of the list wear a badge

    Ref<Image> IMG_emblum;
    Ref<GameObject> IMG_recommand_badge;
    Ref<Button> BTN_join;
    Ref<Label> TXT_teamName, TXT_memberCount;
    int team_id = 0;
};
