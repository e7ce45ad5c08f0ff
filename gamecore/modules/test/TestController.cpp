// The smallest feature that works, to be copied: its window, a request, what the answer changes. The practice world's side
// is practice/TestFamily.cpp, its messages gamecore/proto/test.msg. Players never meet it.
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/test/TestEvents.h"
#include "gamecore/modules/test/TestModel.h"
#include "gamecore/modules/test/TestView.h"
#include "proto/test.h"

MODULE(test) {
    if (!GameGlobal().isDebug) return;
    PanelManager::opens<TestView>(EventType::OPEN_CLOSE_TEST_VIEW);
    ProtoManager::addListenServer([](const m_test_greet_toc& m) {
        TestModel::getInstance().setModel(&TestModel::greeting, m.words + "（第" + std::to_string(m.times) + "次）");
    });
}
