/*
 * Checks how the animations that ShipViewAnim::of() binds to a scene move a model of two corners.
 * Each test feeds update() the ship's step and the time passed, then reads a corner back. Since
 * corner() applies the matrix to the current positions, it sees a turned part and a bent one
 * alike.
 */
#include <gtest/gtest.h>

#include "client/game/definition/ModelAnimationDefinition.h"
#include "client/render/actor/ShipViewAnim.h"
#include "doubles/TestEngine.h"
#include "engine/scene3d/Scene3D.h"

namespace brinvale::ship_parts_test {

class ShipParts : public testing::Test {
protected:
    ShipParts() { scene->finalise(); }

    /// Where a corner of the part is, as the part's own matrix turns it.
    glm::vec3 corner(std::size_t index) const { return part->matrix() * glm::vec4(part->positions()[index], 1); }

    // Declared first, so it exists before the part and the scene are made and outlives them.
    TestEngine machine;
    const Ref<Model3D> part = make<Model3D>("oar", Model3D::Shape{{{10, 0, 20}, {40, 0, -5}}, {}, {}, {}}, -1, false);
    const Ref<Scene3D> scene = make<Scene3D>(std::vector{part}, std::vector<Scene3D::TextureNode>());
};

TEST_F(ShipParts, AWheelTurnsAboutItsHubWithTheShipsWayOrByItself) {
    // A speed of its own makes the step irrelevant: 10 turns the wheel by 90 degrees and 20 by
    // 180, even with a step of 7.
    const struct { double speed, step, degrees; } cases[] = {{0, 0, 0}, {0, 7, 90}, {10, 0, 90}, {20, 7, 180}};
    for (const auto& c : cases) {
        WheelAnimationDefition wheel;
        wheel.models = {"missing", "oar"};
        wheel.offsets = {{0, 0, 0}, {10, 0, 10}};
        wheel.rotationSpeed = c.speed;
        ShipViewAnim::of(*scene, wheel)->update(c.step, 90);
        EXPECT_NEAR(corner(0).y, -10 * std::sin(c.degrees * M_PI / 180), 1e-4) << c.degrees;
        EXPECT_NEAR(corner(0).z, 10 + 10 * std::cos(c.degrees * M_PI / 180), 1e-4) << c.degrees;
    }
}

TEST_F(ShipParts, AnOarFinishesItsStrokeWhenTheShipStops) {
    PaddleAnimationDefition paddle;
    paddle.models = {"oar"};
    paddle.offsets = {{10, 0, 20}};
    paddle.rotationZ = 30;
    const auto animation = ShipViewAnim::of(*scene, paddle);
    animation->update(1, 500 * M_PI / 2);
    // The corner lies 30 along x from the pivot, so a swing of 30 degrees lifts it by 30 *
    // sin(30°) = 15.
    EXPECT_NEAR(corner(1).y, 15, 1e-4);
    animation->update(0, 450 * M_PI);
    EXPECT_NEAR(corner(1).y, -15, 1e-4);
    animation->update(0, 450 * M_PI), animation->update(0, 100);
    EXPECT_EQ(corner(1).y, 0);
}

TEST_F(ShipParts, BladesRowFromTheirRestWhoeverHasBentThemAndOutliveAFrameOfNoTime) {
    PaddleNewAnimationDefinition paddle;
    paddle.models = {"oar"};
    const auto first = ShipViewAnim::of(*scene, paddle);
    first->update(1, 0);
    first->update(1, 4);  // a quarter of the pull
    EXPECT_EQ(corner(0), glm::vec3(10, 0, 20));
    EXPECT_EQ(corner(1), glm::vec3(39.5, 2.5, -5));

    // Made while the blade is still bent, this animation must nevertheless find the unbent corner.
    ShipViewAnim::of(*scene, paddle)->update(0, 16);
    EXPECT_EQ(corner(1), glm::vec3(40, 0, -5));

    double highest = -5;
    for (int frame = 0; frame < 120; ++frame) first->update(1, 16), highest = std::max<double>(highest, corner(1).z);
    // Accepts any peak from 0 to 6.
    EXPECT_NEAR(highest, 3, 3);
    first->update(0, 10'000);
    EXPECT_EQ(corner(1), glm::vec3(40, 0, -5));
}

}  // namespace brinvale::ship_parts_test
