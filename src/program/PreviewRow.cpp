/*
 * Shows a view's lists with the sample items that they already hold. previewLists copies the items
 * of each list into a new provider, with their texts translated, and makes PreviewRow the class of
 * its rows. Each row then hands the parts of its item to its own labels and images.
 */
#include "PreviewRow.h"

#include "ui/lists/ListControl.h"

namespace brinvale {

namespace {

class PreviewRow : public BaseListController {
public:
    void setData(const Value& data) override {
        BaseListController::setData(data);
        const auto components = view()->componentsMap();
        if (!components) return;
        std::vector<Value> texts, pictures;
        // Texts and pictures are counted apart, so their order relative to each other doesn't
        // matter. Parts left over are dropped, and components left over keep what they had.
        for (const Value& value : data.asList()) (value.isText() ? texts : pictures).push_back(value);

        std::size_t text = 0, picture = 0;
        for (const auto& [id, component] : *components) {
            if (const auto label = component.asObject<IHaveText>(); label && text < texts.size())
                label->setText(texts[text++].asText());
            else if (const auto image = component.asObject<Image>(); image && picture < pictures.size())
                image->setSkin(pictures[picture++].asObject<UITexture>());
        }
    }
};

Value translated(const Value& part, const UIDataProvider& texts) {
    if (!part.isText()) return part;
    const std::string text = part.asText();
    // "${MATERIAL_FISH}" has 16 characters, and the 13 from position 2 on are the key.
    return text.starts_with("${") && text.ends_with('}') ? texts.getValue(text.substr(2, text.size() - 3)) : text;
}

}  // namespace

void previewLists(const UIStringMap& components, const UIDataProvider& texts) {
    for (const auto& [id, component] : components) {
        const auto list = component.asObject<ListControl>();
        if (!list) continue;
        if (const auto provider = list->dataProvider()) {
            Value::List items;
            for (int i = 0; i < provider->length(); ++i) {
                Value::List item;
                for (const Value& part : provider->getItemAt(i).asList()) item.push_back(translated(part, texts));
                items.emplace_back(std::move(item));
            }
            list->setDataProvider(make<ListProvider>(std::move(items)));
        }
        // A list without a provider gets the row class as well.
        list->setControlClass(rowOf<PreviewRow>);
    }
}

}  // namespace brinvale
