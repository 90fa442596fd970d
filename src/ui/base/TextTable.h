#pragma once

#include "base/ClassTable.h"
#include "ui/base/Behaviours.h"

namespace brinvale {

/// The table of a class that shows a text, with the properties that every text has.
template <std::derived_from<IHaveText> T>
ClassTable::Builder<T> textTable(std::string name, const ClassTable& parent) {
    auto table = ClassTable::of<T>(std::move(name), parent);
    table.property("text", "String", &IHaveText::text, &IHaveText::setText)
        .property("textFormat", "UITextFormat", &IHaveText::textFormat, &IHaveText::setTextFormat)
        .property("textColor", "Int", &IHaveText::textColor, &IHaveText::setTextColor)
        .property("wordWrap", "Bool", &IHaveText::wordWrap, &IHaveText::setWordWrap)
        .property("maxMeasuredWidth", "Float", &IHaveText::maxMeasuredWidth, &IHaveText::setMaxMeasuredWidth);
    return table;
}

}  // namespace brinvale
