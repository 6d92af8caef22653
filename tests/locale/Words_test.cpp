/*
 * Checks the filter for bad words in names and texts, and the search by Korean initial consonants.
 * The fixture fills the word tables, where check_name and check_content say in which kind of text
 * a word counts, and creates the indicator on which a refusal is shown. The tests then compare the
 * status, the message and the covered text.
 */
#include "data/Tables.h"
#include "engine/interface/Label.h"
#include "locale/ProjectExtensions.h"
#include "locale/words/BadWordFilterWrapper.h"
#include "locale/words/SoundSearcher.h"
#include "ui/IndicatorUI.h"

namespace {

using enum BadWordFilterWrapper::CheckStatus;

class Words : public Tables {
protected:
    Words() {
        UseTexts("en");
        IndicatorUI::CreateInstance();
        // Row 4 starts with a quantifier and is no valid regular expression, and the empty word of
        // row 5 could be found in any text. Neither may get in the way of the other rows.
        Table("hard_word_filter", R"([{"id": 1, "word": "bad", "check_name": 1, "check_content": 1},
            {"id": 2, "word": "바보", "check_name": 1, "check_content": 1}, {"id": 3, "word": "Boss", "check_name": 1},
            {"id": 4, "word": "*abc", "check_content": 1}, {"id": 5, "word": "", "check_name": 1},
            {"id": 6, "word": "злой", "check_name": 1}])");
        Table("soft_word_filter", R"([{"id": 1, "word": "admin", "check_name": 1}])");
    }
};

TEST_F(Words, NamesAndTextsAreCheckedByTheirOwnRules) {
    const struct {
        std::string text;
        // Eight syllables are allowed as a name and nine are not, while a text may have 60
        // characters. In "b a-d" the name fails by its characters before any word is looked for;
        // in the text the blank and the hyphen are skipped and "bad" is found. Hard words are
        // found inside others and in either case, but "admin" from the soft table counts only as
        // the exact name.
        BadWordFilterWrapper::CheckStatus asName, asText;
    } cases[] = {
        {"가", UnacceptableLength, UnacceptableLength},
        {"가나다라마바사아", OK, OK},
        {"가나다라마바사아자", UnacceptableLength, OK},
        {std::string(60, 'a'), UnacceptableLength, OK},
        {std::string(61, 'a'), UnacceptableLength, UnacceptableLength},
        {"Zoé|7", OK, OK},
        {"a b\nc", UnacceptableCharacter, OK},
        {"a\U0010FFFD", UnacceptableCharacter, UnacceptableCharacter},
        {"xxBADxx", UnacceptableWord, UnacceptableWord},
        {"b a-d", UnacceptableCharacter, UnacceptableWord},
        {"바1보", UnacceptableWord, UnacceptableWord},
        {"boss1", UnacceptableWord, OK},
        {"ЗЛОЙ", UnacceptableWord, OK},
        {"admin", UnacceptableWord, OK},
        {"Admin", OK, OK},
        {"admin1", OK, OK},
        {"*abc", UnacceptableCharacter, OK},
    };
    for (const auto& [text, asName, asText] : cases) {
        EXPECT_EQ(BadWordFilterWrapper::Instance().CheckNameText(text), asName) << text;
        EXPECT_EQ(BadWordFilterWrapper::Instance().CheckContentText(text), asText) << text;
    }
    ExpectLog(ELog::ERROR, "[BadWordFilter]");
}

TEST_F(Words, ThePlayerIsToldWhyAndWordsCanBeCovered) {
    auto& filter = BadWordFilterWrapper::Instance();
    filter.CheckNameText("badger");
    const auto toast =
        GameObject::FindComponents<IndicatorUI>().at(0)->gameObject->GetComponentsInChildren<Label>(true);
    EXPECT_EQ(toast.at(0)->GetText(), ProjectExtensions::Locale("INDICATOR_TEAM_NAME_UNACCEPTABLE_WORD"));
    // One star stands for each character and not for each byte: three for "Bad", two for 바보.
    EXPECT_EQ(filter.FilterBadword("a Bad 바보!"), "a *** **!");
    EXPECT_EQ(filter.MarkBadword("a Bad"), "a <badword>Bad</badword>");
}

TEST(SoundSearcher, AnInitialConsonantStandsForItsSyllables) {
    const struct {
        const char *query, *text;
        // ㄱㄴ finds 가나, as a lone consonant stands for the syllables that begin with it, but 가
        // doesn't find a lone ㄱ. ㄲ is a consonant of its own, so ㄱ misses 까. 힣 is the last of the
        // Unicode syllables and tests the upper edge. Latin letters must agree in case.
        bool isFound;
    } cases[] = {{"ㄱㄴ", "가나다", true}, {"ㄴ다", "가나다", true}, {"ㄷㄱ", "가나다", false}, {"ㄱ", "까", false},
                 {"ㅎ", "힣", true},       {"가", "ㄱ", false},      {"ㄱ", "ㄱ", true},        {"", "", true},
                 {"ㄱㄴ", "가", false},    {"ㄱa", "가A", false}};
    for (const auto& [query, text, isFound] : cases)
        EXPECT_EQ(SoundSearcher::MatchString(text, query), isFound) << query << " in " << text;
}

}  // namespace
