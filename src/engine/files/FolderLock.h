#pragma once

#include <string>

// Keeps a folder to one running program. However the program ends, the next one gets the folder.
class FolderLock {
public:
    explicit FolderLock(const std::string& folder);
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;

    bool IsTaken() const { return _isTaken; }  // another program has it

private:
    int _file;
    bool _isTaken;
};
