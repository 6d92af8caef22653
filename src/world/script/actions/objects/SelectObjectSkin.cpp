/*
 * Asks the player to pick a skin for a group of structures and records the choice. Parse already
 * picks a fallback from the skin table, so Record has a skin to name even when the question is
 * skipped. Play opens the selection only if the group has both structures and a skin, and
 * otherwise completes at once.
 */
#include <algorithm>

#include "data/statics/Statics.h"
#include "data/statics/world/WorldStructure.h"
#include "data/statics/world/WorldStructureSkinV2.h"
#include "engine/Log.h"
#include "engine/values/Text.h"
#include "ui/popup/SimplePopup.h"
#include "world/hud/MessageWorldMapUI.h"
#include "world/script/BaseScriptEventData.h"
#include "world/script/ScriptChanges.h"
#include "world/script/actions/StoryMap.h"

namespace ScriptEventData {
namespace {

// Lets the player choose the skin of a group of structures. Until they have, it is the group's first.
class SelectObjectSkin : public BaseScriptEventData {
public:
    void Parse(const ScriptValue& inArg) override {
        _targetGroupId = Convert(inArg, "GroupId", "None");
        // Only the first match in table order is kept, since the id is no longer empty after it.
        for (const auto& [id, skin] : Statics::Instance().world_structure_skin_v2)
            if (_selectedSkinId.empty() && skin->target_group_id == _targetGroupId) _selectedSkinId = id;
    }
    std::vector<std::string> GetParams() const override { return {"GroupId"}; }

    void Play() override {
        const auto isOfGroup = [this](const auto& entry) { return entry.value->selection_group_id == _targetGroupId; };
        if (std::ranges::none_of(Statics::Instance().world_structure, isOfGroup)) {
            Log::Warning(Text::Format("the group {0} has no structures", _targetGroupId));
            return OnComplete();
        }
        // Still empty means that the table has no skin for this group, so there is nothing to
        // choose from.
        if (_selectedSkinId.empty()) {
            SimplePopup::Alert("E_CANNOT_CHANGE_SKIN", {}, {}, true);
            return OnComplete();
        }

        MessageWorldMapUI::MessagePlaySkinSelection message;
        message.GroupId = _targetGroupId;
        message.IsMissionMode = true;
        // The answer comes later and writes to this action, hence the WhileThere around it.
        message.Callback = WhileThere(*this, [this](const std::string& skinId) {
            // An empty answer keeps the earlier skin, and the script goes on all the same.
            if (!skinId.empty()) _selectedSkinId = skinId;
            OnComplete();
        });
        StoryMap::Ask("a choice of skins", message, "");
    }
    void Skip() override { OnComplete(); }

    void Record(ScriptChanges& changes) const override {
        if (!_selectedSkinId.empty()) changes.SelectSkin(_targetGroupId, _selectedSkinId);
    }

private:
    std::string _targetGroupId, _selectedSkinId;
};

[[maybe_unused]] const bool isSelectObjectSkinKnown =
    BaseScriptEventData::AddKind<SelectObjectSkin>("SelectObjectSkin");

}  // namespace
}  // namespace ScriptEventData
