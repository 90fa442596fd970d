#pragma once

#include "base/OrderedMap.h"
#include "base/Value.h"
#include "engine/Filter.h"

namespace brinvale {

/// A colour matrix as descriptions write it: four rows of four factors and an offset on 0 to 255.
class GpuColorMatrixFilter : public ColorMatrixFilter {
public:
    const Value::List& matrix() const { return _matrix; }
    /// Values that are missing stay as in the identity.
    void setMatrix(const Value::List& matrix);

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

private:
    Value::List _matrix;
};

/// Stands for the glows, shadows and blurs that only the display list draws. On a label it asks for outlined letters.
class FakeFilter : public Object {
public:
    bool inner = false, hideObject = false, knockout = false;
    double blurX = 0, blurY = 0, angle = 0, alpha = 0, strength = 0, distance = 0;
    int color = 0, quality = 0;

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();
};

/// Puts a class behind each filter that descriptions may name.
void addFilterClasses(OrderedMap<std::string, const ClassTable*>& classes);

}  // namespace brinvale
