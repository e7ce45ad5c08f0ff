#include "gamecore/modules/bag/EquipRecycleView.h"

#include "engine/node/Action.h"
#include "gameconfig/equipRecycleShow.h"
#include "gameconfig/itemVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/Trigrams.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/bag/BagController.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/newerGuide/GuideConfig.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"
#include "proto/goods.h"

static constexpr int kHelp = 69;
static constexpr float kColumn = 204, kRow = 58;
static constexpr Size kTotals{270, 84};                                                          // for three lines
static constexpr const char* kCard = "<font color='#33e00b' size='17'>（王者月卡不限）</font>";  // who lifts the limits
static constexpr const char* kShareUsed = "今日可回收数量已用完";

static std::string counted(const std::string& text, int count) { return text + "（" + std::to_string(count) + "）"; }

EquipRecycleView::EquipRecycleView() : BasePanel({.title = "装 备 回 收"}), layout_("EquipRecycleView") {
    layout_.add(
        this,
        std::make_unique<HtmlLabel>("回收装备可获得大量经验奖励,开服第4天可回收3-4转,<br/>"
                                    "第8天可回收5-6转,第14天可回收7-8转,第20天可回收9-12转",
                                    HtmlLabel::Options{.width = 560, .fontSize = 17, .color = ui::color::plain}),
        "notice", {0, 0.5f});
    layout_.add(this, ui::new9Spr("#hwn/bg.png", kTotals), "totalsBack");
    totals_ = layout_.add(
        this,
        std::make_unique<HtmlLabel>(
            "", HtmlLabel::Options{.width = 250, .fontSize = 19, .color = ui::color::gold, .centered = true}),
        "totals", {0.5f, 0.5f});
    addFurnace();
    layout_.add(this, ui::newHelpButton(kHelp), "helpBtn");
    addBands();
    const Size size{250, 54};  // for three digits
    advanced_ = layout_.add(this, ui::newBlueButton(" ", size), "advancedBtn");
    advanced_->onClick([this] { offer(Recycling::mountEquipList(), "", Recycling::isShareUsed(true)); });
    ofRole_ = layout_.add(this, ui::newRedButton(" ", size), "roleBtn");
    ofRole_->onClick([this] { offer(Recycling::getRoleRecycleList(), "", Recycling::isShareUsed(false)); });
    refresh();
}

void EquipRecycleView::addFurnace() {
    layout_.add(this, make<Stage>(Size{274, 330}, Stage::Hall::Empty), "furnace", -3);
    layout_.add(this, ui::newPage({274, 154}), "deeds", -3);
    layout_.add(this, ui::newTrigrams(230), "circle", -2);
    Node* fire = layout_.add(this, ui::newNode({}), "fire", -1);
    for (const float aside : {-40.f, 0.f, 40.f})
        AnimationManager::showEffect(fire, {.id = "mapfire", .at = {aside, aside ? 6.f : 0.f}, .blend = true})
            ->setScale(aside ? 1.5f : 2.2f);
    constexpr std::pair<int, Vec2> kPieces[] = {{1011003, {-62, 92}}, {1021003, {62, 92}}, {1012003, {0, 132}}};
    for (const auto& [type, at] : kPieces) {  // they sink into the fire and come anew
        const auto* item = gameconfig::itemVO[type];
        Node* piece = item ? fire->addChild(ui::newSpr("icon/goods/" + std::string(item->itemPicTempName) + ".png"), at)
                           : nullptr;
        if (!piece) continue;
        piece->setScale(0.9f);
        piece->runAction(action::forever(action::sequence(action::moveBy(1.3f + at.y / 400, {0, 9}, Ease::SineOut),
                                                          action::moveBy(1.3f + at.y / 400, {0, -9}, Ease::SineIn))));
    }
}

void EquipRecycleView::addBands() {
    const Vec2 corner = layout_.at("bands");
    for (int category = 1; category <= 3; ++category) {
        const float x = corner.x + kColumn * float(category - 1);
        addChild(ui::new9Spr("#common/smallBj.png", {kColumn - 8, kRow * 6 + 60}),
                 {x + kColumn / 2, corner.y + kRow * 3 + 25}, -1);
        addChild(ui::newCaption(GameConstants::categoryName[category - 1], 24),
                 {x + kColumn / 2 + 14, corner.y + kRow * 6 + 26});
        Node* face = addChild(ui::newSpr("#common/head_" + std::to_string(category) + "_2.png"),
                              {x + 38, corner.y + kRow * 6 + 26});
        face->setScale(45 / face->getContentSize().height);
    }
    int rows[4] = {};
    for (const auto& row : gameconfig::equipRecycleShow.rows()) {
        if (row.career < 1 || row.career > 3 || row.lev.size() < 2) continue;
        const int place = rows[row.career]++;
        auto* button =
            addChild(ui::newCustomButton({"#common/menuItem1.png", "#common/menuItem2.png", ""}, " ", 19,
                                         {kColumn - 24, kRow - 4}),
                     {corner.x + kColumn * (float(row.career) - 0.5f), corner.y + kRow * (5.5f - float(place))});
        button->setName("band" + std::to_string(row.id));
        bands_.push_back({button, row.career, row.lev[0], row.lev[1], std::string(row.name)});
        button->onClick(
            [this, chosen = bands_.back()] { chooseBand(chosen.category, chosen.level, chosen.band, chosen.name); });
    }
}

