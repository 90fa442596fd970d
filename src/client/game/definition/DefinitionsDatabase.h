#pragma once

#include <array>
#include <optional>

#include "base/OrderedMap.h"
#include "client/game/definition/Definition.h"

namespace brinvale {

class ZipArchive;

/// The static game data of a run: every definition by its kind and id. Filled once, from the definitions archive.
class DefinitionsDatabase : public Object {
public:
    using Definitions = OrderedMap<std::string, Ref<Definition>>;

    /// Reads every file of the archive whose name the game knows. Throws when one isn't XML, or they are too large.
    void readArchive(const ZipArchive& archive);

    /// Reads the items of one file and answers what it has made of them. Files of one kind add up; of two definitions
    /// with the same id the later one stays.
    std::vector<Ref<Definition>> updateData(const XmlNode& root, ObjectType kind);

    /// The definition; nothing, and a warning, when there is none.
    Ref<Definition> getDefinition(ObjectType kind, std::string_view defId) const;
    template <class T>
    Ref<T> getDefinition(ObjectType kind, std::string_view defId) const {
        return std::dynamic_pointer_cast<T>(getDefinition(kind, defId));
    }

    /// Whether there is such a definition, without a word when there isn't.
    bool hasDefinition(ObjectType kind, std::string_view defId) const;

    /// All definitions of a kind, in the order of their file; nullptr when no file of the kind was read.
    const Definitions* getData(ObjectType kind) const;

    /// The same as a list; empty when there is no file.
    template <class T>
    std::vector<Ref<T>> listOf(ObjectType kind) const {
        std::vector<Ref<T>> list;
        if (const Definitions* definitions = getData(kind))
            for (const auto& [id, definition] : *definitions)
                if (auto typed = std::dynamic_pointer_cast<T>(definition)) list.push_back(std::move(typed));
        return list;
    }

    /// The kind whose definitions a file holds, by the file's name up to its first point; NULL_TYPE for any other.
    static ObjectType getObjectTypeForFilename(std::string_view base);
    /// Whether things of a kind have definitions at all.
    static bool hasFile(ObjectType kind);

protected:
    void onDispose() override;

private:
    std::array<std::optional<Definitions>, ObjectType::COUNT> _definitions;
};

}  // namespace brinvale
