/*
 * Tests how the screens follow the chosen language: fonts and texts that change while a screen is
 * open, labels with a size and place for certain languages, and the codes of the languages. The
 * screens are built from short templates in the text of the tests, and the language comes from a
 * static table or the preferences, set before each screen is made.
 */
#include "Headless.h"
#include "data/statics/LocaleUrl.h"
#include "engine/drawing/FontFace.h"
#include "engine/files/Preferences.h"
#include "engine/files/Resources.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/templates/Template.h"
#include "locale/ELanguage.h"
#include "locale/FontChanger.h"

namespace {

class Fonts : public Headless {};

TEST_F(Fonts, AScreenFollowsTheLanguage) {
    ServerStatics::LocaleUrl::s_locale = Json::Parse(R"({"BT_YES": "Yes"})");
    const auto screen = Template::FromText("screen", R"(
Screen:
  FontChanger
  Title:  off
    Label  font=Title  text=designed
  Yes:
    Label  text=designed
    TextLocale  key=BT_YES
  Unknown:
    Label  text=designed
    TextLocale  key=BT_UNKNOWN
)")
                            ->Instantiate();
    const auto label = [&](const char* name) { return screen->transform->Find(name)->GetComponent<Label>(); };
    EXPECT_EQ(label("Yes")->GetText(), "Yes") << "already in the frame in which it appears";
    Frames(1);

    // Made from the face of "Contents" but an object of its own, so the comparisons below can tell
    // whether the label has really changed fonts.
    const auto korean = Resources::Keep(MakeOwned<Font>(Font::Load("Contents")->GetFace()));
    korean->name = "Title";
    FontChanger::SetFont("title", korean);
    ServerStatics::LocaleUrl::s_locale = Json::Parse(R"({"BT_YES": "네"})");
    // SetFont() only registers the font; open labels keep theirs until ChangeAllFonts().
    EXPECT_NE(label("Title")->font, korean);
    FontChanger::ChangeAllFonts();
    EXPECT_EQ(label("Title")->font, korean);
    EXPECT_FALSE(label("Yes")->font);  // in "Contents", for which there is nothing new
    EXPECT_EQ(label("Yes")->GetText(), "네");
    // A key that the table lacks leaves the designed text alone.
    EXPECT_EQ(label("Unknown")->GetText(), "designed");
}

TEST_F(Fonts, ATextHasAPlaceOfItsOwnInSomeLanguages) {
    // Korean has an entry, so its size 18 and x of 7 apply. English has none and keeps the label's
    // own 24 at 0.
    for (const auto& [language, size, x] : {std::tuple(23, 18, 7), std::tuple(10, 24, 0)}) {
        Preferences::SetInt("USER_LANGUAGE", language);  // Korean, English
        const auto text = Template::FromText("text", R"(
Text:
  Label  fontSize=24
  TextLanguageSupporter  languages=[{language=Thai fontSize=12} {language=Korean position=7,8 size=90,40 fontSize=18}]
)")
                              ->Instantiate();
        EXPECT_EQ(text->GetComponent<Label>()->fontSize, size);
        EXPECT_EQ(text->GetComponent<RectTransform>()->AnchoredPosition().x, x);
    }
}

TEST_F(Fonts, LanguagesHaveCodes) {
    EXPECT_EQ(ELanguage::ToString("Korean"), "ko");
    EXPECT_EQ(ELanguage::ToString("Chinese"), "zh_simp");
    // A language without a code comes back as its own name and doesn't count as supported.
    EXPECT_EQ(ELanguage::ToString("French"), "French");
    EXPECT_TRUE(ELanguage::IsSupported("zh_trad"));
    EXPECT_FALSE(ELanguage::IsSupported("French") || ELanguage::IsSupported(""));
}

}  // namespace
