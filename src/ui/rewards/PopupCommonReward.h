#pragma once

#include "ui/popup/QorPopup.h"

class Button;
class Label;

// Tells the player what they have been given: up to four pictures in a row, and a sentence. It grants nothing.
//
//   PopupManager::Instance().Show<PopupCommonReward>({{"item_ids", std::string("1:0:100,5:0:3")}});
//
// "titleText" is the key of another title, and "text" that of a sentence for when there are no items to name.
class PopupCommonReward : public QorPopup {
public:
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    void SetRewards();

    Ref<GameObject> OBJ_rewardPos, OBJ_title;
    Ref<Button> BTN_confirm;
    Ref<Label> TXT_content, TXT_title;
};
