#include "gamecore/modules/npcActivity/NpcActivityView.h"

#include "gameconfig/bossInfo.h"
#include "gameconfig/everyDayFBVO.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/mapClientVO.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/monsterVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AlertView.h"
#include "gamecore/common/HtmlUtil.h"
#include "gamecore/common/NotifyOnScreen.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/bossFB/BossFigure.h"
#include "gamecore/modules/bossFB/BossTravel.h"
#include "gamecore/modules/dungeon/DungeonController.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/modules/dungeon/DungeonRules.h"
#include "gamecore/modules/dungeon/DungeonSteps.h"
#include "gamecore/modules/npcActivity/ActivityTip.h"
#include "gamecore/modules/npcActivity/NpcActivityEvents.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr const char* kTitles[] = {"",         "暗之首领", "打宝地图", "神兵首领",
                                   "圣武殿", "世界首领", "日常副本", "野外首领"};
constexpr float kListWidth = 256;
constexpr Size kRow{kListWidth - 12, 96};
constexpr int kExperience = 22800100;  // the item that stands for it

class EntryCell : public TableCell {
public:
    explicit EntryCell(const std::vector<NpcActivityView::Entry>* entries) : entries_(*entries) {
        setContentSize(kRow);
        addChild(ui::newSpr("#common/goodsBj.png"), {50, kRow.height / 2});
        head_ = addChild(std::make_unique<Sprite>(), {50, kRow.height / 2}, 1);
        head_->setScale(0.9f);
        name_ = line(22, ui::color::def, 62);
        level_ = line(18, ui::color::green, 30);
    }
    void updateCell(int index) override {
        const NpcActivityView::Entry& entry = entries_[size_t(index) - 1];
        const auto* foe = gameconfig::monsterVO[entry.foe];
        const auto* prize = entry.dungeon ? gameconfig::itemVO[entry.dungeon->award_item] : nullptr;
        const std::string head = prize ? "icon/goods/" + std::string(prize->itemPicTempName) + ".png"
                                       : "icon/head/boss/" + std::string(foe ? foe->npcheadpicId : "") + ".png";
        head_->setVisible(Pictures::exists(head));
        if (head_->isVisible()) ui::changeSpr(head_, head);
        const bool isOpen = myRole().attr.level >= entry.level;
        head_->setGrey(!isOpen);
        name_->setString(entry.name);
        level_->setString(std::to_string(entry.level) + "级");
        level_->setColor(isOpen ? ui::color::green : ui::color::red);
        ui::setRedPoint(*this, entry.dungeon && isOpen && DungeonRules::left(*entry.dungeon) > 0, {-10, -12});
    }

private:
    Label* line(float size, Color color, float y) {
        Label* label = addChild(ui::newLabel("", {.size = size, .color = color}), {102, y});
        label->setAnchorPoint({0, 0.5f});
        return label;
    }
    const std::vector<NpcActivityView::Entry>& entries_;
    Sprite* head_;
    Label *name_, *level_;
};

std::string fact(std::string_view caption, const std::string& value, Color color = ui::color::green) {
    return HtmlUtil::font(caption, ui::color::def, 20) + HtmlUtil::font(value, color, 20) + "<br/>";
}

}  // namespace

std::vector<NpcActivityView::Entry> NpcActivityView::entriesOf(int kind) {
    std::vector<Entry> entries;
    if (kind == RCFB)
        for (const auto* row : DungeonModel::getEveryDayFBVO())
            if (const int level = DungeonRules::levelOf(*row); level <= myRole().attr.level) {
                std::string name(row->name);
                std::erase(name, ' ');
                entries.push_back({row->monster1, level, name, row});
            }
    constexpr int kInTheField = 1;
    if (kind == GUIDEBOSS)
        for (const auto& row : gameconfig::bossInfo.rows())
            if (const auto* boss = gameconfig::monsterVO[row.bossId]; boss && row.TypeID == kInTheField)
                entries.push_back({row.bossId, boss->level, std::string(boss->displayName)});
    return entries;
}

