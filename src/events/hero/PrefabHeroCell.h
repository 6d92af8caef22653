#pragma once

#include <vector>

#include "engine/Math.h"
#include "ui/QORVerticalTableViewCell.h"

class Image;
class Label;
namespace ServerDatas {
struct GroupHeroInfo;
}

// A player in the list of the hero race, from the fourth place on.
class PrefabHeroCell : public QORVerticalTableViewCell {
public:
    void Reset(int rank, const ServerDatas::GroupHeroInfo* member, bool isMine);  // null shows an empty row
    void SetPrevData(int prevRank, int prevClearCount);
    Routine Co_ChangePoint(int prevClearCount, int targetClearCount);
    void TurnOnLight(bool isOn);
    void DisableAll(bool bShow);

    Ref<Label> TXT_rank;

    void Describe(Fields& field) override;

private:
    enum EColor { mine, user };

    Ref<Image> IMG_base, IMG_base_mine, IMG_bgLight, IMG_profile, IMG_frame_normal, IMG_frame_mine;
    Ref<Label> TXT_userName, TXT_lv, TXT_clearCount;
    std::vector<Color> m_Color;  // of the texts, by EColor
};
