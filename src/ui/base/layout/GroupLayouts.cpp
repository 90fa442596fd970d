/*
 * Places a container's children in a row, a column or a grid. Each arrange() first adds up the
 * children's sizes, then hands the target the size they need, and last sets positions from the
 * size that the target really has. Positions count from the corner of the layout's group, which
 * lies inside the padding, so padding enters the target's size but not the places.
 */
#include "ui/base/layout/GroupLayouts.h"

#include <algorithm>
#include <cmath>

#include "ui/base/IUIFactory.h"

namespace brinvale {

// Row

HorizontalLayout::HorizontalLayout(UIFramework& framework) : UILayout(framework) { setHorizontalWeight(0); }

void HorizontalLayout::arrange() {
    const auto children = includedChildren();
    double sum = 0, tallest = 0;
    settle(&UILayout::targetWidth, "Horizontal layout cycle detected!", [&] {
        // Starts from 0 within the step, or running the step again would add to the sum before.
        sum = 0;
        for (const UIControl* child : children) {
            sum += child->width() + gap();
            tallest = std::max(tallest, child->height());
        }
        // Each child brought a gap, and the last one has no neighbour. Widths 30 and 50 with a gap
        // of 10 give 100, then 90. Without children the sum is 0 and no gap may be taken off.
        if (sum > 0) sum -= gap();
        setTargetWidth(sum + horizontalPadding());
    });
    setTargetHeight(tallest + verticalPadding());

    // Read back, because the target need not take the width it was offered. With 200 wide, 20 of
    // padding and a sum of 90, 90 are left over: weight 0 starts at 0, weight 1 at 90.
    double x = (targetWidth() - horizontalPadding() - sum) * horizontalWeight();
    const double height = targetHeight() - verticalPadding();
    for (UIControl* child : children) {
        child->setLayoutX(x);
        x += child->width() + gap();
        // Layout data of its own decides a child's place across the row; along the row it still
        // takes its turn.
        if (!child->layoutData()) child->setLayoutY((height - child->height()) * verticalWeight());
    }
}

const ClassTable& HorizontalLayout::classTable() {
    static const ClassTable table = ClassTable::of<HorizontalLayout>("HorizontalLayout", UILayout::classTable())
                                        .creatable(madeWithFramework<HorizontalLayout>);
    return table;
}

// Column

VerticalLayout::VerticalLayout(UIFramework& framework) : UILayout(framework) { setVerticalWeight(0); }

// The row's method turned by a quarter: heights add up and the widest child decides the width.
void VerticalLayout::arrange() {
    const auto children = includedChildren();
    double sum = 0, widest = 0;
    settle(&UILayout::targetHeight, "Vertical layout cycle detected!", [&] {
        sum = 0;
        for (const UIControl* child : children) {
            sum += child->height() + gap();
            widest = std::max(widest, child->width());
        }
        if (sum > 0) sum -= gap();
        setTargetHeight(sum + verticalPadding());
    });
    setTargetWidth(widest + horizontalPadding());

    // Room to spare goes above the column by weight; at weight 0, which the constructor sets, the
    // column begins at the top.
    double y = (targetHeight() - verticalPadding() - sum) * verticalWeight();
    const double width = targetWidth() - horizontalPadding();
    for (UIControl* child : children) {
        child->setLayoutY(y);
        y += child->height() + gap();
        if (!child->layoutData()) child->setLayoutX((width - child->width()) * horizontalWeight());
    }
}

const ClassTable& VerticalLayout::classTable() {
    static const ClassTable table = ClassTable::of<VerticalLayout>("VerticalLayout", UILayout::classTable())
                                        .creatable(madeWithFramework<VerticalLayout>);
    return table;
}

// Grid

namespace {

/// How many lines of that length hold the children.
int linesOf(int count, int length) { return length > 0 ? count / length + (count % length > 0) : 0; }

/// The columns or the rows of a grid that have children. Empty ones may follow.
struct Lines {
    std::vector<double> sizes, offsets;

    explicit Lines(int used) : sizes(used), offsets(used) {}

