/*
 * Builds a SkeletonData from parsed JSON, beginning with what others refer to: bones, slots, the
 * default skin's pictures, constraints and then animations. Names are searched in the lists read
 * so far, and what stays are indices or pointers to regions. The keys of every timeline go through
 * readKeys(), which is given a function that takes the numbers from one key, and add() keeps the
 * result. A reference to a missing bone, slot or constraint ends the reading with an Error from
 * fail(), so no half-read skeleton is returned.
 */
#include <algorithm>
#include <array>
#include <cmath>
#include <initializer_list>

#include "base/Error.h"
#include "base/Numbers.h"
#include "platform/Codecs.h"
#include "platform/Json.h"
#include "skeleton/Timeline.h"

namespace brinvale {

/// Turns the editor's JSON into a skeleton. Names become places in lists, so that nothing is looked up while it moves.
class SkeletonReader {
public:
    SkeletonReader(const Json& file, const std::string& name, const SkeletonData::FindPicture& findPicture)
        : _file(file), _name(name), _findPicture(findPicture) {
        // From version 4 on, curves are told in seconds and values instead of parts of the way.
        _curvesAreAbsolute = parseLeadingInt(file["skeleton"]["spine"].asText()) >= 4;
    }

    std::shared_ptr<const SkeletonData> read() {
        if (!_file["bones"].isList()) fail("it has no bones");
        for (const Json& bone : _file["bones"].items()) readBone(bone);
        for (const Json& slot : _file["slots"].items()) readSlot(slot);
        readSkin();
        for (const Json& constraint : _file["ik"].items()) readIk(constraint);
        for (const Json& constraint : _file["transform"].items()) readTransform(constraint);
        // Animations hold indices into this list, so it needs its final order before they are
        // read. Where order is equal, ik constraints stay before transform ones, each kind as in
        // the file.
        std::stable_sort(_data->_constraints.begin(), _data->_constraints.end(),
                         [](const auto& a, const auto& b) { return a->order < b->order; });
        for (const auto& [name, animation] : _file["animations"].members()) readAnimation(name, animation);
        return _data;
    }

private:
    struct Number {
        const char* name;
        double otherwise;
        const char* alsoNamed = nullptr;  // in other versions of the format

        // The second name counts only when the first is absent: with "value" and "angle", a key
        // that has only "angle": 30 gives 30, and one with neither gives otherwise.
        double read(const Json& from) const {
            return from.has(name) || !alsoNamed ? from[name].asNumber(otherwise) : from[alsoNamed].asNumber(otherwise);
        }
    };
    using Numbers = std::vector<Number>;

    [[noreturn]] void fail(const std::string& reason) const {
        throw Error("The skeleton " + _name + " can't be read: " + reason);
    }

    // Fails instead of returning an index past the end, so callers can use the result unchecked.
    template <class Things>
    std::size_t find(const Things& things, const std::string& name, const char* what) const {
        const auto found = std::find_if(things.begin(), things.end(), [&](const auto& t) { return t.name == name; });
        if (found == things.end()) fail("there is no " + std::string(what) + " \"" + name + "\"");
        return static_cast<std::size_t>(found - things.begin());
    }
    std::size_t findBone(const Json& name) const { return find(_data->_bones, name.asText(), "bone"); }
    std::size_t findSlot(const std::string& name) const { return find(_data->_slots, name, "slot"); }
    std::size_t findConstraint(const std::string& name) const {
        const auto& all = _data->_constraints;
        const auto found = std::find_if(all.begin(), all.end(), [&](const auto& c) { return c->name == name; });
        if (found == all.end()) fail("there is no constraint \"" + name + "\"");
        return static_cast<std::size_t>(found - all.begin());
    }

    // Takes red, green, blue and an optional alpha as pairs of hex digits: "ff8000" becomes 1,
    // 0.502 and 0 with alpha 1.
    Tint readColor(const Json& color) const {
        if (!color) return {};
        Bytes channels;
        try {
            channels = hexDecode(color.asText());
        } catch (const Error&) {
            // It is told with the skeleton's name, as a colour that is too short.
        }
        if (channels.size() < 3) fail("\"" + color.asText() + "\" is no colour");
        return {channels[0] / 255.0, channels[1] / 255.0, channels[2] / 255.0,
                channels.size() > 3 ? channels[3] / 255.0 : 1};
    }

