#include "engine/files/Resources.h"

#include "Headless.h"
#include "engine/Log.h"
#include "engine/files/Archive.h"
#include "engine/files/Bundle.h"
#include "engine/files/Files.h"

namespace {

constexpr uint32_t RED = 0xff0000ff, GREEN = 0xff00ff00;

// A kind of the test's own: a text, and a sprite that it names.
class Card : public Asset {
public:
    std::string text;
    Ref<Sprite> sprite;
};

Owned<Asset> ReadCard(std::string_view, std::string bytes) {
    if (bytes.empty()) throw std::runtime_error("an empty card");
    auto card = MakeOwned<Card>();
    card->sprite = Resources::Load<Sprite>(bytes);
    card->text = std::move(bytes);
    return card;
}

const bool loadsCards = Resources::AddLoader<Card>("card", {".card"}, ReadCard);

std::string PictureOf(int width, int height, uint32_t color) {
    auto texture = Texture::Create(width, height);
    texture->SetPixels(0, 0, width, height, std::vector<uint32_t>(size_t(width * height), color));
    return texture->EncodePng();
}

constexpr auto FRUIT_SHEET = R"(# remark
texture fruit.png
scale 2
apple     0 0 4 2   0.5 0     border 1 1 1 0
Pear_1    4 2 4 6   0.5 0.5
broken    4 2
)";

}  // namespace

class ResourcesTest : public Headless {
protected:
    ResourcesTest() : folder(testing::TempDir() + "resources_test") {
        Files::RemoveFolder(folder);
        Files::Write(folder + "/art/fruit.sheet", FRUIT_SHEET);
        Files::Write(folder + "/art/fruit.png", PictureOf(8, 8, RED));
        Files::Write(folder + "/Photos/Sea.png", PictureOf(5, 3, GREEN));
        Files::Write(folder + "/Photos/broken.png", "\x89PNG\r\n\x1a\nand then nothing");
        Files::Write(folder + "/Cards/Ace.card", "pear_1");
        Files::Write(folder + "/Cards/empty.card", "");
        Files::UseContentFolders({folder});
    }
    ~ResourcesTest() override {
        Files::UseContentFolders({});
        Files::RemoveFolder(folder);
    }

    const std::string folder;
    Log::Recorder log;
};

TEST_F(ResourcesTest, FindsSpritesOverAllSheets) {
    auto pear = Resources::Load<Sprite>("pear_1");
    ASSERT_TRUE(pear);
    EXPECT_EQ(pear->name, "Pear_1");
    EXPECT_EQ(pear->pixels, (Rect{4, 0, 4, 6}));  // from the lower left corner
    EXPECT_EQ(pear->Size(), (Vector2{2, 3}));
    EXPECT_EQ(Resources::Load<Sprite>("FRUIT/Pear_1"), pear);
    EXPECT_EQ(Resources::Load<Sprite>("sheets/fruit/pear_1"), pear);

    auto all = Resources::LoadAll<Sprite>("fruit");
    ASSERT_EQ(all.size(), 2u);
    EXPECT_EQ(all[0]->name, "apple");
    EXPECT_EQ(all[0]->border, (::Picture::Border{1, 1, 1, 0}));
    EXPECT_EQ(all[1], pear);
    EXPECT_EQ(log.Count(ELog::ERROR), 1) << log.Text();  // the broken line
    EXPECT_TRUE(log.Has(ELog::ERROR, "line 6"));

    EXPECT_EQ(Resources::Load<Sprite>("photos/sea")->Size(), (Vector2{5, 3}));
    EXPECT_EQ(Resources::Load<Texture>("Photos/SEA")->Pixels(), std::vector<uint32_t>(15, GREEN));
}

TEST_F(ResourcesTest, MissingAndBrokenOnesReadAsNoneAndLogOnce) {
    for (int i = 0; i < 2; ++i) {
        EXPECT_FALSE(Resources::Load<Sprite>("plum"));
        EXPECT_FALSE(Resources::Load<Texture>("photos/broken"));
        EXPECT_FALSE(Resources::Load<Card>("cards/empty"));
        EXPECT_EQ(Resources::Text("story"), "");
    }
    EXPECT_EQ(log.Count(ELog::WARNING), 4) << log.Text();
    EXPECT_FALSE(Texture::Decode("no picture at all"));
    EXPECT_FALSE(Texture::Decode(PictureOf(40, 40, RED).substr(0, 60)));
}

TEST_F(ResourcesTest, AnUnloadedOneReadsAsNoneAndIsReadAnew) {
    auto card = Resources::Load<Card>("cards/ace");
    ASSERT_TRUE(card);
    EXPECT_EQ(card->name, "Ace");
    EXPECT_EQ(card->sprite, Resources::Load<Sprite>("pear_1"));
    Resources::Unload(card);
    Resources::Unload(Resources::Load<Sprite>("pear_1"));
    EXPECT_FALSE(card);
    auto again = Resources::Load<Card>("cards/ace");
    ASSERT_TRUE(again);
    EXPECT_TRUE(again->sprite);
}

TEST_F(ResourcesTest, BundlesGiveTheirOwnFirst) {
    auto bytes = Archive::Pack({{"sheet", "Fruit", FRUIT_SHEET},
                                {"texture", "fruit", PictureOf(8, 8, GREEN)},
                                {"card", "Joker", "pear_1"},
                                {"card", "King", "photos/sea"}});
    ASSERT_TRUE(bytes);
    auto bundle = Bundle::FromBytes(*bytes);
    ASSERT_TRUE(bundle);
    auto joker = bundle->Load<Card>("joker");
    ASSERT_TRUE(joker && joker->sprite);
    EXPECT_EQ(joker->sprite, bundle->Load<Sprite>("pear_1"));
    EXPECT_NE(joker->sprite, Resources::Load<Sprite>("pear_1"));
    EXPECT_EQ(bundle->Load<Card>("king")->sprite, Resources::Load<Sprite>("photos/sea"));
    EXPECT_EQ(bundle->LoadAll<Sprite>("fruit").size(), 2u);
    EXPECT_FALSE(bundle->Load<Card>("Ace"));

    ::Picture shown;
    shown.Follow(joker->sprite);
    auto sprite = joker->sprite;
    auto king = bundle->Load<Card>("king");
    bundle->Close(true);
    EXPECT_FALSE(joker || sprite || king || bundle->Load<Card>("joker"));
    shown.Follow(sprite);
    EXPECT_EQ(shown.Size(), (Vector2{2, 3}));  // is shown on
    shown.Follow(nullptr);
    EXPECT_FALSE(shown);

    auto kept = Bundle::FromBytes(*bytes);
    joker = kept->Load<Card>("joker");
    kept->Close(false);
    kept = nullptr;
    Frames(1);
    EXPECT_EQ(joker->sprite->name, "Pear_1");
    EXPECT_FALSE(Bundle::FromBytes("not a bundle"));
}
