#pragma once

#include <vector>

#include "client/model/ChangeData.h"
#include "client/ui/BaseViewController.h"

namespace brinvale {

class Tween;
class UIGroup;
struct UIServiceEvent;

/// A gain or a cost rises from where it happened, fades, and closes its window. It is drawn around the origin of its
/// view, with copies of the view's one label and one picture.
class ResourceAndXpChange : public ViewController<BaseChangeData> {
public:
    void init() override;
    void start() override;
    void stop() override;

private:
    /// An amount on top of its picture.
    struct Entry {
        Ref<Label> label;
        Ref<Image> icon;
        double iconWidth;  // the room that it takes

        double width() const { return label->textWidth(); }
        void place(double x) const;
    };
    struct Line {
        Ref<UIGroup> group;
        std::vector<Entry> entries;
    };

    void onShown(const UIServiceEvent& event);
    void setData(const BaseChangeData& change) override;
    void showAmounts(const std::vector<OneResourceChangeData>& amounts);
    void showCargo(const ShipCargoChangeData& cargo);
    Line addLine(const std::vector<OneResourceChangeData>& amounts);
    Entry addEntry(UIGroup& line, const OneResourceChangeData& amount);
    /// From left to right; tells how wide it is.
    static double layoutLine(const Line& line);
    void rise(const Line& line, double delay, double fadeAt, bool closes);

    Component<Label> _lblValue;
    Component<Image> _imgMaterial;
    std::vector<Ref<Tween>> _tweens;
};

}  // namespace brinvale
