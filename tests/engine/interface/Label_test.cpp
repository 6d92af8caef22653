#include "engine/interface/Label.h"

#include <gmock/gmock.h>
#include <sys/resource.h>

#include "Headless.h"
#include "engine/drawing/DrawList.h"
#include "engine/drawing/FontFace.h"
#include "engine/files/Files.h"
#include "engine/files/Resources.h"
#include "engine/objects/GameObject.h"
#include "engine/values/Text.h"

class LabelTest : public Headless {
protected:
    Ref<Label> Write(std::string text, Vector2 size = {200, 100}) {
        auto label = GameObject::Create("label")->AddComponent<Label>();
        label->GetRect().SetSize(size);
        label->fontSize = 20;
        label->SetText(std::move(text));
        return label;
    }

    // The lines of a text, wrapped to the width of another one.
    std::vector<std::string> Wrapped(std::string_view text, std::string_view asWideAs, bool balances = false) {
        FontFace& face = *Font::Load("Contents")->GetFace();
        TextLayout layout;
        layout.Arrange(asWideAs, {&face});
        layout.Arrange(text, {.face = &face, .width = layout.Size().x, .balances = balances});
        std::vector<std::string> lines;
        for (const auto& line : layout.Lines()) {
            std::u32string letters;
            for (size_t i = line.first; i < line.last; ++i) letters += layout.Letters()[i].character;
            lines.emplace_back(Text::TrimEnd(Text::FromCharacters(letters)));
        }
        return lines;
    }
};

using testing::ElementsAre;

TEST_F(LabelTest, WrapsBetweenWordsAndSyllables) {
    EXPECT_THAT(Wrapped("one two three", "one two"), ElementsAre("one two", "three"));
    EXPECT_THAT(Wrapped("one two   three", "one two"), ElementsAre("one two", "three"));
    EXPECT_THAT(Wrapped("one\n\ntwo\n", "one two"), ElementsAre("one", "", "two", ""));
    EXPECT_THAT(Wrapped("사과를 모으면", "사과를 모"), ElementsAre("사과를", "모으면"));
    EXPECT_THAT(Wrapped("사과를!", "사과를"), ElementsAre("사과", "를!"));  // no line begins with a "!"
    EXPECT_THAT(Wrapped("a (사과를)", "(사과"), ElementsAre("a", "(사과", "를)"));
    EXPECT_THAT(Wrapped("aaaaaaaa", "aaa"), ElementsAre("aaa", "aaa", "aa"));
    EXPECT_THAT(Wrapped("", "one"), ElementsAre(""));
}

TEST_F(LabelTest, NoCentredParagraphEndsInAShortLine) {
    const auto balanced = [&](std::string_view text, std::string_view asWideAs) {
        return Wrapped(text, asWideAs, true);
    };
    EXPECT_THAT(Wrapped("one two three four", "one two three"), ElementsAre("one two three", "four"));
    EXPECT_THAT(balanced("one two three four", "one two three"), ElementsAre("one two", "three four"));
    EXPECT_THAT(balanced("one two three four five", "one two three"), ElementsAre("one two three", "four five"));
    EXPECT_THAT(balanced("one two three four\nfive\n\nsix", "one two three"),
                ElementsAre("one two", "three four", "five", "", "six"));  // each paragraph by itself
    EXPECT_THAT(balanced("사과를모으면 둘 셋", "사과를모으면 둘"),
                ElementsAre("사과를모으면", "둘 셋"));  // no word is parted
    EXPECT_THAT(balanced("aaaaaaaa a", "aaa"), ElementsAre("aaa", "aaa", "aa", "a"));

    // A number and a short word stay with theirs, but for that no text takes a line more.
    EXPECT_THAT(balanced("one two 12 pies", "one two 12 p"), ElementsAre("one two", "12 pies"));
    EXPECT_THAT(balanced("one two a pie for", "one two a pie"), ElementsAre("one two", "a pie for"));
    EXPECT_THAT(balanced("one two a longer pie", "a longer pi"), ElementsAre("one two a", "longer pie"));
    EXPECT_THAT(balanced("딸기파이굽기대회 100 개를 모아요", "딸기파이굽기"),
                ElementsAre("딸기파이굽기", "대회 100", "개를 모아요"));  // nor where a long word is broken

    const auto label = Write("one two three four");
    label->GetRect().SetSize({label->PreferredSize().x - 1, 100});
    const auto isBelow = [&](int place) { return label->CaretAt(place).y < label->CaretAt(0).y; };
    EXPECT_TRUE(isBelow(8));
    label->horizontal = Label::EAlign::START;  // a field that is written into, say
    EXPECT_FALSE(isBelow(8));
    EXPECT_TRUE(isBelow(14));
}

