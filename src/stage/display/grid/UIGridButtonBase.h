#pragma once

#include "core/QORBehaviour.h"

class UIGridButtonParent;

enum class EGridButtonID { NONE, QUILLON };  // in the order of the row

// A button of a live event in the row beside the gear of a stage.
class UIGridButtonBase : public QORBehaviour {
public:
    static Ref<UIGridButtonBase> GetUIGridButton(EGridButtonID id);  // a new one; null without its template

    virtual void StartGridButton(UIGridButtonParent& row);
    virtual void UpdateInfo() {}                      // once a second
    virtual bool IsDisable() const { return false; }  // true takes it out of the row
    EGridButtonID GetOrder() const { return gridButtonID; }

    EGridButtonID gridButtonID = EGridButtonID::NONE;

protected:
    Ref<UIGridButtonParent> parent;
};
