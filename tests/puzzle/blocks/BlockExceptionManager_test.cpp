/*
 * Checks which of two blocks on one cell has to go. Each case stores its rules as text in the
 * static data, has the manager read them, makes an old and a new block and compares the chosen one
 * with the expected letter. The table is shared by the whole program, so the fixture empties it at
 * the end.
 */
#include "puzzle/blocks/BlockExceptionManager.h"

#include "Headless.h"
#include "data/statics/Statics.h"
#include "puzzle/blocks/NormalBlock.h"

namespace {

class Collision : public Headless {
protected:
    ~Collision() override { Statics::Instance().systems.Clear(); }

    static Ref<Block> Make(int type) {
        const auto block = GameObject::Create()->AddComponent<NormalBlock>();
        block->SetType(type);
        return block;
    }
};

TEST_F(Collision, TheServersRulesSayWhoGoes) {
    struct Case {
        const char* rules;
        int oldType, newType;
        char goes;  // 'o'ld, 'n'ew or '-' for neither
    };
    // The type on the greater side stays: under 201-202>* a 202 outlives a 1. Without a matching
    // rule the old block goes, and of two equal types under a rule neither does. With 5>*,6>5 the
    // old one stays, whichever of the two it is. Broken entries such as 201>>202 count for
    // nothing, so the old block goes as without rules, while the x in x>1 acts as type 0.
    for (auto [rules, oldType, newType, goes] : std::vector<Case>{{"", 1, 201, 'o'},
                                                                  {"201-202>*", 202, 1, 'n'},
                                                                  {"201-202>*", 1, 202, 'o'},
                                                                  {"201-202>*", 201, 201, '-'},
                                                                  {"1<201", 201, 1, 'n'},
                                                                  {"1<201", 1, 201, 'o'},
                                                                  {" 1 < 201 - 202 ", 202, 1, 'n'},
                                                                  {"5>*,6>5", 6, 5, 'n'},
                                                                  {"5>*,6>5", 5, 6, 'n'},
                                                                  {"201>>202,201=202,>202,201>", 201, 202, 'o'},
                                                                  {"x>1", 0, 1, 'n'}}) {
        auto row = std::make_shared<ServerStatics::Systems>();
        row->value = rules;
        Statics::Instance().systems.Set("ingame_priority_to_remove_block_on_exception", row);
        BlockExceptionManager::it().SetPriorityExceptionRemoval();

        const Ref<Block> oldBlock = Make(oldType), newBlock = Make(newType);
        const Ref<Block> gone = BlockExceptionManager::it().GetTargetToRemoveByException(oldBlock, newBlock);
        EXPECT_EQ(gone == oldBlock   ? 'o'
                  : gone == newBlock ? 'n'
                                     : '-',
                  goes)
            << rules << ": " << oldType << ", " << newType;
    }
}

}  // namespace
