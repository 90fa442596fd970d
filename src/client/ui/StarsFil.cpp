/*
 * Lays out a row of equal stars in a group and then textures them from the left. The fills share
 * one position, which fill() moves on and fillRest() leaves where it is, so the order of the calls
 * decides which stars get what.
 */
#include "client/ui/StarsFil.h"

#include "base/Numbers.h"
#include "tween/Tweens.h"
#include "ui/base/Controls.h"
#include "ui/base/layout/UILayoutData.h"
#include "ui/controls/MultiTextureImage.h"

namespace brinvale {

StarsFil fillWithMultiTexture(Group& group, double scale, double gap, int count, bool isCentred) {
    const auto starAt = [&](int index) {
        return index < group.numChildren() ? std::dynamic_pointer_cast<MultiTextureImage>(group.getChildAt(index))
                                           : nullptr;
    };
    const auto first = starAt(0);
    if (!first) throw Error("A row of stars begins with a MultiTextureImage");
    // Read before the loop, which resizes this very star.
    const double width = first->width() * scale, height = first->height() * scale;

    std::vector<Ref<MultiTextureImage>> stars;
    for (int i = 0; i < count; ++i) {
        auto star = starAt(i);
        if (!star) {
            star = make<MultiTextureImage>(first->factory());
            star->setTextures(first->textures());
            group.addChild(star);
        }
        star->setWidth(roundHalfUp(width));
        star->setHeight(roundHalfUp(height));
        const auto place = make<UILayoutData>();
        place->setPercent(false);
        place->setVertical(0);
        // Three stars of 20 with a gap of 4 go to -26, -2 and 22 when centred, and to 0, 24 and 48
        // otherwise.
        place->setHorizontal(isCentred ? roundHalfUp(-(count / 2.0 - i) * (width + gap) + width / 2)
                                       : i * (width + gap));
        star->setLayoutData(place);
        stars.push_back(std::move(star));
    }
    // Children beyond the count are hidden rather than removed, so a longer row can use them
    // again.
    for (int i = 0; i < group.numChildren(); ++i) group.getChildAt(i)->setVisible(i < count);
    return StarsFil(std::move(stars)).fillRest();
}

StarsFil& StarsFil::fill(int count, int textureIndex) {
    // A count beyond the end of the row stops at the last star.
    for (; count > 0 && _next < _stars.size(); --count) _stars[_next++]->setTextureIndex(textureIndex);
    return *this;
}

StarsFil& StarsFil::fillRest(int textureIndex) {
    for (const auto& star : std::span(_stars).subspan(_next))
        star->setTextureIndex(textureIndex == -1 ? static_cast<int>(star->textures().size()) - 1 : textureIndex);
    return *this;
}

void StarsFil::flashLastStar() {
    if (_next == 0) return;
    Object* star = _stars[_next - 1].get();
    const double width = _stars[_next - 1]->width(), height = _stars[_next - 1]->height();
    // The goals are reckoned from the size read above, so a star 20 wide grows to 40 and comes
    // back to 20.
    const auto sized = [&](double times) {
        return std::vector<TweenGoal>{{tweened(star, "width"), width * times},
                                      {tweened(star, "height"), height * times}};
    };
    tweens().to(sized(2), 0.24);
    tweens().to(sized(1), 0.8, easing::expoOut, {.passed = -0.4, .beside = true});
}

}  // namespace brinvale
