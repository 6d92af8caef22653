/*
 * Checks a table of values of mixed types, keyed by text or enum member, whose copies all share
 * one content.
 */
#include "engine/values/Parameters.h"

#include <gtest/gtest.h>

namespace {

// Both enums give TITLE the same number, so the key's type must take part in the lookup.
enum class EPopupKey { TITLE, STAGE };
enum class EEventKey { TITLE, STAGE };

}  // namespace

TEST(Parameters, HoldValuesOfAnyKind) {
    const auto callback = std::make_shared<int>(7);
    const Parameters parameters = {
        {"stage", 12}, {EPopupKey::TITLE, "Hello"}, {EEventKey::TITLE, 2.5f}, {"callback", callback}};
    EXPECT_EQ(parameters.Count(), 4);
    EXPECT_EQ(parameters.Get<int>("stage"), 12);
    EXPECT_EQ(parameters.Get<std::string>(EPopupKey::TITLE), "Hello");
    EXPECT_EQ(parameters.Get<float>(EEventKey::TITLE), 2.5f);
    EXPECT_EQ(parameters.Get<std::shared_ptr<int>>("callback"), callback);

    // A value of another type is not converted; the caller gets the default.
    EXPECT_EQ(parameters.Get<std::string>("stage"), "");
    EXPECT_EQ(parameters.Get<int>(EPopupKey::STAGE), 0);
    EXPECT_EQ(parameters.Get<int>("missing", -1), -1);
    EXPECT_FALSE(parameters.Has("TITLE"));
}

TEST(Parameters, CopiesShareOneTable) {
    Parameters question = {{"a", "b"}}, none;
    Parameters answer = question;
    answer.Set("result", true);
    answer.Set("result", false);
    EXPECT_TRUE(question.Has("result"));
    EXPECT_TRUE(question.Remove("a"));
    // Setting "result" twice left one entry, and "a" was removed through the other handle.
    EXPECT_EQ(answer.Count(), 1);
    EXPECT_EQ(answer, question);

    EXPECT_FALSE(none);
    EXPECT_FALSE(none.Has("a"));
    none.Set("a", std::string_view("text"));
    EXPECT_EQ(none.Get<std::string>("a"), "text");
}
