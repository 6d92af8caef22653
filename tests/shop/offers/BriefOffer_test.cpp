#include "data/statics/offers/BriefSpecialOffer.h"
#include "shop/offers/BriefOfferLook.h"
#include "shop/offers/BriefOfferManager.h"
#include "shop/offers/OnSale.h"

namespace {

// A player on the map during a round of the brief offer.
class BriefOffer : public OnSale {
protected:
    void Begin(EOutcome outcome) {
        if (WantsPictures()) OpenWindow();
        ServeEvents(R"([{"id": 24, "event_id": 24, "subevent_id": 7}])");
        ServeRows("brief_special_offer", R"([
            {"id": 5, "payment_id_aos": 504},
            {"id": 7, "payment_id_aos": 511, "title_info": "BRIEF_OFFER_WEEKEND",
             "contents_images": "title:brief_title,character:UI_BRIEF_OFFER"}])");
        Approach();
        ASSERT_TRUE(WaitUntil([] { return Sight::TopPopup() == "PopupBriefSpecialOffer"; })) << "it opens by itself";
        PretendStore::Install(outcome);
    }
    static void Decline() {
        TapOn("BTN_close", "PopupBriefSpecialOffer");
        ASSERT_TRUE(WaitUntil(IsLive));
    }
};

TEST_F(BriefOffer, ItShowsOnceWaitsAtItsBannerAndIsPaidForOnlyWhenItIsBought) {
    Begin(EOutcome::CANCEL);
    const int coins = Coins();
    Decline();
    StartGame();
    ASSERT_TRUE(WaitUntil(IsLive)) << Sight::Describe();
    PretendStore::Install(EOutcome::CANCEL);
    TapOn("BriefOfferBanner", "");
    TapOn("BTN_confirm", "PopupBriefSpecialOffer");
    Agree();
    Wait(1);
    PretendStore::Install(EOutcome::FAIL);
    TapOn("BTN_confirm", "PopupBriefSpecialOffer");
    TapOn("BTN_confirm", "PopupSimple");
    EXPECT_EQ(Coins(), coins);
    EXPECT_TRUE(GameObject::Find("BriefOfferBanner"));

    PretendStore::Install(EOutcome::BUY);
    TapOn("BTN_confirm", "PopupBriefSpecialOffer");
    TapOn("BTN_confirm", "PopupPaymentSuccess");
    EXPECT_EQ(Coins(), coins + CoinsIn(511));
    EXPECT_TRUE(WaitUntil([] { return PopupManager::Instance().hasNoPopup(); }, 3));
    EXPECT_FALSE(GameObject::Find("BriefOfferBanner"));
}

TEST_F(BriefOffer, WhatWasPaidComesAlsoWhenTheAnswerIsLost) {
    Begin(EOutcome::LOSE_ANSWER);
    const int coins = Coins();
    TapOn("BTN_confirm", "PopupBriefSpecialOffer");
    Agree();
    TapOn("BTN_confirm", "PopupPaymentSuccess");
    EXPECT_EQ(Coins(), coins + CoinsIn(511));
}

TEST_F(BriefOffer, ARoundWithoutARowOrAProductHasNoOffer) {
    Begin(EOutcome::BUY);
    Decline();
    BriefOfferManager& offers = BriefOfferManager::it();
    EXPECT_EQ(offers.RunningOfferData()->id, 7);
    offers.RunningOfferData()->payment_id_aos = 99999;
    EXPECT_FALSE(offers.Init());
    EXPECT_FALSE(offers.HasRunningOffer());
}

TEST(BriefOfferLook, PicturesDependOnTheCountry) {
    const std::tuple<const char*, const char*, const char*, Vector2> cases[] = {
        {"KR/JP:flag_a:4:-5,all:flag_b", "JP", "flag_a", {4, -5}},
        {"KR/JP:flag_a,all:flag_b", "US", "flag_b", {0, 0}},
        {"ALL:flag_b,KR:flag_a", "KR", "flag_a", {0, 0}},
        {"KR/JP:flag_a", "US", "", {0, 0}},
        {"all", "US", "", {0, 0}},
        {"null", "US", "", {0, 0}},
    };
    for (const auto& [text, country, name, shift] : cases) {
        const auto image = BriefOfferLook::GetExtraImageName(text, country);
        EXPECT_EQ(image.fileName, name) << text;
        EXPECT_EQ(image.posDelta.x, shift.x) << text;
        EXPECT_EQ(image.posDelta.y, shift.y) << text;
    }
}

}  // namespace