    void readBone(const Json& from) {
        static const struct {
            const char* name;
            Inherit inherit;
        } WAYS[] = {{"onlyTranslation", Inherit::NOTHING},
                    {"noRotationOrReflection", Inherit::NO_ROTATION},
                    {"noScale", Inherit::NO_SCALE},
                    {"noScaleOrReflection", Inherit::NO_SCALE_OR_MIRROR}};
        Bone bone{.name = from["name"].asText(),
                  .length = from["length"].asNumber(),
                  .pose = {.x = from["x"].asNumber(),
                           .y = from["y"].asNumber(),
                           .rotation = from["rotation"].asNumber(),
                           .scaleX = from["scaleX"].asNumber(1),
                           .scaleY = from["scaleY"].asNumber(1),
                           .shearX = from["shearX"].asNumber(),
                           .shearY = from["shearY"].asNumber()}};
        // Only bones read before this one can be found, so a file that lists a child before its
        // parent fails here. Skeleton::place() relies on that order.
        if (from.has("parent")) bone.parent = findBone(from["parent"]);
        const std::string way = from[from.has("inherit") ? "inherit" : "transform"].asText();
        for (const auto& [name, inherit] : WAYS)
            if (way == name) bone.inherit = inherit;
        _data->_bones.push_back(std::move(bone));
    }

    void readSlot(const Json& from) {
        Slot slot;
        slot.name = from["name"].asText();
        slot.bone = findBone(from["bone"]);
        slot.color = readColor(from["color"]);
        _data->_slots.push_back(std::move(slot));
    }

    /// Older files have the skins as a map by their names, later ones as a list. Only the default skin is ever worn.
    void readSkin() {
        if (_file["skins"].isList()) {
            for (const Json& skin : _file["skins"].items())
                if (skin["name"].asText() == "default") readRegions(skin["attachments"]);
        } else {
            readRegions(_file["skins"]["default"]);
        }
        // This takes a second walk over the slots, because slot.region points into regions, which
        // have only now been filled.
        for (const Json& from : _file["slots"].items()) {
            Slot& slot = _data->_slots[findSlot(from["name"].asText())];
            slot.region = slot.regions.find(from["attachment"].asText());
        }
    }

    void readRegions(const Json& slots) {
        static constexpr std::array NOT_SHOWN = {"mesh", "linkedmesh", "boundingbox", "path", "point", "clipping"};
        for (const auto& [slotName, attachments] : slots.members()) {
            Slot& slot = _data->_slots[findSlot(slotName)];
            for (const auto& [key, from] : attachments.members()) {
                const std::string type = from.has("type") ? from["type"].asText() : "region";
                if (std::find(NOT_SHOWN.begin(), NOT_SHOWN.end(), type) != NOT_SHOWN.end()) continue;
                if (type != "region") fail("\"" + type + "\" is no kind of attachment");

                // A key "hand" with the name "left-hand" and no path asks for the picture
                // "left-hand" but is stored under "hand", by which slots and animations refer to
                // it.
                Region region{.name = from.has("name") ? from["name"].asText() : key,
                              .x = from["x"].asNumber(),
                              .y = from["y"].asNumber(),
                              .scaleX = from["scaleX"].asNumber(1),
                              .scaleY = from["scaleY"].asNumber(1),
                              .rotation = from["rotation"].asNumber()};
                region.texture = _findPicture(from.has("path") ? from["path"].asText() : region.name);
                if (region.texture) slot.regions.set(key, std::move(region));
            }
        }
    }

    // Reads what both kinds of constraint share. The numbers go to the same positions in
    // constraint->mix as they have in the list, and the bones may come as a list, as a single
    // "bone" or as both.
    template <class T>
    std::unique_ptr<T> readConstraint(const Json& from, const Numbers& mix) {
        auto constraint = std::make_unique<T>();
        constraint->name = from["name"].asText();
        constraint->order = from["order"].asInt();
        constraint->target = findBone(from["target"]);
        for (const Json& bone : from["bones"].items()) constraint->bones.push_back(findBone(bone));
        if (from.has("bone")) constraint->bones.push_back(findBone(from["bone"]));
        if (constraint->bones.empty()) fail("the constraint \"" + constraint->name + "\" moves no bone");
        for (std::size_t i = 0; i < mix.size(); ++i) constraint->mix[i] = mix[i].read(from);
        return constraint;
    }

