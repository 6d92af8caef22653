/*
 * Drives the team popups as a player would and gives the tests short words for it. A test calls
 * EnterTheGame first, then opens a popup, lets Settle wait for it, presses controls by name and
 * reads texts or rows back. The helpers look at whatever popup is on top, so a step taken before
 * the right one has opened acts on the wrong one. A second player, ben, changes the same server's
 * teams without any screens. A failed ASSERT in a helper leaves only that helper, and the test
 * goes on with its next line.
 */
#pragma once

#include "WireClient.h"
#include "assets/Installed.h"
#include "data/model/records/StageInfo.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/team/TeamInfo.h"
#include "data/model/records/team/TeamUserInfo.h"
#include "data/statics/team/Team.h"
#include "engine/interface/Button.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/InputField.h"
#include "events/EventRows.h"
#include "events/rewards/PopupAngelReward.h"
#include "team/PopupTeamHome.h"
#include "team/PopupTeamInfo.h"
#include "team/PopupTeamUserProfile.h"
#include "team/PopupTeamUserProfileConfirm.h"
#include "ui/QORBaseTableViewCell.h"
#include "ui/popup/PopupSimple.h"

// A player at the home of the teams, at stage 30 and with 2,000 coins, and a second one on the same machine. The
// neighbours' teams have the ids 1 to 6; NightLamps (5) asks its leader.
class TeamScreens : public EventRows {
protected:
    // Tests call this themselves, which lets them choose the language. ExpectRefusal and
    // JoinShownTeam compare with English words and so need "en".
    void EnterTheGame(const char* language = "en") {
        SignIn(29);
        ClearStage(2000);
        InstallAllDownloads();
        UseTexts(language);
        // Toast looks for this object and gives an empty text as long as there is none.
        IndicatorUI::CreateInstance();
        ASSERT_TRUE(Answers([](auto done) { Calls().team(done, false); }));  // as the button on the map does
        ben.LogIn();
        // Ben's stage 30 is above the min_level of 20 that FoundedByBen gives its teams.
        ben.Upload("1012:1:0:2000:2000:0;", R"({"stage_info": {"current_stage": "30"}})");
    }
    static void OpenHome() {
        PopupManager::Instance().Show<PopupTeamHome>();
        Settle<PopupTeamHome>();
    }

    // Waits for the popup, and for the answers that it has asked for.
    template <class Popup> static void Settle() {
        // On failure the message names the popup that is on top instead, or "nothing".
        ASSERT_TRUE(Opens<Popup>()) << "instead of " << (Top() ? Top()->gameObject->name : "nothing");
        Drain();
        Frames(3);
    }
    // Checks that the control exists and is enabled before tapping, so that a tap without effect
    // is not taken for a fault of the popup. The answers are drained after it, and three frames
    // let the screen follow.
    static void Press(const std::string& name) {
        const auto control = Control(name);
        ASSERT_TRUE(control) << name << " in " << Top()->gameObject->name;
        ASSERT_TRUE(control->GetComponent<Button>()->interactable) << name;
        TapOnScreen(name);
        Drain();
        Frames(3);
    }
    static void TapOnScreen(const std::string& name) {
        const Vector3 place = Control(name)->transform->Position();
        // Under a camera the control's position is one in the scene and has to be turned into a
        // window point; without a camera x and y are used as they are.
        Tap(Top()->viewCamera() ? WindowPoint(place) : Vector2(place.x, place.y));
        Frames(2);
    }
    // The button of a list's row.
    static void PressIn(const std::string& rowText, const std::string& name) {
        // The row is found by its exact name, and the first button with the wanted name is clicked
        // directly. Unlike Press, this needs no place on the screen and does not check that the
        // button is enabled.
        const auto row = Row(rowText);
        ASSERT_TRUE(row) << rowText;
        for (const auto& button : row->gameObject->GetComponentsInChildren<Button>())
            if (button->gameObject->name == name) {
                button->Click();
                Drain();
                Frames(3);
                return;
            }
        FAIL() << rowText << " has no " << name;
    }
    static void Write(const std::string& field, const std::string& text) {
        const auto input = Control(field)->GetComponent<InputField>();
        input->SetText(text);
        // Setting the text does not by itself leave the field, so that is done here, as when a
        // player moves on to the next control.
        input->OnDeselect();
    }
    static std::string TextOf(const std::string& name) {
        // A missing control gives the same empty text as an empty label, so a test that expects ""
        // does not prove that the control is there.
        const auto control = Control(name);
        return control ? control->GetComponent<Label>()->GetText() : "";
    }
    static std::string Toast() {
        const auto toast = GameObject::FindComponent<IndicatorUI>();
        return toast ? toast->gameObject->GetComponentInChildren<Label>(true)->GetText() : "";
    }

