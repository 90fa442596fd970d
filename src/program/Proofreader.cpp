/*
 * Walks through the controls of each window in the order of their children and writes down what
 * looks wrong. Each control gets its own copy of the Setting, which carries path, clipping and
 * grounds down the tree, whereas the texts and buttons met so far are kept for the whole window. A
 * text is compared with its surroundings and with what was read before it, so the order of the
 * walk decides what lies on top. A window's ids must be learnt before it is read, or its paths
 * stay without names.
 */
#include "Proofreader.h"

#include <algorithm>
#include <map>

#include "engine/FontSkin.h"
#include "ui/base/IView.h"
#include "ui/base/UIFramework.h"
#include "ui/base/UITextFormat.h"
#include "ui/collections/UIStringMap.h"
#include "ui/controls/Button.h"
#include "ui/display/DisplayLabel.h"
#include "ui/display/RichLabel.h"
#include "ui/gpu/GpuLabel.h"
#include "ui/lists/Scroller.h"

namespace brinvale {

namespace {

constexpr double SLACK = 3;        // UI units: the letters' pictures have a clear rim
constexpr double FAINTEST = 0.05;  // alpha that still shows
constexpr double FAR_AWAY = 1e6;
// Reaches a million units each way from the corner, so an intersection with it leaves any ordinary
// area as it is.
constexpr Rect EVERYWHERE{-FAR_AWAY, -FAR_AWAY, 2 * FAR_AWAY, 2 * FAR_AWAY};
constexpr std::size_t LONGEST_QUOTE = 60;

Rect areaOf(const IBaseControl& control) {
    const UIPoint corner = control.localToGlobal({0, 0});
    return {corner.x, corner.y, control.width(), control.height()};
}

// Negative distances make the area grow: 100x20 at 10, 10 with -3 both ways becomes 106x26 at 7,
// 7.
Rect inset(const Rect& area, double x, double y) {
    return {area.x + x, area.y + y, area.width - 2 * x, area.height - 2 * y};
}

// The inner area may stick out by up to SLACK on each side.
bool encloses(const Rect& outer, const Rect& inner) {
    const Rect room = inset(outer, -SLACK, -SLACK);
    return inner.x >= room.x && inner.y >= room.y && inner.right() <= room.right() && inner.bottom() <= room.bottom();
}

// Areas meet only if they share more than 6 units both ways, so neighbours whose rims touch don't
// count.
bool meet(const Rect& one, const Rect& other) {
    const Rect shared = one.intersection(other);
    return shared.width > 2 * SLACK && shared.height > 2 * SLACK;
}

/// Quads are shades and areas to touch.
bool isGround(const UITexture* skin) { return skin && !dynamic_cast<const QuadTexture*>(skin); }

std::string quote(std::string text) {
    std::ranges::replace(text, '\n', ' ');
    // The cut comes at the first blank from position 60 on, never inside a word. A text without
    // such a blank is quoted whole.
    const std::size_t end = text.find(' ', LONGEST_QUOTE);
    return '"' + text.substr(0, end) + (end == text.npos ? "\"" : " …\"");
}

TextRenderer::Proof proofOf(const GpuLabel& label) {
    if (!label.fontSkin()) return {};
    auto proof = label.fontSkin()->text().proof(label.element()->width());
    // The proof measures from the label's own corner; this moves its ink to where the label
    // stands, so that it can be compared with other areas.
    proof.ink = Transform::move(label.element()->worldLeft(), label.element()->worldTop()).bounds(proof.ink);
    return proof;
}

/// A native text tells only the size of its lines, which leave room above and below their letters.
TextRenderer::Proof proofOf(const DisplayLabel& label, const Rect& area) {
    if (!label.textFormat()) return {};
    const TextField& field = *label.textField();
    const double width = field.textWidth() * field.scaleX(), height = field.textHeight() * field.scaleY();
    const std::string& align = label.textFormat()->align();
    // The share of the free width that lies left of the text: 60 units of text in 100 begin at 20
    // if centred and at 40 if aligned right.
    const double share = align == UITextFormat::CENTER ? 0.5 : align == UITextFormat::RIGHT ? 1 : 0;
    const Rect lines{area.x + (area.width - width) * share, area.y + TextField::MARGIN, width, height};
    // A fifth of the letters' size is taken off above and below, which is 4 units for size 20.
    return {.ink = inset(lines, 0, label.textFormat()->size() * field.scaleY() / 5),
            .isCut = width > area.width + SLACK || height > field.bounds().height * field.scaleY()};
}

/// One window, from its lowest control to its topmost.
class WindowProof {
public:
    WindowProof(std::string name, const Rect& screen, std::vector<std::string>& flaws)
        : _name(std::move(name)), _screen(screen), _flaws(flaws) {}

