#pragma once

#include <vector>

#include "core/QORBehaviour.h"

class TaroCardObject;

// All cards of the table. Nearer ones are drawn above those that lie farther away.
class TaroCardObjectGroup : public QORBehaviour {
protected:
    void Awake() override;
    void LateUpdate() override;

private:
    std::vector<Ref<TaroCardObject>> taroCards;
};
