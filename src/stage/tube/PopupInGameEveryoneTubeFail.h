#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "ui/popup/QorPopup.h"

class Image;
class Json;
class Label;
class Skeleton;
class Sprite;

// Tells that a run is over, with the player's standing in the race, and sells more moves, dearer each time, while its
// season lasts. It answers as PopupInGameFail does.
class PopupInGameEveryoneTubeFail : public QorPopup {
public:
    enum class EParam {
        I_STAGE_ID,
        B_KEY_KEEP_PLAYABLE,  // false: more moves would not help
    };

    void OnButtonEvent(Button& button) override;
    void OnAndroidBackbutton() override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;

private:
    bool IsKeepPlayable() const;
    static int GetPrice();

    void SetContents();
    Routine Co_OfferUntilSeasonEnds();
    void SetDefaultContents();
    void SetNotKeepPlayableContents();
    void SetPointContents();
    void ShowTrophy(Image& image, int rank) const;
    void SetSpineCharacter();

    void OnBuyContinue();
    Json SetPlusTurnItemForEveryoneTube(bool resetsLimit) const;  // the calls of a continue
    void GiveUp();
    void CheckLastPayment(std::function<void()> onUnpaid, std::function<void()> onUnknown);
    void Send(const Json& calls, std::function<void(bool isSent)> onAnswered);
    void Continue(int price = 0, bool isLimitReset = false);
    void Answer(const char* answer);

    Ref<GameObject> OBJ_competitorInfo, OBJ_userInfo, OBJ_addMoves;
    Ref<Image> IMG_profile_others, IMG_trophy_competitor, IMG_profile_mine, IMG_trophy_mine;
    Ref<Button> BTN_close, BTN_buy, BTN_confirm;
    Ref<Label> TXT_content, TXT_rank_others, TXT_point_others, TXT_rank_mine, TXT_point_mine;
    Ref<Label> TXT_price, TXT_add_moves;
    Ref<Skeleton> m_spine_quenby;
    std::vector<Ref<Sprite>> _trophyImage;  // of the first three places

    std::optional<int> _cashBeforeFailure;  // of the last payment
};
