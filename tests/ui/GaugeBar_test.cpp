/*
 * Checks the gauge bar and the bitmap digits against layouts built from text, with a small picture
 * sheet written to a temporary folder. The fixture puts that sheet in place before a test builds
 * its objects, so sprite names in the layouts resolve to pictures of known size. The tests then
 * set ratios or texts and read back sizes, child positions and callback order. Expected numbers
 * follow from the picture widths, so a change to the sheet has to be carried into them.
 */
#include "ui/GaugeBar.h"

#include <numeric>
#include <set>

#include "Headless.h"
#include "engine/files/Files.h"
#include "engine/files/Resources.h"
#include "engine/interface/Image.h"
#include "engine/templates/Template.h"
#include "ui/QORBitmapFont.h"

namespace {

// A bar of 200, with a fill that has a picture of 20 by 10; and the digits 1 and 2, which are 20 and 24 wide.
class Gauge : public Headless {
protected:
    // The folder is emptied first, so leftovers of an earlier run can't mix in, and it is named as
    // content only once both files are written. The three pictures fill the texture's width
    // exactly: 0 to 20, 20 to 44 and 44 to 64.
    Gauge() : _folder(testing::TempDir() + "gauge_test") {
        Files::RemoveFolder(_folder);
        Files::Write(_folder + "/art/digits.png", Texture::Create(64, 16)->EncodePng());
        Files::Write(_folder + "/art/digits.sheet",
                     "texture digits.png\nn1 0 0 20 10 0.5 0.5\nn2 20 0 24 10 0.5 0.5\nfill 44 0 20 10 0.5 0.5\n");
        Files::UseContentFolders({_folder});
    }
    // The content folders are let go before the folder is deleted, so nothing is looked up in a
    // folder that is gone.
    ~Gauge() override {
        Files::UseContentFolders({});
        Files::RemoveFolder(_folder);
    }

    static Ref<GameObject> Make(const char* objects) { return Template::FromText("Test", objects)->Instantiate(); }

private:
    std::string _folder;
};

// The GaugeBar line refers to its parts by the names of the children below it. The caption starts
// with a text of its own so that a test can see the bar clear it.
constexpr auto BAR = R"(
Bar:  size=200,10
  GaugeBar  gaugeInner=Fill  gaugeBarText=Caption  gaugeBarBitmapText=Digits
  Fill:  anchor=fill
    Image  sprite=fill
  Caption:
    Label  text=old
  Digits:
    QORBitmapFont  textSpritePath=art/digits  prefix=n  alignment=start
)";

TEST_F(Gauge, TheFillIsAsLongAsTheRatioSays) {
    const auto bar = Make(BAR)->GetComponent<GaugeBar>();
    const auto fill = bar->transform->Find("Fill")->gameObject->GetComponent<RectTransform>();
    const auto caption = bar->transform->Find("Caption")->gameObject->GetComponent<Label>();
    EXPECT_EQ(fill->Size(), Vector2(200, 10));
    EXPECT_EQ(caption->GetText(), "");

    std::string heard;
    // Makes a callback that notes its name and the ratio as a rounded percentage: 0.5 becomes
    // int(50.5), which is 50. The name is captured by value because the callback outlives the call
    // that makes it.
    const auto hear = [&](const char* who) {
        return [&heard, who](float ratio) { heard += who + std::to_string(int(ratio * 100 + 0.5f)) + " "; };
    };
    bar->frameCallback = hear("frame");
    bar->SetGauge(0.5f, false, "12", hear("set"));
    EXPECT_EQ(heard, "frame50 set50 ");
    // The fill runs from its picture's width to the bar's width: 20 + (200 - 20) * 0.5 = 110.
    EXPECT_EQ(fill->Size(), Vector2(110, 10));  // halfway between its picture and the whole bar
    EXPECT_EQ(caption->GetText(), "12");
    EXPECT_EQ(bar->transform->Find("Digits")->gameObject->GetComponent<QORBitmapFont>()->text(), "12");

    // An empty gauge switches the fill off, since its shortest length would still show 20 units. A
    // ratio of 3 brings it back and is held at full length.
    bar->SetGauge(0, false);
    EXPECT_FALSE(fill->gameObject->IsActive());
    bar->SetGauge(3, false);
    EXPECT_TRUE(fill->gameObject->IsActive());
    EXPECT_EQ(fill->Size(), Vector2(200, 10));
}

