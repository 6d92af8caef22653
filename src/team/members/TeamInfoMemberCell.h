#pragma once

#include "ui/QORVerticalTableViewCell.h"

class Image;
class Label;
namespace ServerDatas {
struct TeamUserInfo;
}

// A member on a team's card.
class TeamInfoMemberCell : public QORVerticalTableViewCell {
public:
    void Init(const ServerDatas::TeamUserInfo& member);
    void Describe(Fields& field) override;

private:
    Ref<Image> IMG_profile, IMG_level;
    Ref<GameObject> IMG_leader_flag;
    Ref<Label> TXT_userName, TXT_level, TXT_help;
};
