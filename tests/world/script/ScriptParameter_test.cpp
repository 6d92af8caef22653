#include "world/script/ScriptParameter.h"

#include "Headless.h"
#include "engine/motion/Ease.h"
#include "engine/scripts/ScriptValue.h"
#include "puzzle/board/EDirection.h"
#include "world/characters/BubbleController.h"
#include "world/script/SoundData.h"

namespace {

template <class T> std::optional<T> ReadAs(const ScriptValue& value) {
    try {
        T read{};
        ScriptParameter::Read(value, read);
        return read;
    } catch (const std::runtime_error&) {
        return std::nullopt;
    }
}

template <class T> void ExpectReads(std::initializer_list<std::pair<ScriptValue, std::optional<T>>> cases) {
    for (const auto& [value, expected] : cases) EXPECT_TRUE(ReadAs<T>(value) == expected) << value.Text();
}

}  // namespace

TEST(ScriptParameters, AreConvertedOrRefused) {
    constexpr auto REFUSED = std::nullopt;
    using Bubble = BubbleController::ECharacterBubbleType;
    ExpectReads<std::string>({{"a", "a"}, {7, REFUSED}});
    ExpectReads<int>(
        {{2.5, 2}, {3.5, 4}, {"7", 7}, {true, 1}, {"7.5", REFUSED}, {1e10, REFUSED}, {ScriptValue::Table(), REFUSED}});
    ExpectReads<float>({{"0.5", 0.5f}, {false, 0.f}, {"slow", REFUSED}});
    ExpectReads<bool>({{0, false}, {2, true}, {" TRUE ", true}, {false, false}, {"yes", REFUSED}});
    ExpectReads<Vector2>({{"3,4.5", Vector2(3, 4.5f)}, {"3", Vector2()}, {3, REFUSED}, {"3,x", REFUSED}});
    ExpectReads<Vector3>({{"1,2,3", Vector3(1, 2, 3)}, {"1,2", Vector3()}});
    ExpectReads<Color>({{"1,0,0", Color{1, 0, 0, 1}}, {"1,0,0,0.5", Color{1, 0, 0, 0.5f}}, {"red", Color{0, 0, 0, 1}}});
    ExpectReads<ECharacterDirection>(
        {{"bottom_left", ECharacterDirection::BOTTOM_LEFT}, {"21", ECharacterDirection::TOP_LEFT}, {"up", REFUSED}});
    ExpectReads<Bubble>({{"Thought", Bubble::Thought}, {"thought", REFUSED}});
    ExpectReads<EEase>(
        {{"InOutBack", EEase::IN_OUT_BACK}, {"3", EEase::OUT_SINE}, {"linear", REFUSED}, {"99", REFUSED}});

    EXPECT_EQ(ReadAs<ScriptEventData::SoundData>("Hum@sfx_ui")->groupName(), "sfx_ui");
    EXPECT_FALSE(ReadAs<ScriptEventData::SoundData>("Hum"));
}
