#include "gamecore/modules/warOfCity/CastellanView.h"

#include <cstdio>
#include <sstream>

#include "gameconfig/gameDesc.h"
#include "gameconfig/mobai.h"
#include "gamecore/common/LblBtnLineView.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/tell/IntroduceView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/WhyGrey.h"
#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/mainUI/TargetMenu.h"
#include "gamecore/modules/ranking/RankingModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/warOfCity/HonouredFigure.h"
#include "gamecore/modules/warOfCity/WarOfCityEvents.h"
#include "gamecore/modules/warOfCity/WarOfCityModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/ui.h"

static WarOfCityModel& model() { return WarOfCityModel::getInstance(); }
static constexpr const char* kNames[] = {"城主雕像", "第一战士", "第一法师", "第一道士"};
static constexpr int kTitles[] = {1019, 1013, 1014, 1015};
static constexpr Size kDeed{220, 52}, kGift{156, 130};

static const p_statue* championOf(int figure) {
    const auto& champions = RankingModel::getInstance().getFirstCateData();
    const auto it = champions.find(figure - 1);
    return it == champions.end() || !it->second.role_id ? nullptr : &it->second;
}

CastellanView::CastellanView(const OpenClose& asked)
    : BasePanel({.style = 2, .size = {860, 540}, .title = kNames[std::clamp(asked.index, 1, 4) - 1]}),
      figure_(std::clamp(asked.index, 1, 4)) {
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -3);
    layout_.add(this, ui::newScene("#warOfCity/gate.png", {316, 452}), "stage", -2);
    statue_ = layout_.add(this, make<HonouredFigure>(0.95f), "statue");
    name_ =
        layout_.add(this, ui::newLabel("", {.size = 26, .color = ui::color::gold, .face = Face::Title, .stroke = 1}),
                    "name", {0, 0.5f});
    left_ = layout_.add(this, ui::newLabel("", {.size = 20, .color = ui::color::def}),
                        figure_ == WarOfCityModel::Lord ? "left" : "leftOne", {0, 0.5f});
    const bool isLord = figure_ == WarOfCityModel::Lord;
    worship_ =
        isLord ? addGift("膜  拜", "worship") : layout_.add(this, ui::newGreenButton("膜  拜", kDeed), "worshipOne");
    worship_->setCoolingTime(1);
    worship_->onClick([this] { worship(); });
    isLord ? addLordsDeeds() : addChampionsDeeds();
}

/// What the statue gives: its picture over its button.
UIButton* CastellanView::addGift(const std::string& text, const std::string& name) {
    const Vec2 at = layout_.at(name);
    addChild(ui::new9Spr("#common/smallBj.png", kGift), at, -1);
    addChild(ui::newSpr("#warOfCity/" + name + ".png"), at + Vec2{0, 32})->setScale(0.9f);
    UIButton* button = addChild(ui::newGreenButton(text, {kGift.width - 6, 48}), at - Vec2{0, 36});
    button->getLabel()->setFontSize(20);
    button->setName(name);
    return button;
}

void CastellanView::addLordsDeeds() {
    using Model = WarOfCityModel;
    const auto link = [this](const char* text, const char* place, std::function<void()> act) {
        layout_.add(this, make<LblBtnLineView>(LblBtnLineView::Options{.text = text, .onClick = std::move(act)}),
                    place);
    };
    const auto ask = [](int what) { return [what] { ProtoManager::send(m_siege_operate_tos{.type = what}); }; };
    layout_.add(this,
                make<HtmlLabel>("城主及城主所在行会成员可每天在雕像处领取攻城战奖励，0点刷新！<br/>"
                                "80级以上所有玩家可膜拜城主获得经验、修为奖励，每天0点刷新。",
                                HtmlLabel::Options{.width = 464, .fontSize = 20, .lineGap = 5}),
                "words", {0, 1});
    link("攻城战介绍", "intro", [] {
        if (const auto* rules = gameconfig::gameDesc[1])
            ui::createIntroduceView(std::string(rules->name), std::string(rules->desc));
    });
    link("查看报名行会", "guilds",
         [] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BAO_MING_LIE_BIAO_VIEW, kOpen); });
    spoils_ = addGift("领取攻城奖励", "spoils");
    salary_ = addGift("领取每日工资", "salary");
    spoils_->setCoolingTime(1)->onClick(ask(Model::Reward));
    salary_->setCoolingTime(1)->onClick(ask(Model::Salary));
    layout_.add(this, ui::newRedButton("进入攻城战", {180, 54}), "enter")->setCoolingTime(1)->onClick([this] {
        constexpr int kLeast = 50;  // the server has a limit of its own
        if (myRole().attr.level < kLeast) return NotifyOnScreen::add("等级不足！");
        ProtoManager::send(m_siege_operate_tos{.type = Model::Enter});
        onCloseClickedHandler();
    });
    layout_.add(this,
                make<HtmlLabel>("<font color='#ff4a3a'>注意：</font>80级以上玩家<br/>才可进入攻城战地图",
                                HtmlLabel::Options{.fontSize = 18, .lineGap = 4}),
                "limit", {0, 0.5f});
}

