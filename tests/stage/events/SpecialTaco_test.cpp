#include "Setting.h"
#include "events/taco_racing/InGameSpecialTacoController.h"
#include "puzzle/blocks/EBlockType.h"
#include "stage/events/EventStage.h"

class SpecialTaco : public EventStage {
protected:
    static int CountTacos(const char* ratio) {
        UseSetting("ingame_special_taco_ratio", ratio);
        InGameSpecialTacoController tacos;
        tacos.Init();
        int count = 0;
        for (int match = 0; match < 1000; ++match) count += tacos.IsCreatable(EBlockType::SPECIAL_TACO_H);
        return count;
    }
};

TEST_F(SpecialTaco, TakesItsShareOfTheMatchesOfFour) {
    EXPECT_EQ(CountTacos("1"), 1000);
    EXPECT_NEAR(CountTacos("0.2"), 200, 60);
    EXPECT_LE(CountTacos("0"), 1);
}

TEST_F(SpecialTaco, ClearsItsLine) {
    Begin(Written(9));
    for (const int taco : {EBlockType::SPECIAL_TACO_V, EBlockType::SPECIAL_TACO_H}) {
        Throw(taco);
        Wait(0.15);
        Picture("taco_" + std::to_string(taco));
        ASSERT_TRUE(ComesToRest());
    }
    EXPECT_FALSE(Events().IsCreatable(EBlockType::SPECIAL_TACO_H)) << "no race runs";
}