    void read(const IBaseControl& root) { read(root, {}); }
    /// Controls don't know their ids; their views do.
    void learnIds(const IView& view) {
        if (!view.componentsMap()) return;
        // Keyed by the control's address, which holds for the one walk that this object is made
        // for.
        for (const auto& [id, component] : *view.componentsMap()) _ids[component.asObject<IBaseControl>().get()] = id;
    }

private:
    /// What the controls around one have made of it.
    struct Setting {
        std::string path;
        Rect seen = EVERYWHERE;       // through all that clips
        Rect unclipped = EVERYWHERE;  // the same, but for what scrolling can bring
        std::vector<Rect> grounds;    // the innermost last
    };
    struct Face {
        std::string name;
        Rect area;
    };
    struct Text {
        std::string name;
        Rect ink;      // as far as it is seen
        bool isWhole;  // in sight
    };

    // The setting comes by value, so what one child adds to it never reaches its siblings. A
    // hidden control ends the walk for all that it contains.
    void read(const IBaseControl& control, Setting setting) {
        if (!control.visible() || control.alpha() < FAINTEST) return;
        if (const auto id = _ids.find(&control); id != _ids.end()) setting.path += "/" + id->second;
        // The nested view's own id comes from the view around it and is in the path already; its
        // map is needed for the children.
        if (const auto* nested = dynamic_cast<const IView*>(&control)) learnIds(*nested);
        const Rect area = areaOf(control);
        if (dynamic_cast<const TextInput*>(&control)) return;  // its text scrolls
        if (const auto* label = dynamic_cast<const GpuLabel*>(&control))
            return readText(*label, proofOf(*label), setting);
        if (const auto* label = dynamic_cast<const DisplayLabel*>(&control))
            return readText(*label, proofOf(*label, area), setting);
        if (const auto* label = dynamic_cast<const RichLabel*>(&control))
            return readText(*label->label(), proofOf(*label->label(), area), setting);

        const auto* composite = dynamic_cast<const GroupUIControl*>(&control);
        const auto* group = composite ? composite->container().get() : dynamic_cast<const UIGroup*>(&control);
        if (!group) return;
        // The button is noted first, then its ground hides what is below, and its clipping comes
        // last, because that concerns its children and not itself.
        if (const auto* button = dynamic_cast<const Button*>(&control)) readButton(*button, area, setting);
        if (isGround(group->skin().get())) layGround(area, !composite && group->blocking(), setting);
        if (group->clipContent()) clip(area, dynamic_cast<const Scroller*>(&control), setting);
        // A later child lies over the earlier ones.
        for (int i = 0; i < group->numChildren(); ++i) read(*group->getChildAt(i), setting);
    }

    static void clip(const Rect& area, const Scroller* scroller, Setting& setting) {
        setting.seen = setting.seen.intersection(area);
        if (!scroller) {
            setting.unclipped = setting.unclipped.intersection(area);
            return;
        }
        // Along the way it scrolls, the list has no limit; across it, its edges still count. Thus
        // a row that is half out of a vertical list is no fault, but one that is too wide is.
        setting.unclipped = scroller->isHorizontal() ? inset(area, -FAR_AWAY, 0) : inset(area, 0, -FAR_AWAY);
        // Content that scrolls would otherwise seem to leave the boards around the list. Grounds
        // laid inside the list are gathered anew.
        setting.grounds.clear();
    }

    /// A board, a plate or a button. It may hide a text on purpose, but only a panel that drops over the window
    /// may hide a piece of one.
    void layGround(const Rect& area, bool isPanel, Setting& setting) {
        const Rect seen = area.intersection(setting.seen);
        // A text that the ground meets is forgotten, even when only a part is covered, so that
        // later texts aren't said to lie on it. One that was clipped already isn't reported as
        // covered.
        std::erase_if(_texts, [&](const Text& text) {
            if (!meet(seen, text.ink)) return false;
            if (!isPanel && text.isWhole && !encloses(seen, text.ink))
                tell(text.name + " is partly covered by " + _name + setting.path);
            return true;
        });
        // Drops buttons that are wholly hidden. The comparison of areas keeps a button from being
        // removed by its own ground, which readButton has noted just before.
        std::erase_if(_buttons, [&](const Face& button) { return button.area != seen && encloses(seen, button.area); });
        setting.grounds.push_back(area);
    }

