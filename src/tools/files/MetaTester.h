#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/QORBehaviour.h"

// Rewrites the lines of one text file, such as the description of an asset, into a copy whose name ends in ".txt".
class MetaTester : public QORBehaviour {
public:
    void OnClicked();   // moves each "x:" and "y:" by the deltas
    void OnClicked2();  // renumbers the entries below the line "fileIDToRecycleName"

    void Describe(Fields& field) override;

    std::string _oldPath;
    int _deltaX = 0, _deltaY = 0;
    int _startId = 0;  // the next to be given; it goes on counting with the next file

private:
    void Rewrite(const std::function<void(std::string& line)>& change) const;
};
