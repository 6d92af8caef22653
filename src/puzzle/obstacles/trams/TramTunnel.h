#pragma once

#include "core/QORBehaviour.h"
#include "engine/objects/ComponentClasses.h"

// A tunnel of a tram line.
// Not built: trams
class TramTunnel : public QORBehaviour {
public:
    enum class EType { START, MIDDLE, END };
    static constexpr const char* PREFAB_PATH = "Prefabs/Effects/InGame/MissionObjects/TramObject/TramTunnel";

    int Index() const { return -1; }
    void Clear() {}
};

inline const bool knowsTramTunnel = ComponentClasses::Add<TramTunnel>("TramTunnel");
