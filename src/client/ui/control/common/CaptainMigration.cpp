/*
 * Shows the experience and the converted captains that a server message carries as XML, and sends
 * the command for that experience. setData() does the main work: it reads the message, turns each
 * captain into a boxed row and hands the rows to the list, whose renderer unboxes them again. The
 * news id is kept for the button that leads to the news.
 */
#include "client/ui/control/common/CaptainMigration.h"

#include "base/Numbers.h"
#include "client/command/fleet/CaptainCommands.h"
#include "client/config/GameContext.h"
#include "client/game/utils/Utils.h"
#include "client/model/captains/CaptainModel.h"
#include "client/service/app/IAppService.h"
#include "client/ui/Thumbnail.h"
#include "client/ui/control/pieces/Amounts.h"
#include "client/ui/control/rewards/Tiles.h"
#include "ui/lists/ListControl.h"
#include "ui/lists/ListProvider.h"

namespace brinvale {

namespace {

// The texts of one captain as they stand in the message. The type is local to this file, so only
// the code here can box and unbox it.
struct MigratedCaptain {
    std::string texture, bonusType, bonusObjectId, bonusAmount;
};

}  // namespace

void CaptainMigration::init() {
    bind("btnOk", _btnOk);
    bind("btnMore", _btnMore);
    bind("lblXp", _lblXp);
    bind("lstCaptains", _lstCaptains);
}

void CaptainMigration::start() {
    ViewController::start();
    mapButton(_btnOk, on<&CaptainMigration::close>(this));
    mapButton(_btnMore, on<&CaptainMigration::readMore>(this));
}

void CaptainMigration::setData(const CaptainMigrationData& data) {
    const XmlNode migration = data.migration.root();
    const std::int32_t xp = toInt32(parseReal(migration.textOf("xp")));
    _newsId = migration.textOf("news_id");
    _lblXp->setText(Utils::formatNumber(xp));

    Value::List rows;
    for (const XmlNode captain : migration.children("captains")) {
        // Copies the text into a string of its own, so a row doesn't depend on the XML document.
        const auto field = [&](std::string_view name) { return std::string(captain.textOf(name)); };
        rows.push_back(boxed(
            MigratedCaptain{field("texture"), field("bonus_type"), field("bonus_object_id"), field("bonus_amount")}));
    }
    _lstCaptains->setControlClass(rowOf<CaptainMigrationRenderer>);
    _lstCaptains->updateProviderPage(make<ListProvider>(std::move(rows)), 0);
    fitTiles(*view(), {_lstCaptains});
    // Sent as soon as the data is set, not by a button: the experience doesn't hang on how the
    // player leaves the window.
    CaptainMigrationCommand{xp};
}

void CaptainMigration::readMore() {
    context().appService().openNews(_newsId);
    close();
}

CaptainMigrationRenderer::CaptainMigrationRenderer() {
    bind("imgCaptain", _imgCaptain);
    bind("imgBonus", _imgBonus);
    bind("lblBonusAmount", _lblBonusAmount);
}

void CaptainMigrationRenderer::setData(const Value& data) {
    BaseListController::setData(data);
    const auto* captain = unboxed<MigratedCaptain>(data);
    // Data of another type leaves the row's pictures and text as they were.
    if (!captain) return;
    // The reference is held in a member until destroy() drops it or another captain replaces it.
    _portrait = Thumbnail::into(_imgCaptain, Thumbnail::CAPTAIN, captain->texture);
    _imgBonus->setSkin(uiPicture(CaptainModel::getBonusTextureName(captain->bonusType, captain->bonusObjectId)));
    _lblBonusAmount->setText(CaptainModel::getBonusLoca(captain->bonusType, captain->bonusAmount));
}

}  // namespace brinvale