TEST_F(LabelTest, TagsColorAndSizeButAreNotWritten) {
    FontFace& face = *Font::Load("Contents")->GetFace();
    TextLayout layout;
    auto arrange = [&](std::string_view text) {
        layout.Arrange(text, {&face});
        std::u32string written;
        for (const auto& letter : layout.Letters()) written += letter.character;
        return Text::FromCharacters(written);
    };
    EXPECT_EQ(arrange("a<color=#FF0000>b<size=40>c</size></color>d"), "abcd");
    EXPECT_FALSE(layout.Letters()[0].color || layout.Letters()[3].color);
    EXPECT_EQ(layout.Letters()[2].color, (Color{1, 0, 0, 1}));
    EXPECT_EQ(layout.Letters()[2].size, 40);
    EXPECT_EQ(layout.Letters()[3].size, 24);
    EXPECT_EQ(arrange("<color=\"#00ff0000\">a"), "a");
    EXPECT_EQ(layout.Letters()[0].color, (Color{0, 1, 0, 0}));
    EXPECT_EQ(arrange("<color=nonsense>a</color></size>b"), "ab");
    EXPECT_EQ(arrange("1 < 2, <b>, <3 and <color"), "1 < 2, <b>, <3 and <color");
    EXPECT_EQ(arrange(Label::Plain("<size=99>hi")), "<size=99>hi");  // a player's name
}

TEST_F(LabelTest, SizesAreRightWithinTheCall) {
    auto label = Write("Hello");
    float width = label->PreferredSize().x, height = label->PreferredSize().y;
    label->SetText("Hello\nHello, hello");
    EXPECT_GT(label->PreferredSize().x, 2 * width);
    EXPECT_FLOAT_EQ(label->PreferredSize().y, 2 * height);
    label->GetRect().SetSize({width + 10, 100});
    EXPECT_FLOAT_EQ(label->PreferredSize().y, 3 * height);  // wrapped to its place
    label->fontSize = 40;
    EXPECT_NEAR(label->PreferredHeight(1000), 4 * height, 0.01f);

    // Exactly as wide as it wants to be, it needs no second line.
    label->SetText("사과 Apples 12");
    label->GetRect().SetSize(label->PreferredSize());
    EXPECT_FLOAT_EQ(label->PreferredSize().y, 2 * height);
}

TEST_F(LabelTest, ShrinksToItsRectangle) {
    auto label = Write("A text that is much too long for its place", {100, 40});
    auto lineHeight = [&] { return label->CaretAt(0).height; };
    label->fits = true;
    label->smallestSize = 5;
    label->largestSize = 40;
    float shrunk = lineHeight();
    EXPECT_LT(shrunk, 20);
    label->SetText("short");
    EXPECT_GT(lineHeight(), 1.5f * shrunk);
    label->GetRect().SetSize({1000, 1000});
    float largest = lineHeight();
    label->fits = false;
    label->fontSize = 40;
    EXPECT_FLOAT_EQ(lineHeight(), largest);
}

TEST_F(LabelTest, CaretsStandBetweenTheLetters) {
    auto label = Write("ab😀c\nde");
    label->horizontal = Label::EAlign::START;
    label->vertical = Label::EAlign::START;
    for (int place : {0, 1, 2, 4, 5, 6, 7, 8}) {  // the face is two units long
        Rect caret = label->CaretAt(place);
        EXPECT_EQ(label->PlaceAt({caret.x + 1, caret.Center().y}), place);
        EXPECT_EQ(caret.Top() < 50 - caret.height / 2, place > 5) << place;  // in the second line
    }
    EXPECT_EQ(label->PlaceAt({1000, 1000}), 5);
    EXPECT_EQ(label->PlaceAt({-1000, -1000}), 6);
    label->SetText("");
    label->horizontal = Label::EAlign::MIDDLE;
    EXPECT_EQ(label->CaretAt(0).x, 0);
    EXPECT_GT(label->CaretAt(0).height, 10);
}

