#pragma once

#include <functional>

#include "core/QORBehaviour.h"

class PopupTalkBox;
class Skeleton;

// One of the presents that Tamsin lines up while she introduces her help.
class PrefabIngameObject : public QORBehaviour {
public:
    // They appear beside her, one by one, while she speaks. When she has spoken they go, and the talk box closes.
    static Routine Co_LineUp(Ref<PopupTalkBox> talkBox, std::function<bool()> hasSpoken);

    void Init(int skin);  // 1 to 4
    void Hide();

    void Describe(Fields& field) override;

private:
    static constexpr const char* LEVEL_UP_TUTORIAL_PREFAB_NAME = "Prefabs/UI/Tutorial/PrefabIngameObject";

    Ref<Skeleton> m_spine;
};
