#include "data/statics/Setting.h"

#include "data/statics/Statics.h"
#include "data/statics/Systems.h"

template <class T> typename Setting<T>::Value Setting<T>::operator()() const {
    return ExtensionMethod::Get(Statics::Instance().systems, _name, _usual);
}

template <class T> bool Setting<T>::IsGiven() const { return Statics::Instance().systems.Has(_name); }

template class Setting<int>;
template class Setting<float>;
template class Setting<bool>;
template class Setting<const char*>;
