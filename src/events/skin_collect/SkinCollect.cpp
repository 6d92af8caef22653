/*
 * Counts the points that a feast's stages bring, hands out its looks and rewards, and plays its
 * stories on the world map. Points are kept per round under its subevent_id: Count adds to them
 * after a stage and PayForLook takes from them. StepsOf joins the table rows into steps, and both
 * the check for a waiting reward and the late looks after the feast read these. Co_CheckEvent is
 * the way in from the map: at the essential check it dresses the town while a round runs, and
 * otherwise presents a late look and then tidies up. What was seen and which towns are dressed is
 * stored, so these steps can be picked up at a later arrival.
 */
#include "events/skin_collect/SkinCollect.h"

#include <algorithm>

#include "assets/loaders/BundleAsset.h"
#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "core/routines/WaitForSignal.h"
#include "data/model/ServerModel.h"
#include "data/model/records/world/StructureSkins.h"
#include "data/statics/RowFilter.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/rewards/SkinCollectReward.h"
#include "data/statics/world/WorldStructure.h"
#include "data/statics/world/WorldStructureSkinV2.h"
#include "engine/drawing/Sprite.h"
#include "engine/values/Text.h"
#include "events/rewards/PopupAngelReward.h"
#include "events/rewards/PopupLetter.h"
#include "events/shared/RoundLog.h"
#include "events/shared/Story.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "stage/events/InGameEventManager.h"
#include "stage/records/InGameDataManager.h"
#include "ui/popup/PopupManager.h"
#include "world/WorldMapManager.h"
#include "world/entry/ArrivalPopups.h"
#include "world/objects/WorldObjectManager.h"
#include "world/script/WorldMapScriptEventManager.h"
#include "world/skins/SkinPrice.h"