    // Serves the constraint and the keys of its timeline, so the four positions agree. A field
    // left out of a key takes the default here, not the constraint's own value; a missing
    // "bendPositive" counts as true.
    static Keys::Values readIkMix(const Json& from) {
        return {from["mix"].asNumber(1), !from.has("bendPositive") || from["bendPositive"] ? 1.0 : 0.0,
                from["compress"] ? 1.0 : 0.0, from["stretch"] ? 1.0 : 0.0};
    }

    void readIk(const Json& from) {
        auto constraint = readConstraint<IkConstraint>(from, {});
        if (constraint->bones.size() > 2) fail("\"" + constraint->name + "\" bends more than two bones");
        constraint->mix = readIkMix(from);
        _data->_constraints.push_back(std::move(constraint));
    }

    // The position in this list is the position in the mix, for the constraint and for its
    // timeline's keys alike, so the order can't change here alone. One older number can fill two
    // places: "translateMix": 0.5 gives 0.5 for both x and y.
    static const Numbers& transformMix() {
        static const Numbers numbers = {{"rotateMix", 1, "mixRotate"}, {"translateMix", 1, "mixX"},
                                        {"translateMix", 1, "mixY"},   {"scaleMix", 1, "mixScaleX"},
                                        {"scaleMix", 1, "mixScaleY"},  {"shearMix", 1, "mixShearY"}};
        return numbers;
    }

    void readTransform(const Json& from) {
        auto constraint = readConstraint<TransformConstraint>(from, transformMix());
        // A scale left out is 0 here, not the 1 that BonePose starts with, so both scales have to
        // be set.
        constraint->offset = {.x = from["x"].asNumber(),
                              .y = from["y"].asNumber(),
                              .rotation = from["rotation"].asNumber(),
                              .scaleX = from["scaleX"].asNumber(),
                              .scaleY = from["scaleY"].asNumber(),
                              .shearY = from["shearY"].asNumber()};
        constraint->isLocal = static_cast<bool>(from["local"]);
        constraint->isRelative = static_cast<bool>(from["relative"]);
        _data->_constraints.push_back(std::move(constraint));
    }

    /// Reads the keys of a timeline. `values` takes the numbers of one key; the first so many move between the keys.
    template <class Values>
    Keys readKeys(const Json& list, std::size_t moving, Values values) const {
        Keys keys(moving);
        for (const Json& from : list.items()) {
            // values is called once for each key, in the order of the file. Callers rely on this:
            // some append to a list that runs beside the keys, and rotation carries its angle from
            // key to key.
            Keys::Key key{.time = from["time"].asNumber(), .values = values(from)};
            key.isStepped = from["curve"].asText() == "stepped";
            if (!keys.isEmpty()) {
                if (key.time < keys.duration()) fail("an animation's keys go back in time");
                // The file keeps a curve with the key it starts from, but the key it leads to is
                // needed as well to work it out. So the curve of the key before is read once this
                // one is known. The pointer difference is this key's index in the list.
                readCurves(list[static_cast<int>(&from - list.items().data()) - 1], keys.last(), key, moving);
            }
            keys.add(std::move(key));
        }
        return keys;
    }

    // Adds to key one curve for each moving number, as two handles of a time and a value. If
    // "curve" is neither a list nor a number, it adds none.
    void readCurves(const Json& from, Keys::Key& key, const Keys::Key& next, std::size_t moving) const {
        const Json& curve = from["curve"];
        if (!curve.isList() && !curve.isNumber()) return;
        const double length = next.time - key.time;
        for (std::size_t i = 0; i < moving; ++i) {
            const double start = key.values[i], way = next.values[i] - start;
            std::array<double, 4> handles{};
            if (curve.isNumber()) {
                handles = {curve.asNumber(), from["c2"].asNumber(), from["c3"].asNumber(1), from["c4"].asNumber(1)};
            } else {
                // Absolute curves have four numbers for each moving value, so those of the second
                // value start at index 4. Otherwise all values share the first four.
                const int first = _curvesAreAbsolute ? static_cast<int>(i) * 4 : 0;
                for (int h = 0; h < 4; ++h) handles[static_cast<std::size_t>(h)] = curve[first + h].asNumber();
            }
            // Handles count as parts of the way at first: from 10 to 30, a handle value of 0.1
            // becomes 10 + 20 * 0.1 = 12.
            Keys::Curve result{handles[0], start + way * handles[1], handles[2], start + way * handles[3]};
            // Absolute values stay as they are and only the times become parts: between keys at 2
            // and 4 seconds, a handle at 2.5 seconds gives 0.25. Keys at the same time have length
            // 0, by which nothing can be divided.
            if (_curvesAreAbsolute && length > 0)
                result = {(handles[0] - key.time) / length, handles[1], (handles[2] - key.time) / length, handles[3]};
            // With both handle times between 0 and 1, time never runs backwards along a cubic
            // curve. The values aren't clamped, so a movement may overshoot.
            result.firstTime = std::clamp(result.firstTime, 0.0, 1.0);
            result.secondTime = std::clamp(result.secondTime, 0.0, 1.0);
            key.curves.push_back(result);
        }
    }

