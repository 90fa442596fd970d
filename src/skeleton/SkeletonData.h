#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/OrderedMap.h"
#include "engine/Texture.h"

namespace brinvale {

class Constraint;
class Timeline;

/// A place beside its parent. Angles are degrees, counter-clockwise; y points up.
struct BonePose {
    double x = 0, y = 0, rotation = 0, scaleX = 1, scaleY = 1, shearX = 0, shearY = 0;
};

/// What a bone takes over from its parent, besides its place.
enum class Inherit { ALL, NOTHING, NO_ROTATION, NO_SCALE, NO_SCALE_OR_MIRROR };

struct Bone {
    static constexpr std::size_t NONE = static_cast<std::size_t>(-1);

    std::string name;
    std::size_t parent = NONE;
    double length = 0;
    BonePose pose;
    Inherit inherit = Inherit::ALL;
};

/// A picture at a bone.
struct Region {
    std::string name;
    Ref<Texture> texture;
    double x = 0, y = 0, scaleX = 1, scaleY = 1;
    double rotation = 0;  ///< degrees, counter-clockwise
};

/// A place for one picture at a time.
struct Slot {
    std::string name;
    std::size_t bone = 0;
    Tint color;
    const Region* region = nullptr;
    OrderedMap<std::string, Region> regions;  ///< of the default skin
};

struct SkeletonAnimation {
    std::string name;
    double duration = 0;  ///< seconds
    std::vector<std::unique_ptr<const Timeline>> timelines;
};

/// A skeleton as it was drawn: bones, pictures and animations. Any number of Skeletons can move by it.
class SkeletonData {
public:
    /// The picture of that path; none leaves the attachment out.
    using FindPicture = std::function<Ref<Texture>(const std::string& path)>;

    /// Reads a skeleton in the JSON format of the Spine editor. An Error names the file and what is wrong with it.
    static std::shared_ptr<const SkeletonData> read(std::string_view json, const std::string& name,
                                                    const FindPicture& findPicture);
    ~SkeletonData();

    const std::vector<Bone>& bones() const { return _bones; }
    const std::vector<Slot>& slots() const { return _slots; }
    /// In the order in which they act.
    const std::vector<std::unique_ptr<const Constraint>>& constraints() const { return _constraints; }
    /// The animation, or none.
    const SkeletonAnimation* animation(std::string_view name) const;

private:
    friend class SkeletonReader;
    SkeletonData();

    std::vector<Bone> _bones;  // parents before their children
    std::vector<Slot> _slots;
    std::vector<std::unique_ptr<const Constraint>> _constraints;
    std::vector<SkeletonAnimation> _animations;
};

}  // namespace brinvale
