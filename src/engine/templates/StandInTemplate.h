#pragma once

#include <string_view>
#include <typeinfo>

class GameObject;

// A screen that nobody has drawn yet: all controls that its class has fields for, in order on a cream panel, so that it
// works already. Popups have what every popup needs: a "Background" that opens and closes to input, and a "Dimmed"
// behind it. A class without controls, a block or an effect, gets a picture with its name on it.
class StandInTemplate {
public:
    static void Build(GameObject& root, std::string_view path, const std::type_info& type);
};
