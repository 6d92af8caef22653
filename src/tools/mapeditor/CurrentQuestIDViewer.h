#pragma once

#include "core/QORBehaviour.h"

class Label;

// Holds the label of an editing scene that names the present quest; the scene fills it.
class CurrentQuestIDViewer : public QORBehaviour {
public:
    void Describe(Fields& field) override;

    Ref<Label> text;
};