void CastellanView::addChampionsDeeds() {
    if (const auto* rules = gameconfig::mobai1[figure_])
        layout_.add(
            this,
            make<HtmlLabel>(std::string(rules->desc), HtmlLabel::Options{.width = 464, .fontSize = 20, .lineGap = 5}),
            "words", {0, 1});
    addPrizes();
    layout_.add(this, ui::newCommonButton("查看装备", kDeed), "look")->setCoolingTime(1)->onClick([this] {
        if (const p_statue* champion = championOf(figure_))
            Dispatcher::dispatchEvent(EventType::REQUEST_LOOKUP_PLAYER, Somebody{{}, champion->role_id, ""});
        else NotifyOnScreen::add("当前没有" + std::string(kNames[figure_ - 1]) + "，不能查看");
    });
}

/// What worship may bring: "weight|item|…,weight|item|…".
void CastellanView::addPrizes() {
    const auto* rules = gameconfig::mobai1[figure_];
    std::vector<IdCount> prizes;
    std::istringstream list(rules ? std::string(rules->reward) : "");
    for (std::string prize; std::getline(list, prize, ',');)
        if (int item = 0; std::sscanf(prize.c_str(), "%*d|%d", &item) == 1) prizes.push_back({item, 1});
    if (prizes.empty()) return;
    layout_.add(this, ui::newCaption("膜拜有机会获得", 24), "prizesName", {0, 0.5f});
    layout_.add(this, make<RewardRow>(GoodsList(prizes), RewardRow::Options{.width = 464}), "prizes");
}

void CastellanView::onEnter() {
    BasePanel::onEnter();
    model().registerModelChanged(scope, &WarOfCityModel::siege_info, [this] { refreshSoon(); });
    model().registerModelChanged(scope, &WarOfCityModel::worships, [this] { refreshSoon(); });
    refresh();
}

void CastellanView::refresh() {
    HonouredFigure::Look look{.sex = 2, .inLight = true};
    if (figure_ == WarOfCityModel::Lord) {
        look.skin = {.weapon = 1900001, .clothes = 5020002, .fashion_wing = 5050002};
        if (const auto& lord = model().siege_info; lord && !lord->king_name.empty())
            look = {lord->king_sex, lord->king_skin, lord->king_name, kTitles[0], true};
    } else if (const p_statue* champion = championOf(figure_)) {
        look = {champion->sex, champion->skin, kNames[figure_ - 1], kTitles[figure_ - 1], true};
    } else {
        const HeroLook first = getClassLook(figure_ - 1, 14);
        look.sex = first.sex, look.skin = first.skin;
    }
    // he stands for himself, not for his way of travelling
    look.skin.mounts = 0;
    look.isNamed = false;
    statue_->show(look);
    const char* howToBe = figure_ == WarOfCityModel::Lord ? "城主之位空悬" : "登上榜首，便立此像";
    // a champion's rank stands in the title already
    name_->setString(look.name.empty() ? howToBe : figure_ == WarOfCityModel::Lord ? look.name : "每日膜拜");
    const int left = model().getLeftWorshipByType(figure_);
    left_->setString("今日剩余膜拜次数：" + std::to_string(left));
    left_->setColor(left > 0 ? ui::color::green : ui::color::grey);
    // of the lord's vacant seat tells the title, once for all three
    const char* vacant = figure_ == WarOfCityModel::Lord ? "" : "虚位以待";
    ui::setWhyGrey(*worship_, left <= 0, look.name.empty() ? vacant : "今日次数已用完");
    for (const auto& [ofHisPeople, what] :
         {std::pair{spoils_, WarOfCityModel::Reward}, {salary_, WarOfCityModel::Salary}}) {
        if (!ofHisPeople) continue;
        const bool isFetched = WarOfCityModel::isFetchedToday(what);
        ui::setWhyGrey(*ofHisPeople, isFetched, "今日已领取");
        if (!isFetched) ofHisPeople->setGrey(look.name.empty());  // a tap tells what is missing
    }
}

void CastellanView::worship() {
    const auto* rules = gameconfig::mobai1[figure_];
    if (!rules) return;
    if (myRole().attr.level < rules->level)
        return NotifyOnScreen::add(std::to_string(rules->level) + "级以上才可以膜拜");
    ProtoManager::send(m_worship_fetch_tos{.type = figure_});
}
