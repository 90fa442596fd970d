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

}  // namespace

void previewLists(const UIStringMap& components) {
    for (const auto& [id, component] : components)
        if (const auto list = component.asObject<ListControl>()) list->setControlClass(rowOf<PreviewRow>);
}

}  // namespace brinvale