namespace EventHelper {

using ServerStatics::PermanentEvent;
using ServerStatics::WorldStructureSkinV2;

// Text keys and the stored flags of what was seen are built from this, as "SPRING_REWARD_TITLE" or
// "POPUP_SPRING". Another bundle key would therefore also mean other flags.
std::string SkinCollect::Name() const { return Text::ToUpper(std::string(ASSETBUNDLE_KEY())); }

// 0 stands for no round, and Point answers 0 for it without reading any stored points.
int SkinCollect::SubEventID() const {
    const auto rounds = Running();
    return rounds.empty() ? 0 : rounds.front()->subevent_id;
}

int SkinCollect::Point() const {
    const int race = SubEventID();
    return race == 0 ? 0 : GetBackupData(race);
}

std::optional<ClearReward> SkinCollect::UpdateClear(Json&, bool afterUpdated) {
    // A clear starts the count anew. With 5 blocks made at the clear and 7 once the last moves are
    // done, UpdateClear gains 5 and UpdateLastMoves the other 2.
    _counted = 0;
    return Count(RoundOfStage(afterUpdated));
}

std::optional<ClearReward> SkinCollect::UpdateLastMoves(Json&) { return Count(RoundOfStage(true)); }

std::optional<ClearReward> SkinCollect::Count(std::optional<int> race) {
    const int block = GetFeast().specialBlockType;
    // With EACH_CLEAR the count is 1 at the clear and still 1 after the last moves, so the second
    // call gains 0 and the point is given once.
    const int all = block == EACH_CLEAR ? 1 : InGameDataManager::it().GetCreatedSpecialBlockType(block);
    // exchange stores the new count and returns the old one, also when there is no round and
    // nothing is gained.
    const int gain = all - std::exchange(_counted, all);
    if (!race || gain < 1) return std::nullopt;
    const int total = GetBackupData(*race) + gain;
    SetBackupData(*race, total);
    LogPoint(*race, gain, total, true);
    // The point of a plain clear is stored and logged by now, but isn't reported as a reward with
    // a picture.
    if (block == EACH_CLEAR) return std::nullopt;
    return ClearReward{gain, 0, std::string(ASSETBUNDLE_KEY()), GetFeast().clearPicture, ""};
}

// Looks

// Two feasts may run at a time, and each sells its own.
bool SkinCollect::IsSoldHere(int worldSeason, const Skin& skin) const {
    // A price of "0" keeps a look out of the sale, and so also out of the others that must be
    // owned before the last one is due.
    return skin.price != "0" && IsIn(worldSeason, skin) && SkinPrice(skin).event == EEventIds::ID(EventId());
}

SkinCollect::Skins SkinCollect::SkinsOf(int worldSeason) const {
    return RowFilter::Where(Statics::Instance().world_structure_skin_v2, [&](const Skin& skin) {
        // The event's own check is asked here but not in IsFinalSkinDue, which has to find the
        // sold looks after the feast too.
        return IsSoldHere(worldSeason, skin) && skin.CheckEventEnabled();
    });
}

std::shared_ptr<WorldStructureSkinV2> SkinCollect::GetFinalSkin_TypeA(int worldSeason) const {
    // Parts count from 0. For town 2, "G1,A|G2,B" gives part 1, "G2,B", and part 1 of that is the
    // id "B". When a part is lacking the answer is null.
    const auto pair = ExtensionMethod::PartOf(FinalRewardSkinInfo(), worldSeason - 1, '|');
    const auto id = pair ? ExtensionMethod::PartOf(*pair, 1, ',') : std::nullopt;
    return id ? Statics::Instance().world_structure_skin_v2.Get(*id) : nullptr;
}

// Also once the feast is over.
bool SkinCollect::IsFinalSkinDue(int worldSeason) const {
    const auto last = GetFinalSkin_TypeA(worldSeason);
    const Skins others = RowFilter::Where(Statics::Instance().world_structure_skin_v2,
                                          [&](const Skin& skin) { return IsSoldHere(worldSeason, skin); });
    // all_of is true for an empty list, so without the check for others a town that sells nothing
    // would give its last look away at once.
    return last && !HasSkin(*last) && !others.empty() &&
           std::ranges::all_of(others, [](const auto& skin) { return HasSkin(*skin); });
}

// The bundles of a town's looks have its number in their names.
bool SkinCollect::IsIn(int worldSeason, const Skin& skin) {
    // The number may stand anywhere in the name, so a name with both a 1 and a 2 counts for both
    // towns.
    return Text::Contains(skin.icon_assetbundle_id, Text::From(worldSeason));
}

bool SkinCollect::HasSkin(const Skin& skin) {
    // Owned looks are stored by the group of structures they fit. No entry for the group means
    // that none of its looks is owned.
    const auto owned = ServerModel::Instance().structure_skins_set.Get(skin.target_group_id);
    return owned && owned->HasSkin(skin.id);
}

bool SkinCollect::TakeSkin(const Skin& skin) {
    bool isTaken = false;  // the device itself answers, at once
    // The callback writes to a local variable that is read on the next line, so it has to run
    // before skin_buySkin returns.
    Server::Instance().skin_buySkin([&](bool isSuccess) { isTaken = isSuccess; }, skin.id, false, true);
    if (!isTaken) return false;
    // Owning a look and wearing it are stored apart. Each structure of the look's group gets an
    // entry here, and all go out in one call; a group without structures is still a success.
    Json looks = Json::Object();
    for (const auto& [id, structure] : Statics::Instance().world_structure)
        if (structure->selection_group_id == skin.target_group_id)
            looks.Set(id, Json::Object()
                              .Set("animation", WorldStructureSkinV2::result_ani_key)
                              .Set("enable", "True")
                              .Set("world_id", structure->world_id));
    if (looks.Count() > 0) Server::Instance().structure_set({}, looks, true);
    return true;
}

void SkinCollect::ShowSkin(const Skin& skin, const std::string& cam_pos) {
    const auto map = WorldMapManager::Instance();
    // The map wants the shared row and the caller gives only a reference, so it is looked up by
    // id. When the map, the row or the tree is lacking, nothing happens.
    const auto row = Statics::Instance().world_structure_skin_v2.Get(skin.id);
    const auto group = map ? map->ObjectManager()->GetGroup(skin.target_group_id) : std::vector<Ref<WorldObject>>();
    if (!group.empty() && row) map->ObjectManager()->SetWorldMapSkin(group.front(), row, cam_pos);
}

// Rewards on the way

bool SkinCollect::Step::IsFinal() const { return Text::Contains(index, "final"); }

int SkinCollect::Step::Place() const {
    // The final step has no number of its own, so it is sorted out before the index is split:
    // "step_2" gives part 1, "2".
    return IsFinal() ? 0 : ExtensionMethod::IntValue(ExtensionMethod::PartOf(index, 1, '_').value_or(""));
}

std::shared_ptr<WorldStructureSkinV2> SkinCollect::Step::GetSkin() const {
    return Text::Contains(item_ids, ":") ? nullptr : Statics::Instance().world_structure_skin_v2.Get(item_ids);
}

std::vector<SkinCollect::Step> SkinCollect::RowsOf(const PermanentEvent& e) const {
    // The rows keep the order of the table. StepsOf depends on it, as an earlier look of the same
    // index is offered before a later one.
    std::vector<Step> steps;
    for (const auto& [id, row] : Statics::Instance().skin_collect_reward)
        if (row->event_id == e.event_id)
            steps.push_back({row->id, row->index, row->total_point, row->item_ids, row->cam_pos});
    return steps;
}

// What was taken stays the round's, also when the player has other looks by now.
std::vector<SkinCollect::Step> SkinCollect::StepsOf(const PermanentEvent& e) const {
    ServerAPI_info(e.subevent_id);
    const auto isTaken = [&](const Step& row) { return IsTaken(e.subevent_id, row.id); };
    const auto isOwned = [](const Step& row) {
        const auto look = row.GetSkin();
        return look && HasSkin(*look);
    };
    std::vector<Step> steps;
    for (const Step& row : RowsOf(e)) {
        const auto step = std::ranges::find(steps, row.index, &Step::index);
        // Take rows A, B and C of one index. If A is owned and nothing taken, B replaces it and
        // stays while the player lacks it; if all three are owned, C is left. A row that was taken
        // wins over one that wasn't and is not replaced again, so a step that was paid out doesn't
        // come back with another look.
        if (step == steps.end()) steps.push_back(row);
        else if (!isTaken(*step) && (isTaken(row) || isOwned(*step))) *step = row;
    }
    return steps;
}

bool SkinCollect::IsRewardable(const PermanentEvent& e) const {
    const int points = GetBackupData(e.subevent_id);
    // A step that costs just as many points as the player has is reached. Looks count here as well
    // as items.
    return std::ranges::any_of(
        StepsOf(e), [&](const Step& step) { return step.total_point <= points && !IsTaken(e.subevent_id, step.id); });
}

std::vector<int> SkinCollect::EarnedIn(const Round& round) const {
    std::vector<int> earned;
    for (const Step& step : StepsOf(round))
        if (step.total_point <= GetBackupData(round.subevent_id) && !step.GetSkin()) earned.push_back(step.id);
    return earned;
}

bool SkinCollect::TakeStep(int race, const Step& step) const {
    // Lives until the return, so it spans both the look and the mark on the step.
    const OfflineValidationDataManager::OneChange change;
    const auto skin = step.GetSkin();
    // The look comes first: if it fails, && skips the mark, and the step can be tried again.
    return (!skin || TakeSkin(*skin)) && ServerAPI_reward(race, step.id);
}

void SkinCollect::FinalRewardProcess(const PermanentEvent& e, std::shared_ptr<Skin> skin, const std::string& cam_pos) {
    // The story may end long after this call, so the function keeps its own skin and cam_pos. The
    // skin must not be null, as it is dereferenced when shown.
    const auto show = [skin = std::move(skin), cam_pos] { ShowSkin(*skin, cam_pos); };
    const auto story = TryGetLuaName(e, LuaType::FinalReward);
    if (story) PlayStory(Text::Format(*story, int(GameConfig::GetWorldInfo())), show);
    else show();
}

// On the map

std::optional<std::string> SkinCollect::TryGetLuaName(const PermanentEvent& e, LuaType luaType) {
    // The value of LuaType is the place in the comma-separated list, so FinalReward reads the
    // third name. A new kind of script belongs at the end of the enum, or the others shift. An
    // empty place counts as no script.
    const auto name = ExtensionMethod::PartOf(e.lua_script, int(luaType), ',');
    return name && !ExtensionMethod::IsNullOrEmpty(*name) ? name : std::nullopt;
}

std::string SkinCollect::GetLuaEnd() const { return std::string(ASSETBUNDLE_KEY()) + "_end"; }

SkinCollect::IsSeen SkinCollect::StorySeen(int worldSeason) const {
    // With a story for each town the key for town 2 is "ENTERANCE_2_SPRING"; otherwise both towns
    // share "ENTERANCE_SPRING".
    const std::string town = GetFeast().SeperatelyWorldLua ? Text::Format("{0}_", worldSeason) : "";
    return {"ENTERANCE_" + town + Name(), EKeyOf::ONE_EVENT};
}

// The worlds of other events have neither the tree nor the townsfolk.
bool SkinCollect::WorldMapKickCondition_Intro() const {
    const auto rounds = Running();
    return !rounds.empty() && !GameConfig::IsEventWorld() && TryGetLuaName(*rounds.front(), LuaType::Enterance) &&
           !StorySeen(GameConfig::GetWorldInfo()).In(rounds.front()->subevent_id).Get();
}

bool SkinCollect::WorldMapKickCondition_IntermediateReward() const {
    // The story goes first, so the two conditions don't hold at the same time.
    if (WorldMapKickCondition_Intro()) return false;
    const auto rounds = Get(true, true);
    return !rounds.empty() && IsRewardable(*rounds.front());
}

Routine SkinCollect::Co_CheckEvent(FlowStatus reason, std::function<bool()> skipProcess) {
    const auto rounds = Running();
    // Comes before the test for a running round, so ended rounds are paid also while a new one
    // runs.
    if (reason == FlowStatus::EssentialCheck) PayForEndedRounds();
    if (rounds.empty()) {
        if (reason == FlowStatus::EssentialCheck) {
            // The late look goes first, and its popup is closed before the end script starts.
            // Tidying up follows even when there was no look to present.
            co_await Co_PresentLateLook(skipProcess);
            co_await Co_TidyUp();
        }
        co_return;
    }
    // A copy, which the routines below take by value again: a reference could dangle once a
    // routine has been suspended.
    const PermanentEvent e = *rounds.front();
    if (reason == FlowStatus::EssentialCheck) co_await Co_Dress(e);
    else if (reason == FlowStatus::Intro) co_await Co_Introduce(e, skipProcess);
    else if (reason == FlowStatus::IntermediateReward && !skipProcess())
        PopupManager::Instance().Show(GetFeast().mainPopupType, {}, {});
}

static Routine Co_PlayBesides(Ref<WorldMapScriptEventManager> scripts, std::string name) {
    WaitForSignal ended;
    // Waits only when the script has really started, since otherwise nothing would give the signal
    // and the routine would hang.
    if (scripts && scripts->PlayScriptForce(ended, name, true, true, false)) co_await ended.Wait();
}

Routine SkinCollect::Co_Dress(PermanentEvent e) {
    DressButtons();
    ServerAPI_info(e.subevent_id);
    const auto environment = TryGetLuaName(e, LuaType::Environment);
    if (!environment || GameConfig::IsEventWorld()) co_return;
    // Set before the script plays. If the player leaves in the middle of it, Co_TidyUp still knows
    // that this town has to be cleared.
    SetTownDressed(true);
    co_await Co_PlayBesides(ScriptEventManager(), *environment);
}

// A look that was earned just before the feast ended, in the town to which it belongs.
Routine SkinCollect::Co_PresentLateLook(std::function<bool()> skipProcess) {
    const auto present = [](std::string title, std::string card, WaitForSignal closed) {
        using enum PopupAngelReward::EParam;
        PopupAngelReward::Show(closed, false, {Parameters{{S_TITLE, title}, {S_REWARD_CARD_IMAGE, card}}});
    };
    const int town = GameConfig::GetWorldInfo();
    // skipProcess is asked last, and when it says yes the last look stays due for another arrival.
    if (const auto ended = EndedRounds(); !ended.empty() && IsFinalSkinDue(town) && !skipProcess()) {
        const auto skin = GetFinalSkin_TypeA(town);
        // The look is the player's before the popup opens, so an interruption loses only the show.
        // If it can't be had, the steps below also wait for another arrival.
        if (!TakeSkin(*skin)) co_return;
        LogReward(ended.back()->subevent_id, skin->id, true);
        const WaitForSignal closed;
        present(Name() + "_FINAL_REWARD_TITLE",
                Text::Format("{0},{1},img_reward_S{2}", ASSETBUNDLE_KEY(), skin->name, town), closed);
        co_await closed.Wait();
        ShowSkin(*skin, "");
        co_return;
    }
    for (const auto& round : EndedRounds())
        for (const Step& step : StepsOf(*round)) {
            const auto skin = step.GetSkin();
            const int race = round->subevent_id;
            if (!skin || step.total_point > GetBackupData(race) || !IsIn(int(GameConfig::GetWorldInfo()), *skin))
                continue;
            // The order matters: TakeStep changes the player's data, so it may run only after the
            // other two have let the step pass. A failed one is passed over, and the search goes
            // on.
            if (IsTaken(race, step.id) || skipProcess() || !TakeStep(race, step)) continue;
            LogReward(race, skin->id, true);
            const std::string card = Text::Format("{0},{1},{2}", skin->icon_assetbundle_id, skin->name, skin->icon);
            const WaitForSignal closed;
            present(Name() + "_REWARD_TITLE", card, closed);
            co_await closed.Wait();
            ShowSkin(*skin, step.cam_pos);
            // One look for each arrival; the next one is found then, as this step is marked as
            // taken.
            co_return;
        }
}

// Once in each town, at the first arrival after the feast; the buttons are plain again at any arrival.
Routine SkinCollect::Co_TidyUp() {
    const auto& schedule = Statics::Instance().permanent_event;
    if (!PermanentEventExtension::GetEnableList(schedule, EventId()).empty()) co_return;  // it waits for its pictures
    // Done in any world, before the test for event worlds below. Without a story for each town
    // both StorySeen have the same key, and the last pass repeats the one before.
    for (const IsSeen& isSeen : {PopupSeen(), StorySeen(GameConfig::world_1), StorySeen(GameConfig::world_2)})
        isSeen.In(0).ForgetAllRounds();
    if (GameConfig::IsEventWorld() || !IsTownDressed()) co_return;
    co_await Co_PlayBesides(ScriptEventManager(), GetLuaEnd());
    // Cleared only after the end script, so one that was cut off plays again at the next arrival.
    SetTownDressed(false);
}

bool SkinCollect::IsTownDressed() const {
    // One bit for each town: town 1 is 2, town 2 is 4, and 6 means both.
    return (GetProgressData(DRESSED_TOWNS) & (1 << GameConfig::GetWorldInfo())) != 0;
}

void SkinCollect::SetTownDressed(bool isDressed) {
    // Not only saves a write: the ^ below flips the bit, so it gives the right result only when
    // the state really changes. Undressing town 2 turns 6 into 6 ^ 4 = 2.
    if (isDressed == IsTownDressed()) return;
    SetProgressData(DRESSED_TOWNS, GetProgressData(DRESSED_TOWNS) ^ (1 << GameConfig::GetWorldInfo()), false);
}

Routine SkinCollect::Co_Introduce(PermanentEvent e, std::function<bool()> skipProcess) {
    // Waits frame by frame while something else has the screen. If it gives up, the story isn't
    // marked as seen and comes back at a later arrival.
    while (skipProcess()) {
        const auto map = WorldMapManager::Instance();
        if (!map || map->IsReservedClickBanner()) co_return;  // which opens when the arrival is over
        co_await NextFrame();
    }
    // Reads the first character, so a feast without a letter needs an empty text here and not
    // null.
    if (*GetFeast().LetterText) {
        using enum PopupLetter::EParam;
        const Parameters letter{{LetterPicture, BundleAsset<Sprite>(ASSETBUNDLE_KEY(), "letter_photo")},
                                {LetterText, ProjectExtensions::Locale(GetFeast().LetterText)}};
        co_await ArrivalPopups::Co_Show<PopupLetter>(letter);
    }
    co_await NextFrame();
    WaitForSignal told;
    // Marked only when the story has ended, so one that was broken off is told again. The copy of
    // told in here wakes the one awaited below.
    const auto onTold = [told, isSeen = StorySeen(GameConfig::GetWorldInfo()).In(e.subevent_id)] {
        isSeen.Set(true);
        told.Signal();
    };
    PlayStory(TryGetLuaName(e, LuaType::Enterance).value_or(""), onTold, false);
    co_await told.Wait();

    // This key has no town in it. A feast with a story in each town tells both, but opens its
    // popups by itself just once a round.
    const auto isPopupSeen = PopupSeen().In(e.subevent_id);
    if (isPopupSeen.Get()) co_return;
    isPopupSeen.Set(true);
    PopupManager::Instance().Show(GetFeast().mainPopupType, {}, {});
    if (GetFeast().detailPopupType) PopupManager::Instance().Show(*GetFeast().detailPopupType, {}, {});
}

std::function<void()> SkinCollect::PayForLook(const std::string& skinId, int points) {
    const std::type_info* howToWinPoints = GetFeast().detailPopupType;
    // A feast without that popup leaves the whole payment to the base class.
    if (!howToWinPoints) return SheetRewardEvent::PayForLook(skinId, points);
    const int left = Point() - points;
    if (left < 0) {
        PopupManager::Instance().Show(*howToWinPoints, {}, {});
        // An empty function means that the look can't be paid, so it has to be tested before it is
        // called. With 30 points and a price of 50, left is -20 and the player is shown how to win
        // more.
        return {};
    }
    // Nothing is paid until this runs. It writes the rest that was counted above, so it has to run
    // before the points change again: 30 points and a price of 20 store 10, whatever came in
    // between.
    return [this, left, points, race = SubEventID(), skinId] {
        SetBackupData(race, left);
        LogPoint(race, -points, left, false);
        LogReward(race, skinId, true);
    };
}

// Statistics

void SkinCollect::LogPoint(int race_id, int diff, int total, bool sendingDirect) const {
    // Spending is a negative diff: 20 points paid out of 30 are sent as "-20" with the total "10".
    const Json points = Json::Object().Set("diff", Text::From(diff)).Set("total", Text::From(total));
    SendRoundLog(*this, "skincollect", race_id, points, sendingDirect);
}

void SkinCollect::LogReward(int race_id, const std::string& reward, bool sendingDirect) const {
    SendRoundLog(*this, "skincollect", race_id, Json::Object().Set("action", "reward").Set("reward", reward),
                 sendingDirect);
}

// In a stage

bool SkinCollect::ActsInStage() const { return RoundOfStage() && GetFeast().specialBlockType != EACH_CLEAR; }

}  // namespace EventHelper
