#pragma once

#include <string_view>

#include "engine/values/Fields.h"

class Component;
class GameObject;

// Screens name their controls, and get them by these names:
//
//   Ref<Button> BTN_close;        in the class
//   FIELDS(field, BTN_close);     in its Describe
//
// Every such field that is still none takes the control called like it, wherever it is below the component's object;
// the one that lies least deep, when there are several. A list takes those called "BTN_slot1", "BTN_slot2" and so on.
void BindControls(Component& component);

// Gives a reference what it can hold of an object: the object itself or one of its components. False when that is
// nothing.
bool BindToObject(void* reference, const FieldType& type, GameObject& object);
// The same with the object of this name or path ("Viewport/Content") below another one.
bool BindByName(void* reference, const FieldType& type, const GameObject& outer, std::string_view path);