void EquipRecycleView::onEnter() {
    BasePanel::onEnter();
    BagModel::getInstance().equipRecyleViewOpened = true;
    Dispatcher::addEventListener(scope, EventType::SELL_RECYCLE_SUCC,
                                 [this](const RecycledGoods& gained) { recycled(gained); });
    BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { refreshSoon(); });
    BagModel::getInstance().registerModelChanged(scope, &BagModel::recyleLeft, [this] { refreshSoon(); });
    askAnew(scope, [] {
        ProtoManager::send(m_goods_inbag_list_tos{.bagid = BagModel::kBag});  // nothing is offered that has gone
        ProtoManager::send(m_equip_recycle_info_tos{});                       // how many may go today
    });
}
void EquipRecycleView::onExit() {
    BagModel::getInstance().equipRecyleViewOpened = false;
    BasePanel::onExit();
}

void EquipRecycleView::refresh() {
    RecycleList all = Recycling::getAllRecycle();
    const RecycleList advanced = Recycling::mountEquipList(), ofRole = Recycling::getRoleRecycleList();
    const bool waits =
        !advanced.num() && !ofRole.num() && (Recycling::isShareUsed(true) || Recycling::isShareUsed(false));
    if (isStoreFull_) all.exp = all.hun_exp = 0;
    std::string totals =
        "回收全部装备可得：<br/>" + std::to_string(all.exp) + "经验、" + std::to_string(all.hun_exp) + "魂值";
    for (const auto& [type, count] : all.items)
        totals += "、" + GameUtil::getItemName(type) + "*" + std::to_string(count);
    totals_->setString(waits ? HtmlUtil::font(totals + "<br/>" + kShareUsed, ui::color::grey, 19) : totals);
    totals_->setScale(std::min(1.f, (kTotals.height - 8) / totals_->getContentSize().height));
    int opensNext = 0;  // the first that waits for its day tells so
    for (const Band& b : bands_) {
        const int num = Recycling::getRecycleNum(b.category, b.level, b.band).num();
        const bool open = Recycling::isOpen(b.band);
        if (!open && !opensNext) opensNext = b.band;
        const bool tells = !open && b.band == opensNext;
        b.button->setString(tells ? "开服第" + std::to_string(Recycling::openDayOf(b.band)) + "天开启"
                                  : counted(b.name, num));
        b.button->setOpacity(open && num ? 255 : tells ? 220 : 150);
        b.button->getLabel()->setColor(tells ? ui::color::red : !open || num == 0 ? ui::color::grey : ui::color::green);
    }
    const auto tell = [](UIButton* button, const char* text, int num) {
        button->setString(counted(text, num));
        button->setGrey(num == 0 || Recycling::isTooYoung());
    };
    tell(advanced_, "回收进阶装备", advanced.num());
    tell(ofRole_, "回收角色装备", ofRole.num());
}

void EquipRecycleView::chooseBand(int category, int level, int band, const std::string& name) {
    if (!Recycling::isOpen(band))
        return NotifyOnScreen::add("开服第" + std::to_string(Recycling::openDayOf(band)) + "天可回收" + name + "！");
    offer(Recycling::getRecycleNum(category, level, band), name);
}

void EquipRecycleView::offer(const RecycleList& list, const std::string& band, bool isShareUsed) {
    if (Recycling::refusesYoung()) return;  // before he is promised anything
    if (list.num() == 0) return NotifyOnScreen::add(isShareUsed ? kShareUsed : "没有可回收的装备！");
    if (list.hasGems()) return NotifyOnScreen::add("需要拆卸宝石才可以回收");
    const auto preview = [list, band] { PanelManager::pushAnew(make<RecyleCanGetExpView>(list, band)); };
    const auto show = [list, preview] {
        if (!list.hasGrades()) return preview();
        ui::createAlertView({.btns = {{}, {.action = preview}},
                             .text = "其中有提品过的装备，先还原可返还全部材料。是否继续回收？",
                             .silence = AlertView::Silence::Ignore});
    };
    if (!list.hasBetterThanWorn()) return show();
    const auto wearFirst = [] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_EQUIP_RECYCLE_VIEW, kClose);
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BAG_VIEW, kOpen);
    };
    ui::createAlertView({.btns = {{.action = wearFirst}, {.action = show}},
                         .text = "你有更好的装备可以替换！是否继续回收？",
                         .alertTag = "surbtn",
                         .silence = AlertView::Silence::Ignore});
}

