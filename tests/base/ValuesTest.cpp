/*
 * Fixes the exact results of the basic value types: number conversions, the ordered map,
 * properties reached by name, promises and logging. The conversions are tables of input and
 * expected output, with the edge cases next to the plain ones. The later tests run a short story
 * each and compare one text or list at the end, so that order counts as much as content.
 */
#include <cmath>
#include <limits>

#include "base/ClassTable.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "base/ProcessState.h"
#include "base/Promise.h"

using namespace brinvale;

TEST(Numbers, ConvertAsTheServerDoes) {
    // The fraction is cut off and the rest wraps at 2^32: 4294967297 is 2^32 + 1 and gives 1,
    // while 2^31 turns into the lowest int. NaN and infinity give 0, and so does 1e300, a multiple
    // of 2^32.
    struct {
        double value;
        int expected;
    } wrapped[] = {
        {3.9, 3}, {-3.9, -3},    {4294967297.0, 1}, {2147483648.0, -2147483647 - 1}, {-4294967297.5, -1},
        {NAN, 0}, {INFINITY, 0}, {1e300, 0},
    };
    for (auto& c : wrapped) EXPECT_EQ(toInt32(c.value), c.expected) << c.value;

    // Plain digits are used from 0.000001 up to below 1e21 and an exponent beyond that. Negative
    // zero loses its sign.
    struct {
        double value;
        const char* expected;
    } texts[] = {
        {0, "0"},
        {-0.0, "0"},
        {100000, "100000"},
        {0.1, "0.1"},
        {-12.5, "-12.5"},
        {1e20, "100000000000000000000"},
        {1e21, "1e+21"},
        {1.5e-7, "1.5e-7"},
        {0.000001, "0.000001"},
        {123456789.125, "123456789.125"},
        {NAN, "NaN"},
        {-INFINITY, "-Infinity"},
    };
    for (auto& c : texts) EXPECT_EQ(toText(c.value), c.expected);

    // parseReal() wants the whole text to be a number, allows blanks, hexadecimal and exponents,
    // and takes an empty text as 0. parseLeadingInt() stops at the first character that isn't a
    // decimal digit, so "0x1F" gives 0 and "1e3" gives 1.
    struct {
        const char* text;
        double whole;
        int leading;
    } parsed[] = {
        {"", 0, 0},       {"  12 ", 12, 12}, {"-7.5", -7.5, -7},     {"0x1F", 31, 0},
        {"1e3", 1000, 1}, {".5", .5, 0},     {"12px", NAN, 12},      {"ship", NAN, 0},
        {"--1", NAN, 0},  {"nan", NAN, 0},   {"1e999", INFINITY, 1},
    };
    for (auto& c : parsed) {
        const double whole = parseReal(c.text);
        // NaN is unequal even to itself and needs its own comparison.
        EXPECT_TRUE(whole == c.whole || (std::isnan(whole) && std::isnan(c.whole))) << c.text << ": " << whole;
        EXPECT_EQ(parseLeadingInt(c.text), c.leading) << c.text;
    }

    // Negative values give 1, and an excess as tiny as 1e-10 is forgiven instead of doubling the
    // result.
    const std::pair<double, int> powers[] = {{-5, 1},     {3, 4}, {4.5, 8}, {1024, 1024}, {1024 + 1e-10, 1024},
                                             {1025, 2048}};
    for (const auto& [value, power] : powers) EXPECT_EQ(getNextPowerOfTwo(value), power) << value;
}

// Writing to a key that exists keeps its place, but a key that was erased comes back at the end.
TEST(OrderedMap, KeepsItsOrderThroughChanges) {
    OrderedMap<std::string, int> map{{"wood", 1}, {"stone", 2}, {"iron", 3}};
    map["wood"] = 4;
    map.erase("stone");
    map["stone"] = 5;
    std::string order;
    for (auto& [key, value] : map) order += key + toText(value);
    EXPECT_EQ(order, "wood4iron3stone5");
    EXPECT_EQ(map.find("fish"), nullptr);
}

