/*
 * Follows views from their description to live controls: building, states, nested objects,
 * placeholders and the faults reported on the way, and then the resources that tags stand for. A
 * view is built from a package holding the description as model/it.txt, and tests find its parts
 * by their ids. Setting a state makes the view apply the values that belong to it, so many checks
 * depend on the states left by the lines before.
 */
#include "base/Numbers.h"
#include "ui/base/layout/UILayoutData.h"
#include "ui/serialize/UIResourceFactory.h"
#include "ui/views/Views.h"

using namespace brinvale;
using headless::component;
using headless::Views;

TEST(View, IsBuiltFromItsDescription) {
    Views views;
    // The label's anchor names imgStar, which comes later in the text, so references have to be
    // resolved after the components exist.
    const auto view = views.view(
        "View\n"
        "  Group\n"
        "   id grpRoot\n"
        "   width 1440\n"
        "   skin @Quad(0x66000000)\n"
        "    Label\n"
        "     id lblTitle,lblFirst\n"
        "     style title\n"
        "     text ${DEMO001}\n"
        "     textFormat @TextFormat('Demo',48,0x47474b,true,center)\n"
        "      layoutData\n"
        "       class UILayoutData\n"
        "       top 100\n"
        "       leftAnchor #imgStar\n"
        "    Image\n"
        "     id imgStar\n"
        "     skin @Scale9Texture('star',1,2,3,4)\n"
        "  config\n"
        "    autoResize true\n",
        {{"texture/star.png", headless::png(8, 8)},
         {"style/all.txt", "s\n  style\n   id title\n   x 7\n   text no\n"}});

    const auto label = component<Label>(view, "lblTitle");
    ASSERT_TRUE(label);
    // Ids are split at the comma, and each of them finds the same control.
    EXPECT_EQ(component<Label>(view, "lblFirst"), label);
    // The label's own text wins over the style's "no", while x, which it doesn't set, comes from
    // the style.
    EXPECT_EQ(label->text(), "<DEMO001>");
    EXPECT_EQ(label->x(), 7);
    EXPECT_EQ(label->textFormat()->size(), 48);
    EXPECT_EQ(label->textFormat()->align(), "center");
    EXPECT_EQ(label->layoutData()->leftAnchor(), component<IBaseControl>(view, "imgStar"));
    EXPECT_EQ(*view->config().find("autoResize"), "true");
    EXPECT_EQ(view->root(), component<IBaseControl>(view, "grpRoot"));

    // A second build from the same description has its own controls and text formats, which may be
    // changed, but shares the skin. Disposing of one view must leave the other alone.
    const auto other = views.factory->buildView("it");
    EXPECT_NE(other->root(), view->root());
    EXPECT_NE(component<Label>(other, "lblTitle")->textFormat(), label->textFormat());
    EXPECT_EQ(component<Image>(other, "imgStar")->skin(), component<Image>(view, "imgStar")->skin());
    view->dispose();
    EXPECT_TRUE(label->isDisposed());
    EXPECT_FALSE(other->root()->isDisposed());
}

