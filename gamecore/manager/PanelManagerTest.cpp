#include "gamecore/manager/PanelManager.h"

#include <gtest/gtest.h>

#include "gamecore/DataGlobal.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "tests/harness/TestApp.h"

namespace {

struct TestWindow : StackedWindow {
    explicit TestWindow(std::string name = {}) { viewName = std::move(name); }
};
TestWindow* push(const char* name) { return PanelManager::push(make<TestWindow>(name)); }

struct Windows : testing::Test {
    TestApp app{{.start = [] { LayerManager().createLayers(); }}};
};

TEST_F(Windows, CloseThemselvesNotTheirTwins) {
    TestWindow *first = push("twin"), *other = push("other"), *second = push("twin");
    EXPECT_EQ(second->getZ(), 103);
    PanelManager::popView(second);
    EXPECT_EQ(PanelManager::getViewByViewName("twin"), first);
    const Ref<> closed(first);
    PanelManager::popView(first);
    EXPECT_FALSE(closed);
    EXPECT_EQ(other->getZ(), 101);
    EXPECT_EQ(PanelManager::getNextOrder(), 102);
}

TEST_F(Windows, OpenedAnewTakeThePlaceOfTheirKind) {
    const Ref<> first(push("asks"));
    TestWindow* second = PanelManager::pushAnew(make<TestWindow>("asks again"));
    EXPECT_FALSE(first);
    PanelManager::popView(second);
    EXPECT_FALSE(PanelManager::hasView());
}

TEST_F(Windows, RemovedByOtherMeansAreForgotten) {
    push("a");
    push("b")->removeSelf();
    EXPECT_FALSE(PanelManager::isViewExist("b"));
    PanelManager::popViewNormal();
    EXPECT_FALSE(PanelManager::hasView());
    PanelManager::popViewNormal();

    Node* stray = LayerManager().topLayer->addChild(make<TestWindow>());
    PanelManager::popView(static_cast<TestWindow*>(stray));
    EXPECT_TRUE(LayerManager().topLayer->getChildren().empty());
    std::string told;
    Dispatcher::addEventListener(EventType::VIEW_POPPED,
                                 [&](StackedWindow* window) { told += window->getWindowTag(); });
    push("a"), push("b");
    PanelManager::clearView();
    EXPECT_EQ(told, "ab") << "the guide hears of each";
    EXPECT_TRUE(LayerManager().windowLayer->getChildren().empty());
}

TEST_F(Windows, OneThatIsHiddenComesForwardWhenItIsAskedFor) {
    static const Event<OpenClose> open{"OPEN_TEST_WINDOW"};
    PanelManager::opens<TestWindow>(open, {.toggles = true});
    Dispatcher::dispatchEvent(open, kOpen);
    const auto* asked = PanelManager::getView<TestWindow>();
    const Node* other = PanelManager::push(make<StackedWindow>());
    Dispatcher::dispatchEvent(open, kOpen);
    app.frames();
    EXPECT_EQ(LayerManager().windowLayer->getChildren().size(), 3u) << "both windows and the veil";
    EXPECT_GT(asked->getZ(), other->getZ());
    EXPECT_GE(DataGlobal().blackLayer->getZ(), other->getZ()) << "the other one steps back";
    Dispatcher::dispatchEvent(open, kOpen);
    EXPECT_FALSE(PanelManager::getView<TestWindow>()) << "now it closes";
}

TEST_F(Windows, OneThatOpensAsAllOthersCloseStaysWithItsVeil) {
    push("trade");
    Dispatcher::addEventListener(EventType::VIEW_POPPED, [](StackedWindow*) { push("next"); });
    PanelManager::clearView();
    EXPECT_TRUE(PanelManager::isViewExist("next"));
    app.frames();
    EXPECT_TRUE(DataGlobal().blackLayer);
}

TEST(Layers, FitTheDesignToTheScreen) {
    const struct {
        int width, height;
        float fullX, fullY, fullScale, windowScale;
    } cases[] = {{1280, 720, 1.3333f, 1.125f, 0.8889f, 1}, {800, 600, 0.8333f, 0.9375f, 1.2f, 0.8333f}};
    for (const auto& c : cases) {
        TestApp app({.width = c.width, .height = c.height, .start = [] { LayerManager().createLayers(); }});
        const LayerManagerState& layers = LayerManager();
        EXPECT_NEAR(layers.fullLayer->getScaleX(), c.fullX, 1e-3);
        EXPECT_NEAR(layers.fullLayer->getScaleY(), c.fullY, 1e-3);
        EXPECT_NEAR(layers.fullScale, c.fullScale, 1e-3);
        EXPECT_NEAR(layers.windowLayer->getScaleX(), c.windowScale, 1e-3);
        const Node* window = push("centred");
        const Vec2 middle = window->toScreen()(window->getBox().center());
        EXPECT_NEAR(middle.x, float(c.width) / 2, 0.01);
        EXPECT_NEAR(middle.y, float(c.height) / 2, 0.01);
    }
}

}  // namespace
