#pragma once

#include "core/QORBehaviour.h"

class Animator;

// The sign that announces what a row of wins in the ranking brings.
class InGameVivErediWinBonusEffect : public QORBehaviour {
public:
    static constexpr const char* PREFAB_PATH =
        "Prefabs/UI/Popup/InGame/Event/InGameVivErediWinBonusEffect/UI_VivErediWinBonus";
    static Ref<InGameVivErediWinBonusEffect> Create();  // none without its template

    void Show();

    void Describe(Fields& field) override;

private:
    Ref<Animator> _animator;
};
