#pragma once

#include "core/QORBehaviour.h"
#include "engine/Math.h"

class Image;
class Label;
namespace ServerDatas {
struct RoyaleRaceInfo;
}

// Who leads the player's team in the lantern show, above the list of the others.
class PrefabDiradAdizuzRanker : public QORBehaviour {
public:
    void Init(const ServerDatas::RoyaleRaceInfo* data, int rank, bool isMine);  // null shows an empty place
    Routine Co_ChangePoint(int prevPoint, int targetPoint);
    void ChangeMyName();                // the player may show another one now
    Vector3 GetEffectPosition() const;  // from where the leader's lanterns fly

    bool isHided = false;  // waits to slide in
    bool isMine = false;

    void Describe(Fields& field) override;

private:
    Ref<Image> IMG_base, IMG_base_mine, IMG_profile;
    Ref<Label> TXT_userName, TXT_score, TXT_rank;
};
