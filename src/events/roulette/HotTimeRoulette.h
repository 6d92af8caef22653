#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "core/QORBehaviour.h"

class Animator;
class Image;
class Label;
class Skeleton;
class Sprite;
namespace ServerStatics {
struct RouletteReward;
}

// Ferrow's wheel with its eight prizes. It draws none: whoever has drawn one tells it where to stop.
//
//   wheel.Init([] { ShowPrize(); }, subevent_id);
//   wheel.Spin(subevent_id);
//   wheel.Stop("1:0:50");  // after three seconds at the earliest
class HotTimeRoulette : public QORBehaviour {
public:
    void Init(std::function<void()> inCallbackSpin, int inEventId);  // called whenever it has come to rest on a prize
    void Reset(int inEventId);                                       // lays out the prizes of this event's run
    void Enter();
    void Spin(int inEventId);
    void Stop(const std::string& inItemIds);
    void SetButtonOn(bool b);

    Ref<Skeleton> Character() const { return _spine; }
    static bool Equals(const std::string& inItemIds1, const std::string& inItemIds2);  // in whatever order

    void Describe(Fields& field) override;

protected:
    void Start() override;
    void OnDestroy() override;

private:
    static constexpr float SLOT_DEGREES = 45, INACCURACY = 5;
    static constexpr int UPPER_SLOT = 1;        // that lies under the pointer while the wheel isn't turned
    static constexpr double SHORTEST_SPIN = 3;  // seconds

    void ShowPrize(size_t slot, const ServerStatics::RouletteReward& prize);
    size_t SlotOf(const std::string& itemIds) const;
    Routine Co_Spin();
    Routine Co_Stop(std::string itemIds);

    Ref<Animator> _animator;
    std::vector<Ref<GameObject>> _spinBtn;  // the button, and what takes its place while the wheel turns
    std::vector<Ref<Image>> _slots, _icons;
    std::vector<Ref<Label>> _counts;
    std::vector<Ref<Sprite>> _slotSprite;    // by turns
    Ref<Sprite> _jackpotSlot, _jackpotIcon;  // for several things at once
    Ref<Transform> _pivot;
    Ref<Skeleton> _spine;
    float _spinSpeed = 0;  // degrees a second; below 0 clockwise

    float _curSpinSpeed = 0;
    RoutineHandle _co_spin;
    std::function<void()> _callbackSpin;
    std::vector<std::shared_ptr<ServerStatics::RouletteReward>> _rouletteRewardArr;  // by slot
    bool _spin = false;                                                              // it has to go on turning
};