    // The rows of the list on top, by their names.
    static std::vector<Ref<QORBaseTableViewCell>> Cells() {
        auto cells = Top()->gameObject->GetComponentsInChildren<QORBaseTableViewCell>(false);
        // Sorted by height with the greatest y first, which is the order from top to bottom on the
        // screen, whatever the order of the objects.
        std::ranges::sort(cells, std::greater(), [](const auto& cell) { return cell->transform->Position().y; });
        return cells;
    }
    static std::string NameOf(const Ref<QORBaseTableViewCell>& cell) {
        // Lists of players and lists of teams name their label differently; the first of either
        // kind counts. A row with neither has an empty name.
        for (const auto& label : cell->gameObject->GetComponentsInChildren<Label>())
            if (label->gameObject->name == "TXT_userName" || label->gameObject->name == "TXT_teamName")
                return label->GetText();
        return "";
    }
    static Ref<QORBaseTableViewCell> Row(const std::string& name) {
        // When two rows have the same name, the upper one is returned, because Cells is sorted.
        for (const auto& cell : Cells())
            if (NameOf(cell) == name) return cell;
        return nullptr;
    }
    static std::string Rows() {
        std::string names;
        // A space follows each name, the last one too: two rows A and B give "A B ".
        for (const auto& cell : Cells()) names += NameOf(cell) + " ";
        return names;
    }

    static void ChooseProfile(const std::string& nickname) {
        // Goes through two popups: the first takes the nickname and the choice of privacy, the
        // second shows the nickname again and has to be confirmed with a button of the same name,
        // BTN_ok. The Settle between them keeps the second press from landing on the first popup.
        Settle<PopupTeamUserProfile>();
        Write("IF_nickname", nickname);
        Press("BTN_private");
        Press("BTN_ok");
        Settle<PopupTeamUserProfileConfirm>();
        EXPECT_EQ(TextOf("TXT_nickName"), nickname);
        Picture("team_profile_confirm");
        Press("BTN_ok");
    }
    static void CloseAlertAbout(const std::string& part) {
        ASSERT_TRUE(Opens<PopupSimple>());
        EXPECT_TRUE(Text::Contains(TextOf("TXT_content"), part)) << TextOf("TXT_content");
        // Kept before the press, because Top may be another popup afterwards. The reference turns
        // empty once the alert is destroyed, and that is what the wait looks for.
        const auto alert = Top();
        Press("BTN_confirm");
        ASSERT_TRUE(WaitUntil([&] { return !alert; }, 2));
        Frames(2);
    }
    static void ExpectRefusal() {
        // A failed EXPECT does not return, so the pause and the draining below take place in
        // either case and the next step starts with no answer pending.
        EXPECT_TRUE(WaitUntil([] { return Toast() == "That can't be done right now."; }, 3)) << Toast();
        Wait(0.5);
        Drain();
    }
    static void SayYes() {
        ASSERT_TRUE(Opens<PopupSimple>());
        Press("BTN_yes");
        Wait(0.5);
        Drain();
        Frames(3);
    }
    static void TakeGift() {
        ASSERT_TRUE(Opens<PopupAngelReward>());
        Wait(2);
        // One click need not close the reward, so it is clicked until something else is on top.
        // The cast is repeated in each round because the popup may have gone during the wait.
        while (Cast<PopupAngelReward>(Top())) {
            Cast<PopupAngelReward>(Top())->OnClick();
            Wait(0.5);
        }
    }
    static void Set(const std::string& key, const std::string& value) {  // in the table "team"
        // Puts the row straight into the shared table, without the server. The key is given twice:
        // once to find the row by and once as the row's own field.
        Statics::Instance().team.Set(key, std::make_shared<ServerStatics::Team>(ServerStatics::Team{key, value}));
    }
    static std::string MyTeam() { return Model().my_team_info ? Model().my_team_info->name : "none"; }

    void JoinShownTeam() {  // from its card
        // The order is that of the game: card, profile, welcome, gift, home. Each step waits for
        // its own popup, so leaving one out makes the next wait fail. The team's card must already
        // be opening when this is called.
        Settle<PopupTeamInfo>();
        Press("BTN_join");
        ChooseProfile("Anna");
        CloseAlertAbout("Welcome");
        TakeGift();
        Settle<PopupTeamHome>();
    }
    void JoinTideTable() {
        OpenHome();
        PressIn("TideTable", "BTN_join");
        JoinShownTeam();
    }

    std::string FoundedByBen(const std::string& name, bool isOpen = true) {  // the new team's id
        // Ben founds the team by a direct call, so Anna's screens learn of it only when they ask
        // the server again. All values are sent as text, the flag as "1" or "0".
        const Json reply = ben.Call("team/maketeam", {{"name", name},
                                                      {"emblem", "3"},
                                                      {"is_open", isOpen ? "1" : "0"},
                                                      {"min_level", "20"},
                                                      {"intro", "Hi"},
                                                      {"nickname", "Ben"},
                                                      {"img_id", "0"}});
        return reply["my_team_info"]["id"].AsText();
    }

    WireClient ben{"ben"};
};