    /// Sets the offsets and gives the whole extent. An empty line still takes a gap.
    double arrange(int count, double gap) {
        const auto used = sizes.size();
        // Sizes 40 and 60 with a gap of 10 give the offsets 0 and 50.
        for (std::size_t i = 1; i < used; ++i) offsets[i] = offsets[i - 1] + sizes[i - 1] + gap;
        // Lines without children add a gap but no size: those two sizes in a grid of three lines
        // reach 50 + 60 + 10 = 120.
        return offsets.back() + sizes.back() + (count - static_cast<double>(used)) * gap;
    }
};

}  // namespace

// A number that was set counts only while there are children. Otherwise it follows from the rows:
// 7 children in 3 rows need 3 columns. With neither set it is 0.
int TiledLayout::columns() const { return _columns > 0 && _count > 0 ? _columns : linesOf(_count, _rows); }
int TiledLayout::rows() const { return _rows > 0 && _count > 0 ? _rows : linesOf(_count, _columns); }

void TiledLayout::arrange() {
    const auto children = includedChildren();
    // Must come before columns() and rows(), which work from this count.
    _count = static_cast<int>(children.size());
    const int columns = this->columns(), rows = this->rows();
    // No children, or neither number set: the target gets no size, not even the padding.
    if (columns == 0 || rows == 0) {
        setTargetWidth(0);
        setTargetHeight(0);
        return;
    }

    // When both numbers are set the grid may be too small: 2 rows of 3 columns place 6 of 8
    // children. The others keep their places and don't count for the size.
    const int placed = rows < linesOf(_count, columns) ? rows * columns : _count;
    // Only lines with children are kept: 3 children in 5 columns use 3. At least one child is
    // placed here, so neither list is empty.
    Lines across(std::min(columns, placed)), down(linesOf(placed, columns));
    for (int i = 0; i < placed; ++i) {
        // A column is as wide as its widest child, a row as high as its highest, including
        // children that the loop below won't move.
        across.sizes[i % columns] = std::max(across.sizes[i % columns], children[i]->width());
        down.sizes[i / columns] = std::max(down.sizes[i / columns], children[i]->height());
    }
    // Also fills in the offsets that the placing below reads.
    const double width = across.arrange(columns, horizontalGap()), height = down.arrange(rows, verticalGap());
    setTargetWidth(width + horizontalPadding());
    setTargetHeight(height + verticalPadding());

    const auto weight = [](const std::vector<double>& weights, int index, double otherwise) {
        return index < static_cast<int>(weights.size()) ? weights[index] : otherwise;
    };
    // The whole grid moves within the group first: a group of 300 and a grid of 120 at weight 0.5
    // give 90 on the left.
    const double left = (group()->width() - width) * horizontalWeight();
    const double top = (group()->height() - height) * verticalWeight();
    for (int i = 0; i < placed; ++i) {
        UIControl& child = *children[i];
        if (child.layoutData()) continue;
        const int column = i % columns, row = i / columns;
        // Then the child moves within its cell: 40 wide in a column of 60 at weight 0.5, it sits
        // 10 further right.
        child.setLayoutX(left + across.offsets[column] +
                         (across.sizes[column] - child.width()) * weight(_columnWeights, column, _defaultColumnWeight));
        child.setLayoutY(top + down.offsets[row] +
                         (down.sizes[row] - child.height()) * weight(_rowWeights, row, _defaultRowWeight));
    }
}

const ClassTable& TiledLayout::classTable() {
    static const ClassTable table =
        ClassTable::of<TiledLayout>("TiledLayout", UILayout::classTable())
            .property("columns", "Int", &TiledLayout::columns, &TiledLayout::setColumns)
            .property("rows", "Int", &TiledLayout::rows, &TiledLayout::setRows)
            .property("horizontalGap", "Float", &TiledLayout::horizontalGap, &TiledLayout::setHorizontalGap)
            .property("verticalGap", "Float", &TiledLayout::verticalGap, &TiledLayout::setVerticalGap)
            .property("columnWeights", "Array<Float>", &TiledLayout::columnWeights, &TiledLayout::setColumnWeights)
            .property("rowWeights", "Array<Float>", &TiledLayout::rowWeights, &TiledLayout::setRowWeights)
            .property("defaultColumnWeight", "Float", &TiledLayout::defaultColumnWeight,
                      &TiledLayout::setDefaultColumnWeight)
            .property("defaultRowWeight", "Float", &TiledLayout::defaultRowWeight, &TiledLayout::setDefaultRowWeight)
            .creatable(madeWithFramework<TiledLayout>);
    return table;
}

}  // namespace brinvale
