#pragma once

#include "core/QORBehaviour.h"

class Skeleton;

// One of the presents that Tamsin lines up while she introduces the level-up event.
class PrefabIngameObject : public QORBehaviour {
public:
    void Init(int skin);  // 1 to 4
    void Hide();

    void Describe(Fields& field) override;

private:
    Ref<Skeleton> m_spine;
};
