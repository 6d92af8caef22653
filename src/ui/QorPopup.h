#pragma once

#include "core/QORBehaviour.h"
#include "engine/Fields.h"
#include "engine/Parameters.h"

// Base of the game's popups.
class QorPopup : public QORBehaviour {
public:
    template <class T> T GetParam(const ParameterKey& key) const { return _param.Get<T>(key); }

    virtual void Exit() { GameObject::Destroy(gameObject); }
    virtual void OnAndroidBackbutton() { Exit(); }

    void Describe(Fields&) override {}

private:
    Parameters _param;
};
