#pragma once

#include <functional>
#include <vector>

#include "core/listeners/ObserverManager.h"
#include "puzzle/cycle/BlockRemovalInfo.h"
#include "puzzle/obstacles/ObstacleController.h"

class BushBunnyObject;
struct BushBunnyData;

// The bunnies of a stage. Their bushes say when one comes out or is caught; each move of the player scares those that
// can be seen.
class BushBunnyController : public ObstacleController, public IHashReceiver {
public:
    void Init() override;
    void Init(const BushBunnyData& data);
    void Clear() override;

    // Those that have not been caught.
    const std::vector<Ref<BushBunnyObject>>& Bunnies() const { return _bunnies; }
    Ref<BushBunnyObject> GetBunnyAt(int cell) const;
    bool HasBunnyAt(int cell) const { return bool(GetBunnyAt(cell)); }
    bool CanBunnyHideAt(int cell) const;  // a bush in which no bunny sits, and to which none flees

    // For the bushes.
    void MakeBunnyAppearAt(int cell);
    void SetAppearTurn(int cell);
    void CatchBunny(int cell);

    // Something carries blocks from cell to cell.
    void FollowBushes(const std::function<int(int cell)>& newCellOf, float seconds);

    // For the bunnies.
    void MoveBunny(BushBunnyObject& bunny, int to);
    void RemoveFlyingBunny(BushBunnyObject& bunny);

    void ReceiveEvent(EObserverEventKey key, const Parameters& parameters) override;

private:
    static constexpr float ESCAPE_DELAY_TIME = 0.1f;   // seconds of a hop
    static constexpr float IDLE_2_ANIMATION_TIME = 3;  // seconds without a move until one wiggles

    static std::vector<int> GetInitialBunnyIndice(const BushBunnyData& data);
    static bool HasStandingBushAt(int cell);
    std::vector<Ref<BushBunnyObject>> GetVisibleBunnies() const;
    void TryToEscape(const std::vector<RemovalRecord>& infos);
    void OnIdle2AnimationRequired();

    std::vector<Ref<BushBunnyObject>> _bunnies;
    std::vector<Ref<BushBunnyObject>> _flyingBunnies;  // on their way to the goal panel
    int _idleCallback = 0;
};
