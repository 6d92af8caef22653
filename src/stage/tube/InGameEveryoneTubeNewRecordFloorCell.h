#pragma once

#include "core/QORBehaviour.h"

class Label;
class RectTransform;

// A shelf on the ladder of records, with the likes that lead up to it.
class InGameEveryoneTubeNewRecordFloorCell : public QORBehaviour {
public:
    static constexpr const char* PREFAB_PATH =
        "Prefabs/Ingame/UI/Event/EveryoneTube/List/InGameEveryoneTubeNewRecordFloorCell";

    void SetText(int inPoint);  // none below 0
    int Point() const { return _point; }
    ::RectTransform& RectTransform() const { return *_rectTransform; }

    void Describe(Fields& field) override;

private:
    Ref<Label> _txtPoint;
    Ref<::RectTransform> _rectTransform;
    int _point = 0;
};