TEST(View, ValuesFollowItsStatesAndThoseOfTheControl) {
    Views views;
    // States within the set replace each other and leave those outside it in force, so one state
    // of each kind can hold at a time.
    const auto view = views.view(
        "View\n"
        "  Label\n"
        "   id it\n"
        "   text plain\n"
        "   text.STORE store\n"
        "   text.LOCKED locked\n"
        "   x 1\n"
        "   x.disabled 2\n"
        "   x.OTHER 3\n"
        "  states\n"
        "    state default\n"
        "    state STORE\n"
        "    set\n"
        "      state UNLOCKED\n"
        "      state LOCKED\n");
    const auto label = component<Label>(view, "it");
    const auto looks = [&] { return label->text() + " " + toText(label->x()); };
    EXPECT_EQ(looks(), "plain 1");
    view->setCurrentState("LOCKED");
    EXPECT_EQ(looks(), "locked 1");
    view->setCurrentState("STORE");
    // LOCKED is still in force, but STORE, which is declared outside the set, decides the text.
    EXPECT_EQ(looks(), "store 1");
    EXPECT_EQ(view->currentStates(), (std::vector<std::string>{"STORE", "LOCKED"}));
    view->setCurrentState("UNLOCKED");
    // Takes the place of STORE, so the text falls back to plain while x becomes 3.
    view->setCurrentState("OTHER");  // only a value names it
    EXPECT_EQ(looks(), "plain 3");
    // The control's own state goes before those of the view: x.disabled gives 2 although OTHER is
    // still set.
    label->setEnabled(false);
    EXPECT_EQ(looks(), "plain 2");
    label->setEnabled(true);
    // An unknown state must not throw or keep the view from going back to its default.
    view->setCurrentState("nonsense");
    view->changeStateToDefault();
    EXPECT_EQ(looks(), "plain 1");
    // Declared states come first, in the order of the file, and a state that just a value names is
    // added behind them.
    EXPECT_EQ(view->states(), (std::vector<std::string>{"default", "STORE", "UNLOCKED", "LOCKED", "OTHER"}));
}

TEST(View, ANestedObjectWithStatesIsTheOneThatItsIdNames) {
    Views views;
    const auto view = views.view(
        "View\n"
        "  Group\n"
        "   id it\n"
        "    layoutData\n"
        "     id near\n"
        "     class UILayoutData\n"
        "    layoutData.FAR\n"
        "     class UILayoutData\n"
        "     left 50\n");
    const auto group = component<IBaseControl>(view, "it");
    const auto near = component<UILayoutData>(view, "near");
    ASSERT_TRUE(near);
    // The id belongs to the plain layoutData, not to the variant for FAR, and going back to the
    // default brings back this very object instead of a copy.
    EXPECT_EQ(group->layoutData(), near);
    view->setCurrentState("FAR");
    EXPECT_EQ(group->layoutData()->left(), 50);
    view->changeStateToDefault();
    EXPECT_EQ(group->layoutData(), near);
}

TEST(View, AStandInHasNoChildrenButTheirStatesAreKnown) {
    Views views;
    // Has to be set before the view is built, as the unknown class Sparkle is replaced during the
    // build.
    views.screen.framework->setDefaultReplacementClass("Group");
    const auto view = views.view("View\n  Sparkle\n   glitter 3\n    Label\n     x.STORE 7\n");
    // The Group standing in gets neither the unknown property glitter nor the Label. The states
    // are gathered from the description all the same, so STORE is known.
    EXPECT_EQ(std::dynamic_pointer_cast<Group>(view->root())->numChildren(), 0);
    EXPECT_EQ(view->states(), std::vector<std::string>{"STORE"});
}

TEST(View, AnObjectOfValuesMayNameLaterComponents) {
    Views views;
    const auto view = views.view(
        "View\n"
        "  Group\n"
        "    List\n"
        "      rendererContext\n"
        "       id context\n"
        "       class Object\n"
        "       title #lblTitle\n"
        "    Label\n"
        "     id lblTitle\n");
    // An Object in a description becomes a string map. Its title refers to a label further down
    // and must be filled once that label exists.
    const auto context = component<UIStringMap>(view, "context");
    ASSERT_TRUE(context);
    EXPECT_TRUE(context->itemFor<Label>("title"));
}

