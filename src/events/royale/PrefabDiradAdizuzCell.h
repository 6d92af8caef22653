#pragma once

#include "events/shared/RankClimb.h"
#include "ui/QORVerticalTableViewCell.h"

class Image;
class Label;
namespace ServerDatas {
struct RoyaleRaceInfo;
}

// A member of the player's team in the lantern show, from the second place on.
class PrefabDiradAdizuzCell : public QORVerticalTableViewCell {
public:
    void Reset(int rank, const ServerDatas::RoyaleRaceInfo* data, bool isMine);  // null shows an empty row
    void SetPrevData(int prevRank, int prevPoint);
    void DisableAll(bool show);

    Routine Co_ChangePoint(int prevPoint, int targetPoint);
    void OnClimb(RankClimb::EMoment moment);  // the row glows on its way, and sparkles where it lands
    Vector3 GetEffectPosition() const;        // from where its lanterns fly

    bool IsMine = false;
    Ref<Label> TXT_rank;

    void Describe(Fields& field) override;

private:
    Routine Co_GlowFx(float alpha, float time);

    Ref<GameObject> OBJ_base, OBJ_Particle;
    Ref<Image> IMG_base, IMG_base_mine, IMG_profile, IMG_glow;
    Ref<Label> TXT_userName, TXT_score;
};
