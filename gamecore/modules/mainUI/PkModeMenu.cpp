#include "gamecore/modules/mainUI/PkModeMenu.h"

#include "engine/node/Action.h"
#include "gamecore/common/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Motion.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"

namespace {

constexpr const char* kModes[] = {"和平：不能攻击其他玩家",
                                  "全体：对所有目标进行攻击会造成伤害",
                                  "组队：只对非队友目标攻击才能造成伤害",
                                  "行会：只对非同一行会目标攻击才能造成伤害",
                                  "善恶：只能攻击灰名、红名的玩家和怪物",
                                  "战队：只对非同一个战队目标攻击才能造成伤害"};
constexpr const char* kAlready[] = {"当前已是和平模式", "当前已是全体模式", "当前已是组队模式",
                                    "当前已是行会模式", "当前已是善恶模式", "当前已是战队模式"};
constexpr Size kSize{500, 250}, kEntry{490, 37};
constexpr float kUnderHead = 176;

class Menu : public BaseLayer {
public:
    Menu() {
        setContentSize(kSize);
        addChild(ui::new9Spr("#common/pkmsbg.png", kSize), getBox().center());
        for (int mode = 0; mode < 6; ++mode) {
            auto entry = ui::newHotArea(kEntry);
            entry->setAnchorPoint({0.5f, 0.5f});
            frames_[mode] = entry->addChild(ui::new9Spr("#common/pkms2.png", kEntry), entry->getBox().center());
            auto line = ui::newLabel(kModes[mode], {.size = 20, .color = ui::color::white, .stroke = 1.5f});
            line->setAnchorPoint({0, 0.5f});
            entry->addChild(std::move(line), Vec2{13, kEntry.height / 2}, 1);
            entry->onClick([this, mode] { choose(mode); });
            addChild(std::move(entry), Vec2{kSize.width / 2, kSize.height - 25 - 40.f * float(mode)});
        }
        mark(myRole().base.pk_mode);
    }
    bool onTouchBegan(const Touch& touch) override {
        if (!isHit(touch.at)) close();
        return isHit(touch.at);
    }
    void close() {
        runAction(action::sequence(action::moveBy(0.2f, {0, 40}), action::removeSelf()));
        runAction(action::fadeOut(0.2f));
        clearTouch();
    }

private:
    void mark(int chosen) {
        for (int mode = 0; mode < 6; ++mode) frames_[mode]->setVisible(mode == chosen);
    }
    void choose(int mode) {
        mark(mode);
        if (mode == myRole().base.pk_mode) return NotifyOnScreen::add(kAlready[mode]);
        Dispatcher::dispatchEvent(EventType::REQUEST_PKMODE_CHANGE, mode);
        close();
    }
    Node* frames_[6];
};

}  // namespace

void PkModeMenu::openClose() {
    static Ref<Menu> open;
    if (open) return open->close();
    Node* slide = LayerManager().windowLayer->addChild(ui::newTopDownLayer(kSize), Vec2{20, VisibleRect::leftTop().y - kUnderHead - kSize.height});
    open = slide->addChild(make<Menu>());
}
