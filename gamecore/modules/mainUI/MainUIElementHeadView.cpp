#include "gamecore/modules/mainUI/MainUIElementHeadView.h"

#include <limits>

#include "gameconfig/limitMap.h"
#include "gameconfig/monsterVO.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/DropDownMenu.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/mainUI/BuffTip.h"
#include "gamecore/modules/mainUI/TargetMenu.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"

namespace {
constexpr int kLayers = 5;
constexpr Size kBar{130, 12}, kGreatBar{270, 18};  // a giant's life is seen from afar
constexpr float kSlot = 25;
constexpr int kSlots = 10, kInRow = 5;
constexpr int kFakePlayer = 11;  // type of monsters that pass for players
}  // namespace

MainUIElementHeadView::MainUIElementHeadView() : Node(kSize) {
    setName("MainUIElementHeadView");
    Layout layout("MainUIElementHeadView");
    background_ = layout.add(this, ui::newCustomButton({"#common/elementheadbj.png"}), "elementHeadBj", {0.5f, 0.5f});
    background_->onClick([this] { createButtionGroup(); });
    greatPlate_ = addChild(ui::newSpr("#common/bossheadbj.png"));
    greatPlate_->setAnchorPoint({0, 0});
    portrait_ = layout.add(this, ui::newSpr("#common/head_m_small.png"), "elementImg", 1);
    name_ = layout.add(this, ui::newLabel("", {.size = 17, .color = ui::color::white, .stroke = 2}), "elementName", 1);
    level_ = layout.add(this, ui::newLabel("", {.size = 15, .color = ui::color::def, .stroke = 2}), "elementlv", 2);
    levelPlate_ = addChild(ui::new9Spr("#mainui/mainui_time_bg.png"), level_->getPosition(), 1);
    hp_ = layout.add(this, ui::newLabel("", {.size = 15, .color = ui::color::white, .stroke = 1.5f}),
                     "elementhpProgress", 3);
    layers_ = addChild(ui::newLabel("", {.size = 23, .color = ui::color::gold, .stroke = 2}), 3);
    layers_->setAnchorPoint({0, 0.5f});
    buffs_ = layout.add(this, ui::newNode({kSlot * kInRow, kSlot}), "buffs", 2);
}

void MainUIElementHeadView::onEnter() {
    TimerManager::every(scope, 0.2f, [this](float) { update(); });
}

void MainUIElementHeadView::updateElementHead(int type, int64_t id) {
    if (!shows(type, id)) lastHpIndex_ = 0;
    elementType_ = type, elementId_ = id;
    const Element* element = ElementsManager::getElement(type, id);
    isGreat_ = element && element->getGirth() > 0;
    update();
}

void MainUIElementHeadView::update() {
    const Element* element = ElementsManager::getElement(elementType_, elementId_);
    const auto portrait = [this](const std::string& picture) {
        // many a boss has none of his own
        ui::changeSpr(portrait_, Pictures::exists(picture) ? picture : "#common/head_m_small.png");
        const Size own = portrait_->getContentSize();
        portrait_->setScale(64 / std::max({own.width, own.height, 1.f}));
    };
    if (const auto* player = dynamic_cast<const Player*>(element)) {
        const auto& d = player->mdata;
        const std::string mask(GameUtil::getMask());
        portrait(RoleModel::getRoleImg(d.category, 4));
        name_->setString(mask.empty() ? d.role_name : mask);
        level_->setString(std::to_string(d.level));
        hp_->setString(std::to_string(d.hp) + "/" + std::to_string(d.max_hp));
        updateHpProgress(d.hp, d.max_hp, false);
        updateBuffs(d.state_buffs);
    } else if (const auto* monster = dynamic_cast<const Monster*>(element)) {
        const auto& d = monster->mdata;
        const bool isFake = monster->mtype && monster->mtype->type == kFakePlayer;
        portrait(isFake ? RoleModel::getRoleImg(monster->getCategory(), 4)
                 : monster->isBoss() && monster->mtype
                     ? "icon/head/boss/" + std::string(monster->mtype->npcheadpicId) + ".png"
                     : "#common/head_m_small.png");
        name_->setString(d.monster_name.empty() && monster->mtype ? std::string(monster->mtype->displayName)
                                                                  : d.monster_name);
        level_->setString(monster->mtype ? std::to_string(monster->mtype->level) : "");
        const auto number = [isFake](int64_t n) { return isFake ? std::to_string(n) : shortNumber(n); };
        hp_->setString(number(d.hp) + "/" + number(d.max_hp));
        updateHpProgress(d.hp, d.max_hp, !isFake);
        updateBuffs(d.state_buffs);
    }
    const Size level = level_->getContentSize();
    levelPlate_->setContentSize({level.width + 12, 19});  // a badge on the portrait's rim
    levelPlate_->setVisible(level.width > 0);
}

std::string MainUIElementHeadView::shortNumber(int64_t n) {
    if (n < 10000) return std::to_string(n);
    const int64_t tenths = n / 1000;
    return std::to_string(tenths / 10) + (tenths % 10 ? "." + std::to_string(tenths % 10) : "") + "万";
}