TEST_F(Gauge, ItGlidesAndSaysWhenItIsThere) {
    const auto bar = Make(BAR)->GetComponent<GaugeBar>();
    std::vector<float> shown, ends;
    bar->frameCallback = [&](float ratio) { shown.push_back(ratio); };
    bar->SetGauge(0.5f, true, "", [&](float ratio) {
        ends.push_back(ratio);
        // The second glide starts from inside the end callback of the first, so the bar must be
        // ready for a new target by the time it calls back. The size check keeps this to the first
        // arrival.
        if (ends.size() == 1) bar->SetGauge(2, true, "", [&](float full) { ends.push_back(full); });
    });
    // The frame callback is called once straight away with the ratio the bar starts from, which is
    // 1, before any frame has passed.
    EXPECT_EQ(shown, std::vector<float>{1});
    Frames(10);
    EXPECT_LT(shown.back(), 0.9f);
    EXPECT_GT(shown.back(), 0.8f);
    ASSERT_TRUE(WaitUntil([&] { return ends.size() == 2; }, 10));
    EXPECT_NEAR(ends[0], 0.5f, 0.001f);
    EXPECT_NEAR(ends[1], 1, 0.001f);  // there is no more than full
    // Once the target is reached the frame callback falls silent, so five more frames add nothing.
    const size_t frames = shown.size();
    Frames(5);
    EXPECT_EQ(shown.size(), frames);
}

TEST_F(Gauge, DigitsStandSideBySide) {
    const auto text = Make("Digits:\n  QORBitmapFont  textSpritePath=art/digits  prefix=n  text=12  alignment=start\n")
                          ->GetComponent<QORBitmapFont>();
    // Lists the active glyphs as name and whole x position. The set sorts them as text, so the
    // order of the children doesn't matter, but two equal glyphs at the same place would show up
    // as one.
    const auto places = [&] {
        std::set<std::string> glyphs;
        for (const auto& glyph : text->transform->Children())
            if (glyph->gameObject->IsActive())
                glyphs.insert(glyph->gameObject->name + ":" + std::to_string(int(glyph->LocalPosition().x)) + " ");
        return std::accumulate(glyphs.begin(), glyphs.end(), std::string());
    };
    // Positions are centres, and one unit lies before each glyph: the 1 covers 1 to 21, the 2
    // covers 22 to 46, which gives the centres 11 and 34 and a width of 46.
    EXPECT_EQ(places(), "n1:11 n2:34 ");
    EXPECT_EQ(text->GetTextWidth(), 46);
    EXPECT_EQ(text->leftPosX(), 1);
    EXPECT_EQ(text->rightPosX(), 46);

    text->SetAlignment(Label::EAlign::END);
    // Now the right edge stands at 0: the 2 covers -24 to 0 with its centre at -12, and the 1
    // covers -45 to -25 with its centre at -35.
    EXPECT_EQ(places(), "n1:-35 n2:-12 ");
    EXPECT_EQ(text->rightPosX(), 0);

    text->SetAlignment(Label::EAlign::START);
    text->SetText("1 1");  // the space has no picture
    // Two digits with their gaps take 42, and the space adds 11. The second 1 therefore covers 33
    // to 53, with its centre at 43.
    EXPECT_EQ(text->GetTextWidth(), 53);
    EXPECT_EQ(places(), "n1:11 n1:43 ");
    text->SetText("");
    EXPECT_EQ(places(), "");
    // An empty text hides the glyphs but leaves the last measured width as it was.
    EXPECT_EQ(text->GetTextWidth(), 53);
    text->SetText("21");
    EXPECT_EQ(text->transform->ChildCount(), 2);  // the same two as before
}

}  // namespace
