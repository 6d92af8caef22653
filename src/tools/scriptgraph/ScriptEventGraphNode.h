#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/QORBehaviour.h"
#include "world/script/BaseScriptEventData.h"

class Label;
class RectTransform;

// The box of one action in the graph of a story script.
class ScriptEventGraphNode : public QORBehaviour {
public:
    using Ids = std::vector<std::int64_t>;
    enum class EStatus { IDLE, CLEAR, PLAYING };

    void Parse(const ScriptEventData::BaseScriptEventData& action);
    void SetStatus(EStatus status);

    std::int64_t id() const { return _id; }
    const Ids& triggerIds() const { return _triggerIds; }  // the actions that it waits for
    bool CheckLinkingData(const Ids& ids) const;           // it waits for no others
    bool CheckLinkingTarget(std::int64_t target) const;    // it waits for this one
    std::string GetTrigerEventIdsString() const;

    RectTransform& Place() const;  // of its upper left corner
    void Describe(Fields& field) override;

private:
    Ref<Label> _textId, _textClassName, _textTriggerIds;
    std::int64_t _id = 0;  // copies, since the script may be gone while its graph is looked at
    Ids _triggerIds;
};
