#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/Math.h"
#include "ui/QORVerticalTableViewCell.h"

class Image;
class Label;
namespace ServerDatas {
struct GroupPunchInfo;
}

// A player in the list of the Punch race, from the fourth place on.
class PrefabPunchCell : public QORVerticalTableViewCell {
public:
    void Reset(int rank, const ServerDatas::GroupPunchInfo* data, bool isMine);  // null shows an empty row
    void SetPrevData(int prevRank, int prevPoint);
    Routine Co_ChangePoint(int prevPoint, int targetPoint);
    void DisableAll(bool show);

    Ref<Label> TXT_rank;

    void Describe(Fields& field) override;

private:
    Ref<Image> IMG_base, IMG_base_mine, IMG_profile, IMG_frame_normal, IMG_frame_mine;
    Ref<Label> TXT_userName, TXT_score;
    std::vector<Color> m_Color;  // of the texts in the player's own row, and in the others
};