MainUIElementHeadView::Layer MainUIElementHeadView::layerOf(int64_t hp, int64_t maxHp, bool layered) {
    if (maxHp <= 0) return {1, 0};
    constexpr int64_t kMost = std::numeric_limits<int64_t>::max() / (kLayers + 1);
    maxHp = std::min(maxHp, kMost);
    hp = std::clamp<int64_t>(hp, 0, maxHp);
    if (!layered) return {1, float(double(hp) * 100 / double(maxHp))};
    // the bar that the last point of life stands in; whole numbers decide at the limits
    const int number = hp == 0 ? 1 : int((hp * kLayers + maxHp - 1) / maxHp);
    return {number, float((double(hp) * kLayers / double(maxHp) - (number - 1)) * 100)};
}

void MainUIElementHeadView::updateHpProgress(int64_t hp, int64_t maxHp, bool layered) {
    const Layer layer = layerOf(hp, maxHp, layered);
    if (layer.number == lastHpIndex_) return ui::setProgressPercent(*progress_, layer.percent, {.seconds = 0.2f});
    lastHpIndex_ = layer.number;
    if (bar_) bar_->removeSelf();
    // beside it, a small phone has its buttons
    const bool isLong = isGreat_ && !VisibleRect::isNarrow();
    const Size size{isLong ? kGreatBar.width : kBar.width, (isGreat_ ? kGreatBar : kBar).height};
    background_->setVisible(!isLong);
    greatPlate_->setVisible(isLong);
    bar_ = Layout("MainUIElementHeadView").add(this, ui::newNode(size), "elementhpProgress", {0.5f, 0.5f}, 2);
    const Vec2 longer{(size.width - kBar.width) / 2, (kBar.height - size.height) / 2};  // to the right, below the name
    bar_->setPosition(bar_->getPosition() + longer);
    hp_->setPosition(bar_->getPosition());
    name_->setPosition(bar_->getPosition().x + 4, name_->getPosition().y);
    if (isGreat_)
        bar_->addChild(ui::new9Spr("#common/proBj.png", {size.width + 8, size.height + 8}), bar_->getBox().center());
    // one bar lies on the next: without their number the uppermost would pass for all that is left
    layers_->setString(layered ? "×" + std::to_string(layer.number) : "");
    layers_->setPosition(bar_->getPosition() + Vec2{size.width / 2 + 7, 0});
    const float end = layers_->getPosition().x + layers_->getContentSize().width;
    setContentSize({isGreat_ ? std::max(kSize.width, end) : kSize.width, kSize.height});
    const auto picture = [](int number) { return "#common/elementhp" + std::to_string(number) + ".png"; };
    if (layer.number > 1) {
        constexpr Color kBelow{120, 120, 120};  // in the shade of the one that is being struck
        bar_->addChild(ui::new9Spr(picture(layer.number - 1), size), bar_->getBox().center())->setColor(kBelow);
    }
    progress_ = bar_->addChild(
        make<ProgressBar>(ProgressBar::Options{
            .size = size, .fill = picture(layer.number), .groove = "", .border = 0, .percent = layer.percent}),
        bar_->getBox().center());
}

void MainUIElementHeadView::updateBuffs(const std::vector<p_buff>& buffs) {
    const auto known = std::exchange(shownBuffs_, {});
    for (const p_buff& buff : buffs) {  // nobody tells when those of a beast end
        const bool isOver = buff.end_time && buff.end_time <= GameGlobal().serverTime;
        if (!isOver && !buffPicture(buff.buff_id).empty()) shownBuffs_.push_back(buff);
    }
    if (std::equal(known.begin(), known.end(), shownBuffs_.begin(), shownBuffs_.end(),
                   [](auto& a, auto& b) { return a.buff_id == b.buff_id; }))
        return;
    buffs_->removeAllChildren();
    for (size_t i = 0; i < shownBuffs_.size(); ++i) {
        auto icon = ui::newCustomButton({buffPicture(shownBuffs_[i].buff_id)}, {}, 0, {kSlot - 2, kSlot - 2});
        icon->setAnchorPoint({0.5f, 0.5f});
        icon->onClick([this, id = shownBuffs_[i].buff_id](UIButton& pressed) {
            const auto now = [head = Ref<MainUIElementHeadView>(this), id]() -> std::optional<p_buff> {
                if (head)
                    for (const p_buff& buff : head->shownBuffs_)
                        if (buff.buff_id == id) return buff;
                return {};
            };
            showBuffTip(now, pressed.toScreen()({0, -6}));
        });
        const int slot = std::min(int(i), kSlots - 1);  // the others lie on the last one
        buffs_->addChild(std::move(icon), Vec2{float(slot % kInRow) + 0.5f, 0.5f - float(slot / kInRow)} * kSlot);
    }
}

void MainUIElementHeadView::createButtionGroup() {
    const auto* rules = gameconfig::limitMap[GameGlobal().map.mapId];
    const auto* player = dynamic_cast<const Player*>(ElementsManager::getElement(elementType_, elementId_));
    if (!player || !GameUtil::getMask().empty() || DataGlobal().is_cross_server || (rules && !rules->showRoleHead))
        return;
    auto menu = TargetMenu::create(player->mdata);
    // below the head, or over it where the screen ends too soon
    const float top = std::max(-4.f, menu->getContentSize().height + 8 - toScreen()({0, 0}).y);
    Node* layer = LayerManager().windowLayer;  // over the tracker, whose hints would hide a line of it
    menu_ = layer->addChild(std::move(menu), layer->fromScreen(toScreen()({0, top})), PanelManager::getNextOrder());
}

void MainUIElementHeadView::onExit() {
    if (menu_) menu_->removeSelf();
}
