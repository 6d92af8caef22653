#pragma once

#include <memory>

#include "ui/popup/QorPopup.h"

class Label;
class Skeleton;
namespace ServerStatics {
struct ItemPackage;
}

// Sells one package of hearts for coins. Whoever lacks the coins goes to the cash shop, and comes back here afterwards.
class PopupHeartShop : public QorPopup {
public:
    // Each holds a std::function<void()>. They outlast a visit to the cash shop, which the closed callback doesn't.
    enum class EParam {
        C_FROM_POPUP,      // run after a purchase
        C_NOTHING_BOUGHT,  // run when the player has left without one
    };

    static std::shared_ptr<ServerStatics::ItemPackage> GetHeartItemPacakge();  // null when the table has none

    void OnButtonEvent(Button& button) override;
    void OnAndroidBackbutton() override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;

private:
    void SayWhenTheNextComes(int seconds);
    Routine Co_ShowBuyButton();
    void Buy();
    void GoToCashShop();
    void OnBought();
    void OnRefused();
    void Leave();
    static void OfferAdvert();

    Ref<GameObject> OBJ_heart_shop, OBJ_balloon_shop;  // the look for full hearts
    Ref<GameObject> OBJ_heart_lack, OBJ_balloon_lack;  // and for fewer
    Ref<Button> BTN_close, BTN_buy;
    Ref<Label> TXT_title, TXT_balloon_lack, TXT_heart_count, TXT_price;
    Ref<Skeleton> m_spine_shop, m_spine_lack;

    std::shared_ptr<ServerStatics::ItemPackage> _targetItemPackage;
};
