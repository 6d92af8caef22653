#pragma once

#include <optional>
#include <vector>

#include "core/QORBehaviour.h"
#include "engine/Math.h"

class Button;
class Image;
class Label;
class RectTransform;
class Skeleton;
class Sprite;
namespace ServerDatas {
struct RoyaleSectionInfo;
}

// One of the four teams of the lantern show: a column that grows with the team's place, and its champion on top. The
// player's own is cheerful in yellow, and red with shame in the last place.
class PrefabDiradAdizuzTeamCell : public QORBehaviour {
public:
    enum class AnimationType { None, NoChange, RankUp, RankDown };

    // The teams of others are numbered from 1. It stands where the player saw it last, until SetRank moves it.
    void Init(int teamIndex, int prevRank, int prevScore, const ServerDatas::RoyaleSectionInfo& teamInfo);
    void SetRank(int rank, int score, const ServerDatas::RoyaleSectionInfo& teamInfo, bool skipAnimation);
    Vector3 GetEffectPosition() const;  // to where the lanterns fly

    bool IsMine = false;

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

private:
    static constexpr int WORST_GOOD_RANK = 3;

    void ShowMood(bool isGood, double seconds);  // of the player's team
    void SetColor(Color color, double seconds);
    void ShowPoints(int score, double seconds);
    void OnArrived(int rank, int score, AnimationType change, bool skipAnimation);
    void React(int rank, AnimationType change);
    void CharacterIdle();

    Ref<Image> IMG_base, IMG_line1, IMG_line2, IMG_leader, IMG_frame, IMG_frameMine, IMG_arrow, IMG_arrowGlow;
    Ref<Button> BTN_button;
    Ref<Label> TXT_teamScore, TXT_rank;
    Ref<RectTransform> RT_top, RT_rank;
    Ref<Skeleton> character;
    Color lineColorNormal, lineColorRankUp, lineColorRankDown;
    std::vector<Ref<Sprite>> columns;  // of the teams of others

    int prevRank = 0, prevScore = 0;
    AnimationType prevAnimationType = AnimationType::None;
    bool clickMotion = false;  // it reacts to a tap or to its new place
};
