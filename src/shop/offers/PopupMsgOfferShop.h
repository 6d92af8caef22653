#pragma once

#include <memory>
#include <string>
#include <vector>

#include "ui/popup/QorPopup.h"

class Image;
class Label;
class Skeleton;
namespace ServerStatics {
struct MsgSpecialOffer;
struct PermanentEvent;
}  // namespace ServerStatics

// The jukebox of a season with its three parts. Each part that the player gets is built into it before their eyes; once
// it is whole, they can put it up on the map.
class PopupMsgOfferShop : public QorPopup {
public:
    enum class EPARAM { msgOfferInfo };  // a std::shared_ptr<ServerStatics::MsgSpecialOffer>

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostClose() override;

private:
    static constexpr int PARTS = 3, GIFT = 1;  // the others are sold

    void SetPictures();
    void SetTexts();
    void SetItemStatus(bool isOpenPopup);
    Routine Co_SetSpineStatus(bool isOpenPopup);
    Routine Co_Timer();
    std::string PriceOf(int part) const;
    void TakeGift();
    void ShowGift();
    void OpenPart(int part);
    void PutUp();

    std::vector<Ref<GameObject>> OBJ_completed;  // of each part
    std::vector<Ref<Image>> IMG_items;
    std::vector<Ref<Button>> BTN_items;
    std::vector<Ref<Label>> TXT_item_names, TXT_bt_items;
    Ref<GameObject> OBJ_install_able, OBJ_install_not;
    Ref<Image> IMG_deco_top, IMG_deco_top_left, IMG_deco_top_right, IMG_title_l, IMG_title_r;
    Ref<Button> BTN_install, BTN_remainTime, BTN_close, BTN_withdrawal_right;
    Ref<Label> TXT_remainTime;
    Ref<Skeleton> m_spine;

    std::shared_ptr<ServerStatics::MsgSpecialOffer> _offer;
    std::shared_ptr<ServerStatics::PermanentEvent> e;  // a copy of the season's row; null without one
    RoutineHandle _motion;
    bool isEventPlaying = true;
    bool isSpineAnimating = false;  // a part is being built in
    bool bInstall = false;          // it is put up when the popup has closed
};
