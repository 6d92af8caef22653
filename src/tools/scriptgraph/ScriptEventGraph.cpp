/*
 * Turns the actions of a script into boxes and lines and keeps them in step with its progress.
 * Reset destroys the old copies, makes one node for each action, and then calls Sort before
 * DrawLines, since the lines are measured from the places that Sort gives the boxes. Update
 * handles the zoom and recolours the boxes, matching them by id with the script's lists of playing
 * and completed actions.
 */
#include "tools/scriptgraph/ScriptEventGraph.h"

#include <algorithm>
#include <optional>

#include "engine/HeldKeys.h"
#include "engine/interface/InputField.h"
#include "engine/interface/Pointer.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "tools/scriptgraph/ScriptEventGraphLine.h"
#include "tools/scriptgraph/ScriptEventGraphNode.h"
#include "world/script/MissionScriptEventManager.h"
#include "world/script/ScriptEvent.h"

COMPONENT(ScriptEventGraph);

void ScriptEventGraph::Describe(Fields& field) {
    FIELDS(field, _nodeTemplate, _lineTemplate, _parent, _space, _margin);
}

void ScriptEventGraph::Show(Ref<ScriptEvent> script) {
    _script = script;
    Reset();
}

const ScriptEvent& ScriptEventGraph::Script() const {
    // Looked up anew at each call, so the mission's script need not be stored; the boxes still
    // stay those of the last Reset.
    return _script ? *_script : MissionScriptEventManager::Instance().scriptEvent();
}

template <class T> static Ref<T> AddCopy(const Ref<T>& original, const Ref<RectTransform>& parent) {
    const Ref<GameObject> copy = GameObject::Clone(*original->gameObject, parent->transform);
    // Leaves the size to the parent's scale, which Zoom changes.
    copy->transform->SetLocalScale(1);
    copy->SetActive(true);
    return copy->template GetComponent<T>();
}

template <class T> static void DestroyCopies(std::vector<Ref<T>>& copies) {
    for (const auto& copy : copies)
        if (copy) GameObject::Destroy(copy->gameObject);
    copies.clear();
}

void ScriptEventGraph::Reset() {
    DestroyCopies(_nodes);
    DestroyCopies(_lines);
    for (const auto& [id, action] : Script().PlayDataList()) {
        const auto node = AddCopy(_nodeTemplate, _parent);
        node->Parse(*action);
        _nodes.push_back(node);
    }
    Sort();
    DrawLines();
    _parent->SetAnchoredPosition({});
}

void ScriptEventGraph::Sort() {
    ScriptEventGraphNode::Ids placed;
    float widest = 0;
    int row = 0;
    for (; row < MOST_ROWS && placed.size() < _nodes.size(); ++row) {
        ScriptEventGraphNode::Ids inRow;
        for (const auto& node : _nodes) {
            // A box fits once all its triggers stand in earlier rows. Since placed grows only
            // after a row is done, A, then B waiting for A, then C waiting for both take rows 0, 1
            // and 2.
            if (!node->CheckLinkingData(placed) || std::ranges::count(placed, node->id()) > 0) continue;
            const Vector2 steps{float(inRow.size()) * _space.x, float(row) * _space.y};
            // With the default spacing and margin the second box of row 1 stands at (210, -130),
            // as y falls downwards.
            node->Place().SetAnchoredPosition({steps.x + _margin.x, -_margin.y - steps.y});
            widest = std::max(widest, steps.x);
            inRow.push_back(node->id());
        }
        placed.insert(placed.end(), inRow.begin(), inRow.end());
    }
    _parent->SetSize({widest, float(row) * _space.y});
}

void ScriptEventGraph::DrawLines() {
    for (const auto& first : _nodes)
        for (const auto& next : _nodes) {
            if (!next->CheckLinkingTarget(first->id())) continue;
            const auto line = AddCopy(_lineTemplate, _parent);
            line->transform->SetAsFirstSibling();  // behind the boxes
            const Vector2 from = first->Place().Size(), to = next->Place().Size();
            // Runs from the middle of the lower edge to the middle of the next box's upper edge: a
            // box of 100 by 40 at (10, -10) starts its line at (60, -50).
            line->SetPositions(first->Place().AnchoredPosition() + Vector2(from.x / 2, -from.y),
                               next->Place().AnchoredPosition() + Vector2(to.x / 2, 0));
            _lines.push_back(line);
        }
}

void ScriptEventGraph::Update() {
    const auto focus = Pointers::Selected();
    // Otherwise a plus or minus typed into a field would zoom as well.
    const bool isTyping = focus && focus->GetComponent<InputField>();
    if (!isTyping && (HeldKeys::Has(EHeldKey::KEYPAD_PLUS) || HeldKeys::Has(EHeldKey::EQUALS))) Zoom(ZOOM_STEP);
    if (!isTyping && (HeldKeys::Has(EHeldKey::KEYPAD_MINUS) || HeldKeys::Has(EHeldKey::MINUS))) Zoom(-ZOOM_STEP);
    if (!_nodes.empty()) ShowProgress();
}

void ScriptEventGraph::Zoom(float step) {
    const float scale = std::clamp(_parent->transform->LocalScale().x + step, SMALLEST_ZOOM, LARGEST_ZOOM);
    _parent->transform->SetLocalScale({scale, scale, 1});
}

void ScriptEventGraph::ShowProgress() {
    using EStatus = ScriptEventGraphNode::EStatus;
    const auto &completed = Script().CompletePlayDataIds(), &playing = Script().PlayingPlayDataIds();
    std::optional<float> playingPlace;
    for (const auto& node : _nodes) {
        const bool isPlaying = std::ranges::count(playing, node->id()) > 0;
        const bool isCompleted = std::ranges::count(completed, node->id()) > 0;
        // An id in both lists counts as playing.
        node->SetStatus(isPlaying ? EStatus::PLAYING : isCompleted ? EStatus::CLEAR : EStatus::IDLE);
    }
    for (const std::int64_t id : playing)
        for (const auto& node : _nodes)
            if (node->id() == id) playingPlace = -node->Place().AnchoredPosition().y;
    // With several actions playing, the last one in the list that has a box decides. A box at y
    // -130 under zoom 2 puts the content at 260; with none playing the view is left alone.
    if (playingPlace)
        _parent->SetAnchoredPosition(
            {_parent->AnchoredPosition().x, *playingPlace * _parent->transform->LocalScale().y});
}
