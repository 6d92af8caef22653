#include "account/WhoPlays.h"

#include <gmock/gmock.h>

#include "Headless.h"
#include "data/model/ServerModel.h"
#include "engine/values/Text.h"

namespace {

using AccountType = WhoPlays::AccountType;

// What each answer leads to, for a guest in the town "1" whom the platform signs in as "77" when they choose an
// account.
struct Talk {
    const char* answers;
    const char* requests;  // "-" for none
    WhoPlays::ELink link;
};

class Answers : public Headless {
protected:
    static void SignIn(const std::string& member, AccountType account) {
        WhoPlays who = WhoPlays::Now();
        who.member = member;
        who.account = account;
        who.Store();
    }
    static std::string Hear(const std::string& name) {
        if (name == "ACCOUNT") SignIn("77", AccountType::google_plus);
        if (name == "ACCOUNT" || name == "NO_ACCOUNT") WhoPlays::OnPlatformAnswered();
        const auto request = WhoPlays::Hear(*FindEnum<WhoPlays::EAnswer>(name)).request;
        return request == WhoPlays::ERequest::NONE ? "-" : std::string(NameOf(request));
    }
};

TEST_F(Answers, LeadToOneRequestAndLateOnesToNone) {
    using enum WhoPlays::ELink;
    const Talk talks[] = {
        {"CHOOSES NO_ACCOUNT", "- -", SETTLED},
        {"CHOOSES CHOOSES NO_ACCOUNT", "- - -", ASKED},
        {"CHOOSES ACCOUNT FREE AGREES LINKED", "- ASK_WHOSE ASK_PLAYER LINK -", SETTLED},
        {"CHOOSES ACCOUNT ANOTHERS MOVES", "- ASK_WHOSE ASK_TO_MOVE MOVE", CHOSEN},
        {"CHOOSES ACCOUNT FREE REFUSES", "- ASK_WHOSE ASK_PLAYER LEAVE_TO_TITLE", ASKED},
        {"CHOOSES ACCOUNT FREE START_ANOTHER", "- ASK_WHOSE ASK_PLAYER -", CHOSEN},
        {"CHOOSES ACCOUNT FREE AGREES LOST", "- ASK_WHOSE ASK_PLAYER LINK BEGIN_ANEW", CHOSEN},
        {"CHOOSES ACCOUNT FAILED", "- ASK_WHOSE LEAVE_TO_TITLE", ASKED},
        {"CHOOSES THEIRS", "- -", ASKED},
        {"CHOOSES ANOTHERS", "- -", ASKED},
        {"START_OWN THEIRS", "ASK_WHOSE -", SETTLED},
        {"START_OWN ANOTHERS", "ASK_WHOSE MOVE", SETTLED},
        {"START_OWN FAILED", "ASK_WHOSE -", SETTLED},
    };
    for (const Talk& talk : talks) {
        SCOPED_TRACE(talk.answers);
        Engine::Reset();
        WhoPlays{.player = "1", .nextPlayer = "2", .member = "5"}.Store();
        std::vector<std::string> requests;
        for (const std::string& answer : Text::Split(talk.answers, ' ')) requests.push_back(Hear(answer));
        EXPECT_EQ(Text::Join(requests, " "), talk.requests);
        EXPECT_EQ(WhoPlays::Now().link, talk.link);
        EXPECT_EQ(WhoPlays::Now().player, "1");
        const bool chooses = std::string_view(talk.answers).starts_with("CHOOSES");
        EXPECT_EQ(WhoPlays::Now().nextPlayer, chooses ? "" : "2") << "their choice comes before the old account's";
    }
}

TEST_F(Answers, TheStartKnowsWhichAccountItMayKeep) {
    using enum WhoPlays::EAnswer;
    WhoPlays{.player = "1", .member = "5", .account = AccountType::facebook}.Store();
    EXPECT_EQ(WhoPlays::Now().OfStart(), START_OWN);
    WhoPlays::Hear(CHOOSES);
    EXPECT_EQ(WhoPlays::Now().OfStart(), START_OWN) << "the game was closed at the platform's sheet";
    SignIn("77", AccountType::google_plus);
    EXPECT_EQ(WhoPlays::Now().OfStart(), START_ANOTHER);
    EXPECT_TRUE(WhoPlays::HasAccount()) << "the one before leads back";
    SignIn("5", AccountType::guest);
    EXPECT_EQ(WhoPlays::Now().OfStart(), START_GUEST);
}

}  // namespace
