#pragma once

#include <memory>
#include <vector>

#include "engine/Single.h"
#include "engine/objects/Object.h"

class IsoTransform;

// A way of ordering isometric objects other than by their depth.
class IsoSortingStrategy {
public:
    virtual ~IsoSortingStrategy() = default;
    virtual void Resolve(IsoTransform& moved) = 0;
    virtual void Sort() = 0;
    virtual std::vector<Ref<IsoTransform>> Entities() const = 0;
    virtual void Remove(IsoTransform& gone) = 0;
};

// Lets such a strategy sort once after objects have moved. The present worlds need none: depth orders them.
class IsoHelper {
public:
    static IsoHelper& it() { return Single<IsoHelper>(); }
    IsoHelper();

    void Init() { SetAngle(_angle); }
    float Angle() const { return _angle; }
    void SetAngle(float degrees);  // of the whole isometric view

    void Resolve(IsoTransform& moved);
    void Update();
    void Remove(IsoTransform& gone);

    std::unique_ptr<IsoSortingStrategy> strategy;

private:
    bool _dirty = true;
    float _angle;
};
