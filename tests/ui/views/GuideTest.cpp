/*
 * Keeps the guide to views true to the code. One test builds the table of classes from the live
 * class map and compares it with the part of the page between two marks, or writes it there on
 * request. The other cuts the first example view out of the page, builds it and checks its texts.
 */
#include <filesystem>
#include <fstream>
#include <map>
#include <set>

#include "ui/controls/Button.h"
#include "ui/views/Views.h"

using namespace brinvale;

namespace {

const std::filesystem::path GUIDE = SOURCE_FOLDER "/docs/views.md";

std::string readGuide() {
    std::ifstream file(GUIDE);
    return {std::istreambuf_iterator<char>(file), {}};
}

/// A row for every class that views may name, and for those that they extend.
std::string describeClasses(const UIFramework::ClassMap& classes) {
    // Sorted by name, so that the page doesn't depend on the order of the class map. The loop
    // stops ahead of the class without a parent, so each table kept here has one and the code
    // below may follow parent() once without a check.
    std::map<std::string, const ClassTable*> tables;
    for (const auto& [name, table] : classes)
        for (const ClassTable* each = table; each && each->parent(); each = each->parent()) tables[each->name()] = each;

    std::string rows = "| class | extends | properties |\n|---|---|---|\n";
    for (const auto& [name, table] : tables) {
        // Classes that are merely extended, and can't be named in a view, stand in parentheses.
        const bool isNamed = classes.contains(name);
        rows += "| " + (isNamed ? name : "(" + name + ")") + " | ";
        if (table->parent()->parent()) rows += table->parent()->name();
        rows += " | ";
        std::set<std::string> own;
        for (const auto& [property, access] : table->properties()) {
            const auto* inherited = table->parent()->property(property);
            // Leaves out what can't be set and what is inherited with the same type, so a property
            // shows up again in a subclass just when its type changes.
            if (access.set && (!inherited || inherited->type != access.type))
                own.insert("`" + property + " " + access.type + "`");
        }
        for (const std::string& property : own) rows += (property == *own.begin() ? "" : ", ") + property;
        rows += " |\n";
    }
    return rows;
}

}  // namespace

// When classes have changed: WRITE_GUIDE=1 build/check/test-ui --gtest_filter='Guide.*'
TEST(Guide, ListsTheClassesAsTheyAre) {
    headless::Views views;
    const std::string BEGIN = "written by the test of this page -->\n", END = "<!-- end of classes -->";
    std::string guide = readGuide();
    const std::size_t begin = guide.find(BEGIN) + BEGIN.size();
    const std::size_t end = guide.find(END);
    // With the marks the wrong way round, the length end - begin would wrap to a huge number.
    ASSERT_LE(begin, end);

    const std::string classes = describeClasses(views.screen->classMap());
    // Being set is enough, whatever the value. This run then compares nothing, so a second one
    // without the variable has to confirm the page.
    if (std::getenv("WRITE_GUIDE"))
        std::ofstream(GUIDE) << guide.replace(begin, end - begin, classes);
    else
        EXPECT_EQ(guide.substr(begin, end - begin), classes);
}

TEST(Guide, ItsFirstViewWorks) {
    const std::string guide = readGuide();
    // Skips the fence and its line break, 4 characters, so that the text begins with View.
    const std::size_t begin = guide.find("```\nView\n") + 4;
    headless::Views views;
    const auto view = views.view(guide.substr(begin, guide.find("```", begin) - begin),
                                 {{"model/scene/village.txt", "View\n  Group\n"}});
    EXPECT_EQ(headless::component<Label>(view, "lblHello")->text(), "Ahoy!");
    EXPECT_EQ(headless::component<Button>(view, "btnSail")->text(), "Cast off");
}