NpcActivityView::NpcActivityView(int kind)
    : BasePanel({.title = kTitles[std::clamp(kind, 0, int(GUIDEBOSS))]}), kind_(kind), entries_(entriesOf(kind)) {
    const Rect inner = getInner();
    Node* page = addChild(ui::newNode({inner.width, inner.height}), {inner.x, inner.y});
    if (entries_.empty()) {
        page->addChild(ui::new9Spr("#common/middleBj.png", {inner.width, inner.height}), page->getBox().center(), -2);
        page->addChild(ui::newLabel(kind == RCFB ? "等级提升后，这里会列出可挑战的副本" : "暂无可参与的活动",
                                    {.size = 20, .color = ui::color::grey}),
                       page->getBox().center());
        return;
    }
    page->addChild(ui::new9Spr("#common/middleBj.png", {kListWidth, inner.height}), {kListWidth / 2, inner.height / 2},
                   -1);
    // where something is left to do, and as far on as the hero has come
    int first = 1;
    for (size_t i = 0; i < entries_.size(); ++i)
        if (entries_[i].dungeon ? DungeonRules::left(*entries_[i].dungeon) > 0
                                : entries_[i].level <= myRole().attr.level)
            first = int(i) + 1;
    addDetail(page);
    list_ = page->addChild(ui::newTableview<EntryCell>({.count = int(entries_.size()),
                                                        .viewSize = {kRow.width, inner.height - 12},
                                                        .cellSize = kRow,
                                                        .gap = 4,
                                                        .selected = first,
                                                        .off = "#common/celBg1_1.png",
                                                        .on = "#common/celBg1_2.png"},
                                                       &entries_),
                           {6, 6});
    list_->setName("list");
    list_->setSelectItemHandler([this](int index) { show(index); });
}

void NpcActivityView::addDetail(Node* page) {
    const Size room{page->getContentSize().width - kListWidth - 6, page->getContentSize().height};
    detail_ = page->addChild(ui::newNode(room), {kListWidth + 6, 0});
    detail_->setName("detail");
    detail_->addChild(ui::new9Spr("#common/middleBj.png", room), detail_->getBox().center(), -2);
    Layout layout("NpcActivityView");
    figure_ = layout.add(detail_, make<BossFigure>(300.f), "figure", -1);
    name_ = layout.add(detail_, ui::newLabel("", {.size = 32, .color = ui::color::gold, .face = Face::Title, .stroke = 1}),
                       "name", Vec2{0, 0.5f}, 1);
    facts_ = layout.add(detail_, make<HtmlLabel>("", HtmlLabel::Options{.width = 300, .fontSize = 20}), "facts",
                        Vec2{0, 1});
    layout.add(detail_, ui::newLabel("活动奖励", {.size = 20, .color = ui::color::gold}), "rewardTitle", Vec2{0, 0.5f});
    rewards_ = layout.add(detail_, make<RewardRow>(GoodsList{}, RewardRow::Options{.width = 590}), "rewards");
    layout.add(detail_, ui::newRedButton(kind_ == RCFB ? "进入副本" : "前往挑战"), "enterBtn")->onClick([this] {
        enter();
    });
    if (kind_ != RCFB) return;
    scrolls_ = layout.add(
        detail_,
        make<MultiLabel>(MultiLabel::Parts{{"消耗卷轴：", ui::color::def}, {""}}, MultiLabel::Options{.fontSize = 18}),
        "scrolls", Vec2{0, 0.5f});
    buy_ = layout.add(detail_, ui::newBlueButtonSmall("购买卷轴"), "buyBtn");
    buy_->onClick([this] { DungeonSteps::buyScrolls(*entries_[size_t(shown_) - 1].dungeon); });
    layout.add(detail_, ui::newBlueButton("扫荡副本"), "sweepBtn")->onClick([this] {
        DungeonSteps::sweep(*entries_[size_t(shown_) - 1].dungeon);
    });
}

void NpcActivityView::onEnter() {
    BasePanel::onEnter();
    Dispatcher::addEventListener(scope, EventType::CHANGED_MAP, [this] { PanelManager::popView(this); });
    if (kind_ != RCFB || entries_.empty()) return;
    Dispatcher::addEventListener(scope, EventType::UPDATE_COPY_REMAIN_NUM, [this] { refreshSoon(); });
    Dispatcher::addEventListener(scope, EventType::SHOW_ACTIVITY_TIP, [this](const m_copy_sweep_toc& result) {
        if (Node* before = getChildByName("ActivityTip")) before->removeSelf();
        const Size frame = getContentSize();
        addChild(make<ActivityTip>(result), {frame.width - 24, frame.height / 2 + 28}, 1000)->setAnchorPoint({1, 0.5f});
    });
    DungeonController::requestInfoFBEnterNum();
}

void NpcActivityView::refresh() {
    list_->flushView();
    showFacts();
}

