/*
 * Parses a line-based text once into ids, optional properties, values and nested samples, and then
 * applies them to a view whenever fill is called. Lines take effect in their order in the text,
 * except that items of lists are gathered first and handed over at the end. A list's row is filled
 * by a sample of its own, so the same code serves views, nested views and rows. An id or property
 * that doesn't fit throws, and what was set before it stays set.
 */
#include "ViewSample.h"

#include "base/Numbers.h"
#include "client/ui/StarsFil.h"
#include "platform/Platform.h"
#include "ui/UIFactory.h"
#include "ui/controls/NestedView.h"
#include "ui/lists/ListControl.h"
#include "ui/serialize/Primitives.h"
#include "ui/serialize/Split.h"

namespace brinvale {

namespace {

class SampleRow : public BaseListController {
public:
    // Going back to the default state first keeps a state chosen by an earlier sample from lasting
    // into this one.
    void setData(const Value& data) override {
        BaseListController::setData(data);
        if (const auto sample = data.asObject<ViewSample>()) {
            view()->changeStateToDefault();
            sample->fill(*view());
        }
    }
};

std::vector<Value> valuesOf(const std::string& text) {
    std::vector<Value> values;
    for (const std::string& value : piecesOf(text, '|')) values.emplace_back(value);
    return values;
}

/// One of the package, or else one that the game would load.
Ref<UITexture> pictureOf(const std::string& name, UIFactory& factory) {
    if (auto picture = factory.getTexture(name)) return picture;
    const Bytes file = platform().files().application().readNow("demo/" + name + ".pngq");
    return factory.framework().textureFrom(make<Bitmap>(Images::decodeNow(file, name)));
}

/// "2/3" are two full stars of three.
void showStars(Group& group, const std::string& count) {
    // Without a slash, find gives npos, which wraps to 0 when 1 is added, so the whole text is
    // read twice and "3" means three full stars of three.
    const int full = parseLeadingInt(count), all = parseLeadingInt(count.substr(count.find('/') + 1));
    fillWithMultiTexture(group, 1, 2, all).fill(full, 0).fillRest();
}

}  // namespace

ViewSample::ViewSample(std::string_view text, Ref<UIFactory> factory, std::shared_ptr<const UIDataProvider> texts)
    : _factory(std::move(factory)), _texts(std::move(texts)) {
    const std::vector<std::string> lines = piecesOf(text, '\n');
    for (auto line = lines.begin(); line != lines.end();) {
        const std::string& words = *line++;
        if (words.empty() || words.starts_with('#')) continue;
        // For "title.text Hello you", dot is 5 and space is 10, which gives title, text and "Hello
        // you". Capping dot at space leaves a full stop in the value alone.
        const std::size_t space = std::min(words.find(' '), words.size()), dot = std::min(words.find('.'), space);
        std::string inner;
        // Indented lines belong to the line above and lose just one level, so the inner sample
        // splits deeper levels in the same way.
        for (; line != lines.end() && line->starts_with("  "); ++line) inner += line->substr(2) + "\n";
        _lines.push_back({words.substr(0, dot), dot < space ? words.substr(dot + 1, space - dot - 1) : "",
                          words.substr(std::min(space + 1, words.size())),
                          inner.empty() ? nullptr : make<ViewSample>(inner, _factory, _texts)});
    }
}

void ViewSample::fill(IView& view) const {
    OrderedMap<std::string, Value::List> lists;
    for (const Line& line : _lines) {
        if (!line.inner)
            fill(view, line);
        else if (const auto nested = view.componentsMap()->itemFor<NestedView>(line.id))
            line.inner->fill(*nested);
        else
            lists[line.id].emplace_back(line.inner);
    }
    // Lines that share an id have become the items of one list, in order, so each list gets its
    // data once and complete.
    for (const auto& [id, items] : lists) {
        const auto list = view.componentsMap()->itemFor<ListControl>(id);
        if (!list) throw Error("the sample names " + id + ", which is no list of the view");
        list->setControlClass(rowOf<SampleRow>);
        list->setDataProvider(make<ListProvider>(items));
    }
}

void ViewSample::fill(IView& view, const Line& line) const {
    if (line.id == "state") return view.setCurrentState(line.value);
    const auto control = view.componentsMap()->itemFor<UIControl>(line.id);
    if (!control) throw Error("the sample names " + line.id + ", which the view doesn't have");

    // A named property goes before the kind of control; a value that isn't primitive is taken as a
    // picture's name.
    if (!line.property.empty()) {
        const auto* property = control->type().property(line.property);
        if (!property || !property->set) throw Error(line.id + " has no property " + line.property);
        property->set(*control, isPrimitive(property->type) ? parsePrimitive(property->type, line.value)
                                                            : Value(pictureOf(line.value, *_factory)));
    } else if (const auto label = std::dynamic_pointer_cast<IHaveText>(control)) {
        if (!line.value.starts_with("${")) return view.updateLocalizedProperty(control, "text", valuesOf(line.value));
        const std::size_t end = line.value.find('}');
        // In "${hello} Ann|3" the brace is at 7, so the key is hello and the values start at 9,
        // after the space.
        const std::string values = end + 2 < line.value.size() ? line.value.substr(end + 2) : "";
        label->setText(_texts->getValue(line.value.substr(2, end - 2), valuesOf(values)));
    } else if (const auto group = std::dynamic_pointer_cast<Group>(control)) {
        showStars(*group, line.value);
    } else {
        // The second call has a property, so it ends in the first branch: "bar 5" acts as
        // "bar.value 5" where bar has a value.
        fill(view, {line.id, control->type().property("value") ? "value" : "skin", line.value});
    }
}

}  // namespace brinvale