TEST(View, TextsWithPlaceholdersAreFilledByState) {
    Views views;
    const auto view = views.view(
        "View\n"
        "  Label\n"
        "   id it\n"
        "   text %s of %s\n"
        "   text.STORE ${SHOP}\n"
        "   text.STORE.LOCKED closed %s\n"
        "  states\n"
        "    state default\n"
        "    state STORE\n"
        "    set\n"
        "      state OPEN\n"
        "      state LOCKED\n");
    const auto label = component<headless::TextLabel>(view, "it");
    // Changes just one state and keeps the others, so the calls below build on each other and
    // can't be reordered.
    const auto filled = [&](const char* state, const char* property = "text") {
        view->setCurrentState(state);
        view->updateLocalizedProperty(label, property, {3, "10"});
        return label->text();
    };
    EXPECT_EQ(filled("default"), "3 of 10");
    // The view is in default and LOCKED. The closed text needs STORE as well, so the plain one is
    // filled.
    EXPECT_EQ(filled("LOCKED"), "3 of 10");
    // STORE joins LOCKED, and the value that names both wins. It has one placeholder, so the
    // second argument is left over.
    EXPECT_EQ(filled("STORE"), "closed 3");
    // OPEN replaces LOCKED while STORE stays, which selects the text without placeholders; the
    // arguments don't change it.
    EXPECT_EQ(filled("OPEN"), "<SHOP>");
    EXPECT_EQ(filled("OPEN", "id"), "<SHOP>");
    // A value without placeholders that isn't a localized text is replaced by the arguments,
    // joined by a comma.
    EXPECT_EQ(label->id(), "3,10");
}

TEST(View, FaultsInDescriptionsNameFileAndLine) {
    const struct {
        const char* lines;  // of the root control
        const char* error;
    } cases[] = {
        {"  Nothing\n", "model/it.txt:2: NO CLASS DEFINED for Nothing"},
        {"  Label\n   colour 3\n",
         "model/it.txt:3: Attribute not in property map: class Label; property colour; value 3; type null"},
        {"  Label\n   layoutData 3\n", "model/it.txt:3: Complex value not understood: 3"},
        {"  Label\n   color 0xfff\n", "model/it.txt:3: Unknown int format: 0xfff"},
        {"  Image\n   skin @Texture('none')\n", "model/it.txt:3: Not a valid texture Texture('none')"},
        {"  Image\n   skin @Scale9Texture('none',1\n", "model/it.txt:3: Malformed tag: Scale9Texture('none',1"},
        {"  Image\n   skin @Glitter(3)\n", "model/it.txt:3: Unrecognized tag Glitter(3)"},
        {"  Label\n    Label\n", "model/it.txt:2: a Label can't have children"},
        {"  Group\n    UILayoutData\n", "model/it.txt:3: only a control can be the child of a Group"},
        {"  UILayoutData\n", "model/it.txt:2: the root of a view must be a control"},
        {"  Group\n  Group\n", "model/it.txt:3: Multiple children in root."},
        {"  states\n", "model/it.txt: the view has no control"},
        {"  Group\n   scaleX abc\n", "model/it.txt:2: Bound value should not be NaN."},
        {"  Group\n   id a\n    layout\n     class VerticalLayout\n     group #a\n",
         "model/it.txt:4: A layout needs a group without a layout to place its children in"},
        {"  Button\n   id a\n   complexSkin #a\n", "model/it.txt:2: A control can't lie inside itself"},
        {"  Group\n   id a\n    Button\n     complexSkin #a\n", "model/it.txt:4: A control can't lie inside itself"},
        {"  List\n    rendererPositions\n     class Array\n      String 1\n",
         "model/it.txt:2: Rows of a list need positions"},
        {"  Group\n   style endless\n", "style/all.txt:4: The description is nested too deeply, or contains itself"},
        {"  Group\n  states\n    state A\n    state default\n", "model/it.txt:3: Default state must be first."},
    };
    // Shared by all cases, so each one also shows that the failure before it left the factory
    // usable.
    Views views;
    for (const auto& c : cases) {
        std::string error;
        try {
            views.view(std::string("View\n") + c.lines,
                       {{"style/all.txt", "s\n  style\n   id endless\n    Group\n     style endless\n"}});
        } catch (const UIError& caught) {
            error = caught.message();
        }
        // When nothing is thrown the error stays empty, which fails here with the offending lines
        // shown.
        EXPECT_EQ(error, c.error) << c.lines;
    }
    // A name that leads out of the model folder is refused like an unknown one.
    EXPECT_THROW(views.factory->buildView("../secret"), UIError);
}

