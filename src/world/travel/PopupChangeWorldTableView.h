/*
 * Declares a horizontal table that keeps its own list of worlds. Init has to fill the list before
 * cells are reset, since they index straight into it.
 */
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "ui/QORHorizontalTableView.h"

namespace ServerStatics {
struct Minimap;
}

// One row of cards in the choice of worlds.
class PopupChangeWorldTableView : public QORHorizontalTableView {
public:
    void Init(bool isEventWorld, const std::string& tutorialWorldId);

protected:
    void ResetCell(int line, int place, Ref<QORBaseTableViewCell>& cell) override;

private:
    std::vector<std::shared_ptr<ServerStatics::Minimap>> mapList;
    std::string _tutorial;
};
