#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

#include "storage/FileMap.h"

// What this device remembers of the signed-in player and the game server doesn't: the rank last seen, failed tries
// of a stage, offers already shown. Each player has a file of their own, encrypted. Declare a PlayerValue or RoundValue
// (Stored.h) to keep something there.
class LocalDataManager {
public:
    static LocalDataManager& Instance();

    void Init(const std::string& userId);  // opens the player's file; what another player has not saved is gone
    std::string GetUserId() const;         // "" before that

    std::string GetLanguage() const;            // "ko" until one is set
    void SetLanguage(const std::string& code);  // saved with the next value that is

    // The file is written once, when the outermost of them ends.
    class OneChange {
    public:
        OneChange() { ++Instance()._openChanges; }
        ~OneChange() { Instance().EndChange(); }
        OneChange(const OneChange&) = delete;
    };

    template <class T> bool HasUserData(std::string_view key) const { return IsOpen() && _userDataMap->Has<T>(key); }
    template <class T> T GetUserData(std::string_view key) const { return IsOpen() ? _userDataMap->Get<T>(key) : T(); }

    // Of several values that belong together only the last one needs to save.
    template <class T> void SetUserData(std::string_view key, std::type_identity_t<T> value, bool forceSave) {
        if (!IsOpen()) return;
        _userDataMap->Set<T>(key, std::move(value));
        if (forceSave) SaveSoon();
    }
    template <class T> void ResetUserData(std::string_view key, std::type_identity_t<T> value = {}) {
        SetUserData<T>(key, std::move(value), true);
    }
    template <class T> void RemoveUserData(std::string_view key) {
        if (!IsOpen()) return;
        _userDataMap->Remove<T>(key);
        SaveSoon();
    }

private:
    bool IsOpen() const;  // says so in the log when it isn't
    void Save();
    void SaveSoon();
    void EndChange();

    std::optional<FileMap> _userDataMap;
    bool _isUnsaved = false;  // the disk was full at the last save
    int _openChanges = 0;
    bool _isDue = false;  // one of them has changed something
};
