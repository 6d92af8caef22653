/*
 * Looks a setting up by name in the systems table at each call, so newly read tables take effect
 * at once. Without a row the usual value is given.
 */
#include "data/statics/Setting.h"

#include "data/statics/Statics.h"
#include "data/statics/Systems.h"

template <class T> typename Setting<T>::Value Setting<T>::operator()() const {
    const auto row = Statics::Instance().systems.Get(_name);
    if (!row) return _usual;
    if constexpr (std::same_as<T, int>) return row->intValue();
    else if constexpr (std::same_as<T, float>) return row->floatValue();
    else if constexpr (std::same_as<T, bool>) return row->boolValue();
    else return row->value;
}

template <class T> bool Setting<T>::IsGiven() const { return Statics::Instance().systems.Has(_name); }

// The bodies above are visible only in this file, so a further type of setting needs its own line
// here to link.
template class Setting<int>;
template class Setting<float>;
template class Setting<bool>;
template class Setting<const char*>;
