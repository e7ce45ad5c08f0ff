/*
 * A window with one line of text and one button. The button only sends; the text changes when the
 * answer has been put into the model, which the window listens to from the moment it enters.
 */
#include "gamecore/modules/test/TestView.h"

#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/test/TestEvents.h"
#include "gamecore/modules/test/TestModel.h"
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"
#include "proto/test.h"

TestView::TestView() : BasePanel({.style = 3, .size = {600, 300}, .title = "示 例"}) {
    Layout layout("TestView");
    layout.add(this, ui::newLightBand({540, 84}), "greeting", {0.5f, 0.5f});
    greeting_ = layout.add(this, ui::newLabel("", {.size = 24, .color = ui::color::def}), "greeting");
    layout.add(this, ui::newRedButton("问 候"), "greet")->onClick([] { ProtoManager::send(m_test_greet_tos{}); });
}

void TestView::onEnter() {
    BasePanel::onEnter();
    TestModel::getInstance().registerModelChanged(scope, &TestModel::greeting, [this] { refreshSoon(); });
    // The model outlives the window, so a greeting from an earlier opening shows at once.
    refresh();
}

void TestView::refresh() {
    const std::string& words = TestModel::getInstance().greeting;
    greeting_->setString(words.empty() ? "还没有人问候过你" : words);
}

SHOW_VIEW(TestView) {
    // Set before the window opens, whose first refresh picks it up.
    TestModel::getInstance().greeting = "咸阳的风很大，多穿一件衣裳。（第100次）";
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_TEST_VIEW, kOpen);
}
