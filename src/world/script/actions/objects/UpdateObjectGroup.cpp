/*
 * Builds or removes a whole group of structures, spaced out over time. Play collects and sorts the
 * group, Update starts the next structure whenever the pause has run out, and OnStructureEnded
 * counts them down and completes after the last. Starting does not wait for the one before to end,
 * so several can be under way together. That is why the next index and the number not yet ended
 * are kept apart.
 */
#include <algorithm>
#include <optional>
#include <stdexcept>

#include "data/model/ServerModel.h"
#include "data/model/records/world/StructureStat.h"
#include "data/statics/Statics.h"
#include "data/statics/world/WorldStructure.h"
#include "engine/Log.h"
#include "engine/values/Random.h"
#include "engine/values/Text.h"
#include "world/UserDataManager.h"
#include "world/script/ScriptChanges.h"
#include "world/script/actions/objects/StructureAction.h"

namespace ScriptEventData {
namespace {

// Begins at 1, so a zero value is neither of the two.
enum class EGroupEventType { Update = 1, Remove };
constexpr EnumNames NamesOf(EGroupEventType) {
    return MembersBetween<EGroupEventType::Update, EGroupEventType::Remove>();
}

// Builds or removes the structures of a selection group one after another, at most one in a frame.
class UpdateObjectGroup : public StructureAction {
public:
    explicit UpdateObjectGroup(bool isNow = false) : StructureAction(isNow) {}

    void Parse(const ScriptValue& inArg) override {
        _groupName = Convert<std::optional<std::string>>(inArg, "GroupName");
        ParseAnimations(inArg);
        _minTimeSpace = Convert(inArg, "MinTimeSpace", 0.f);
        // The upper bound is raised to the lower if need be: a minimum of 2 with no maximum gives
        // 2 to 2.
        _maxTimeSpace = std::max(_minTimeSpace, Convert(inArg, "MaxTimeSpace", 0.f));
        _selectable = Convert(inArg, "Selectable", false);
        // There is no default here, because either choice would change the map.
        if (!Contains(inArg, "EventType")) throw std::runtime_error("EventType is missing");
        _builds = Convert<EGroupEventType>(inArg, "EventType") == EGroupEventType::Update;
    }
    std::vector<std::string> GetParams() const override {
        return {"GroupName",  "AnimationName", "CompleteAnimationName", "MinTimeSpace", "MaxTimeSpace",
                "Selectable", "EventType"};
    }

    void Play() override {
        for (const auto& [id, row] : Statics::Instance().world_structure)
            if (row->selection_group_id == _groupName) _objectList.push_back(row);
        // Stable, so equal orders keep their place in the table: a, b, c with orders 2, 1, 1
        // become b, c, a.
        std::ranges::stable_sort(_objectList, {}, [](const auto& row) { return row->group_sort_order; });
        // Set before the first start, since each end counts it down.
        _objCount = int(_objectList.size());
        if (_objCount == 0) {
            Log::Warning(Text::Format("the group {0} has no structures", _groupName));
            return OnComplete();
        }
        if (_builds && _selectable) UserDataManager::Instance().SetSkinData(*_groupName, 0);
    }

    void Update(float inDeltaTime) override {
        // All have begun; the end now depends on OnStructureEnded.
        if (_playingTargetObjectIdx == _objectList.size()) return;
        if (_leftTime > 0) _leftTime -= inDeltaTime;
        if (_leftTime > 0) return;
        // Added rather than assigned, so that a late frame shortens the next pause: 0.1 left and a
        // frame of 0.25 give -0.15, and a drawn pause of 1 becomes 0.85. The first structure
        // starts without a pause, as the time begins at 0.
        _leftTime += Random::Float(_minTimeSpace, _maxTimeSpace);

        const std::string id = _objectList[_playingTargetObjectIdx++]->id;
        // The end may come in a later frame, when the index has moved on, so the id is captured by
        // value.
        const auto onEnd = WhileThere(*this, [this, id] { OnStructureEnded(id); });
        if (_builds) Build(id, onEnd);
        else Remove(id, onEnd);
    }

    // Those that have not had their turn stay as they are until the map is next built.
    void Skip() override { OnComplete(); }

    void Record(ScriptChanges& changes) const override {
        // Records the group as a whole, so structures that a skip left waiting are included.
        if (_groupName) changes.SetGroup(*_groupName, _builds, completeAnimationName());
    }

private:
    void OnStructureEnded(const std::string& id) {
        // Only a removal switches the structure's stat off, and a structure without one is passed
        // over.
        if (const auto stat = ServerModel::Instance().structure_stat_set.Get(id); stat && !_builds)
            stat->enable = false;
        // Counts ends rather than starts, so the order in which they end does not matter.
        if (--_objCount < 1) OnComplete();
    }

    std::optional<std::string> _groupName;       // without one it must not take all the structures that have no group
    float _minTimeSpace = 0, _maxTimeSpace = 0;  // seconds between two
    bool _selectable = false, _builds = false;

    std::vector<std::shared_ptr<ServerStatics::WorldStructure>> _objectList;
    int _objCount = 0;                        // not ended yet
    std::size_t _playingTargetObjectIdx = 0;  // the next to begin
    float _leftTime = 0;
};

class UpdateObjectGroupNow : public UpdateObjectGroup {
public:
    // Takes no arguments, as registration names only the type.
    UpdateObjectGroupNow() : UpdateObjectGroup(true) {}
};

[[maybe_unused]] const bool isUpdateObjectGroupKnown =
    BaseScriptEventData::AddKind<UpdateObjectGroup>("UpdateObjectGroup");
[[maybe_unused]] const bool isUpdateObjectGroupNowKnown =
    BaseScriptEventData::AddKind<UpdateObjectGroupNow>("UpdateObjectGroupNow");

}  // namespace
}  // namespace ScriptEventData