TEST(Resources, ATagIsReadOnceAndSharedByItsMeaning) {
    Views views;
    ASSERT_EQ(views.load({{"texture/bar.png", headless::png(54, 8)}}), "");
    UIResourceFactory& resources = *views.factory->resourceFactory();
    const auto get = [&](const char* tag) { return resources.getResource(tag).asObject<headless::Texture>(); };

    // The @ may be left out, and a colour name means the same resource as a Quad of that colour,
    // fully opaque.
    EXPECT_EQ(get("@blue"), get("Quad(0xff0000ff)"));
    const auto bar = get("@Scale3Texture('bar',25,20, 'horizontal')");
    // Spaces between the arguments don't matter: differently spaced tags have to give the same
    // object and not merely an equal one.
    EXPECT_EQ(bar, get("@Scale3Texture('bar', 25,20,'horizontal')"));
    EXPECT_EQ(bar, get("@Scale3Texture( 'bar' ,25,20,'horizontal')"));
    EXPECT_EQ(std::pair(bar->firstRegion(), bar->secondRegion()), std::pair(25.0, 20.0));
    // A direction other than 'horizontal' isn't an error here.
    EXPECT_FALSE(get("@Scale3Texture('bar',25,20,'up')")->horizontal());
    EXPECT_EQ(get("@Scale9Texture('bar',1,2,3,4)")->slice(), (UIRectangle{1, 2, 3, 4}));
    // Text formats are made anew for each request, because controls that shared one would see each
    // other's changes.
    EXPECT_NE(resources.getResource("@TextFormat('A',1,2)"), resources.getResource("@TextFormat('A',1,2)"));
    const auto format = resources.getResource("@TextFormat('A',1,0x00ff00, true)").asObject<UITextFormat>();
    // The space before true counts, so the value isn't exactly "true" and bold stays off, whereas
    // the colour is read despite its space.
    EXPECT_FALSE(format->bold());
    EXPECT_EQ(format->color(), 0xff00);
}

TEST(Resources, ALaterPackageBringsItsOwnPictures) {
    Views views;
    const auto get = [&](const char* tag) {
        return views.factory->resourceFactory()->getResource(tag).asObject<headless::Texture>();
    };
    ASSERT_EQ(views.load({{"texture/bar.png", headless::png(54, 8)}}), "");
    // Held across the second load, to see that resources made under the first package aren't
    // disposed of with it.
    const Ref<headless::Texture> quad = get("@blue");
    get("@Texture('bar')");
    ASSERT_EQ(views.load({{"texture/bar.png", headless::png(20, 8)}}), "");
    // The tag was already looked up under the first package, so a remembered answer would still
    // give the old picture.
    EXPECT_EQ(get("@Texture('bar')"), views.factory->getTexture("bar"));
    EXPECT_FALSE(quad->isDisposed());  // open views show it
}

TEST(View, SetsItsValuesInTheOrderOfTheFile) {
    Views views;
    // The states stand ahead of the control here, which is allowed. The label is disabled before
    // its text is set, and text.disabled still has to win.
    const auto view = views.view(
        "View\n  states\n    state default\n    state FULL\n  Group\n"
        "    ProgressBar\n     id bar\n     max 100\n     value 50\n     value.FULL 100\n"
        "    Label\n     id label\n     enabled false\n     enabled.FULL true\n     text open\n     text.disabled "
        "closed\n");
    const auto bar = component<Object>(view, "bar");
    // Read through the class table, the same way by which descriptions reach properties. FULL
    // isn't set, so its 100 must not show.
    EXPECT_EQ(bar->type().property("value")->get(*bar).asNumber(), 50);
    EXPECT_EQ(component<Label>(view, "label")->text(), "closed");
}
