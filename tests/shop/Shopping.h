#pragma once

#include <string>

#include "assets/Installed.h"
#include "data/model/records/UserAttr.h"
#include "engine/interface/Label.h"
#include "payment/PaymentManager.h"
#include "server/offline/PlayingOffline.h"
#include "shop/PopupCashShopV2.h"
#include "storage/LocalDataManager.h"
#include "tools/PretendStore.h"
#include "tools/journey/Sight.h"

// A player of the local server and the pretend store, with the game's own products and offers.
class Shopping : public PlayingOffline {
protected:
    void StartShopping(PretendStore::EOutcome outcome) {
        if (!WantsPictures()) Screen::Close();
        else if (const char* width = std::getenv("WIDTH")) Screen::Close(), OpenWindow(std::atoi(width), 640);
        Start(true);
        LocalDataManager::Instance().Init("55");
        UseTexts(std::getenv("KOREAN") ? "ko" : "en");  // for the pictures
        InstallBundle(PopupCashShopV2::ASSETBUNDLE_NAME);
        PretendStore::Install(outcome);
        PaymentManager::Instance().Init();
    }
    static bool Opens(const char* popup) {
        return WaitUntil([&] { return Sight::TopPopup() == popup && Top()->IsOpened() && !Top()->IsAnimating(); }, 5);
    }
    static int Cash() { return Model().user_attr->cash; }
    static std::string TextOf(const char* name) { return Control(name)->GetComponent<Label>()->GetText(); }
};
