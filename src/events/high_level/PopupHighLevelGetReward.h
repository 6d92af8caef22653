#pragma once

#include <vector>

#include "engine/motion/Tween.h"
#include "ui/popup/OrderData.h"
#include "ui/popup/QorPopup.h"

class Image;
class Label;
class ParticleSystem;
class Skeleton;

// Celebrates over the whole screen: the card of a player who has joined the ranking, or the trophy of a season's end.
// It grants nothing. A tap closes it.
class PopupHighLevelGetReward : public QorPopup {
public:
    enum class EPARAM { profile, final };  // flags, one of which is set

    void OnButtonEvent(Button& button) override;
    void OnAndroidBackbutton() override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;
    void PostClose() override;

private:
    void ShowProfile();
    void ShowTrophy();
    void SetAngels();
    Routine Co_Touchable();
    void SetTouchTextEnable(bool b);

    Ref<GameObject> OBJ_trophy, OBJ_profile;
    Ref<Image> IMG_userProfile, IMG_frame;
    Ref<Label> TXT_touchInput, TXT_trophy_season, TXT_trophy_rank, TXT_userName, TXT_userLevel, TXT_userRank;
    Ref<Skeleton> m_skeleton_tobble, m_skeleton_quenby, m_skeleton_pibbo;
    Ref<ParticleSystem> particle;  // Tobble scatters them
    std::vector<OrderData> _effects;

    bool _touchable = false;
    Tween _touchBlink;
};
