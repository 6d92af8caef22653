#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/values/FieldsBinary.h"

// Whole values in files of their own: caches, logs and records, of any type that a field of a record can have.
// With a pass phrase the file is encrypted. A file is replaced in one step: after a kill it is the old or the new one.
namespace FileIOExtension {

enum class EReturn {
    SUCCESS,
    NO_OBJECT,          // an empty pointer or optional value
    BINARY_ERROR,       // it couldn't be encrypted
    WRITING_ERROR,      // no space, or no access
    FILE_PATH_ERROR,    // no path
    FOLDER_PATH_ERROR,  // a path without a folder
};
using PassPhrase = std::optional<std::string>;

template <class T> EReturn SaveAsFile(const T& value, const std::string& path, const PassPhrase& passPhrase = {});

// None, and a line in the log, when the file is missing, damaged, of another type or under another pass phrase.
template <class T> std::optional<T> LoadFromFile(const std::string& path, const PassPhrase& passPhrase = {});

// Writes on another thread and calls back there, whatever came of it. While the path is still being written by an
// earlier call this one does nothing.
template <class T>
void AsyncSaveAsFile(const T& value, const std::string& path, std::function<void()> onSaved,
                     const PassPhrase& passPhrase = {});
EReturn LastResult(const std::string& path);  // of AsyncSaveAsFile

bool RemoveFile(const std::string& path);  // false, and a line in the log, when there is none

// The same for a value's bytes.
EReturn SaveBytes(std::string_view bytes, const std::string& path, const PassPhrase& passPhrase);
std::optional<std::string> LoadBytes(const std::string& path, const PassPhrase& passPhrase);
void AsyncSaveBytes(std::optional<std::string> bytes, const std::string& path, std::function<void()> onSaved,
                    const PassPhrase& passPhrase);
void ReportUnreadable(const std::string& path);

template <class T> EReturn SaveAsFile(const T& value, const std::string& path, const PassPhrase& passPhrase) {
    if constexpr (requires { value.operator->(); })
        if (!value) return EReturn::NO_OBJECT;
    return SaveBytes(ToBytes(value), path, passPhrase);
}

template <class T> std::optional<T> LoadFromFile(const std::string& path, const PassPhrase& passPhrase) {
    const auto bytes = LoadBytes(path, passPhrase);
    if (!bytes) return std::nullopt;
    T value{};
    if (FromBytes(*bytes, value)) return value;
    ReportUnreadable(path);
    return std::nullopt;
}

template <class T>
void AsyncSaveAsFile(const T& value, const std::string& path, std::function<void()> onSaved,
                     const PassPhrase& passPhrase) {
    if constexpr (requires { value.operator->(); })
        if (!value) return AsyncSaveBytes(std::nullopt, path, std::move(onSaved), passPhrase);
    AsyncSaveBytes(ToBytes(value), path, std::move(onSaved), passPhrase);
}

}  // namespace FileIOExtension
