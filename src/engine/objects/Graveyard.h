#pragma once

#include <memory>

class Component;
class GameObject;
class Object;

// What was destroyed waits here for the end of the frame: then its last hooks run, and its memory goes as soon
// as no routine runs inside it any more.
class Graveyard {
public:
    static void Bury(std::unique_ptr<GameObject> object);
    static void Bury(std::unique_ptr<Object> object);
    static void Bury(Component& component);  // stays with its object until it is freed

    static void RunHooks();
    static void Release();
};
