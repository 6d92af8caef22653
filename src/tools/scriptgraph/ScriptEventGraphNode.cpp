/*
 * Holds one action's id and the ids it waits for, shows them with its class name, and answers the
 * questions by which the graph orders and connects the boxes. Parse must come first, since the
 * checks read what it stores.
 */
#include "tools/scriptgraph/ScriptEventGraphNode.h"

#include <algorithm>

#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "engine/values/TypeName.h"

COMPONENT(ScriptEventGraphNode);

void ScriptEventGraphNode::Describe(Fields& field) { FIELDS(field, _textId, _textClassName, _textTriggerIds); }

void ScriptEventGraphNode::Parse(const ScriptEventData::BaseScriptEventData& action) {
    _id = action.eventId();
    _triggerIds = action.triggerEventIds();
    _textId->SetText(Text::From(_id));
    _textClassName->SetText(ShortTypeName(typeid(action)));
    _textTriggerIds->SetText(GetTrigerEventIdsString());
}

std::string ScriptEventGraphNode::GetTrigerEventIdsString() const {
    std::vector<std::string> ids;
    // Ids 3 and 5 become "3,5"; without triggers the text is empty.
    for (const std::int64_t id : _triggerIds) ids.push_back(Text::From(id));
    return Text::Join(ids, ",");
}

bool ScriptEventGraphNode::CheckLinkingTarget(std::int64_t target) const {
    return std::ranges::find(_triggerIds, target) != _triggerIds.end();
}

bool ScriptEventGraphNode::CheckLinkingData(const Ids& ids) const {
    // True for an action without triggers, which is how the first row gets its boxes.
    return std::ranges::all_of(_triggerIds, [&](auto id) { return std::ranges::find(ids, id) != ids.end(); });
}

RectTransform& ScriptEventGraphNode::Place() const { return *GetComponent<RectTransform>(); }

void ScriptEventGraphNode::SetStatus(EStatus status) {
    static constexpr Color BLACK{0, 0, 0, 1}, GREEN{0, 1, 0, 1}, YELLOW{1, 0.92f, 0.016f, 1};
    // A reference into the Image, so the assignments below colour the box itself.
    Color& color = GetComponent<Image>()->color;
    if (status == EStatus::IDLE) color = BLACK;
    if (status == EStatus::CLEAR) color = GREEN;
    if (status == EStatus::PLAYING) color = YELLOW;
}
