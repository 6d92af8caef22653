#pragma once

#include <functional>

#include "core/QORBehaviour.h"

class QORBaseTableView;
class RectTransform;

// One entry of a scrolling list. The list copies it from its template cell, fills it when its line comes into view,
// and uses it again for another entry later.
class QORBaseTableViewCell : public QORBehaviour {
public:
    int cellIndex = 0;  // of the entry that it shows
    Ref<QORBaseTableView> cellParent;
    std::function<void()> Refresh;  // for the owner of the data

    RectTransform& rectTransfrom() const;
    float width() const;  // with its own scale
    float height() const;

    virtual void ResetAnchor() {}  // to the side of the content at which the list starts
    virtual void Initialze() {}    // called once
    virtual void OnReload() {}     // the whole list was filled anew
    virtual void OnRecycle() {}    // it is out of view

protected:
    void Awake() override;
};
