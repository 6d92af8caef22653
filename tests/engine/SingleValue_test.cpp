#include "engine/SingleValue.h"

#include "Headless.h"
#include "engine/templates/Template.h"

class EngineReset : public Headless {};

TEST_F(EngineReset, GivesAValueItsFirstOneEveryTime) {
    static SingleValue<int> value{7};
    for (int start = 0; start < 2; ++start) {
        value = 1;
        value = value + 1;
        EXPECT_EQ(value, 2);
        Engine::Reset();
        EXPECT_EQ(value, 7);
    }
}

TEST_F(EngineReset, ForgetsTheTemplatesThatCodeBuilds) {
    Template::Register("Test/Passing", [](GameObject&) {});
    ASSERT_TRUE(Template::Has("Test/Passing"));
    Engine::Reset();
    EXPECT_FALSE(Template::Has("Test/Passing"));
}
