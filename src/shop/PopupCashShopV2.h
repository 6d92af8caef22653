#pragma once

#include "shop/CashShopPopup.h"
#include "ui/popup/PopupManager.h"

class CashShopScrollView;
class Image;

// The shop for coins and packs, with the player's own offers and their free coins. It opens with four columns, and
// "More" unfolds all that it has. Every way into it leads through OpenPopup or ReservePopup.
class PopupCashShopV2 : public CashShopPopup {
public:
    enum class EPanelType { TARGETED, CUSTOM, ITEM_PACK, CASH_PACK, FREE_CASH, ADS, MORE };

    // Holds a std::function<void()>, called as the player leaves the shop.
    static constexpr const char* POPUP_PARAM_NEXT_POPUP_CALLBACK = "POPUP_PARAM_NEXT_POPUP_CALLBACK";
    // The shop sets these two itself.
    static constexpr const char* POPUP_PARAM_EXTENDED = "POPUP_PARAM_EXTENDED";
    static constexpr const char* POPUP_PARAM_USER_MODEL_ERROR = "POPUP_PARAM_USER_MODEL_ERROR";

    static constexpr const char* ASSETBUNDLE_NAME = "targeted_offer";
    // Values of a payment's event_id: twice the coins, and some per cent more.
    static constexpr int ONE_PLUS_ONE_EVENT_ID = 101, BONUS_EVENT_ID = 102;

    // With inCheckUserOffer the player's offers are fetched anew first. The closed callback also comes, with an empty
    // table, when the shop can't open: while its pictures download, or without the game server.
    static void OpenPopup(bool inCheckUserOffer, PopupManager::CreationCallback inCreationCallback,
                          ClosedCallback inClosedCallback, Parameters inParam);
    static void ReservePopup(bool inCheckUserOffer, PopupManager::CreationCallback inCreationCallback,
                             ClosedCallback inClosedCallback, Parameters inParam);  // behind the popup on top
    static Ref<PopupCashShopV2> Shown();                                            // null while it isn't

    void ChangeExtendedPopup();
    void Renew();                                             // something was bought, which may have used up an offer
    void OnAdsFreeCashReceived(const std::string& inReward);  // "1:0:20"

    // The player's coins at the top.
    void UpdateCashText();
    void UpdateUserCashCount(int inCount);
    Vector3 GetUserCashPosition() const;

    void Exit() override;
    void OnButtonEvent(Button& button) override;
    void ShowCoins() override { UpdateCashText(); }
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PrevClose() override;
    void PostClose() override;
    void WriteCashInfo() override;

private:
    Routine Co_ChangeToExtendedView();

    Ref<Image> IMG_cashBg, IMG_paidCash, IMG_freeCash;
    Ref<Label> TXT_userCash, TXT_paidCashAmount, TXT_freeCashAmount;
    Ref<CashShopScrollView> _scrollView;

    bool _isExtendedPopup = false;  // or on its way there
};
