/*
 * Shows the open chapters as pages that one turns with arrows, and above them the pause until the
 * next challenge. Each page is a cell that builds its ten places anew from the model whenever it
 * is updated. A click on a place is checked against level and pause before the request to enter
 * goes out as an event. On entering, the view listens to the model first, then asks the server for
 * the pause, and draws what is known so far.
 */
#include "gamecore/modules/dominate/ZhuShenZhanView.h"

#include <cstdio>

#include "gameconfig/itemVO.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/dominate/ZhuShenZhanModel.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/CountDown.h"
#include "gamecore/ui/PageTableview.h"
#include "gamecore/ui/ui.h"
#include "proto/fame.h"

namespace {

ZhuShenZhanModel& model() { return ZhuShenZhanModel::getInstance(); }
constexpr int kStages = 10, kInRow = 5;
constexpr Size kPlace{164, 178};

/// The piece of gear that stands for a stage: each class has its own.
std::string prizeOf(const godswarRow& stage) {
    // The category of the hero picks one of three icons: 1 takes the first and 3 the last, and
    // values outside are drawn to the nearer end. The icon column holds an item id as text, which
    // is looked up for its picture.
    const std::string_view all[] = {stage.icon1, stage.icon2, stage.icon3};
    const auto* item =
        gameconfig::itemVO[std::atoi(std::string(all[std::clamp(myRole().attr.category, 1, 3) - 1]).c_str())];
    return item ? "icon/goods/" + std::string(item->itemPicTempName) + ".png" : "";
}

// The level is checked before the pause, so a hero who is too low hears that the stage is closed
// even while the pause runs. Only one notice is given for a click.
void challenge(const godswarRow& stage) {
    if (!ZhuShenZhanModel::isOpen(stage)) return NotifyOnScreen::add("副本未开启");
    if (!model().mayFight()) return NotifyOnScreen::add("冷却时间未到，无法挑战");
    Dispatcher::dispatchEvent(EventType::REQUEST_COMMON_FB_ENTER, int(stage.mapId));
}

/// A chapter: two rows of stages, each with the piece of gear that one wins there.
class ZhuShenZhanViewItem : public TableCell {
public:
    explicit ZhuShenZhanViewItem(Size size) {
        setContentSize(size);
        addChild(ui::newSpr("#godsWar/bg.png"), getBox().center(), -2);
        name_ = addChild(ui::newLabel("", {.size = 30, .color = ui::color::gold, .face = Face::Title, .stroke = 2}),
                         {size.width / 2, size.height - 30}, 2);
    }
    // A cell can be given another chapter, or the same one after a change. All places hang on one
    // node, so removing it takes away the old buttons, rays and labels together; the background
    // and the name stay.
    void updateCell(int chapter) override {
        if (stages_) stages_->removeSelf();
        stages_ = addChild(ui::newNode(getContentSize()));
        const auto& all = ZhuShenZhanModel::getChapterData(chapter);
        name_->setString(std::string(all[0]->name1));
        // The first stage that is open and not cleared is the next one. If there is none, the
        // index equals the size of the chapter, which the loop never reaches, and no place is
        // marked.
        const auto next =
            std::ranges::find_if(all, [](auto* s) { return ZhuShenZhanModel::isOpen(*s) && !model().isCleared(*s); });
        for (int i = 0; i < std::min(kStages, int(all.size())); ++i)
            addStage(*all[size_t(i)], i, i == int(next - all.begin()));
    }

private:
    void addStage(const godswarRow& stage, int i, bool isNext) {
        const Size size = getContentSize();
        const float apart = (size.width - 40) / kInRow;
        // Five places stand in a row, each in the middle of its share of the width. On a page 840
        // wide a share is 160, so i = 7 is the third place of the lower row, with x = 20 + 160 *
        // 2.5 = 420.
        const Vec2 at{20 + apart * (float(i % kInRow) + 0.5f), i < kInRow ? size.height - 150 : size.height - 338};
        UIButton* place = stages_->addChild(ui::newHotArea(kPlace), at);
        place->setName(std::to_string(stage.mapId));
        place->setCoolingTime(1);
        // The reference outlives this call because it points to a row of the stage table, not to a
        // copy made for the cell.
        place->onClick([&stage] { challenge(stage); });
        const Vec2 middle{kPlace.width / 2, kPlace.height / 2 + 18};
        const bool isOpen = ZhuShenZhanModel::isOpen(stage), isCleared = model().isCleared(stage);
        constexpr float kLarger = 1.2f;
        Node* coin = place->addChild(ui::newSpr("#common/skillbj.png"), middle, -1);
        coin->setGrey(!isOpen);
        coin->setScale(kLarger);
        constexpr uint8_t kLater = 185;
        if (isNext) {
            place->addChild(ui::newRays(), middle, -2);
            constexpr float kAround = 1.7f;  // the coin
            if (auto* ring =
                    AnimationManager::showEffect(place, {.id = "shop_roll", .at = middle, .z = 1, .blend = true}))
                ring->setScale(kAround);
        }
        // Open stages that come after the next one are dimmed. The piece of gear and the words
        // take their opacity from the coin, so this has to be settled before they are added.
        if (isOpen && !isCleared && !isNext) coin->setOpacity(kLater);
        Node* prize = place->addChild(ui::newSpr(prizeOf(stage)), middle);
        prize->setScale(kLarger);
        prize->setGrey(!isOpen);
        prize->setOpacity(coin->getOpacity());
        const auto line = [&](const std::string& words, float size, Color color, float below) {
            place
                ->addChild(ui::newLabel(words, {.size = size, .color = color, .stroke = 2}),
                           {kPlace.width / 2, middle.y - below}, 3)
                ->setOpacity(coin->getOpacity());
        };
        constexpr float kState = 46, kName = 78;
        line(std::string(stage.ordername), 19, isOpen ? ui::color::lightBlue : ui::color::plain, kName);
        // A cleared stage gets its stamp and is finished here; the state in red and the lock below
        // are for the others.
        if (isOpen && isCleared) {
            place->addChild(ui::new9Spr("#hwn/bg.png", {112, 34}), middle - Vec2{0, kState}, 2);
            place->addChild(ui::newSpr("#godsWar/cleared.png"), middle - Vec2{0, kState}, 3);
            return;
        }
        // From here the stage is closed or not cleared. The red line tells which, and the next
        // stage alone goes without a lock.
        place->addChild(ui::new9Spr("#hwn/bg.png", {112, 28}), middle - Vec2{0, kState}, 2);
        line(isOpen ? "未通关" : std::to_string(stage.openLevel) + "级开启", 18, ui::color::red, kState);
        // beside the piece of gear: one wants what one sees
        if (!isOpen || !isNext) place->addChild(ui::newSpr("#common/lock3.png"), middle + Vec2{40, 38}, 2);
    }
    Label* name_;
    Node* stages_ = nullptr;
};

}  // namespace

