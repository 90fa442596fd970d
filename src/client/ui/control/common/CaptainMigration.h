#pragma once

#include <string>

#include "client/model/PushItemData.h"
#include "client/ui/BaseViewController.h"
#include "ui/lists/BaseListController.h"

namespace brinvale {

class ListControl;
class Thumbnail;

/// Tells that the server has converted the player's captains, and grants the experience that comes with it.
class CaptainMigration : public ViewController<CaptainMigrationData> {
public:
    void init() override;
    void start() override;

private:
    void setData(const CaptainMigrationData& data) override;
    void readMore();

    Component<IHaveInteraction> _btnOk, _btnMore;
    Component<IHaveText> _lblXp;
    Component<ListControl> _lstCaptains;
    std::string _newsId;
};

/// One of those captains, with the bonus.
class CaptainMigrationRenderer : public BaseListController {
public:
    CaptainMigrationRenderer();
    void setData(const Value& data) override;
    void destroy() override { _portrait = nullptr; }

private:
    Component<Image> _imgCaptain, _imgBonus;
    Component<IHaveText> _lblBonusAmount;
    Ref<Thumbnail> _portrait;
};

}  // namespace brinvale
