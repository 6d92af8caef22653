#pragma once

class Json;

// What the connection to the game server needs of the static tables.
class IServerStatic {
public:
    virtual ~IServerStatic() = default;
    virtual bool Parse(const Json& tables) = 0;  // true when a table has changed
    virtual void SetUpdated(bool updated) = 0;
};
