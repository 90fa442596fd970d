#pragma once

#include <algorithm>

#include "client/ui/BaseViewController.h"
#include "client/ui/control/send/SendData.h"

namespace brinvale {

class ScaleWithMap;
struct VesselsModelEvent;

/// Marks an overlay while its place has news that the player hasn't seen.
class UpdateNotificationOnMapInfo : public ViewController<PlaceData> {
public:
    /// The mark covers whatever else the overlay has to say, so that is told when the mark goes.
    explicit UpdateNotificationOnMapInfo(Callback<> onSeen) : _onSeen(std::move(onSeen)) {}
    void start() override;
    void updateNotification();

private:
    void setData(const PlaceData&) override { updateNotification(); }

    Callback<> _onSeen;
};

/// The small panel over a place of the map, as far as all kinds share it: the name, the slots that a ship needs there,
/// whether the chosen ship's captain would help, and how things stand. A tap on it is a tap on the place. It acts on
/// notices only, never by the frame.
class MapLocationInfo : public ViewController<PlaceData> {
public:
    void init() override;
    void start() override;

protected:
    /// When the panel stays in sight although the chosen ship can't go there.
    enum class Stays { NEVER, WITH_NEWS, ALWAYS };
    static constexpr int PLAIN_NAME = 0xFFFFFF, FLEETING_NAME = 0xF7D400;

    explicit MapLocationInfo(Stays stays = Stays::NEVER) : _stays(stays) {}
    void addBadge();

    MapLocationModel& location() const { return *data().location; }
    template <class Model>
    Model& location() const {
        return dynamic_cast<Model&>(location());
    }
    bool isAmong(const auto& places) const {
        return std::ranges::any_of(places, [this](const auto& place) { return place.get() == &location(); });
    }
    /// Calls the action whenever that event of the model has this place in its list.
    template <class ModelEvent, class List>
    void onNotice(EventDispatcher& model, std::string_view type, List ModelEvent::*list, const Callback<>& action) {
        mapListener(model, type, on(this, "notice", [this, list, action](const Event& event) {
                        if (isAmong(static_cast<const ModelEvent&>(event).*list)) action();
                    }));
    }
    /// The same for the MapModel.
    void onMapNotice(std::string_view type, const Callback<>& action);

    /// What the kind shows of its own; once, before the first update.
    virtual void fill() {}
    /// What a trip would bring or deliver, for kinds that tell it; again when another ship is chosen.
    virtual void showYield() {}
    /// Brings the state up to date.
    virtual void update();
    virtual bool isFinished() const { return false; }
    virtual bool hasNews() const { return view()->currentState() != "default"; }
    virtual void setLblText();

    void showName(const std::vector<Value>& values = {});
    void showTravelTime(int level = 1);
    /// "grpProgress", the tag around the label, goes while there is no text.
    void showProgress(const std::string& text) { showOnTag(_lblProgress, "grpProgress", text); }
    void showOnTag(const Ref<Label>& label, std::string_view tagId, const std::string& text);

    Component<IHaveText> _lblText;
    Component<IHaveInteraction> _btnInteraction;

private:
    void setData(const PlaceData& data) final;
    void onTap();
    void onChoiceChanged();
    void onVoyageChanged(const VesselsModelEvent& event);

    void updateCaptainUsage();
    void updateVisibility();
    void updateSlots();
    void updateFinished();
    void updateProgressOnTheWay();
    void updateRefreshing();
    void updateLayout();

    const Stays _stays;
    Component<Label> _lblDefId, _lblSlots, _lblTimeOver, _lblProgress;
    Ref<ScaleWithMap> _scale;
    Ref<UpdateNotificationOnMapInfo> _badge;
    bool _followsSailors = false, _followsStock = false;
};

}  // namespace brinvale
