/*
 * Gives class tables the filters that descriptions name. GpuColorMatrixFilter turns a list of
 * values into the numbers of the engine's filter, while FakeFilter only stores what it is given.
 * addFilterClasses() enters both into a map, where eight names share the one FakeFilter table.
 */
#include "ui/gpu/GpuFilters.h"

#include <algorithm>

#include "base/ClassTable.h"

namespace brinvale {

namespace {

/// For class tables: the field itself, which nothing follows when it changes.
template <auto FIELD>
void set(FakeFilter& filter, const Value& value) {
    using Field = std::remove_cvref_t<decltype(filter.*FIELD)>;
    // The value is converted to the field's own type. As the field is a template argument, each
    // use becomes a plain function that a table can hold.
    filter.*FIELD = property::FromValue<Field>::get(value);
}

}  // namespace

void GpuColorMatrixFilter::setMatrix(const Value::List& matrix) {
    _matrix = matrix;
    // Starting from the identity makes short lists harmless: three values replace the first three
    // numbers, and an empty list gives the identity. Values beyond the matrix's size don't reach
    // the numbers, though matrix() still returns them.
    Matrix values = IDENTITY;
    std::transform(matrix.begin(), matrix.begin() + std::ptrdiff_t(std::min(matrix.size(), values.size())),
                   values.begin(), [](const Value& value) { return value.asNumber(); });
    setValues(values);
}

const ClassTable& GpuColorMatrixFilter::classTable() {
    static const ClassTable table =
        ClassTable::of<GpuColorMatrixFilter>("ColorMatrixFilter", Object::classTable())
            .property("matrix", "Array<Float>", &GpuColorMatrixFilter::matrix, &GpuColorMatrixFilter::setMatrix)
            .creatable();
    return table;
}

const ClassTable& FakeFilter::classTable() {
    static const ClassTable table =
        ClassTable::of<FakeFilter>("FakeFilter", Object::classTable())
            .property("inner", "Bool", &FakeFilter::inner, &set<&FakeFilter::inner>)
            .property("blurY", "Float", &FakeFilter::blurY, &set<&FakeFilter::blurY>)
            .property("blurX", "Float", &FakeFilter::blurX, &set<&FakeFilter::blurX>)
            .property("hideObject", "Bool", &FakeFilter::hideObject, &set<&FakeFilter::hideObject>)
            .property("angle", "Float", &FakeFilter::angle, &set<&FakeFilter::angle>)
            .property("alpha", "Float", &FakeFilter::alpha, &set<&FakeFilter::alpha>)
            .property("strength", "Float", &FakeFilter::strength, &set<&FakeFilter::strength>)
            .property("knockout", "Bool", &FakeFilter::knockout, &set<&FakeFilter::knockout>)
            .property("distance", "Float", &FakeFilter::distance, &set<&FakeFilter::distance>)
            .property("color", "Int", &FakeFilter::color, &set<&FakeFilter::color>)
            .property("quality", "Int", &FakeFilter::quality, &set<&FakeFilter::quality>)
            .creatable();
    return table;
}

void addFilterClasses(OrderedMap<std::string, const ClassTable*>& classes) {
    // The map holds bare pointers. They stay valid because each classTable() returns a static that
    // is built on the first call.
    classes.set("ColorMatrixFilter", &GpuColorMatrixFilter::classTable());
    // Objects made through these entries all report the same table from type(), so the name that
    // was asked for can't be read back from them.
    for (const char* name : {"BevelFilter", "BlurFilter", "ConvolutionFilter", "DisplacementMapFilter",
                             "DropShadowFilter", "GlowFilter", "GradientBevelFilter", "GradientGlowFilter"})
        classes.set(name, &FakeFilter::classTable());
}

}  // namespace brinvale
