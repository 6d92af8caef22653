/*
 * Plays chains of blasts through ComboMatchManager and checks the ids it gives out, the texts it
 * puts up and the cases in which no chain opens. Blast() hands one removal to the manager and
 * returns the id of its chain, or -1. A block joins a chain by AddBlock() before its own blast,
 * and each further blast prolongs the chain. The manager is one shared object, so a chain opened
 * by one call is still there for the next until it runs out or is cleared.
 */
#include "Board.h"
#include "Headless.h"
#include "engine/interface/Label.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/cycle/BlockRemovalInfo.h"
#include "puzzle/cycle/ComboMatchManager.h"
#include "puzzle/cycle/combos/ComboMatchInfo.h"
#include "puzzle/cycle/combos/ComboText.h"
#include "stage/InGameFlowController.h"

class Combos : public Headless {
protected:
    // Row 3, column 2 on a board of 11 columns: 3 * 11 + 2. S lies here, B, C and R in the next
    // three cells, and the colours begin at FIRST + 4.
    static constexpr int FIRST = 35;  // of the row below
    static constexpr std::string_view STAGE = R"(
colours 1 2 3
C cross
S row
B bomb
R rainbow
board
    S B C R 1 2
    1 2 3 1 2 3
)";

    static ComboMatchManager& Manager() { return ComboMatchManager::it(); }
    static int Blast(int cell, EBlockRemovalType type = EBlockRemovalType::SPECIAL_CIRCLE) {
        return Manager().Process(BlockRemovalInfo(type, cell));
    }
    static std::vector<Ref<ComboText>> Texts() { return GameObject::FindComponents<ComboText>(); }
};

// A blast opens a chain. Each special block that it has hit raises the count when it goes off in its turn.
TEST_F(Combos, CountSpecialBlocksThatSetEachOtherOff) {
    Board board(STAGE);
    const int chain = Blast(FIRST);
    ASSERT_GE(chain, 0);
    EXPECT_TRUE(Texts().empty());
    for (int next = 1; next <= 3; ++next) {
        // Has to come before the block's own blast, which finds its chain by this entry.
        Manager().AddBlock(chain, Board::At(FIRST + next));
        EXPECT_EQ(Blast(FIRST + next), chain);
        ASSERT_EQ(Texts().size(), size_t(next));
        EXPECT_EQ(Manager().GetMatchInfoById(chain)->GetLastComboCount(), next);
        Wait(0.15);
    }
    // This is 0.45 s after the opening blast, but 0.15 s after the last one. With 0.1 s more it is
    // over, so a chain outlasts a pause of 0.15 s and not one of 0.25 s.
    EXPECT_TRUE(Manager().GetMatchInfoById(chain));  // each one has put off the end
    Wait(0.1);
    EXPECT_FALSE(Manager().GetMatchInfoById(chain));

    Wait(2);
    EXPECT_TRUE(Texts().empty());
    EXPECT_GT(Blast(FIRST), chain);  // a new one
}

TEST_F(Combos, RiseFromTheirCells) {
    Board board(STAGE);
    struct Case {
        int count;
        float scale;
        const char* text;
    };
    // The scale grows up to a count of three, and twelve shows that it stays at 1 from there.
    for (const Case& shown : {Case{1, 0.7f, ""}, Case{2, 0.85f, "2"}, Case{3, 1, "3"}, Case{12, 1, "12"}}) {
        SCOPED_TRACE(shown.count);
        const Vector2 place = Coordinate::ToBlockPosition(FIRST);
        Vector3 faded;
        // The callback writes to a local of this round, so the round doesn't end before the text
        // has gone.
        Manager().DisplayComboTextAt(FIRST, shown.count, [&faded](Vector3 position) { faded = position; });
        ASSERT_EQ(Texts().size(), 1u);
        const Ref<ComboText> text = Texts().front();
        EXPECT_EQ(text->gameObject->GetComponentInChildren<Label>()->GetText(), shown.text);
        EXPECT_EQ(text->transform->LocalScale().x, shown.scale);
        // The depth is minus the count, so texts of different counts at one cell don't share a
        // depth.
        EXPECT_EQ(text->transform->Position(), Vector3(place.x, place.y, float(-shown.count)));
        Wait(1.1);
        // The rise is 60 and 5 more for each count: 65 for one, 120 for twelve.
        EXPECT_NEAR(faded.y, place.y + 60 + 5 * float(shown.count), 0.01);
        Wait(0.5);
        EXPECT_TRUE(Texts().empty());
    }
}

TEST_F(Combos, OpenWhereTheyMayBeSeen) {
    Board board(STAGE);
    EXPECT_EQ(Blast(FIRST, EBlockRemovalType::SPECIAL_DOUBLE_BOMB_STEP_2), -1);
    EXPECT_EQ(Blast(FIRST, EBlockRemovalType::SPECIAL_POINT_ATTACKER_REMOVAL), -1);
    EXPECT_EQ(Blast(FIRST + 4), -1);  // a colour

    // Of two swapped ones the second belongs to the chain of the first, but for a rainbow.
    BlockRemovalInfo swapped(EBlockRemovalType::SPECIAL_STRIPE_H, FIRST);
    swapped.SetSwapInfo(FIRST, FIRST + 1);
    const int chain = Manager().Process(swapped);
    EXPECT_EQ(Manager().GetComboMatchId(Board::At(FIRST + 1)), chain);
    // The same record again, now with C as its source and the rainbow as its partner.
    swapped.srcIndex = FIRST + 2;
    swapped.SetSwapInfo(FIRST + 2, FIRST + 3);
    EXPECT_GE(Manager().Process(swapped), 0);
    EXPECT_EQ(Manager().GetComboMatchId(Board::At(FIRST + 3)), -1);

    // Without old chains the -1 can only come from the flow state, as the same blast opens a chain
    // in the first test.
    Manager().ClearMatchInfos();
    InGameController::Instance().Flow()->SetCurrentStatus(EInGameFlowState::LASTPANG);
    EXPECT_EQ(Blast(FIRST), -1);
}
