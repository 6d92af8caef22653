#include "data/statics/Statics.h"
#include "events/EventRound.h"
#include "events/taco_racing/PopupTacoRacing.h"
#include "events/taco_racing/TacoRacing.h"
#include "world/map/BaseMapObjectData.h"
#include "world/objects/WorldObject.h"
#include "world/objects/WorldObjectManager.h"

using EventHelper::TacoRacing;

INSTANTIATE_TEST_SUITE_P(TacoRacing, EventRound,
                         testing::Values(LiveEvent{
                             .id = TacoRacing::EVENT_ID, .popup = typeid(PopupTacoRacing), .claim = "BTN_getReward"}));

// Something in the town leads to the race.
class TacoStand : public OnEventDays {
protected:
    static Ref<WorldObject> Stand() {
        for (const auto& [id, row] : Statics::Instance().world_structure) {
            const auto thing = WorldMapManager::Instance()->ObjectManager()->GetObject(id);
            if (!thing || !thing->MapObjectData()) continue;
            auto& record = const_cast<BaseMapObjectData&>(*thing->MapObjectData());
            record.ScriptData[thing->CurrentAniId()].PopupName = "PopupTacoRacing";
            return thing;
        }
        return nullptr;
    }
};

TEST_F(TacoStand, ShowsTheLastStandingWhenTheServerFails) {
    ServeRounds({TacoRacing::EVENT_ID}, 2);
    Approach();
    ASSERT_TRUE(WaitUntil([] {
        if (Top()) Top()->OnAndroidBackbutton();
        return IsLive() && PopupManager::Instance().hasNoPopup();
    }));
    const size_t players = TacoRacing::It().GetSortedUsers().size();
    ASSERT_GT(players, 1u);

    Order("batch", {Fault::ERROR, 9004});
    Stand()->ClickObject();
    EXPECT_TRUE(Meets<PopupTacoRacing>());
    EXPECT_EQ(TacoRacing::It().GetSortedUsers().size(), players);
}
