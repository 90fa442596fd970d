/*
 * Plays a package's skeleton, draws its slots and moves bound controls with its bones. Starting an
 * animation sets a flag without which neither drawing nor binding takes place. update advances the
 * state, poses the skeleton and then moves the controls; render draws from that pose. On
 * completion the flag drops, listeners are told and the controls go home. Homes must be remembered
 * after binding and before playing, as bound positions are counted from them.
 */
#include "ui/skeleton/GpuSpine.h"

#include <cmath>
#include <numbers>

#include "engine/Batcher.h"
#include "ui/base/Controls.h"
#include "ui/base/UIError.h"
#include "ui/base/UITexture.h"
#include "ui/pkg/UIPackage.h"
#include "ui/utils/ColorUtils.h"

namespace brinvale {

namespace {

std::shared_ptr<const SkeletonData> readSkeleton(const UIPackage& package, const std::string& name) {
    const std::string* json = package.getSpineAnimation(name);
    if (!json) throw UIError("The package has no skeleton \"" + name + "\"");
    try {
        return SkeletonData::read(*json, name, [&](const std::string& path) {
            // A picture that is missing, or whose source is no Texture, is handed to the reader as
            // null.
            const auto texture = package.getTexture(path);
            return texture ? std::dynamic_pointer_cast<Texture>(texture->source()) : nullptr;
        });
    } catch (const Error& error) {
        throw UIError(error.message());
    }
}

}  // namespace

GpuSpine::GpuSpine(const UIPackage& package, const std::string& name)
    : _skeleton(readSkeleton(package, name)), _state(_skeleton.sharedData()) {}

void GpuSpine::init() { _state.onComplete.add(on<&GpuSpine::complete>(this)); }

void GpuSpine::onDispose() {
    _isAnimating = false;
    onFinished.removeAll();
    _bindings.clear();
}

void GpuSpine::setAnimation(int track, const std::string& animation, bool loops) {
    if (!_state.play(track, animation, loops)) throw UIError("Missing spine animation: " + animation);
    _isAnimating = true;
}

void GpuSpine::update(int milliseconds) {
    _state.advance(milliseconds / 1000.0);
    _state.apply(_skeleton);
    _skeleton.update();
    if (_isAnimating) updateBindings();
}

void GpuSpine::complete() {
    // The flag drops before listeners are told, so one that starts the next animation leaves it
    // set.
    _isAnimating = false;
    onFinished.dispatch();
    restoreBindingPositions();
}

void GpuSpine::render(Batcher& batcher, const Point& origin, double scaleX, double scaleY) {
    _drawScale = {scaleX, scaleY};
    if (!_isAnimating) return;
    for (const std::size_t index : _skeleton.drawOrder) {
        const auto& [color, region] = _skeleton.slot(index);
        if (!region) continue;
        // The bone's matrix is split into scale and rotation: a = 0 and b = 2 give a scale of 2
        // and a turn of 90 degrees. Its translation comes in with the centre below.
        const Transform& bone = _skeleton.world(_skeleton.data().slots()[index].bone);
        // The picture stays upright where the bone's own y axis points up.
        Transform place = Transform::scale(scaleX * region->scaleX, scaleY * region->scaleY)
                              .then(Transform::rotate(-region->rotation * std::numbers::pi / 180))
                              .then(Transform::scale(std::hypot(bone.a, bone.b), std::hypot(bone.c, bone.d)))
                              .then(Transform::rotate(std::atan2(bone.b, bone.a)));
        const Point centre = bone.apply({region->x, region->y});
        place.tx = origin.x + centre.x;
        place.ty = origin.y + centre.y;
        batcher.draw(*region->texture, place, color);
    }
}

// Bindings

void GpuSpine::addBinding(const std::string& bone, const Ref<IBaseControl>& control) {
    // The home starts at 0, 0 with scale 1 until setBindingPositions reads the real one.
    if (control) _bindings.set(bone, {control});
}

void GpuSpine::setBindingPositions() {
    for (auto& [bone, home] : _bindings) {
        const IBaseControl& control = *home.control;
        home = {home.control, control.x(), control.y(), control.scaleX(), control.scaleY()};
    }
}

void GpuSpine::restoreBindingPositions() {
    for (const auto& [bone, home] : _bindings) {
        home.control->setX(home.x);
        home.control->setY(home.y);
        home.control->setScaleX(home.scaleX);
        home.control->setScaleY(home.scaleY);
    }
}

void GpuSpine::updateBindings() {
    for (const auto& [name, home] : _bindings) {
        const Transform* bone = _skeleton.world(name);
        if (!bone) continue;
        IBaseControl& control = *home.control;
        // Counted from home each time, so updates don't add up: home 100 and bone 20 give 120 on
        // every call.
        control.setX(home.x + bone->tx);
        control.setY(home.y + bone->ty);
        control.setScaleX(home.scaleX * std::hypot(bone->a, bone->b) * _drawScale.x);
        control.setScaleY(home.scaleY * std::hypot(bone->c, bone->d) * _drawScale.y);

        // The slot is looked up by the bone's name; only an Image takes on its colour.
        const Skeleton::SlotPose* slot = _skeleton.slot(name);
        if (!slot || !dynamic_cast<const Image*>(&control)) continue;
        control.setAlpha(slot->color.alpha);
        control.setColor(fromRGB(slot->color.red, slot->color.green, slot->color.blue));
    }
}

void GpuSpineSkin::draw(Batcher& batcher, const Rect& area, const Tint&) {
    _spine->render(batcher, {area.x + area.width / 2, area.y + area.height / 2}, 1, 1);
}

}  // namespace brinvale
