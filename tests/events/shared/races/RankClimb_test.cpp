/*
 * Tests how a player's row climbs through a scrolling ranking list after a gain in rank. The
 * fixture builds a headless table and one extra row in its content; the tests start RankClimb's
 * coroutines on the table, step frames and read back where the row is. Climb puts the row on its
 * old line first, so one climb does not depend on where the last one ended.
 */
#include "events/shared/races/RankClimb.h"

#include "Headless.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/templates/Template.h"
#include "ui/QORVerticalTableView.h"
#include "ui/QORVerticalTableViewCell.h"

namespace {

constexpr RankClimb CLIMB{.firstRank = 4, .secondsAPlace = 0.3, .longest = 1.5};
constexpr int PLAYERS = 30;

class RankClimbs : public Headless {
protected:
    RankClimbs() {
        const auto canvas = GameObject::Create("Canvas");
        canvas->AddComponent<Canvas>();
        table = Template::FromText("List", "List:  like=Prefabs/UI/Event/RankList\n"
                                           "  QORVerticalTableView  templateCell=Row\n"
                                           "  Row:  like=Prefabs/UI/Event/RankRow  off\n"
                                           "    QORVerticalTableViewCell\n")
                    ->Instantiate(canvas->transform)
                    ->GetComponent<QORVerticalTableView>();
        content = table->transform->Find("Viewport/Content");
        // The list holds ranks 4 to 30, which makes 30 - 4 + 1 = 27 lines.
        table->SetTotalCellCount(PLAYERS - CLIMB.firstRank + 1);
        table->Refresh();
        row = GameObject::Clone(*table->transform->Find("Row")->gameObject, content)
                  ->GetComponent<QORVerticalTableViewCell>();
        // The template row is marked off, so its clone has to be switched on.
        row->gameObject->SetActive(true);
    }

    void Place(int rank) { row->rectTransfrom().SetAnchoredPosition(table->GetPosition(CLIMB.LineOf(rank), 0)); }
    // Half the view is added so that 0 is the lower edge and viewSize() the upper one; this takes
    // the table's origin to lie in its middle.
    float HeightInView() const {
        return table->transform->LocalPoint(row->transform->Position()).y + table->viewSize() / 2;
    }

    // Seconds until the row has landed.
    double Climb(int from, int to) {
        Place(from);
        double landed = -1, time = 0;
        table->StartRoutine(RankClimb::Co_Climb(CLIMB, table, row, from, to, [&](RankClimb::EMoment moment) {
            if (moment == RankClimb::EMoment::LANDS) landed = time;
        }));
        // LANDS is stamped before time grows, so a landing in the first frame gives 0. After ten
        // seconds without one the result stays -1, which no expected duration matches.
        for (; landed < 0 && time < 10; time += FRAME) Frames(1);
        return landed;
    }

    Ref<QORVerticalTableView> table;
    Ref<QORVerticalTableViewCell> row;
    Transform* content;
};

TEST_F(RankClimbs, OnlyAGainFromWithinTheListIsAClimb) {
    EXPECT_TRUE(CLIMB.IsClimb(9, 5));
    EXPECT_TRUE(CLIMB.IsClimb(6, 2));
    // In turn: already above the list, no change, a loss, and a 0 as either rank.
    for (const auto& [from, to] : {std::pair{3, 1}, {5, 5}, {5, 9}, {0, 5}, {6, 0}})
        EXPECT_FALSE(CLIMB.IsClimb(from, to));
}

TEST_F(RankClimbs, TheListWaitsAtTheOldPlaceForThePopup) {
    bool isOpened = false;
    const RoutineHandle waiting =
        table->StartRoutine(RankClimb::Co_Await(CLIMB, table, row, 20, [&] { return isOpened; }));
    Place(20);
    Wait(2);
    EXPECT_TRUE(waiting);
    EXPECT_GT(HeightInView(), 0);
    EXPECT_LT(HeightInView(), table->viewSize());
    isOpened = true;
    Wait(0.4);
    EXPECT_FALSE(waiting);
}

TEST_F(RankClimbs, ARowTravelsToItsPlaceWhileTheListScrolls) {
    struct Case {
        int from, to;
        double seconds;
    };
    // 15 places at 0.3 s would take 4.5 s, so the limit of 1.5 s applies; two places take 0.6 s
    // and one takes 0.3 s.
    for (const auto& [from, to, seconds] : {Case{20, 5, 1.5}, {6, 4, 0.6}, {30, 29, 0.3}}) {
        SCOPED_TRACE(from);
        EXPECT_NEAR(Climb(from, to), seconds + 0.1, 0.1);
        Wait(1);
        EXPECT_EQ(row->transform->Parent(), content);
        EXPECT_NEAR(row->rectTransfrom().AnchoredPosition().y, table->GetPositionY(CLIMB.LineOf(to), 0), 0.5);
        EXPECT_NEAR(row->transform->LocalScale().x, 1, 0.001);
        EXPECT_GT(HeightInView(), 0);
        EXPECT_LT(HeightInView(), table->viewSize());
    }
}

TEST_F(RankClimbs, ARowThatJoinsTheLeadersLeavesTheListUpwards) {
    // Only the two places from 6 to 4 lie within the list, so about 2 * 0.3 = 0.6 s is expected,
    // not 4 * 0.3 = 1.2 s.
    EXPECT_NEAR(Climb(6, 2), 0.7, 0.1);
    EXPECT_GT(HeightInView(), table->viewSize());
}

TEST_F(RankClimbs, ThePlaceIsCountedDown) {
    const auto text = row->gameObject->GetComponentInChildren<Label>();
    const RoutineHandle counting = table->StartRoutine(RankClimb::Co_ChangeRank(text, 20, 5));
    // Halfway the label must show 9 to 15, neither the old rank nor the new one.
    Wait(0.5);
    EXPECT_LT(std::stoi(text->GetText()), 16);
    EXPECT_GT(std::stoi(text->GetText()), 8);
    ASSERT_TRUE(WaitUntil([&] { return !counting; }));
    EXPECT_EQ(text->GetText(), "5");
}

}  // namespace
