#include "ui/gpu/GpuScreen.h"

using namespace brinvale;

TEST(GpuControls, Smoke) {
    GpuScreen screen;
    screen.addFont("Blocks", 10);
    auto group = screen.put(screen->createGroup(), {10, 10, 100, 50});
    group->setSkin(screen->quadFrom(0x123456));
    auto image = screen.put(screen->createImage(), {5, 5, 40, 20}, group);
    image->setSkin(screen.stripes({0xFF0000, 0x00FF00, 0x0000FF, 0xFFFFFF}));
    auto label = screen.put(screen->createLabel(), {50, 5}, group);
    label->setTextFormat(make<UITextFormat>("Blocks", 10));
    label->setText("AB");
    EXPECT_EQ(screen.pixel(11, 11), "123456");
    EXPECT_EQ(screen.pixel(16, 16), "FF0000");
    EXPECT_EQ(label->width(), 21.5);
}