ZhuShenZhanView::ZhuShenZhanView(Size room) : BaseLayer({.enabled = false}) {
    setContentSize(room);
    // The page to begin with is the chapter of what comes next, but never beyond the last page
    // that is shown.
    const int chapters = ZhuShenZhanModel::getOpenChapNum(), first = std::min(chapters, model().getDefultIndex());
    pages_ = addChild(std::make_unique<PageTableview>(
        TableView::Options{.count = chapters, .viewSize = room, .cellSize = room, .horizontal = true, .selected = 0},
        ui::cellsOf([room] { return make<ZhuShenZhanViewItem>(room); }), first));
    pages_->setName("pages");
    const auto arrow = [&](const char* words, float x, int step) {
        UIButton* button =
            addChild(ui::newCustomButton({"#godsWar/arrow.png"}), {x, room.height / 2 - 22}, 3);  // clear of the names
        button->setName(words);
        // There is one picture for both arrows; the one that leads back is mirrored.
        if (step < 0) button->setScale(-1, 1);
        button->onClick([this, chapters, step] {
            // The target is checked at each click, so the arrows do nothing on the first and the
            // last page.
            const int page = pages_->getCurPageIndex() + step;
            if (page >= 1 && page <= chapters) pages_->jumpToPage(page);
        });
    };
    if (chapters > 1) arrow("before", 24, -1), arrow("after", room.width - 24, 1);
    pause_ = addChild(ui::newLabel("", {.size = 20, .color = ui::color::def, .stroke = 2}), {18, room.height - 26}, 4);
    pause_->setAnchorPoint({0, 0.5f});
    addChild(ui::newHelpButton(95), {room.width - 30, room.height - 26}, 4);
}

void ZhuShenZhanView::onEnter() {
    BaseLayer::onEnter();
    model().rewardNotice.connect(scope, [this] { refreshSoon(); });
    ProtoManager::send(m_godswar_cd_tos{});
    refresh();
}

/// "挑战CD:02:05"; minutes count on beyond the hour.
void ZhuShenZhanView::refresh() {
    pages_->flushView();
    ui::createCountDown(*pause_, model().getCDTime(), [](Label& label, int left) {
        char time[24];
        // 3725 seconds are shown as 62:05. The model gives at most 1e9 seconds, whose minutes have
        // eight digits, so the text fits into the buffer.
        std::snprintf(time, sizeof time, "%02d:%02d", left / 60, left % 60);
        label.setString("挑战CD:" + std::string(time));
        label.setColor(left ? ui::color::def : ui::color::green);
    });
}
