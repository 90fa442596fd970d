#pragma once

#include "doubles/TestEngine.h"
#include "engine/GuiComponent.h"
#include "ui/base/EngineStage.h"
#include "ui/base/UIGroup.h"
#include "ui/base/UITextFormat.h"
#include "ui/config/UIPackageConfig.h"
#include "ui/gpu/GpuFramework.h"

namespace brinvale {

/// The GPU back-end in a small window off screen, a pixel a unit until a test says something else.
class GpuScreen {
public:
    explicit GpuScreen(int width = 200, int height = 100) : machine(width, height) {
        framework->setPackageConfig(make<UIPackageConfig>(width, height));
        const auto node = make<Node>();
        machine.engine().root()->addChild(node);
        framework->setRoot(node->setComponent(make<GuiComponent>()));
    }
    ~GpuScreen() { framework->dispose(); }

    GpuFramework* operator->() const { return framework.get(); }
    GpuFramework& operator*() const { return *framework; }

    /// Gives a control a fixed place, right on the screen or in a group.
    template <class T>
    Ref<T> put(const Ref<T>& control, const UIRectangle& place, const Ref<UIGroup>& parent = nullptr) {
        control->setX(place.x);
        control->setY(place.y);
        if (place.width > 0) control->setWidth(place.width);
        if (place.height > 0) control->setHeight(place.height);
        if (parent)
            parent->addChild(control);
        else
            framework->addChildAt(control, 1000);
        return control;
    }

    /// A picture whose columns have these colours, 0xRRGGBB.
    Ref<UITexture> stripes(const std::vector<std::uint32_t>& colors, int height = 10) const {
        const auto bitmap = make<Bitmap>(int(colors.size()), height);
        for (int x = 0; x < bitmap->width(); ++x) bitmap->fill({x, 0, 1, height}, 0xFF000000 | colors[x]);
        return framework->textureFrom(bitmap);
    }

    /// A typeface whose letters "A" to "Z" are white blocks, ten units apart and six wide at its own size.
    void addFont(const std::string& name, int size) {
        const auto bitmap = make<Bitmap>(6, size, 0xFFFFFFFF);
        std::string letters = "<char id='32' x='0' y='0' width='0' height='0' xadvance='10'/>";
        for (int letter = 'A'; letter <= 'Z'; ++letter)
            letters += "<char id='" + std::to_string(letter) + "' x='0' y='0' width='6' height='" +
                       std::to_string(size) + "' xadvance='10'/>";
        framework->addBitmapFont(name, machine.engine().textures().create("", bitmap),
                                 "<font><info face='Blocks' size='" + std::to_string(size) + "'/><common lineHeight='" +
                                     std::to_string(size) + "' base='" + std::to_string(size) + "'/><chars>" + letters +
                                     "</chars></font>");
    }

    std::string pixel(double x, double y) const {
        char text[8];
        std::snprintf(text, sizeof text, "%06X", machine.engine().capture()->pixel(int(x), int(y)) & 0xFFFFFF);
        return text;
    }

    struct Machine : TestEngine {
        using TestEngine::TestEngine;
        Engine& engine() const { return Engine::instance(); }
    } machine;
    const Ref<GpuFramework> framework = make<GpuFramework>(make<EngineStage>());
};

}  // namespace brinvale
