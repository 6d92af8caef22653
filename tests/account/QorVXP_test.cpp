/*
 * Checks the stored account values: how they are shortened on reading, which belong to a single
 * player, and what survives when preferences or start options change. The tests write through the
 * static setters and read back through the getters, and the current SERVER_PID selects whose
 * policy and restriction are seen.
 */
#include "account/QorVXP.h"

#include "Headless.h"
#include "app/StartOptions.h"
#include "data/statics/Statics.h"
#include "engine/files/Crypto.h"
#include "engine/files/Preferences.h"
#include "engine/platform/Device.h"

namespace {

using QorVXPTest = Headless;

TEST_F(QorVXPTest, NamesAndLanguagesAreShortened) {
    // Ten characters stay whole and the eleventh brings the dots. The Korean name shows that
    // characters are counted, not bytes.
    for (const auto& [stored, read] :
         {std::pair("1234567890", "1234567890"), {"가나다라마바사아자차카", "가나다라마바사아자차..."}}) {
        QorVXP::SetFACEBOOK_NAME(stored);
        EXPECT_EQ(QorVXP::FACEBOOK_NAME(), read);
    }
    for (const auto& [given, read] : {std::pair("pt_BR-x", "PT"), {"zh-Hant-TW", "ZH"}, {"ja", "JA"}, {"", "JA"}}) {
        QorVXP::SetOS_LANGUAGE(given);
        EXPECT_EQ(QorVXP::OS_LANGUAGE(), read);
    }
}

TEST_F(QorVXPTest, AgreementAndRestrictionBelongToOnePlayer) {
    QorVXP::SetSERVER_PID("1");
    QorVXP::SetPOLICY_STATUS(QorVXP::EPolicy::AGREED);
    QorVXP::SetIS_RESTRICTION_PARLO_USER(true);
    // Writes for player 2 while player 1 is still the current one.
    QorVXP::SetPolicy("2", QorVXP::EPolicy::SHOWED);
    QorVXP::SetSERVER_PID("2");
    EXPECT_EQ(QorVXP::POLICY_STATUS(), QorVXP::EPolicy::SHOWED);
    EXPECT_FALSE(QorVXP::IS_RESTRICTION_PARLO_USER());
    QorVXP::SetSERVER_PID("1");
    EXPECT_EQ(QorVXP::POLICY_STATUS(), QorVXP::EPolicy::AGREED);
    EXPECT_TRUE(QorVXP::IS_RESTRICTION_PARLO_USER());
}

TEST_F(QorVXPTest, TheGuestIdOutlastsThePreferences) {
    const std::string id = QorVXP::GenerateQorGuestID();
    EXPECT_EQ(id, "QOR" + Crypto::Md5Hex(Device::UniqueId()));
    // The id is made from the device's own id, so it comes out the same with nothing stored.
    Preferences::DeleteAll();
    EXPECT_EQ(QorVXP::GenerateQorGuestID(), id);
}

TEST_F(QorVXPTest, ThePictureOfALinkedAccount) {
    // The text "NONE" counts as having no account, so there is no picture.
    QorVXP::SetFACEBOOK_ID("NONE");
    EXPECT_EQ(QorVXP::THUMBNAIL_URL(), std::nullopt);
    QorVXP::SetFACEBOOK_ID("42");
    QorVXP::SetFACEBOOK_PICTURE("pictures/people.sam");
    EXPECT_EQ(QorVXP::THUMBNAIL_URL(), "pictures/people.sam");
    QorVXP::SetIsFacebookConnected(false);
    EXPECT_FALSE(QorVXP::IsFacebookConnected());
}

TEST_F(QorVXPTest, AGivenServerOverridesTheStoredContentNetwork) {
    QorVXP::SetCDN_URL("https://stored");
    StartOptions::Given().server = "http://127.0.0.1:1/s/";
    // The "content" folder is appended to the given address, and the stored one is only hidden,
    // not overwritten.
    EXPECT_EQ(QorVXP::CDN_URL(), "http://127.0.0.1:1/s/content");
    StartOptions::Given().server.clear();
    EXPECT_EQ(QorVXP::CDN_URL(), "https://stored");
}

}  // namespace
