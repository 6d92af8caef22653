/*
 * Checks that scrolling lists keep cells just for the lines in view, reuse them, and bring a
 * chosen line to a chosen place. A test list derives from the real vertical or horizontal view,
 * names each cell after its entry when asked to fill it, and so lets tests read the visible
 * entries back from object names. Lists are assembled in code with a window of 500 and cells of
 * 100. The expected positions are arithmetic on those sizes, the space and the border, so they
 * change together.
 */
#include <set>
#include <string>

#include "Headless.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Image.h"
#include "engine/interface/RectTransform.h"
#include "ui/QORHorizontalTableView.h"
#include "ui/QORHorizontalTableViewCell.h"
#include "ui/QORScrollBarExtention.h"
#include "ui/QORVerticalTableView.h"
#include "ui/QORVerticalTableViewCell.h"

namespace {

// A list whose cells are named after the entries that they show.
template <class View> class Named : public View {
public:
    using Cell = Ref<QORBaseTableViewCell>;
    void ResetCell(int line, int place, Cell& cell) override {
        cell->gameObject->name = std::to_string(line * this->_cellCountPerLine + place);
        ++filled;
    }
    // Sets by hand the fields that the view works from. The base depends on a template parameter,
    // so its members are found only through this->.
    void Build(Cell cell, int cellsPerLine, float space, float border) {
        this->_templateCell = cell;
        this->_cellCountPerLine = cellsPerLine;
        this->_cellSpace = {space, space};
        this->_frontBorder = this->_backBorder = border;
        this->_scrollBar = bar =
            GameObject::Create("Bar", this->transform)->template AddComponent<QORScrollBarExtention>();
        this->_frontGradation = gradation = GameObject::Create("Edge", this->transform)->template AddComponent<Image>();
    }
    Ref<RectTransform> Content() const { return this->_contentRect; }
    // The entries in view, in the order of their numbers.
    std::string Shown() const {
        // Sorted as numbers, so 10 would come after 9. A visible cell that was never filled has no
        // number for a name and makes stoi throw, which fails the test.
        std::set<int> entries;
        for (const auto& cell : Content()->gameObject->template GetComponentsInChildren<QORBaseTableViewCell>())
            entries.insert(std::stoi(cell->gameObject->name));
        std::string all;
        for (const int entry : entries) all += std::to_string(entry) + " ";
        return all;
    }
    // Gives null when no cell bears that entry's number. A reused cell is renamed, so it is found
    // under its new entry only.
    Ref<GameObject> CellOf(int entry) const {
        const Transform* cell = Content()->transform->Find(std::to_string(entry));
        return cell ? cell->gameObject : nullptr;
    }

    Ref<QORScrollBarExtention> bar;
    Ref<Image> gradation;
    int filled = 0;
};
using Rows = Named<QORVerticalTableView>;
using Columns = Named<QORHorizontalTableView>;
using ERangeAnchor = QORBaseTableView::ERangeAnchor;

class TableView : public Headless {
protected:
    // A window of 500 by 500 in the middle of the screen, with cells of 100 by 100.
    template <class View, class Cell>
    static Ref<View> MakeList(Vector2 start, int cellsPerLine, float space, float border) {
        const auto canvas = GameObject::Create("Canvas");
        canvas->AddComponent<Canvas>();
        Ref<View> view;
        // Everything is put together inside the callback, so the view has its template, sizes and
        // bar before Assemble returns.
        GameObject::Assemble("List", canvas->transform, [&](GameObject& list) {
            list.AddComponent<RectTransform>()->SetSizeDelta({500, 500});
            const auto viewport = GameObject::Create("Viewport", list.transform);
            viewport->AddComponent<RectTransform>()->SetSizeDelta({500, 500});
            const auto content = GameObject::Create("Content", viewport->transform)->AddComponent<RectTransform>();
            // Pivot and anchors lie together at the starting edge, top for rows and left for
            // columns, so the anchored position is zero when the list stands at its start.
            content->SetPivot(start);
            content->SetAnchors(start);
            content->SetSizeDelta({500, 500});
            // The template is switched off and lies beside the viewport, not in the content, so it
            // counts neither as a visible entry nor as a child there.
            const auto cell = GameObject::Create("Template", list.transform);
            cell->AddComponent<RectTransform>();
            cell->SetActive(false);
            view = list.AddComponent<View>();
            view->Build(cell->AddComponent<Cell>(), cellsPerLine, space, border);
        });
        return view;
    }
    static Ref<Rows> MakeRows(int cellsPerLine = 1) {
        return MakeList<Rows, QORVerticalTableViewCell>({0.5f, 1}, cellsPerLine, 10, 20);
    }
};

TEST_F(TableView, OnlyLinesInViewHaveCells) {
    const auto list = MakeRows();
    list->SetTotalCellCount(10);
    list->Refresh();
    // Ten cells of 100, nine spaces of 10 and two borders of 20 make 1130.
    EXPECT_EQ(list->contentSize(), 1130);
    EXPECT_EQ(list->Shown(), "0 1 2 3 4 ");
    EXPECT_EQ(list->filled, 5);

    const auto first = list->CellOf(0);
    const struct {
        float location;
        const char* shown;
    } places[] = {{70, "0 1 2 3 4 "}, {71, "0 1 2 3 4 5 "}, {120, "1 2 3 4 5 "}, {0, "0 1 2 3 4 "}, {-60, "0 1 2 3 "}};
    for (const auto& place : places) {
        list->Content()->SetAnchoredPosition({0, place.location});
        Frames(1);
        EXPECT_EQ(list->Shown(), place.shown) << "at " << place.location;
    }
    EXPECT_EQ(list->CellOf(0), first);                       // it still looked right
    // Six is the most that was in view at once, at 71.
    EXPECT_EQ(list->Content()->transform->ChildCount(), 6);  // what went out of view was used again

    list->SetTotalCellCount(0);
    list->Refresh();
    EXPECT_EQ(list->Shown(), "");
    // An empty list is as long as its window, not just its two borders.
    EXPECT_EQ(list->contentSize(), 500);
}

TEST_F(TableView, ALineIsBroughtToItsPlace) {
    const auto rows = MakeRows();
    const auto columns = MakeList<Columns, QORHorizontalTableViewCell>({0, 0.5f}, 1, 10, 20);
    const struct {
        int line;
        ERangeAnchor anchor;
        float location;
    } cases[] = {{5, ERangeAnchor::FRONT, 550}, {5, ERangeAnchor::CENTER, 370}, {5, ERangeAnchor::BACK, 190},
                 {9, ERangeAnchor::BACK, 630},  {9, ERangeAnchor::FRONT, 630},  {0, ERangeAnchor::CENTER, 0}};
    for (QORBaseTableView* list : std::initializer_list<QORBaseTableView*>{rows.Get(), columns.Get()}) {
        list->SetTotalCellCount(10);
        list->Refresh();
        for (const auto& place : cases) {
            list->LocateCell(place.line, place.anchor);
            EXPECT_FLOAT_EQ(list->currentContentLocation(), place.location) << place.line;
        }
    }
    EXPECT_EQ(columns->Content()->AnchoredPosition(), Vector2());
    // The cells follow the location in the next frame, not within LocateCell.
    Frames(1);
    EXPECT_EQ(columns->Shown(), "0 1 2 3 4 ");

    std::string ends;
    rows->LocateCell(9, ERangeAnchor::BACK, 1, [&] { ends += "slow "; });
    Wait(0.5);
    EXPECT_EQ(ends, "");
    EXPECT_GT(rows->currentContentLocation(), 100);
    EXPECT_GT(rows->bar->GetComponent<CanvasGroup>()->alpha, 0.9f);
    // A new target ends the glide under way. The old end callback is called first, so nobody waits
    // for it in vain, and with a duration of 0 the new one is reached within the call.
    rows->LocateCell(0, ERangeAnchor::FRONT, 0, [&] { ends += "quick "; });
    EXPECT_EQ(ends, "slow quick ");
    EXPECT_EQ(rows->currentContentLocation(), 0);
    Wait(0.5);
    EXPECT_EQ(rows->bar->GetComponent<CanvasGroup>()->alpha, 0);
}

TEST_F(TableView, ALineThatIsNotFullStartsWhereTheOthersDo) {
    const auto list = MakeRows(3);
    list->SetTotalCellCount(7);
    list->Refresh();
    EXPECT_EQ(list->Shown(), "0 1 2 3 4 5 6 ");
    EXPECT_EQ(list->CellOf(2)->GetComponent<RectTransform>()->AnchoredPosition(), Vector2(110, -70));
    EXPECT_EQ(list->CellOf(6)->GetComponent<RectTransform>()->AnchoredPosition(), Vector2(-110, -290));
}

TEST_F(TableView, AFingerScrollsItAndItsEdgeFadesIn) {
    const auto list = MakeRows();
    list->SetTotalCellCount(10);
    list->Refresh();
    EXPECT_EQ(list->gradation->color.a, 0);
    Drag({568, 200}, {568, 500});
    EXPECT_EQ(list->gradation->color.a, 1);
    EXPECT_EQ(list->Shown(), "2 3 4 5 6 ");
}

}  // namespace
