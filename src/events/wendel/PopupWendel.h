#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "events/wendel/WendelLevelData.h"
#include "ui/popup/QorPopup.h"

class Animator;
class Image;
class Label;
class Skeleton;
class WendelPuzzle;
class WendelSpineBomb;

// Wendel hides behind the biscuits of the pantry, and three bombs are there to find him, once on each day of the event.
// The first search is guided. Whoever leaves before the first bomb can come back.
class PopupWendel : public QorPopup {
public:
    void OnBombDragged(bool isDragged);
    void OnBombExploded();

    void Exit() override;
    void OnButtonEvent(Button&) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;
    void OnDestroy() override;

private:
    enum class EStep { DRAG_BOMB, SEE_BOARD };

    Routine Co_Intro();
    void ShowTutorial(EStep step);
    Routine Co_TutorialNextStep();
    void SendExitEvent();

    Ref<WendelPuzzle> _puzzle;
    std::vector<Ref<WendelSpineBomb>> _bomb;
    Ref<Transform> MoveLayer;               // for the bomb that is dragged
    Ref<GameObject> OBJ_UpperCurtainLayer;  // hangs behind the board once it is open
    Ref<Image> IMG_curtain_left, IMG_curtain_right, IMG_topCurtain;
    Ref<Skeleton> spine_left_curtain, spine_right_curtain, spine_hide_wendel;
    Ref<GameObject> OBJ_speechBubble;
    Ref<GameObject> OBJ_tutorial, OBJ_Masked_1, OBJ_Masked_2;
    Ref<Animator> OBJ_spine_tutorial;
    Ref<Label> TXT_tutorial;

    std::optional<WendelLevelData> _levelData;
    bool _isTutorial = false;
    bool _isPlayingTutorial = true;  // or the curtain is still closed
};