void EquipRecycleView::recycled(const RecycledGoods& gained) {
    isStoreFull_ = gained.is_full;
    refreshSoon();
    ProtoManager::send(m_equip_recycle_info_tos{});  // fewer may go now
}

// --- the preview ---

RecyleCanGetExpView::RecyleCanGetExpView(const RecycleList& list, const std::string& band)
    : BasePanel({.style = 5, .size = {440, band.empty() ? 476.f : 320.f}, .title = "回 收 获 得"}) {
    const Size size = getContentSize();
    // what he gets is read first, then how much more of each kind he may bring today
    float y = size.height - 112;
    const auto line = [&](const std::string& text, const std::string& value, float font, Color color, float x = 60) {
        addChild(ui::newLabel(text, {.size = font, .color = ui::color::plain}), {x, y})->setAnchorPoint({0, 0.5f});
        addChild(ui::newLabel(value, {.size = font, .color = color}), {size.width - 60, y})->setAnchorPoint({1, 0.5f});
    };
    const auto gain = [&](const std::string& text, int64_t value, int picture, float aside) {
        constexpr Size kTile{186, 86};
        auto* tile = addChild(ui::new9Spr("#common/smallBj.png", kTile), {size.width / 2 + aside * 98, y}, -1);
        tile->addChild(make<GoodsItem>(p_goods{.typeid_ = picture}, GoodsItem::Options{.scale = 0.8f}), {42, 43});
        tile->addChild(ui::newLabel(text, {.size = 20, .color = ui::color::plain}), {82, 58})
            ->setAnchorPoint({0, 0.5f});
        Label* sum = tile->addChild(ui::newLabel("+" + std::to_string(value), {.size = 24, .color = ui::color::green}),
                                    {82, 29});
        sum->setAnchorPoint({0, 0.5f});
        sum->setScale(std::min(1.f, (kTile.width - 90) / std::max(1.f, sum->getContentSize().width)));
    };
    constexpr int kExperience = 22800100, kSealBead = 2830001;
    gain("经验：", list.exp, kExperience, -1);
    gain("魂值：", list.hun_exp, kSealBead, 1);
    y -= 62;
    const bool isUnlimited = Recycling::isUnlimited();
    auto* head = addChild(make<HtmlLabel>("今日可回收装备数量" + std::string(isUnlimited ? "" : kCard),
                                          HtmlLabel::Options{.fontSize = 20, .color = ui::color::def}),
                          {size.width / 2, y});
    head->setAnchorPoint({0.5f, 0.5f});
    y -= 30;
    static constexpr std::pair<int, const char*> kBands[] = {{1, "80级以下"},  {2, "1-2转装备"}, {3, "3-4转装备"},
                                                             {4, "5-6转装备"}, {5, "7-8转装备"}, {6, "9-12转装备"},
                                                             {100, "进阶装备"}};
    const auto& left = BagModel::getInstance().recyleLeft;
    bool isShareUsed = false;  // of its band
    for (const auto& [id, name] : kBands) {
        const auto count = left.find(id);
        if (!band.empty() && band != name) continue;
        isShareUsed = !band.empty() && !isUnlimited && count != left.end() && count->second <= 0;
        if (id % 2) addChild(ui::newLayer({size.width - 88, 28}, {0, 0, 0, 60}), {44, y - 14}, -1);
        line(std::string(name) + "：", isUnlimited || count == left.end() ? "不限" : std::to_string(count->second), 18,
             ui::color::def);
        y -= 28;
    }
    UIButton* recycle = addChild(ui::newRedButton(counted("回收", list.num()), {180, 54}), {size.width / 2, 42});
    recycle->setName("recycleBtn");
    recycle->setGrey(list.num() == 0 || isShareUsed);
    if (band.empty() && GuideConfig::isInGuideMission())
        SystemGuideModule::addGuideOnViewChild(recycle, {.text = "回收装备得经验"});
    recycle->onClick([this, list, isShareUsed, all = band.empty()] {
        if (Recycling::refusesYoung()) return;
        const auto ids = list.idsInBag();
        if (ids.empty()) return NotifyOnScreen::add("没有可回收的装备！");
        if (isShareUsed) return NotifyOnScreen::add(kShareUsed);
        BagController::sendEquipsHandler(ids);
        if (all) Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_EQUIP_RECYCLE_VIEW, kClose);
        onCloseClickedHandler();
    });
}
