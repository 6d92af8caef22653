#include <cstdlib>
#include <random>

#include "data/statics/service/OfflineAction.h"
#include "engine/Time.h"
#include "events/rewards/PopupAngelReward.h"
#include "stage/InGame.h"
#include "stage/tube/PopupInGameEveryoneTubeFail.h"
#include "stage/tube/TubeRun.h"

// Runs of the tube, drawn at random, beside the books that the player would keep. The neighbour of AttemptBooks.
class TubeBooks : public TubeRun {
protected:
    int Draw(int count) { return int(_random() % unsigned(count)); }
    static int Goods() {
        const std::string goods = Run().GetItemResult();
        return goods.empty() ? 0 : int(Text::Split(goods, ',').size());
    }
    static bool IsAsked() { return IsOpen<PopupInGameEveryoneTubeFail>(); }

    // As the map does it at the next arrival.
    static void StartAnew() {
        Kill();
        SignIn();
        Json calls = Json::Array();
        if (!EveryoneTubeManager::AddUnsentResult(calls)) return;
        Calls().batch([](bool isSuccess) { EXPECT_TRUE(isSuccess); }, calls);
        Drain();
        InGameDataManager::it().RemoveEveryoneTubeCache();
    }
    // A level that is just being won takes the question away, and the end of the turns comes first.
    static void Leave() {
        double next = 0;
        ASSERT_TRUE(WaitUntil([&] {
            if (!InGame::IsGamePlaying || Time::real < next) return !InGame::IsGamePlaying;
            next = Time::real + 0.5;
            for (const char* button : {"BTN_quit", "BTN_close", "btnEnd", "btnSetting"})
                if (Reaches(button)) return Tap(*Sight::Find(Sight::Buttons(), button)), false;
            return false;
        }));
    }
    static void ComeToTheMap() {
        if (Likes() > 0) EndCard();  // nobody celebrates a run without a like
        ASSERT_TRUE(WaitUntil([] {
            if (IsOpen<PopupAngelReward>()) Top()->OnAndroidBackbutton();
            return IsOnTheMap();
        }));
    }

    std::minstd_rand _random;
};

TEST_F(TubeBooks, CountEachRunOnce) {
    const auto option = [](const char* name, int usual) {
        return std::getenv(name) ? std::atoi(std::getenv(name)) : usual;
    };
    _random.seed(unsigned(option("SEED", 1)));
    Enter("goal box 2", R"([{"id": 1, "item_id": 1, "rate": 2, "items": "1:5-5"},
                            {"id": 2, "item_id": 2, "rate": 1, "items": "1:0:20", "limit": 999, "limit_group": 1}])");
    Offline().GrantAll(ServerStatics::OfflineAction::ID_GET_ITEM_SHOP, "1:0:9000");
    int best = 0, counted = 0;
    for (int run = 0; run < option("VISITS", 3) && !HasFailure(); ++run) {
        std::string story = Text::Format("run {0}:", run);
        StartRun(run == 0 ? "tuto" : "cash");
        ASSERT_FALSE(HasFailure()) << story;
        int cash = Cash(), likes = 0, goods = 0;
        const auto note = [&] { likes = Likes(), goods = Goods(); };
        int steps = Draw(60);
        for (;;) {
            PlaysUntil([&] { return IsAsked() || --steps < 0; });
            if (!IsAsked() || Draw(2) || cash < 500) break;
            const int price = Text::ParseInt(TextOf("TXT_price")).value();
            TapOn("BTN_buy");
            ASSERT_TRUE(WaitUntil([] { return !Top(); })) << story;
            cash -= price;
            steps += Draw(30);
            story += Text::Format(" continue {0}", price);
        }
        const int end = Draw(3);
        note();
        if (end == 0) {
            story += " closed";
            StartAnew();
        } else {
            story += IsAsked() ? " lost" : " left";
            Leave();
            ASSERT_FALSE(HasFailure()) << story;
            note();  // what a box has still brought
            ComeToTheMap();
        }
        best = std::max(best, likes);
        EXPECT_EQ(LikesOnServer(), best) << story;
        Pull();
        EXPECT_EQ(Cash(), cash + 20 * goods) << story;
        counted += end != 0 || likes + goods > 0;  // nobody hears of one that was closed with nothing
        EXPECT_EQ(Model().tube_user_info->cnt, std::to_string(counted)) << story;
    }
}
