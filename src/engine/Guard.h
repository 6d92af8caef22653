#pragma once

#include <exception>
#include <string>
#include <string_view>

class Object;

// Every call from the engine into the game goes through here: an error is logged with its origin and ends
// that call alone.

void ReportError(const Object* where, std::string_view what, std::string_view message);

template <class Call> bool Guarded(const Object* where, std::string_view what, const Call& call) {
    try {
        call();
        return true;
    } catch (const std::exception& error) {
        ReportError(where, what, error.what());
    } catch (...) {
        ReportError(where, what, "an error of an unknown kind");
    }
    return false;
}

template <class Call> bool Guarded(const Object& where, std::string_view what, const Call& call) {
    return Guarded(&where, what, call);
}

template <class Call> bool Guarded(std::string_view what, const Call& call) {
    return Guarded(static_cast<const Object*>(nullptr), what, call);
}
