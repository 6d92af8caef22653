#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/QORBehaviour.h"
#include "events/punch/InGameSmashHandController.h"

class Skeleton;

// Opens a stage with the punch that the player has charged: Tobble leaps into the corner, the cells in danger flicker,
// and giant hands smash them.
class InGameSmashHandTobbleInitial : public QORBehaviour {
public:
    static constexpr const char* PREFAB_PATH = "Prefabs/Ingame/UI/Event/InGameSmashHandTobbleMotionInitial";
    static constexpr const char* LABEL_NAME_ATTACK = "attack1";
    static Ref<InGameSmashHandTobbleInitial> Create();

    void Init();
    void Show(int level, std::function<void()> onComplete);  // once the board is at rest, before and after
    void Clear();

    void Describe(Fields& field) override;

protected:
    void OnDestroy() override;  // whoever leaves the stage before the blows gets none on the next board

private:
    using Areas = std::vector<InGameSplashAttackInfo>;

    Routine Co_Show();
    Routine Co_ShowCharacter();
    Routine Co_Attack(Areas areas);
    Routine Co_DisplayBoardTileEffect(Areas areas);
    static void DisplayBoardTileFlicker(const Areas& areas);

    Ref<Skeleton> _skeleton;
    int _smashHandslevel = 0;
    std::function<void()> _onComplete;
    Owned<InGameSmashHandController> _controller;
};