    void readButton(const Button& button, const Rect& area, const Setting& setting) {
        const Rect seen = area.intersection(setting.seen);
        if (isGround(button.skin().get())) _buttons.push_back({_name + setting.path, seen});
        // A button that is scrolled out of sight has nothing to tell.
        if (seen.isEmpty() || encloses(_screen, seen)) return;
        tell(_name + setting.path + (button.text().empty() ? "" : " " + quote(button.text())) + " lies off the screen");
    }

    void readText(const Label& label, const TextRenderer::Proof& proof, const Setting& setting) {
        const Text text{_name + setting.path + " " + quote(label.text()), proof.ink.intersection(setting.seen),
                        encloses(setting.seen, proof.ink)};
        // A text that is clipped away entirely is passed over. One that has no ink at all goes on,
        // since it may still lack letters.
        if (text.ink.isEmpty() && !proof.ink.isEmpty()) return;
        if (proof.lacksLetter) tell(text.name + " has a letter that its font lacks");
        if (proof.isCut) tell(text.name + " is cut");
        if (proof.breaksWord) tell(text.name + " is broken inside a word");
        // The tests below take the text for upright. A rotated one is left out of them and isn't
        // remembered for later texts either.
        if (text.ink.isEmpty() || label.rotation() != 0) return;

        if (!encloses(setting.unclipped, proof.ink)) tell(text.name + " is clipped");
        if (!encloses(_screen, text.ink)) tell(text.name + " lies off the screen");
        const auto isLeft = [&](const Rect& ground) { return meet(ground, proof.ink) && !encloses(ground, proof.ink); };
        // Searched from the back, so this is the innermost ground that the text touches.
        const auto ground = std::find_if(setting.grounds.rbegin(), setting.grounds.rend(),
                                         [&](const Rect& area) { return meet(area, proof.ink); });
        if (ground != setting.grounds.rend() && isLeft(*ground)) tell(text.name + " leaves its ground");
        // A text across a button's edge is strange only if its own ground also holds the button. A
        // badge that sticks out over a button brings its own smaller ground and may do so.
        const auto isStrange = [&](const Face& button) {
            return meet(button.area, text.ink) && !encloses(button.area, text.ink) &&
                   (ground == setting.grounds.rend() || encloses(*ground, button.area));
        };
        if (const auto button = std::ranges::find_if(_buttons, isStrange); button != _buttons.end())
            tell(text.name + " lies half on " + button->name);
        for (const Text& lower : _texts)
            if (meet(lower.ink, text.ink)) tell(text.name + " lies on " + lower.name);
        _texts.push_back(text);
    }

    void tell(std::string flaw) {
        // The list is shared by all windows, and a sentence that is there already isn't added
        // again.
        if (std::ranges::find(_flaws, flaw) == _flaws.end()) _flaws.push_back(std::move(flaw));
    }

    std::string _name;
    Rect _screen;
    std::vector<std::string>& _flaws;
    std::vector<Text> _texts;
    std::vector<Face> _buttons;
    std::map<const IBaseControl*, std::string> _ids;
};

// The stage is measured in device pixels, the controls in units: 2048 pixels at a scale of 2 are
// 1024 units.
Rect screenOf(const UIFramework& framework) {
    return {0, 0, framework.stageWidth() / framework.deviceScale(), framework.stageHeight() / framework.deviceScale()};
}

}  // namespace

std::vector<std::string> proofread(const std::vector<UIService::Shown>& windows) {
    std::vector<std::string> flaws;
    for (const auto& open : windows) {
        const auto& root = dynamic_cast<const UIControl&>(*open.view->root());
        // A window whose layer is hidden isn't judged.
        if (root.parent() && !root.parent()->visible()) continue;
        const UIFramework& framework = root.framework();
        // Without screen edges, a window over the world can't be off the screen.
        WindowProof window(std::string(open.modelName), open.isOverWorld ? EVERYWHERE : screenOf(framework), flaws);
        window.learnIds(*open.view);
        window.read(root);
        // Tooltips get a proof of their own, or they would seem to lie on the window's texts. The
        // same layer may be read for several windows; tell drops what repeats.
        if (const auto& tooltips = framework.tooltipLayer())
            WindowProof("tooltip", screenOf(framework), flaws).read(*tooltips);
    }
    return flaws;
}

}  // namespace brinvale
