#include "world/hud/SettingIconController.h"

#include "data/Tables.h"
#include "engine/files/Files.h"
#include "engine/interface/Image.h"
#include "localserver/Downloads.h"
#include "localserver/Tables.h"

class NoticeSign : public Tables {
protected:
    NoticeSign() { State(R"({"user_info": {"id": "7"}})"); }

    void Notices(std::initializer_list<const char*> contents, const char* end = "2020-02-01 00:00:00") {
        Json rows = Json::Array();
        int id = 0;
        for (const char* content : contents)
            rows.Add(Json::Object()
                         .Set("id", ++id)
                         .Set("content", content)
                         .Set("start", "2020-01-01 00:00:00")
                         .Set("end", end));
        Table("notice", rows.WriteCompact());
    }
    bool ShowsOnTheNextMap() {
        sign->gameObject->SetActive(false);
        controller = MakeOwned<SettingIconController>();
        controller->Init(sign);
        return sign->gameObject->IsActive();
    }

    Ref<Image> sign = GameObject::Create()->AddComponent<Image>();
    Owned<SettingIconController> controller;
};

TEST_F(NoticeSign, ShowsFromANewNoticeUntilThePlayerHasReadIt) {
    Notices({"A", "B"});
    EXPECT_FALSE(ShowsOnTheNextMap()) << "a new player isn't bothered";
    Notices({"A", "B", "B"});
    EXPECT_FALSE(ShowsOnTheNextMap());
    Notices({"A", "C"});
    EXPECT_TRUE(ShowsOnTheNextMap());
    EXPECT_TRUE(ShowsOnTheNextMap());

    EXPECT_TRUE(controller->UpdateLocalData());
    EXPECT_FALSE(sign->gameObject->IsActive());
    Notices({"B", "C"});
    EXPECT_FALSE(ShowsOnTheNextMap());
}

TEST_F(NoticeSign, ForgetsNoticesAMonthAfterTheirEnd) {
    Notices({"A"});
    ShowsOnTheNextMap();
    Notices({"A"}, "2021-01-01 00:00:00");
    At("2020-03-01 00:00");
    EXPECT_FALSE(ShowsOnTheNextMap());
    At("2020-03-03 00:00");
    EXPECT_TRUE(ShowsOnTheNextMap());
}

TEST_F(NoticeSign, AnnouncesEachWeeksCoupon) {
    const Local::Downloads downloads;
    const Local::Tables served(downloads, {});
    DateTime monday(2026, 12, 28, 12);
    for (int week = 0; week < 20; ++week, monday = monday.AddDays(7)) {
        At(monday.ToText());
        Json coupons = Json::Array();
        for (const Json notice : served.RowsAt("notice", monday).Items())
            if (notice["content"].View().starts_with("NEWS_COUPON")) coupons.Add(notice);
        Table("notice", coupons.WriteCompact());
        EXPECT_EQ(ShowsOnTheNextMap(), week > 0) << monday.ToText();
        controller->UpdateLocalData();
    }
}
