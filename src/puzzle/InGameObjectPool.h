/*
 * Holds references to transforms, which Describe exposes for filling and the getters hand out
 * read-only. InGameObjectPoolManager makes the instance from a template, passes the transforms to
 * its factories, and also runs its delayed pushes as routines on this component, so stopping the
 * routines here cancels those pushes.
 */
#pragma once

#include "core/QORBehaviour.h"

// Where pooled objects wait, one place for each kind. It survives scene changes.
class InGameObjectPool : public QORBehaviour {
public:
    const Ref<Transform>& BlockContainer() const { return _blockContainer; }
    const Ref<Transform>& BoardTiles() const { return _boardTiles; }
    const Ref<Transform>& HiddenObjects() const { return _hiddenObjContainer; }
    const Ref<Transform>& Obstacles() const { return _obstacles; }
    const Ref<Transform>& ForeObjects() const { return _foreObjects; }
    const Ref<Transform>& FloatingObjects() const { return _floatingObjects; }
    const Ref<Transform>& FairyContainer() const { return _fairyContainer; }
    const Ref<Transform>& Effects() const { return _effects; }
    const Ref<Transform>& Bunnies() const { return _bunnies; }

    void Describe(Fields& field) override;

private:
    Ref<Transform> _blockContainer, _boardTiles, _hiddenObjContainer, _obstacles, _foreObjects, _floatingObjects,
        _fairyContainer, _effects, _bunnies;
};
