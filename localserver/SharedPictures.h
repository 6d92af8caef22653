#pragma once

#include <string>

#include "localserver/HttpListener.h"

namespace Local {

// Stands in for the share service: keeps the animated picture of a post in a folder of this machine, and answers with
// its address. The still picture and the web page that come with it are for a real service.
class SharedPictures {
public:
    explicit SharedPictures(std::string folder) : _folder(std::move(folder)) {}

    HttpListener::Response Keep(const std::string& post) const;

private:
    std::string TakeFreePath() const;  // named after the present moment; other windows may share at the same one
    const std::string _folder;
};

}  // namespace Local
