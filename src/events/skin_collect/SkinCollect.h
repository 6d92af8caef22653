#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <typeinfo>
#include <vector>

#include "events/shared/SheetRewardEvent.h"
#include "storage/Stored.h"

namespace ServerStatics {
struct WorldStructureSkinV2;
}

namespace EventHelper {

// A feast round the old tree of each town. Stages bring its points. At spring, Christmas and Halloween the player buys
// looks of the tree for them; at Valentine and the wedding they lead past rewards, the last of which is a look. All of
// it works without a network, and what was won stays after the feast.
//
//   class Spring : public EventBaseSingleton<Spring, SkinCollect> { ... };
class SkinCollect : public SheetRewardEvent {
public:
    using Skin = ServerStatics::WorldStructureSkinV2;
    using Skins = std::vector<std::shared_ptr<Skin>>;

    // The scripts of a round, in the order of its column lua_script.
    enum class LuaType {
        Environment,  // at each arrival: the weather of the feast
        Enterance,    // once: everybody gathers
        FinalReward,  // before the last look; "{0}" in its name stands for the number of the world
    };

    // What tells one feast from another. Its bundle, ASSETBUNDLE_KEY, also gives it its name.
    struct Feast {
        const std::type_info& mainPopupType;
        const std::type_info* detailPopupType;     // opens over the other at the first time; may be null
        int specialBlockType = EACH_CLEAR;         // whose creations in a stage are the points
        bool SeperatelyWorldLua = false;           // everybody gathers in each of the two towns
        const char* LetterText = "";               // of the letter that comes before; a text key
        const char* clearPicture = "reward_icon";  // in the bundle; of the points that a clear has brought
    };
    static constexpr int EACH_CLEAR = -1;  // brings one point
    virtual const Feast& GetFeast() const = 0;
    std::string Name() const;  // "SPRING"

    int SubEventID() const;  // of the round that runs; 0 without one
    int Point() const;

    // Looks that are sold for points, in the world of that number; and the last one there, which is a present for who
    // has all others.
    Skins SkinsOf(int worldSeason) const;
    std::shared_ptr<Skin> GetFinalSkin_TypeA(int worldSeason) const;  // may be null
    bool IsFinalSkinDue(int worldSeason) const;
    static bool IsIn(int worldSeason, const Skin& skin);
    static bool HasSkin(const Skin& skin);
    static bool TakeSkin(const Skin& skin);                              // false when the player didn't get it
    static void ShowSkin(const Skin& skin, const std::string& cam_pos);  // flies there and puts it up
    std::function<void()> PayForLook(const std::string& skinId, int points) override;

    // Rewards on the way, by their points.
    struct Step {
        int id = 0;
        std::string index;     // "step_2", or with "final"
        int total_point = 0;   // needed for it
        std::string item_ids;  // without a ":" it is the id of a look
        std::string cam_pos;

        bool IsFinal() const;
        int Place() const;                      // from 1 on; 0 for the final one
        std::shared_ptr<Skin> GetSkin() const;  // null when it is items
    };
    std::vector<Step> StepsOf(const ServerStatics::PermanentEvent& e) const;
    bool IsRewardable(const ServerStatics::PermanentEvent& e) const;
    bool TakeStep(int race, const Step& step) const;  // with its look; false when the player didn't get it

    // The end of the feast: its last story, and then the look, which is the player's by now.
    void FinalRewardProcess(const ServerStatics::PermanentEvent& e, std::shared_ptr<Skin> skin,
                            const std::string& cam_pos = {});

    void LogPoint(int race_id, int diff, int total, bool sendingDirect) const;
    void LogReward(int race_id, const std::string& reward, bool sendingDirect) const;

    bool ActsInStage() const override;  // with the gauge that makes its blocks, if its points are some

    bool WorldMapKickCondition_IntermediateReward() const override;
    bool WorldMapKickCondition_Intro() const override;
    Routine Co_CheckEvent(FlowStatus reason, std::function<bool()> skipProcess) override;
    std::optional<ClearReward> UpdateClear(Json& outJson, bool afterUpdated) override;
    std::optional<ClearReward> UpdateLastMoves(Json& outJson) override;

protected:
    // The rows of its table. Those with the same index are one step: it offers the first look that the player lacks,
    // and what the last of them has when they have all.
    virtual std::vector<Step> RowsOf(const ServerStatics::PermanentEvent& e) const;
    std::vector<int> EarnedIn(const Round& round) const override;  // but for looks

    // The last look of each world: "GROUP,SKIN|GROUP,SKIN".
    virtual std::string FinalRewardSkinInfo() const { return {}; }
    virtual void DressButtons() const {}  // at each arrival, when they are plain

private:
    // Which towns wear the feast's weather. The flag is the player's, so that any device can tidy up.
    static constexpr int DRESSED_TOWNS = 0;
    bool IsProgressCounted() const override { return false; }

    static std::optional<std::string> TryGetLuaName(const ServerStatics::PermanentEvent& e, LuaType luaType);
    std::string GetLuaEnd() const;
    // What the player has seen of a round.
    using IsSeen = RoundValue<bool, std::string>;
    IsSeen PopupSeen() const { return {"POPUP_" + Name(), EKeyOf::ONE_EVENT}; }
    IsSeen StorySeen(int worldSeason) const;

    std::optional<ClearReward> Count(std::optional<int> race);
    int _counted = 0;  // of its blocks in this stage

    bool IsSoldHere(int worldSeason, const Skin& skin) const;
    bool IsTownDressed() const;
    void SetTownDressed(bool isDressed);
    Routine Co_Dress(ServerStatics::PermanentEvent e);
    Routine Co_TidyUp();
    Routine Co_PresentLateLook(std::function<bool()> skipProcess);
    Routine Co_Introduce(ServerStatics::PermanentEvent e, std::function<bool()> skipProcess);
};

}  // namespace EventHelper
