/*
 * Reads animation elements from an XML text into a map from id to steps. An element without an id
 * ends the reading with an error, while unreadable steps cost only their own animation.
 */
#include "ui/serialize/parse/AnimationNode.h"

#include "base/Log.h"
#include "platform/Xml.h"
#include "ui/base/UIError.h"

namespace brinvale {

AnimationNode::AnimationNode(std::string_view text, std::string_view file) {
    const XmlDocument document = XmlDocument::parse(text, file);
    for (const XmlNode animation : document.root().children("animation")) {
        if (!animation.has("id")) throw UIError(std::string(file) + ": an animation has no id");
        const std::string id(animation.attribute("id"));
        Ref<UIAnimation> steps;
        try {
            if (const XmlNode sequence = animation.child("tweenSequence")) steps = UIAnimation::parse(sequence);
        } catch (const UIError& error) {
            // Steps are still null here, and the id is stored with them.
            log.warn("{0}: animation \"{1}\" is left out: {2}", {file, id, error.message()});
        }
        _animations.set(id, steps);
    }
}

}  // namespace brinvale
