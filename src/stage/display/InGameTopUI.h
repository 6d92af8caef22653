#pragma once

#include "core/QORBehaviour.h"
#include "engine/Math.h"

class InGameTopCashUI;
class InGameTopStarUI;

// What the player owns, in bars at the top of a stage. Rewards fly to their icons.
class InGameTopUI : public QORBehaviour {
public:
    void Show(bool cash, bool star);  // slides in
    void SlideOut();                  // the object stays active
    void Hide() { gameObject->SetActive(false); }

    // Negative counts stand for what the player has.
    void SetCashCount(int count);
    void SetStarCount(int count);
    void UpdateUI(bool cash, bool star);  // counts up to what the player has

    Vector3 GetCashIconPos() const { return _cashIcon->Position(); }
    Vector3 GetStarIconPos() const { return _starIcon->Position(); }

    void Describe(Fields& field) override;

private:
    static constexpr float HIDDEN_POS_Y = 100, SLIDE_TIME = 0.5f;
    static constexpr float FIRST_BAR_X = 120, SECOND_BAR_X = 240;

    void SlideTo(float y);

    Ref<Transform> _cashIcon, _starIcon;
    Ref<RectTransform> _heartUiParent, _cashUiParent;  // the places of the two bars
    Ref<InGameTopCashUI> _cashUI;
    Ref<InGameTopStarUI> _starUI;
};
