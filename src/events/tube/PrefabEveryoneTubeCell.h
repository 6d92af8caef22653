#pragma once

#include <vector>

#include "engine/Math.h"
#include "events/shared/RankClimb.h"
#include "ui/QORVerticalTableViewCell.h"

class Button;
class Image;
class Label;
namespace ServerDatas {
struct TubeInfo;
}

// A player in the ranking of the tube race, with the gift and the tier that their place would bring.
class PrefabEveryoneTubeCell : public QORVerticalTableViewCell {
public:
    enum class E_TIER_POS { none, down, up };

    void Reset(int index, const ServerDatas::TubeInfo& inData, bool isMine);
    void DisableAll(bool bShow);

    // For the copy that climbs
    void SetPrevData(int prevRank, int prevPoint);
    Routine Co_ChangePoint();
    void OnClimb(RankClimb::EMoment moment, int rank);

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

    bool IsMine = false;

private:
    void ShowPlace(int rank);
    void ShowTierMark(int rank, int tier);
    Routine Co_ChangeRank(int rank, float duration);
    Routine Co_GlowFx(float alpha, float time);

    Ref<GameObject> OBJ_Particle;
    Ref<Image> IMG_cell_base, IMG_profile, IMG_profile_frame, IMG_crown, IMG_present, IMG_tier_arrow_up,
        IMG_tier_arrow_down, IMG_my_frame, IMG_glow;
    Ref<Button> BTN_tier_icon;
    Ref<Label> TXT_rank, TXT_userName, TXT_score;
    std::vector<Color> m_color;  // of the texts in the player's own row, and in the others

    E_TIER_POS _tier_pos = E_TIER_POS::none;
    int _prevRank = 0, _prevPoint = 0;
};