    template <class T>
    void add(SkeletonAnimation& animation, T timeline) {
        // RegionTimeline and DrawOrderTimeline index their lists by the key reached, so a timeline
        // without keys must not be kept.
        if (timeline.keys.isEmpty()) return;
        animation.duration = std::max(animation.duration, timeline.keys.duration());
        animation.timelines.push_back(std::make_unique<T>(std::move(timeline)));
    }

    void readAnimation(const std::string& name, const Json& from) {
        SkeletonAnimation animation{.name = name};
        for (const auto& [slot, timelines] : from["slots"].members())
            for (const auto& [kind, keys] : timelines.members())
                readSlotTimeline(animation, findSlot(slot), kind, keys);
        for (const auto& [bone, timelines] : from["bones"].members())
            for (const auto& [kind, keys] : timelines.members())
                readBoneTimeline(animation, findBone(bone), kind, keys);
        for (const auto& [constraint, keys] : from["ik"].members()) {
            MixTimeline timeline;
            timeline.constraint = findConstraint(constraint);
            // Only "mix" moves between the keys; the other three are switches of 0 or 1.
            timeline.keys = readKeys(keys, 1, readIkMix);
            add(animation, std::move(timeline));
        }
        for (const auto& [constraint, keys] : from["transform"].members()) {
            MixTimeline timeline;
            timeline.constraint = findConstraint(constraint);
            timeline.keys = readKeys(keys, transformMix().size(), [](const Json& key) {
                Keys::Values values{};
                for (std::size_t i = 0; i < transformMix().size(); ++i) values[i] = transformMix()[i].read(key);
                return values;
            });
            add(animation, std::move(timeline));
        }
        readDrawOrder(animation, from[from.has("drawOrder") ? "drawOrder" : "draworder"]);
        _data->_animations.push_back(std::move(animation));
    }

    // A kind that KINDS doesn't list adds no timeline. The members of a kind and the numbers of a
    // key belong together by index.
    void readBoneTimeline(SkeletonAnimation& animation, std::size_t bone, const std::string& kind, const Json& list) {
        struct Kind {
            const char* name;
            std::vector<BoneTimeline::Member> members;
            bool multiplies;
        };
        static const Kind KINDS[] = {
            {"rotate", {&BonePose::rotation}, false},
            {"translate", {&BonePose::x, &BonePose::y}, false},
            {"translatex", {&BonePose::x}, false},
            {"translatey", {&BonePose::y}, false},
            {"scale", {&BonePose::scaleX, &BonePose::scaleY}, true},
            {"scalex", {&BonePose::scaleX}, true},
            {"scaley", {&BonePose::scaleY}, true},
            {"shear", {&BonePose::shearX, &BonePose::shearY}, false},
            {"shearx", {&BonePose::shearX}, false},
            {"sheary", {&BonePose::shearY}, false},
        };
        for (const Kind& known : KINDS) {
            if (kind != known.name) continue;
            // A number left out has to leave the drawn pose alone, which takes 1 for a factor and
            // 0 for an addition.
            const double otherwise = known.multiplies ? 1 : 0;
            const Numbers numbers = known.members.size() == 1 ? Numbers{{"value", otherwise, "angle"}}
                                                              : Numbers{{"x", otherwise}, {"y", otherwise}};
            const bool turns = kind == "rotate" && !_curvesAreAbsolute;
            // Holds the angle of the key before, already unrolled: keys at 170 and -170 become 170
            // and 190, because the remainder of -340 by 360 is 20. The first key is measured from
            // 0, so 270 becomes -90.
            double before = 0;
            BoneTimeline timeline;
            timeline.bone = bone;
            timeline.members = known.members;
            timeline.multiplies = known.multiplies;
            timeline.keys = readKeys(list, numbers.size(), [&](const Json& key) {
                Keys::Values values{};
                for (std::size_t i = 0; i < numbers.size(); ++i) values[i] = numbers[i].read(key);
                // Older files mean the shorter way round.
                if (turns) before = values[0] = before + std::remainder(values[0] - before, 360);
                return values;
            });
            add(animation, std::move(timeline));
        }
    }

