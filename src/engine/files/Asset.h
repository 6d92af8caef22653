#pragma once

#include <string>

#include "engine/objects/Object.h"

// A piece of content: a picture, a sound, a template. It belongs to the built-in content or to its bundle;
// what shows a destroyed asset goes on showing it, everybody else reads none.
class Asset : public Object {
public:
    std::string name;
};
