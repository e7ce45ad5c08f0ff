#pragma once
#include <gtest/gtest.h>

#include "engine/app/App.h"
#include "engine/app/Screen.h"
#include "engine/base/Singleton.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/input/Touch.h"
#include "engine/node/Node.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/ui/ViewRegistry.h"
#include "roots.h"

/// An empty 960 × 640 screen to put widgets on and to press them.
class TestStage : public testing::Test {
protected:
    TestStage() {
        Files::clearRoots();
        Files::addRoot(SOURCE_ROOT);
        Files::addRoot(ASSETS_ROOT);
        Files::setProfile(testing::TempDir() + "stage");
        Screen::setPixels(960, 640);
        LayerManager().createLayers();
        TimerManager::init();
        ViewRegistry::loadSheets();
        frames();
    }
    ~TestStage() override { destroySingletons(); }

    /// On the window layer, its lower-left corner at a place of the screen.
    template <class T>
    T* put(Owned<T> node, Vec2 at = {}) {
        node->setAnchorPoint({0, 0});
        return LayerManager().windowLayer->addChild(std::move(node), at);
    }
    static void frames(float seconds = 0.1f) {
        for (; seconds > 0; seconds -= 1 / 60.f) App::frame(1 / 60.f);
    }
    static void tap(Vec2 at) {
        Touches::down(0, at);
        Touches::up(0, at);
        frames(0.02f);
    }
    static void tap(const Node& node) { tap(node.toScreen()(node.getBox().center())); }
    static void drag(Vec2 from, Vec2 by) {
        Touches::down(0, from);
        for (int i = 1; i <= 10; ++i) Touches::move(0, from + by * (float(i) / 10));
        Touches::up(0, from + by);
    }
};
