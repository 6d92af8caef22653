#pragma once

#include "ui/QORVerticalTableViewCell.h"

class Image;
class Label;
namespace ServerDatas {
struct Ranking;
}

// A player in this season's ranking. The player's own row looks different, and can climb.
class PrefabHighLevelRankerCell : public QORVerticalTableViewCell {
public:
    void Reset(const ServerDatas::Ranking& inData, bool isMine);
    void DisableAll(bool bShow);
    void Describe(Fields& field) override;

    // Of the row that climbs: it begins with what the player had before.
    void SetPrevData(int prevRank, int prevPoint);
    Routine Co_ChangePoint();
    Routine Co_ChangeRank();
    void Glow(float alpha, double seconds);
    void Land();  // with a burst

private:
    Ref<GameObject> OBJ_userInfo, OBJ_myInfo, OBJ_Particle;
    Ref<Image> IMG_base, IMG_glow;
    Ref<Label> TXT_rank, TXT_point, TXT_userName, TXT_myPoint, TXT_myRank, TXT_myName;
    int _rank = 0, _point = 0, _prevRank = 0, _prevPoint = 0;
};