TEST_F(LabelTest, AnUnloadedFontIsShownOn) {
    auto plain = Write("Wide"), title = Write("Wide");
    title->font = Font::Load("fonts/Title");
    const float width = title->PreferredSize().x;
    ASSERT_NE(plain->PreferredSize().x, width);

    Resources::Unload(title->font);
    EXPECT_FALSE(title->font);
    EXPECT_EQ(title->PreferredSize().x, width);
    EXPECT_TRUE(Font::Load("Title")->HasGlyph(U'한'));
    EXPECT_FALSE(Font::Load("Title")->HasGlyph(U'😀'));
    EXPECT_FALSE(Font::Load("Title")->HasGlyph(U'퀜')) << "it is listed, but empty";
    EXPECT_TRUE(Font::Load("Title")->GetFace()->CanShow(U'퀜'));
}

TEST_F(LabelTest, TellsHowMuchFitsAndCutsTheRest) {
    const auto label = Write("<color=#ff0000>a</color>\nb\nc");
    const float line = label->PreferredHeight(200) / 3;
    const auto lettersDrawn = [&] {
        DrawList list;
        list.Clear({{{1, 0, 0}, {0, -1, 0}, {0, 0, 1}, {200, 200, 0}}, false, {}, 400, 400});
        label->Draw(list, 1);
        return list.Points().size() / 4;
    };
    EXPECT_EQ(label->FittingLength(), Text::Length(label->GetText()));
    label->GetRect().SetSize({200, 2.5f * line});
    EXPECT_EQ(Text::Cut(label->GetText(), label->FittingLength()), "c");
    EXPECT_EQ(lettersDrawn(), 3u);
    label->cuts = true;
    EXPECT_EQ(lettersDrawn(), 2u);
    label->shadowOffset = {0, -2};
    EXPECT_EQ(lettersDrawn(), 4u);
    label->GetRect().SetSize({200, 1});
    EXPECT_EQ(Text::Cut(label->GetText(), label->FittingLength()), "b\nc") << "a page always gets ahead";
}

// It says that its letters are drawn on a grid of 16 units, so each is as large as a house.
TEST_F(LabelTest, ADamagedFontTakesNoMemory) {
    std::string font = Files::ReadContent("fonts/Spare", {".ttf"}).value();
    const size_t entry = font.find("head");
    const auto byte = [&font](size_t at) { return size_t(uint8_t(font[at])); };
    const size_t head = byte(entry + 8) << 24 | byte(entry + 9) << 16 | byte(entry + 10) << 8 | byte(entry + 11);
    constexpr size_t UNITS_PER_EM = 18;
    font[head + UNITS_PER_EM] = 0, font[head + UNITS_PER_EM + 1] = 16;

    const auto mostMegabytes = [] {
        rusage used;
        getrusage(RUSAGE_SELF, &used);
        return used.ru_maxrss >> 10;
    };
    const auto face = FontFace::FromBytes(font);
    ASSERT_TRUE(face);
    const long before = mostMegabytes();
    EXPECT_FALSE(face->GlyphFor(U'A', 200, 0, 0).picture);
    EXPECT_LT(mostMegabytes(), before + 50);
}

TEST_F(LabelTest, BorrowsTheLettersThatItsFontLacks) {
    for (const char* name : {"Title", "Contents"}) {
        FontFace& face = *Font::Load(name)->GetFace();
        const auto measures = [&](char32_t letter) {
            const Vector2 size = face.GlyphFor(letter, 40, 0, 0).picture.pixels.Size();
            return std::tuple(size.x, size.y, face.Advance(letter));
        };
        for (const char32_t letter : {U'é', U'ß', U'Ж', U'ğ', U'の', U'山'}) {
            EXPECT_TRUE(face.GlyphFor(letter, 40, 0, 0).picture) << name << " " << int(letter);
            EXPECT_NE(measures(letter), measures(U'\U0010fffd')) << name << " " << int(letter);
        }
    }
}
