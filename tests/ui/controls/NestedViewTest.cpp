/*
 * Checks controls that show another model, or a picture, inside themselves. A nested view builds
 * the model it names, hands its own position, look and state to the model's root and takes its
 * size from the content. Changing the name, directly or through a state of the outer view,
 * replaces the root and its components, so both must be fetched again afterwards. The tests use
 * two small models whose text widths count 10 per character.
 */
#include "ui/base/UIAnimationData.h"
#include "ui/controls/ModelRenderer.h"
#include "ui/controls/NestedView.h"
#include "ui/views/Views.h"

using namespace brinvale;
using headless::component;

namespace {

// Both models have a mainText, so the tests can find the label whichever is shown. Only the small
// one has states, and only its group has a fixed size; the large one is as wide as its text, 11
// characters or 110.
const headless::Files MODELS = {{"model/small.txt",
                                 "View\n"
                                 "  Group\n"
                                 "   width 100\n"
                                 "   height 50\n"
                                 "    Label\n"
                                 "     id mainText\n"
                                 "     x 1\n"
                                 "     x.OPEN 2\n"
                                 "  states\n"
                                 "    state default\n"
                                 "    state OPEN\n"},
                                {"model/large.txt",
                                 "View\n"
                                 "  Label\n"
                                 "   id mainText\n"
                                 "   text A long text\n"}};

}  // namespace

TEST(NestedView, HandsItsLooksToEveryModel) {
    headless::Views views;
    const auto view = views.view(
        "View\n"
        "  Group\n"
        "    NestedView\n"
        "     id it\n"
        "     x 30\n"
        "     alpha 0.5\n"
        "     visible false\n"
        "     state OPEN\n"
        "     modelName small\n"
        "     modelName.OTHER large\n",
        MODELS);
    const auto nested = component<NestedView>(view, "it");
    // Kept across the change of model so that the old root can still be asked whether it was
    // disposed.
    const auto inner = nested->root();
    EXPECT_EQ(nested->width(), 100);
    EXPECT_EQ(nested->height(), 50);
    EXPECT_EQ(inner->x(), 30);
    EXPECT_EQ(inner->alpha(), 0.5);
    EXPECT_FALSE(inner->visible());
    // The offset of 30 is found on the root and must not be added a second time, which would give
    // 60.
    EXPECT_EQ(nested->localToGlobal({}).x, 30);
    // 2 is the label's value for OPEN, so the state reached the model.
    EXPECT_EQ(nested->componentsMap()->itemFor<Label>("mainText")->x(), 2);

    view->setCurrentState("OTHER");
    EXPECT_TRUE(inner->isDisposed());
    // The new root gets the same looks again, although the large model knows no state OPEN.
    EXPECT_EQ(nested->root()->x(), 30);
    EXPECT_EQ(nested->width(), 110);
    // The size still follows the model's content.
    nested->componentsMap()->itemFor<Label>("mainText")->setText("text");
    EXPECT_EQ(nested->width(), 40);

    nested->setModelName("");
    EXPECT_EQ(nested->width(), 0);
    EXPECT_FALSE(nested->componentsMap());
    // An unknown name throws and leaves no half-built root behind.
    EXPECT_THROW(nested->setModelName("missing"), UIError);
    EXPECT_FALSE(nested->root());
}

TEST(NestedView, GrowsWithAnAnimationAndBack) {
    headless::Views views;
    const auto view = views.view("View\n  Group\n    NestedView\n     id it\n     modelName large\n", MODELS);
    const auto nested = component<NestedView>(view, "it");
    nested->animationData()->setScaleX(1.5);
    // 110 * 1.5 = 165. The extra 55 is shared between both sides, which moves the root to -27.5.
    EXPECT_EQ(nested->root()->width(), 165);
    EXPECT_EQ(nested->root()->x(), -27.5);
    nested->componentsMap()->itemFor<Label>("mainText")->setText("text");
    // New content is measured while the scale is in force: 40 * 1.5 = 60. Back at a scale of 1
    // both widths are 40, so the animation never became part of the measured size.
    EXPECT_EQ(nested->root()->width(), 60);
    nested->animationData()->setScaleX(1);
    EXPECT_EQ(nested->root()->width(), 40);
    EXPECT_EQ(nested->width(), 40);
}

TEST(NestedView, CannotShowItself) {
    headless::Views views;
    // Loading accepts a model that names itself; the error comes on building, which would
    // otherwise nest without end.
    ASSERT_EQ(views.load({{"model/it.txt", "View\n  NestedView\n   modelName it\n"}}), "");
    EXPECT_THROW(views.factory->buildView("it"), UIError);
}

TEST(TextNestedView, GivesItsTextToTheMainText) {
    headless::Views views;
    const auto view = views.view("View\n  TextNestedView\n   id it\n   text Hello\n   modelName small\n", MODELS);
    const auto nested = component<TextNestedView>(view, "it");
    // Looks the label up on each call, because a change of model brings a new one.
    const auto text = [&] { return nested->componentsMap()->itemFor<Label>("mainText")->text(); };
    EXPECT_EQ(text(), "Hello");
    EXPECT_EQ(nested->textWidth(), 50);
    nested->setModelName("large");
    // The text is handed over again after the change and replaces the model's own "A long text".
    EXPECT_EQ(text(), "Hello");
    nested->setText("");
    EXPECT_EQ(text(), "");
}

TEST(ModelRenderer, ShowsAPictureInItsBox) {
    headless::Screen screen;
    const auto renderer = make<ModelRenderer>(*screen.factory);
    renderer->setData("a ship");
    // Data that is not a picture creates no child.
    EXPECT_EQ(renderer->container()->numChildren(), 0);
    renderer->setData(Ref<Object>(make<headless::Texture>("ship", 200, 100)));
    renderer->setWidth(100);
    renderer->setHeight(100);
    const auto image = std::dynamic_pointer_cast<BoundsImage>(renderer->container()->getChildAt(0));
    // Ends the test here if the child is of another type, before the null pointer is used.
    ASSERT_TRUE(image);
    EXPECT_EQ(image->width(), 100);
    // The size arrives after the picture and still refits it: 200 x 100 becomes 100 x 50.
    EXPECT_EQ(image->container()->getChildAt(0)->height(), 50);
    renderer->setScaleX(0.5);
    EXPECT_EQ(image->container()->x(), 0);
}