void NpcActivityView::show(int index) {
    if (index == shown_) return;
    const Entry& entry = entries_[size_t(index) - 1];
    if (shown_ && myRole().attr.level < entry.level) {
        NotifyOnScreen::add("等级未到" + std::to_string(entry.level) + "级,不能查看和进入副本");
        return list_->setDefaultSelectCell(shown_);
    }
    shown_ = index;
    figure_->show(entry.foe);
    name_->setString(entry.name);
    std::vector<p_goods> goods;
    if (const auto* dungeon = entry.dungeon) {
        if (dungeon->award_exp) goods.push_back({.typeid_ = kExperience, .num = dungeon->award_exp});
        if (dungeon->award_itemNum)
            goods.push_back({.typeid_ = dungeon->award_item, .num = dungeon->award_itemNum, .bind = true});
        cost_.end();
        if (const int item = DungeonRules::costOf(*dungeon).typeId)
            BagModel::getInstance().getKindOfGoodsModelByTypeid(item).registerModelChanged(
                cost_, &GoodsModel::p_goods, [this] { refreshSoon(); });
    } else if (const auto* boss = gameconfig::bossInfo[entry.foe]) {
        for (const int item : boss->rewardsId) goods.push_back({.typeid_ = item, .num = 1});
    }
    rewards_->setGoods(goods);
    showFacts();
}

void NpcActivityView::showFacts() {
    if (!shown_) return;
    const Entry& entry = entries_[size_t(shown_) - 1];
    facts_->setString(factsOf(entry));
    if (!entry.dungeon) return;
    const DungeonRules::Cost cost = DungeonRules::costOf(*entry.dungeon);
    scrolls_->setString(std::to_string(cost.held()) + "/" + std::to_string(cost.count));
    scrolls_->setColor(cost.isPaid() ? ui::color::green : ui::color::red, 2);
    buy_->setVisibleEnable(!cost.isPaid());
}

std::string NpcActivityView::factsOf(const Entry& entry) const {
    if (const auto* dungeon = entry.dungeon) {
        const int left = DungeonRules::left(*dungeon);
        const auto* rules = gameconfig::mapServerVO[dungeon->mapId];
        return fact("参与等级：", std::to_string(entry.level) + "级") +
               fact("进入剩余次数：", std::to_string(left) + "次", left > 0 ? ui::color::green : ui::color::red) +
               fact("副本时间限制：", std::to_string(rules ? rules->countdown / 60 : 0) + "分钟") +
               HtmlUtil::font(dungeon->desc, ui::color::plain, 18);
    }
    const auto* boss = gameconfig::monsterVO[entry.foe];
    const auto* map = boss ? gameconfig::mapClientVO[boss->findMapName] : nullptr;
    return fact("参与等级：", std::to_string(entry.level) + "级") +
           fact("活动时间：", "全天") + fact("出没地图：", map ? std::string(map->mapName) : "") +
           fact("刷新间隔：", std::to_string(boss ? boss->rebirthTime / 60 : 0) + "分钟");
}

void NpcActivityView::enter() {
    if (!shown_) return;
    const Entry& entry = entries_[size_t(shown_) - 1];
    if (myRole().attr.level < entry.level)
        return NotifyOnScreen::add("等级不够," + std::to_string(entry.level) + "级后才可以进入该地图");
    if (!entry.dungeon) {
        const int foe = entry.foe;
        PanelManager::popView(this);
        return BossTravel::go(foe);
    }
    const DungeonRules::Cost cost = DungeonRules::costOf(*entry.dungeon);
    if (const auto* scroll = gameconfig::itemVO[cost.typeId]; scroll && !cost.isPaid())
        return NotifyOnScreen::add(std::string(scroll->name) + "数量不足！");
    const auto go = [row = entry.dungeon] { DungeonSteps::enter(*row); };
    if (DungeonRules::isSweepFree(*entry.dungeon)) return go();
    const auto join = [] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_RECHARGE_VIEW, OpenRecharge{.index = 4});
    };
    ui::createAlertView({.btns = {{"成为会员", join}, {"进入副本", go}},
                         .text = "提示：成为会员，可免费使用扫荡哦！<br/>（扫荡可一键通关，并领取3倍奖励）",
                         .alertTag = "entryfubenbtn",
                         .silence = AlertView::Silence::Offer});
}

MODULE(npcActivity) {
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_NPC_ACTIVITY_VIEW, [](OpenClose how) {
        auto* shown = PanelManager::getView<NpcActivityView>();
        if (shown) PanelManager::popView(shown);
        if (!how.close) PanelManager::push(make<NpcActivityView>(how.index ? how.index : int(NpcActivityView::RCFB)));
    });
    // the same choice as after every other dungeon
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_ACTIVITY_REWARD_VIEW, [](OpenClose how) {
        DungeonReward reward{how};
        reward.mapId = GameGlobal().map.mapId;
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_DUNGEON_REWARD_VIEW, reward);
    });
}
