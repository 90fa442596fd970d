/*
 * Holds the client's expectation of level, experience, materials and captains, and checks it
 * against the server's push. A snapshot is either filled by its owner, with climb() turning
 * surplus experience into levels, or read from a push by ofPush(). compare() then writes a line of
 * text for each difference and changes nothing.
 */
#include "client/service/connection/StateSnapshot.h"

#include <limits>

#include "base/Numbers.h"

namespace brinvale {

double StateSnapshot::materialAmount(std::string_view id) const {
    const double* amount = _materials.find(id);
    // Not-a-number is unequal to every value, so compare() reports a pushed material that the
    // client lacks, even at amount 0.
    return amount ? *amount : std::numeric_limits<double>::quiet_NaN();
}

void StateSnapshot::climb(double xpNext, const std::function<double(int)>& xpOf) {
    double left = xp;
    // At level 3 with 250 xp, 100 needed now, then 120 and 200: 150 is left at level 4, 30 at
    // level 5, and the loop stops. It ends only when xpOf gives more than what is left.
    while (left >= xpNext) {
        left -= xpNext;
        xpNext = xpOf(++level);
    }
    xp = toInt32(left);
}

StateSnapshot StateSnapshot::ofPush(const XmlNode& push, int playerLevel) {
    StateSnapshot snapshot;
    snapshot.level = parseLeadingInt(push.textOf("level_up"));
    // A level of 0 is read as a push without a level, so the player's own is kept.
    if (snapshot.level == 0) snapshot.level = playerLevel;
    snapshot.xp = parseLeadingInt(push.textOf("xp"));
    snapshot.sailors = parseLeadingInt(push.textOf("sailors"));
    for (const XmlNode item : push.child("material").children("item"))
        snapshot.addMaterial(std::string(item.textOf("def_id")), parseReal(item.textOf("value")));
    for (const XmlNode item : push.child("captain").children("item"))
        snapshot.addCaptain(std::string(item.textOf("inst_id")),
                            {parseLeadingInt(item.textOf("charges")), std::string(item.textOf("def_id")), ""});
    return snapshot;
}

std::string StateSnapshot::compare(const XmlNode& push, int playerLevel) const {
    std::string report;
    const auto line = [&](std::string_view what, std::string_view client, std::string_view server) {
        report.append(what).append(" client ").append(client).append(" server ").append(server).append("\n");
    };

    // The snapshot is compared with the player's level after the push. The pushed number decides
    // nothing and just appears in the line.
    if (const XmlNode pushed = push.child("level_up"); pushed && level != playerLevel)
        line("LEVEL discrepancy,", toText(level), toText(parseLeadingInt(pushed.text())));

    // Walks what the push contains, so a push without xp or materials gives no lines about them.
    for (const XmlNode pushed : push.children()) {
        if (pushed.name() == "xp") {
            const int server = parseLeadingInt(pushed.text());
            if (server != xp) line("XP discrepancy,", toText(xp), toText(server));
        } else if (pushed.name() == "material") {
            for (const XmlNode item : pushed.children("item")) {
                const std::string id(item.textOf("def_id"));
                const double server = parseReal(item.textOf("value"));
                if (server != materialAmount(id))
                    line("MATERIAL discrepancy, material id " + id, toText(materialAmount(id)), toText(server));
            }
        } else if (pushed.name() == "captain") {
            for (const XmlNode item : pushed.children("item")) {
                const std::string id(item.textOf("inst_id"));
                const Captain* own = captain(id);
                const int server = parseLeadingInt(item.textOf("charges"));
                // Unlike a material, a captain that the snapshot doesn't know is passed over.
                if (own && own->charges != server)
                    line("CAPTAINS discrepancy, captain type " + own->type + " objectId " + id + " defId " + own->defId,
                         toText(own->charges), toText(server));
            }
        }
    }
    return report;
}

}  // namespace brinvale
