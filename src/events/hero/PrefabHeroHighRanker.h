#pragma once

#include <vector>

#include "core/QORBehaviour.h"
#include "engine/Math.h"

class Image;
class Label;
namespace ServerDatas {
struct GroupHeroInfo;
}

// One of the three leaders of the hero race, above the list. Their frames are in the race's bundle.
class PrefabHeroHighRanker : public QORBehaviour {
public:
    void Init(const ServerDatas::GroupHeroInfo* member, int rank, bool isMine);
    void SetPrevData(int prevClearCount, int prevRank);
    Routine Co_ChangePoint(int prevPoint, int targetPoint);
    void TurnOnLight(bool isOn);
    void ChangeMyName();  // the player may show another one now

    bool isHided = false;  // waits to slide in
    bool isMine = false;

    void Describe(Fields& field) override;

private:
    Ref<Image> IMG_bgMine, IMG_bgOther, IMG_bgLight, IMG_crown, IMG_profile, IMG_profile_frame;
    Ref<Label> TXT_userName, TXT_lv, TXT_clearCount;
    std::vector<Color> m_nameColor;   // of the player, and of the others by their place
    std::vector<Color> m_levelColor;  // of the player, and of the others
};
