#pragma once

#include <array>
#include <vector>

#include "core/objects/Singleton.h"

// Moves on by itself once a frame, as long as it is registered with MonoJuggler.
class IAnimatable {
public:
    virtual ~IAnimatable() = default;
    virtual void AdvanceTime(float seconds) = 0;
};

// Advances registered objects every frame, in three groups one after the other.
class MonoJuggler : public Singleton<MonoJuggler> {
public:
    enum class EUpdateType { PREVIOUS, NOW, POST };

    static MonoJuggler& it() { return Instance(); }

    void Add(IAnimatable& object, EUpdateType type = EUpdateType::NOW);  // once for each group
    void Remove(const IAnimatable& object, EUpdateType type = EUpdateType::NOW);
    bool Contains(const IAnimatable& object, EUpdateType type = EUpdateType::NOW) const;
    int Count(EUpdateType type = EUpdateType::NOW) const;

protected:
    void Update() override;

private:
    std::array<std::vector<Ref<IAnimatable>>, 3> _objects;
};
