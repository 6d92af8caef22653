#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/QORBehaviour.h"
#include "engine/Math.h"
#include "engine/values/EnumNames.h"

class Canvas;

// A counter of the display that can be lifted above others, so that it is seen and touched there, and put back. Whoever
// wants that publishes a message with the counter's name, and needs to know nothing else of the display. Popups do it
// with QorPopup::RaiseCounters.
class CanvasDepthChanger : public QORBehaviour {
public:
    enum class E_CANVAS_ID {
        Heart,
        Cash,
        Star,
        GameStart,
        Mission,
        SeasonMove,
        Team,
        IngameHeart = 101,
        IngameCash,
        IngameStar,
        IngameGameStart,
        MAX
    };

    struct MessageDepth {
        E_CANVAS_ID Id;
        std::string SortingLayerName;
        int SortingOrder;
        bool Interactable;
        bool Enabled = true;
    };
    struct MessagePop {  // undoes the last change
        E_CANVAS_ID Id;
    };
    struct MessageSetInteractable {  // concerns all counters
        bool bInteractable;
    };
    struct MessageResetAll {};  // puts all counters back to their designed depth
    struct MessagePosition {    // where in the world the counter is
        E_CANVAS_ID Id;
        std::function<void(Vector3)> Callback;
    };

    void Describe(Fields& field) override;

protected:
    void Awake() override;

private:
    void OnChangeDepth(const MessageDepth& message);
    void OnPopDepth(const MessagePop& message);
    void OnResetAll();
    void OnGetPosition(const MessagePosition& message) const;
    void Apply(const MessageDepth& depth);

    E_CANVAS_ID _id = E_CANVAS_ID::Heart;
    Ref<GameObject> PositionTarget;  // its own object when none is named
    Ref<Canvas> _canvas;
    std::vector<MessageDepth> _stack;  // what the changes replaced
};

constexpr EnumNames NamesOf(CanvasDepthChanger::E_CANVAS_ID) {
    using enum CanvasDepthChanger::E_CANVAS_ID;
    return MembersBetween<Heart, IngameGameStart>();
}
