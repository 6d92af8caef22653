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

inline constexpr EnumName CANVAS_ID_NAMES[] = {
    {"Heart", CanvasDepthChanger::E_CANVAS_ID::Heart},
    {"Cash", CanvasDepthChanger::E_CANVAS_ID::Cash},
    {"Star", CanvasDepthChanger::E_CANVAS_ID::Star},
    {"GameStart", CanvasDepthChanger::E_CANVAS_ID::GameStart},
    {"Mission", CanvasDepthChanger::E_CANVAS_ID::Mission},
    {"SeasonMove", CanvasDepthChanger::E_CANVAS_ID::SeasonMove},
    {"Team", CanvasDepthChanger::E_CANVAS_ID::Team},
    {"IngameHeart", CanvasDepthChanger::E_CANVAS_ID::IngameHeart},
    {"IngameCash", CanvasDepthChanger::E_CANVAS_ID::IngameCash},
    {"IngameStar", CanvasDepthChanger::E_CANVAS_ID::IngameStar},
    {"IngameGameStart", CanvasDepthChanger::E_CANVAS_ID::IngameGameStart},
};
constexpr EnumNames NamesOf(CanvasDepthChanger::E_CANVAS_ID) { return CANVAS_ID_NAMES; }
