#pragma once

#include <vector>

#include "core/QORBehaviour.h"
#include "engine/Math.h"

class Image;
class Label;
namespace ServerDatas {
struct GroupPunchInfo;
}

// One of the three leaders of the Punch race, above the list. Their frames are in the race's bundle.
class PrefabPunchHighRanker : public QORBehaviour {
public:
    void Init(const ServerDatas::GroupPunchInfo* data, int rank, const std::string& bundle, bool isMine);
    void SetPrevData(const std::string& bundle, int prevRank, int prevScore);
    Routine Co_ChangePoint(int prevPoint, int targetPoint);
    void ChangeMyName();  // the player may show another one now

    bool isHided = false;  // waits to slide in
    bool isMine = false;

    void Describe(Fields& field) override;

private:
    Ref<Image> IMG_base, IMG_crown, IMG_profile, IMG_profile_frame;
    Ref<Label> TXT_userName, TXT_score;
    std::vector<Color> m_nameColor;   // of the player, and of the others by their place
    std::vector<Color> m_scoreColor;  // of the player, and of the others
};
