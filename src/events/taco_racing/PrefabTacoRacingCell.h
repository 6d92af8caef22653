#pragma once

#include "engine/Math.h"
#include "events/shared/RankClimb.h"
#include "ui/QORVerticalTableViewCell.h"

class Image;
class Label;
namespace ServerDatas {
struct GroupRaceInfo;
}

// A player in the taco race. The first three have a medal in place of their number.
class PrefabTacoRacingCell : public QORVerticalTableViewCell {
public:
    void Reset(int index, const ServerDatas::GroupRaceInfo* member, bool isMine);  // null shows an empty row
    void SetPrevData(int rank, int tacoCnt);
    void ChangeRank(int rank);
    void ChangeMyName();
    void DisableAll(bool bShow);

    Routine Co_ChangePoint(int prevPoint, int targetPoint);  // counts up
    void OnClimb(RankClimb::EMoment moment, int rank);       // the row glows on its way, and sparkles where it lands

    void Describe(Fields& field) override;

private:
    Routine Co_GlowFx(float alpha, float time);

    Ref<GameObject> OBJ_base, OBJ_rank1, OBJ_rank2, OBJ_rank3, OBJ_Particle;
    Ref<Image> IMG_profile, IMG_myBar, IMG_myFrame, IMG_glow;
    Ref<Label> TXT_userName, TXT_rank, TXT_tacoCnt;
    Color C_FONT, C_OTHERS;  // of the texts in the player's own row, and in the others
};
