#pragma once

#include <string>
#include <vector>

#include "events/shared/RankClimb.h"
#include "ui/QORVerticalTableViewCell.h"

class Animator;
class Button;
class Image;
class Label;
class RectTransform;
namespace ServerDatas {
struct GroupCoffeeInfo;
}

// A player in the coffee race. The first three have a crown in place of their number. Where a place has a prize, its
// gift shows it in a bubble.
class CoffeeCaveCell : public QORVerticalTableViewCell {
public:
    void Reset(int inRank, const ServerDatas::GroupCoffeeInfo* inData, bool isMine);  // from 0; null is an empty row
    void SetPrevData(int rank, int score);                                            // from 1, as below
    void ChangeRank(int rank);
    void ChangeMyName();
    void DisableAll(bool bShow);

    Routine Co_ChangePoint(int prevPoint, int targetPoint);  // counts up
    void OnClimb(RankClimb::EMoment moment, int rank);       // the row glows on its way, and sparkles where it lands

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

private:
    Routine Co_GlowFx(float alpha, float time);
    void ShowPrize();

    Ref<GameObject> OBJ_base, OBJ_Particle;
    Ref<Image> IMG_mine, IMG_crown_1, IMG_crown_2, IMG_crown_3, IMG_glow;
    Ref<Label> TXT_userName, TXT_rank, TXT_score;
    Ref<Button> BTN_present;

    Ref<Animator> m_animator;              // of the bubble
    Ref<RectTransform> RT_presnet_base;    // its background
    Ref<RectTransform> RT_presnet_layout;  // its row of icons
    Ref<Image> IMG_present;                // the first of them, with its count below it
    std::vector<Ref<Image>> rewardList;    // all that were made so far
    std::string item_ids;                  // "" for a place without a prize
};
