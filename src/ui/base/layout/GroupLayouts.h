#pragma once

#include <limits>
#include <vector>

#include "ui/base/layout/UILayout.h"

// Layouts that place the children of their container. A child with layout data of its own keeps its place across the
// row or column, and in a grid altogether.

namespace brinvale {

/// A row, from the left.
class HorizontalLayout : public UILayout {
public:
    explicit HorizontalLayout(UIFramework& framework);

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    void arrange() override;
};

/// A column, from the top.
class VerticalLayout : public UILayout {
public:
    explicit VerticalLayout(UIFramework& framework);

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    void arrange() override;
};

/// A grid, filled row by row.
class TiledLayout : public UILayout {
public:
    using UILayout::UILayout;

    /// One of the two may be 0: it follows from the other and the number of children.
    int columns() const;
    void setColumns(int columns) { change(_columns, columns); }
    int rows() const;
    void setRows(int rows) { change(_rows, rows); }

    /// gap() until they are set.
    double horizontalGap() const { return _horizontalGap == UNSET ? gap() : _horizontalGap; }
    void setHorizontalGap(double gap) { change(_horizontalGap, gap); }
    double verticalGap() const { return _verticalGap == UNSET ? gap() : _verticalGap; }
    void setVerticalGap(double gap) { change(_verticalGap, gap); }

    /// Where a child sits in a cell that is larger: 0 left or top, 1 right or bottom. The default stands for columns
    /// and rows beyond the lists.
    const std::vector<double>& columnWeights() const { return _columnWeights; }
    void setColumnWeights(const std::vector<double>& weights) { change(_columnWeights, weights); }
    const std::vector<double>& rowWeights() const { return _rowWeights; }
    void setRowWeights(const std::vector<double>& weights) { change(_rowWeights, weights); }
    double defaultColumnWeight() const { return _defaultColumnWeight; }
    void setDefaultColumnWeight(double weight) { _defaultColumnWeight = weight; }
    double defaultRowWeight() const { return _defaultRowWeight; }
    void setDefaultRowWeight(double weight) { _defaultRowWeight = weight; }

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    void arrange() override;

private:
    static constexpr double UNSET = -std::numeric_limits<double>::infinity();

    int _columns = 0, _rows = 0;
    double _horizontalGap = UNSET, _verticalGap = UNSET;
    std::vector<double> _columnWeights, _rowWeights;
    double _defaultColumnWeight = 0.5, _defaultRowWeight = 0.5;
    int _count = 0;  // of the children at the last measuring
};

}  // namespace brinvale
