#pragma once

#include <vector>

#include "client/game/definition/map/SocialContractorDefinition.h"
#include "client/game/enum/Material.h"
#include "client/model/map/MapLocationModel.h"

namespace brinvale {

/// What one friend asks for. Without an item it is what a place without contracts answers.
struct SocialContractorData {
    SocialContractorData() = default;
    explicit SocialContractorData(const XmlNode& item);

    std::string objectId = "0";
    bool done = true;
    std::int32_t progress = 0;
    std::int32_t goalProgress = 0;
    std::string materialId = "0";
    std::int32_t materialKoef = 1;
    std::int32_t rewardAmount = 1;
    ObjectType rewardType = ObjectType::MATERIAL;
    std::string rewardId{Material::COIN};
    std::int64_t activate = 0;  ///< the server's second from which ships may sail for it
    std::string friendId = "101";
    std::string firstname = "Bennic";
    std::string lastname = "Varquet";
    std::int32_t sailors = 0;
    std::string friendFbGameId;
    std::string friendPortalId;
};

/// A place where friends ask for goods, one at a time. It answers for its current contract: the open one that
/// activates first.
class SocialContractorModel : public MapLocationModel {
public:
    explicit SocialContractorModel(Ref<SocialContractorDefinition> definition)
        : MapLocationModel(std::move(definition)) {}

    const SocialContractorDefinition& definition() const { return definitionAs<SocialContractorDefinition>(); }
    const std::string& contractorType() const { return definition().contractorType(); }
    bool enabled() const { return definition().enabled(); }

    void addContractor(const XmlNode& item);
    /// Finds the current contract anew, and hides a place that is only shown for an open one.
    void updateOrder();
    std::int32_t totalContractors() const { return static_cast<std::int32_t>(_contracts.size()); }
    std::int32_t countUnconfirmed() const;
    bool contractorExist(std::string_view objectId) const { return findContract(objectId); }
    /// 0 for a contract that isn't here.
    std::int32_t getSailorsForContractor(std::string_view objectId) const;

    std::string objectId() const override { return current().objectId; }
    std::int32_t notifId() const override;
    std::int64_t activate() const { return current().activate; }
    std::int32_t sailors() const override { return current().sailors; }
    std::string materialId() const override { return current().materialId; }
    std::int32_t materialKoef() const override { return current().materialKoef; }
    ObjectType rewardType() const { return current().rewardType; }
    const std::string& rewardId() const { return current().rewardId; }
    std::int32_t rewardAmount() const { return current().rewardAmount; }
    const std::string& friendId() const { return current().friendId; }
    const std::string& firstname() const { return current().firstname; }
    const std::string& lastname() const { return current().lastname; }
    /// Empty when there is no picture.
    std::string avatarUrl() const;

    std::int32_t progress() const override { return current().progress; }
    std::int32_t goalProgress() const override { return current().goalProgress; }
    void updateProgress(std::int32_t value) override;
    bool isFinalProgressOnTheWay() const override { return remaining() <= 0; }
    bool confirmationPending() const override { return !done() && progress() >= goalProgress(); }
    bool done() const override { return current().done; }
    void setDone(bool done) override;
    bool isShown() const override { return !isHidden(); }

protected:
    Errand errand() const override { return {Errand::DELIVER, sailors(), materialKoef()}; }
    Errand errandOf(const ShipModel& ship, std::int32_t targetLevel) const override;

private:
    const SocialContractorData& current() const;
    const SocialContractorData* findContract(std::string_view objectId) const;

    std::vector<SocialContractorData> _contracts;  ///< as they came; none ever leaves
    std::size_t _current = 0;
};

}  // namespace brinvale