TEST(ClassTable, ReachesInheritedAndOwnPropertiesByName) {
    struct Boat : Object {
        static const ClassTable& classTable() {
            // Built at the first call, which builds the parent's table before it.
            static const ClassTable table = ClassTable::of<Boat>("Boat", Object::classTable())
                                                .property("load", "Float", &Boat::load, &Boat::setLoad)
                                                .creatable();
            return table;
        }
        const ClassTable& type() const override { return classTable(); }
        double load() const { return _load; }
        void setLoad(double load) { _load = load; }
        double _load = 0;
    };
    struct Tug : Boat {
        static const ClassTable& classTable() {
            static const ClassTable table = ClassTable::of<Tug>("Tug", Boat::classTable())
                                                .property("tows", "Boat", &Tug::tows, &Tug::setTows)
                                                .creatable();
            return table;
        }
        const ClassTable& type() const override { return classTable(); }
        Ref<Boat> tows() const { return _tows; }
        void setTows(const Ref<Boat>& boat) { _tows = boat; }
        Ref<Boat> _tows;
    };
    const Ref<Object> tug = Tug::classTable().make(), boat = Boat::classTable().make();
    // Goes through the object's own type(), so "load", declared by Boat, must be found from Tug as
    // well. The text "12.5" is turned into a number on the way.
    auto set = [&](const char* name, const Value& value) { tug->type().property(name)->set(*tug, value); };
    set("load", "12.5");
    set("tows", boat);
    EXPECT_EQ(tug->type().property("load")->get(*tug), Value(12.5));
    EXPECT_EQ(tug->type().property("tows")->get(*tug), Value(boat));
    set("tows", tug->type().property("load")->get(*tug));
    // A value of the wrong kind clears the property; it neither throws nor leaves the former boat
    // in place.
    EXPECT_TRUE(tug->type().property("tows")->get(*tug).isNone()) << "a number is no boat";
    EXPECT_TRUE(tug->type().isA(Boat::classTable()));
    EXPECT_EQ(tug->type().property("sails"), nullptr);
}

// Only the first outcome counts: the second resolve() is ignored, and so is reject() after
// cancel(), which is heard as the error "Cancelled". Nothing is heard before runLater().
TEST(Promise, TellsItsOutcomeOnceInALaterTurn) {
    std::string heard;
    Deferred<int> voyage, wreck;
    voyage.promise().always(unowned([&] { heard += "end "; })).then(unowned([&](int days) { heard += toText(days); }));
    wreck.promise().failed(unowned([&](const Error& error) { heard += " " + error.message(); }));
    voyage.resolve(3);
    voyage.resolve(4);
    wreck.promise().cancel();
    wreck.reject(Error("sunk"));
    EXPECT_EQ(heard, "");
    Turn::runLater();
    EXPECT_EQ(heard, "end 3 Cancelled");
}

TEST(Log, FillsPlacesAndLetsATargetReplaceTheTargets) {
    struct Page : LogTarget {
        void log(const LogEntry& entry) override {
            // The page is a target twice, so each line comes twice. The error removes all targets
            // while it is being told, yet the second place still gets it, and only the next
            // message goes unheard.
            lines.push_back(entry.line());
            if (entry.isSevere()) Logging::setTargets({});
        }
        std::vector<std::string> lines;
    };
    auto page = std::make_shared<Page>();
    // 3661.5 seconds are one hour, one minute and 1.5 seconds, hence 01:01:01.500.
    Logging::setClock([] { return 3661.5; });
    Logging::setTargets({page, page});
    const Logger log("client.model.ShipModel");
    // Text that is filled in isn't searched for places again, so the argument "{1}" stays as it
    // is, and so does {2}, which has no argument.
    log.warn("{0} of {1}, {0}, {2}", {"{1}", 0.5});
    log.error("Stop");
    log.error("Unheard");
    EXPECT_EQ(page->lines, (std::vector<std::string>{"01:01:01.500 WARN - ShipModel - {1} of 0.5, {1}, {2}",
                                                     "01:01:01.500 WARN - ShipModel - {1} of 0.5, {1}, {2}",
                                                     "01:01:01.500 ERROR - ShipModel - Stop",
                                                     "01:01:01.500 ERROR - ShipModel - Stop"}));
    ProcessState::reset();
}
