#pragma once

#include "stage/display/clear/InGameClearCharacter.h"

class Animator;
class Image;
class Label;

// Quenby holds the sign that counts the coins of a clear. What it says in the end is what the player gets.
class InGameClearQuenby : public InGameClearCharacter {
public:
    void Init() override;

    void AddCoin(int count, float punchTime = 0.2f);
    void AddBonusCash(int cash, const std::string& title);  // in a bubble; the sign follows coin by coin
    int CoinCount() const { return _coinCount; }            // without the stage's gift, which is booked by itself
    int CountOnSign() const { return _coinCount + _stagesGift; }

    void DisplayChangeSign();
    void DisplayFlyBill();  // to the bar at the top

    void Describe(Fields& field) override;

protected:
    void LateUpdate() override;

private:
    static constexpr Vector3 BUBBLE_OFFSET{-84, 200};  // above her, since Pibbo stands beside her
    static constexpr float BONUS_DELAY = 0.5f, BONUS_COUNT_TIME = 0.5f, FADE_TIME = 0.5f;

    void ShowCount(int count, float punchTime);  // of coins, to which the stage's gift is added
    Routine Co_CountBonus(int cash);

    Ref<Image> _billImage;
    Ref<Label> _txtCount, _txtPlusPointTitle, _txtPlusPointContents;
    Ref<Animator> _plusPointAnimator;
    Ref<GameObject> _trailObject, _arrivalParticleObject;
    int _coinCount = 0, _stagesGift = 0;
};
