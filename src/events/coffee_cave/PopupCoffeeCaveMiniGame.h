#pragma once

#include "ui/popup/QorPopup.h"

class Animator;
class Button;
class Canvas;
class CoffeeCaveBottomCollision;
class Image;
class Label;
class ParticleSystem;
class RectTransform;
class Skeleton;

// Pouring milk. The jug slides over the cup, faster and faster; each tap turns it round, at a speed of its own. What
// counts are the seconds, out of ten, in which the milk goes into the cup. The first time Quenby explains it.
//
//   Show<PopupCoffeeCaveMiniGame>({{"tuto", false}, {"race_id", 7}, {"add_score", 3}});   // points a second
class PopupCoffeeCaveMiniGame : public QorPopup {
public:
    enum class E_STEP {
        ready,
        tuto_1_start,    // Quenby talks; the game hasn't begun
        tuto_1_end,      // the jug slides to the right
        tuto_2_start,    // it is held: Quenby talks
        tuto_2_end,      // it is held until the player taps
        tuto_3_waiting,  // it slides to the left
        tuto_3_start,    // it is held until the player taps
        tuto_3_end,
        playing,
    };

    void OnButtonEvent(Button& button) override;
    void OnAndroidBackbutton() override {}  // a few seconds, and it closes by itself
    void Describe(Fields& field) override;

    void SetStep(E_STEP step) { _step = step; }
    E_STEP Step() const { return _step; }

protected:
    void PrevOpen() override;
    void PostOpen() override;
    void PrevClose() override;
    void Update() override;
    void LateUpdate() override;

private:
    enum class E_OUTLINE { none, inside, outside };
    enum class E_SOUND { none, inside, outside };

    void ReadSpeeds();
    void ArrangeLayers();

    Routine Co_GameStart();
    Routine Co_End();
    Routine Co_SendScore();
    bool PauseGame() const;

    void MoveJug();
    void ChangeDir();
    int NewSpeed() const;
    void SetSpilling(bool isSpilling);
    void AimStream();  // it ends at the foam, or on the counter
    void BubbleUp();
    void CheckOut(E_OUTLINE line);
    void PlaySound(E_SOUND state);

    void ShowTutorial(bool hasPointer);
    void CheckTutorial(E_STEP step);
    void TalkBox_OnEndDialogue_1();
    void TalkBox_OnEndDialogue_2();

    Ref<RectTransform> RT_jug, RT_mask;  // RT_mask is the coffee, which sinks into the milk
    Ref<Button> BTN_changeDir;
    Ref<ParticleSystem> m_particle;  // the milk
    Ref<CoffeeCaveBottomCollision> m_bottom;
    Ref<Animator> m_animator;  // of the jug
    Ref<Skeleton> m_spine_bubble, m_spine_hand, m_spine_tuto_arrow, m_spine_tuto_finger;
    Ref<GameObject> OBJ_tutorial;
    Ref<Image> IMG_tutorial;                        // what darkens the rest
    Ref<Canvas> OBJ_coffee_cup, m_mask, m_cup_out;  // the cup from back to front
    Ref<Label> TXT_ready, TXT_remainTime;

    E_STEP _step = E_STEP::ready;
    E_OUTLINE _outline = E_OUTLINE::inside;
    E_SOUND _sound = E_SOUND::none;
    int MIN_SPEED = 1, MAX_SPEED = 7;
    float moveSpeed = 1;  // units in a sixtieth of a second; to the right when positive
    float scoreTime = 0;  // seconds
    bool isGamePlaying = false;
    bool isBubbleUpReady = false;  // the first milk has arrived
    bool _isSpilling = false;
};
