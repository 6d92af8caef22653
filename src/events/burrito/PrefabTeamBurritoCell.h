#pragma once

#include "ui/QORHorizontalTableViewCell.h"

class Image;
class Label;
namespace ServerDatas {
struct BurritoUserInfo;
}

// A member of the team, with their share of the burrito. A plus joins it to the next one.
class PrefabTeamBurritoCell : public QORHorizontalTableViewCell {
public:
    void SetInfo(const ServerDatas::BurritoUserInfo& inData, bool isLastItem);
    void Describe(Fields& field) override;

private:
    Ref<Image> IMG_profile, IMG_plus;
    Ref<GameObject> IMG_dimmed, IMG_leader;  // has left the team; leads it
    Ref<Label> TXT_name, TXT_score;
};
