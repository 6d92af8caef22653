#pragma once

#include "core/QORBehaviour.h"

// The panel with the list of missions. What is written into its field is searched for.
class MissionEditor : public QORBehaviour {
public:
    void OnInputFieldEnd(InputField& field) override;
};
