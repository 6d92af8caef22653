#pragma once

#include <string>

#include "data/model/ServerModel.h"
#include "data/model/records/UserAttr.h"
#include "data/statics/Statics.h"
#include "data/statics/shop/Payment.h"
#include "engine/interface/Toggle.h"
#include "tools/PretendStore.h"
#include "tools/journey/Sight.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/QorPopup.h"
#include "world/OnTheMap.h"

// A player on the map who is offered something for money.
class OnSale : public OnTheMap {
protected:
    using EOutcome = PretendStore::EOutcome;

    static int Coins() { return ServerModel::Instance().user_attr->cash; }
    static int CoinsIn(int product) { return Statics::Instance().payment.Get(product)->count; }
    static void TapOn(const char* button, const char* popup) {
        const auto reaches = [&] { return Sight::TopPopup() == popup && Sight::Find(Sight::Buttons(), button); };
        ASSERT_TRUE(WaitUntil(reaches, 8)) << button << " in " << Sight::Describe();
        Wait(0.5);
        Picture(std::string("offer_") + popup + "_" + button);
        Tap(*Sight::Find(Sight::Buttons(), button));
        Frames(2);
    }
    static void Agree() {
        ASSERT_TRUE(WaitUntil([] { return Sight::TopPopup() == "PopupPolicyAgreeBeforePayment"; }, 2));
        Wait(0.5);
        for (const auto& toggle : PopupManager::Instance().topPopup()->gameObject->GetComponentsInChildren<Toggle>())
            toggle->SetOn(true);
        TapOn("BTN_Agree", "PopupPolicyAgreeBeforePayment");
    }
};