    void readSlotTimeline(SkeletonAnimation& animation, std::size_t slot, const std::string& kind, const Json& list) {
        if (kind == "attachment") {
            RegionTimeline timeline;
            timeline.slot = slot;
            // regions gets one entry for each key, since RegionTimeline::apply() finds the picture
            // by the key's index.
            timeline.keys = readKeys(list, 0, [&](const Json& key) {
                timeline.regions.push_back(_data->_slots[slot].regions.find(key["name"].asText()));
                return Keys::Values{};
            });
            return add(animation, std::move(timeline));
        }
        ColorTimeline timeline;
        timeline.slot = slot;
        // The members stand in the order of the values below. With "rgb" the values hold an alpha
        // too, but without a member for it the slot's alpha isn't touched.
        if (kind == "color" || kind == "rgba") timeline.members = {&Tint::red, &Tint::green, &Tint::blue, &Tint::alpha};
        if (kind == "rgb") timeline.members = {&Tint::red, &Tint::green, &Tint::blue};
        if (kind == "alpha") timeline.members = {&Tint::alpha};
        if (timeline.members.empty()) return;  // a second, dark colour, which pictures here don't have
        timeline.keys = readKeys(list, timeline.members.size(), [&](const Json& key) {
            if (kind == "alpha") return Keys::Values{key["value"].asNumber(1)};
            const Tint color = readColor(key["color"]);
            return Keys::Values{color.red, color.green, color.blue, color.alpha};
        });
        add(animation, std::move(timeline));
    }

    void readDrawOrder(SkeletonAnimation& animation, const Json& list) {
        const std::size_t count = _data->_slots.size();
        DrawOrderTimeline timeline;
        // With four slots, moving slot 0 by 2 puts it at place 2; slots 1, 2 and 3 fill the places
        // 0, 1 and 3, which makes 1, 2, 0, 3. The value count marks a free place, since no slot
        // has that index.
        timeline.keys = readKeys(list, 0, [&](const Json& key) {
            // The slots that move take their places; the others fill the rest in their order.
            std::vector<std::size_t> order(count, count);
            std::vector<bool> isPlaced(count);
            for (const Json& change : key["offsets"].items()) {
                const std::size_t slot = findSlot(change["slot"].asText());
                const double place = static_cast<double>(slot) + change["offset"].asNumber();
                // The range is checked before the cast to an unsigned index, and in a form that a
                // NaN fails too. Refusing a second change to a slot or place leaves as many free
                // slots as free places, so next below can't run past the end.
                if (!(place >= 0 && place < static_cast<double>(count)) || isPlaced[slot] ||
                    order[static_cast<std::size_t>(place)] != count)
                    fail("an animation's drawing order has no place for \"" + change["slot"].asText() + "\"");
                order[static_cast<std::size_t>(place)] = slot;
                isPlaced[slot] = true;
            }
            std::size_t next = 0;
            for (std::size_t& place : order) {
                if (place != count) continue;
                while (isPlaced[next]) ++next;
                place = next++;
            }
            timeline.orders.push_back(std::move(order));
            return Keys::Values{};
        });
        add(animation, std::move(timeline));
    }

    const Json& _file;
    const std::string& _name;
    const SkeletonData::FindPicture& _findPicture;
    // std::make_shared couldn't reach the private constructor, which is open to this class as a
    // friend.
    const std::shared_ptr<SkeletonData> _data{new SkeletonData};
    bool _curvesAreAbsolute;
};

// Both are defined here because the header only declares Constraint and Timeline, while destroying
// the lists of unique_ptr needs the complete types.
SkeletonData::SkeletonData() = default;
SkeletonData::~SkeletonData() = default;

const SkeletonAnimation* SkeletonData::animation(std::string_view name) const {
    for (const SkeletonAnimation& animation : _animations)
        if (animation.name == name) return &animation;
    return nullptr;
}

std::shared_ptr<const SkeletonData> SkeletonData::read(std::string_view json, const std::string& name,
                                                       const FindPicture& findPicture) {
    // The reader keeps only references to its arguments, so it is used up within this one
    // statement, at whose end temporaries are destroyed.
    return SkeletonReader(parseJson(json, name), name, findPicture).read();
}

}  // namespace brinvale
