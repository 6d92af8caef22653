#include "engine/interface/Image.h"
#include "engine/objects/ComponentClasses.h"
#include "stage/popups/PopupInGameStart.h"
#include "world/hud/Hud.h"
#include "world/hud/banners/UIBanner.h"
#include "world/hud/bookmarks/UIBookmark.h"

namespace {

struct TestBanner : UIBannerBase {
    int starts = 0, updates = 0, clicks = 0;
    bool isOver = false;

    void StartBanner() override { ++starts; }
    void UpdateBannerInfo() override { ++updates; }
    bool IsBannerDisable() override { return isOver; }
    void OnClickButton() override { ++clicks; }
};

struct TestBookmark : UIBookmarkBase {
    int starts = 0;
    bool isOver = false;

    void StartBookmark(Ref<PopupInGameStart> popup, Ref<UIBookmark> column) override {
        UIBookmarkBase::StartBookmark(popup, column);
        AnimateClick();  // as one with news does
        ++starts;
    }
    bool IsBookmarkDisable() override { return isOver; }
};

COMPONENT(TestBanner);
COMPONENT(TestBookmark);

template <class Entry> Ref<Entry> MakeEntry(const std::string& kind, const std::string& idField, const char* icon) {
    const std::string text = Text::Format("Entry:  like=Prefabs/WorldMap/{0}/{0}\n  Test{0}  {1}\n"
                                          "  Icon:\n    Image  sprite={2}\n"
                                          "  Caption:\n    Text:\n      Label  text=\"2d 4h\"\n",
                                          kind, idField, icon);
    return Template::FromText(idField, text)->Instantiate()->GetComponent<Entry>();
}

std::string SlotOf(const Component& entry) {
    return entry.gameObject->IsActive() ? entry.gameObject->Parent()->name : "-";
}

}  // namespace

TEST_F(Hud, BannersStandWhereTheirTableSaysAndMoveUpWhenOneEnds) {
    using enum ServerStatics::EWorldBannerId;
    ShowMap();
    const auto column = map->uiBanner();
    const auto add = [&](ServerStatics::EWorldBannerId id, const char* icon) {
        const auto banner = MakeEntry<TestBanner>("Banner", "BannerId=" + Text::From(int(id)), icon);
        column->AddBanner(*banner);
        return banner;
    };
    const auto last = add(BANNER_ID_TARO, "icon_cards"), first = add(BANNER_ID_SUMMER_19, "icon_boat");
    const float beyondTheEdge = last->transform->Position().x;
    EXPECT_EQ(SlotOf(*first) + " " + SlotOf(*last), "Left1 Left2");
    for (const auto id : {BANNER_ID_PUNCH, BANNER_ID_HERO, BANNER_ID_SPRING, BANNER_ID_ROULETTE, BANNER_ID_WEDDING})
        add(id, "icon_wheel");
    EXPECT_EQ(SlotOf(*last), "-") << "one more than there are slots";

    add(BANNER_ID_SPECIAL_OFFER, "icon_gift");
    for (int i = 0; i < 2; ++i) column->AddBanner(BANNER_ID_CASH_SHOP);
    EXPECT_EQ(SlotOf(*column->Find(BANNER_ID_CASH_SHOP)), "Right1");
    EXPECT_EQ(SlotOf(*column->Find(BANNER_ID_SPECIAL_OFFER)), "Right2");
    Wait(0.5);
    Picture("banners");
    EXPECT_GT(last->transform->Position().x, beyondTheEdge + 100) << "the first ones slide in";

    TapOn(*first);
    EXPECT_EQ(first->clicks, 1);
    EXPECT_EQ(first->starts, 1);
    last->updates = 0;
    first->isOver = true;
    Wait(3.2);
    EXPECT_FALSE(first);
    EXPECT_EQ(SlotOf(*last), "Left6");
    EXPECT_EQ(last->updates, 3);

    column->RemoveBanner(BANNER_ID_CASH_SHOP);
    EXPECT_EQ(SlotOf(*column->Find(BANNER_ID_SPECIAL_OFFER)), "Right1");
    column->RemoveBannerAll();
    EXPECT_FALSE(last);

    EXPECT_EQ(SlotOf(*add(ServerStatics::EWorldBannerId(77), "icon_gift")), "Left1");
    ExpectLog(ELog::ERROR, "id : 77");
}

TEST_F(Hud, BookmarksHangOnTheRopeOfTheirSide) {
    using enum ServerStatics::EBookmarkID;
    ServeTable("bookmark", R"([{"id": 1, "side": 0, "order": 1}, {"id": 2, "side": 1, "order": 2},
                               {"id": 4, "side": 1, "order": 1}])");
    ShowMap();
    TapPart("BTN_stage");
    ASSERT_TRUE(Opens<PopupInGameStart>());
    const auto column = Top()->gameObject->GetComponentInChildren<UIBookmark>();
    const auto add = [&](ServerStatics::EBookmarkID id, const char* icon) {
        const auto bookmark = MakeEntry<TestBookmark>("Bookmark", "BookmarkID=" + Text::From(int(id)), icon);
        column->AddBookmark(*bookmark);
        return bookmark;
    };
    const auto hangs = [](const char* rope) { return Control(rope)->GetComponent<Image>()->IsEnabled(); };
    EXPECT_FALSE(hangs("RopeLeft") || hangs("RopeRight"));

    column->PrevOpen(*Cast<PopupInGameStart>(Top()));
    const auto pizza = add(PIZZA, "icon_gift"), quillon = add(QUILLON, "icon_missions");
    EXPECT_TRUE(!hangs("RopeLeft") && hangs("RopeRight"));
    const auto cards = add(TARO, "icon_cards");
    EXPECT_EQ(column->animator->StateName(), "BookmarkParent_In");
    column->AddBookmark(PIZZA);
    EXPECT_EQ(pizza->starts, 2);
    Wait(0.5);
    Picture("bookmarks");
    TapOn(*pizza);
    EXPECT_EQ(column->animator->StateName(), "Pressed_right2");

    cards->isOver = quillon->isOver = true;
    Wait(1.2);
    EXPECT_FALSE(column->FindBookmark(QUILLON) || hangs("RopeLeft"));
    EXPECT_EQ(SlotOf(*pizza), "Right1");
}
