#pragma once

#include <functional>
#include <set>
#include <string>
#include <vector>

namespace brinvale::tools {

/// What a view or a style takes from the package around it.
struct Needs {
    std::set<std::string> styles, views, pictures;
};

/// A view or a sheet of styles, with the short forms that docs/views.md tells of spelled out as the game reads them.
class Description {
public:
    /// Gives the source of a part that is included, by its name.
    using PartReader = std::function<std::string(const std::string&)>;

    Description(const std::string& source, const PartReader& readPart);

    std::string text() const;
    /// The line of the source that a line of the text comes from; both count from 1.
    int sourceLine(int line) const;

    /// Of a view.
    Needs needs() const { return needsOf(0, _lines.size()); }

    struct Style {
        std::string id;
        std::string condition;  ///< of its sheet: "loca DE,NL"; empty for all
        int sourceLine;
        Needs needs;
    };
    /// Of a sheet.
    std::vector<Style> styles() const;

private:
    struct Line {
        std::size_t indent;
        std::string word;
        std::string rest;
        int source;
    };

    static std::vector<Line> linesOf(const std::string& source);
    static std::vector<Line> withParts(const std::vector<Line>& lines, const PartReader& readPart, int depth = 0);
    void readProperty(const Line& line, const std::string& owner);
    void addObject(const Line& line, const std::string& property, const std::string& className);
    std::vector<std::vector<std::string>> stateSets() const;
    void makePlain(std::size_t index, const std::vector<std::string>& set);
    Needs needsOf(std::size_t begin, std::size_t end) const;

    std::vector<Line> _lines;
};

}  // namespace brinvale::tools
