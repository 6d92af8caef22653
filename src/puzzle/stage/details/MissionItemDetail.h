#pragma once

#include "core/QORBehaviour.h"

class MissionBlockDetail;

// What the popup before a stage says of one of its goals.
class MissionItemDetail : public QORBehaviour {
public:
    void Show(int goal, int count);

    void Describe(Fields& field) override;

private:
    Ref<MissionBlockDetail> _blockInfo;
};
