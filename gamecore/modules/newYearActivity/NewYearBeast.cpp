// 年兽: the call to its land, and there who strikes it hardest, with strength to be bought.
#include <algorithm>

#include "engine/base/Signal.h"
#include "gameconfig/buffVO.h"
#include "gameconfig/mapClientVO.h"
#include "gameconfig/mapServerVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/BossBaseView.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/Unasked.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "gamecore/modules/dungeon/MapTime.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/ui/OfRole.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"
#include "proto/newyear.h"

namespace {

// The map of the fight, and the key for its rows in both map tables.
constexpr int kMap = 10001;
constexpr const char* kCall = "newYearBeast";

// What is known of the hunt so far. The server's messages fill it, the panel and the call read it,
// and forget() puts all of it back to its defaults, so a new field needs a default that means
// nothing is known.
struct Hunt {
    bool isHere = false;  // the beast
    bool isOn = false;    // the server has told of its fight, perhaps without strength to sell
    // Kept cheapest first by info(), which nextBuff() relies on; key is the buff's id, val its
    // price.
    std::vector<p_kv> offers;
    std::vector<int32_t> buffs;
    std::vector<p_yuan_dan_hunter> ranking;
    // An index of 0 means that he has no place.
    p_yuan_dan_hunter own;
    Ref<> question;  // whether he comes
};
Hunt& hunt() { return ofRole<Hunt>(); }
// The local type gives this signal a singleton of its own, apart from any other plain Signal<>.
Signal<>& changed() {
    struct Changed : Signal<> {};
    return singleton<Changed>();
}
bool isThere() { return GameGlobal().map.mapId == kMap; }
/// Who is too young for it hears nothing of it.
bool isAdmitted() {
    // Without a row for the map nobody is turned away; with one, both level and grade must reach
    // its minimum.
    const auto* rules = gameconfig::mapServerVO[kMap];
    return !rules || (myRole().attr.level >= rules->enter_level && myRole().attr.grade >= rules->enter_reincarnation);
}

/// The cheapest strength that he doesn't have yet.
const p_kv* nextBuff() {
    // The first hit is the cheapest only because info() has sorted the offers. With 10001 at 50
    // and 10002 at 100 he is offered 10001, then 10002 once he has that, and null when he has
    // both. The result points into offers, so it must not be kept beyond the next message that
    // replaces them.
    const auto it = std::ranges::find_if(
        hunt().offers, [](const p_kv& offer) { return !std::ranges::count(hunt().buffs, offer.key); });
    return it == hunt().offers.end() ? nullptr : &*it;
}
// Nothing is marked as bought here: the list of buffs grows only with the server's answer.
void buyBuff() {
    const p_kv* offer = nextBuff();
    const auto* buff = offer ? gameconfig::buffVO[offer->key] : nullptr;
    if (!buff) return;
    // The action copies the id, since offers can be replaced or emptied while the question is
    // still open.
    ui::createAlertView(
        {.btns = {{}, {.action = [id = offer->key] { ProtoManager::send(m_yuan_dan_fb_buff_buy_tos{.buff_id = id}); }}},
         .text = "消耗" + std::to_string(offer->val) + "元宝可增加" + std::to_string(buff->attack) +
                 "攻击/魔法/道术，是否购买BUFF？",
         .alertTag = "fbbuybuff",
         .silence = AlertView::Silence::Ignore});
}

class Line : public Node {
public:
    Line(Size size, Color color) : Node(size) {
        // The anchor decides which point of the text stays at x: the place is centred on 22, the
        // name starts at 64 and the damage ends 4 before the right edge, however long its number.
        const auto word = [&](float x, float anchor) {
            Label* label =
                addChild(ui::newLabel("", {.size = 20, .color = color, .stroke = 1.5f}), Vec2{x, size.height / 2});
            label->setAnchorPoint({anchor, 0.5f});
            return label;
        };
        place_ = word(22, 0.5f), name_ = word(64, 0), damage_ = word(size.width - 4, 1);
    }
    void show(const std::string& place, const std::string& name, const std::string& damage) {
        place_->setString(place), name_->setString(name), damage_->setString(damage);
        constexpr float kRoom = 140;
        // Only shrinks: a name 200 wide is scaled to 0.7, one of 100 keeps its size. The inner max
        // keeps an empty name from dividing by zero.
        name_->setScale(std::min(1.f, kRoom / std::max(1.f, name_->getContentSize().width)));
    }
    void show(const p_yuan_dan_hunter& hunter) {
        // Index 0 is ruled out first, or a hunter without a place would match his own entry while
        // that has none either.
        const bool isOwn = hunter.index && hunter.index == hunt().own.index;
        for (Label* label : {place_, name_, damage_}) label->setColor(isOwn ? ui::color::green : ui::color::white);
        show(std::to_string(hunter.index), hunter.role_name, std::to_string(hunter.damage));
    }

private:
    Label *place_, *name_, *damage_;
};

class MonsterDamageRankingView : public BossBaseView {
public:
    MonsterDamageRankingView() : BossBaseView({.pad = -44, .title = "凶兽副本", .width = kWide}) {
        // Heights count down from kTop: the heading at 183, three rows from 99 up to it, his own
        // place at 37 with its caption centred at 79.
        constexpr float kRow = kWide - 24, kLine = 28, kTop = 211;
        constexpr int kShown = 3;
        const auto line = [&](float y, Color color) {
            return getLayer()->addChild(make<Line>(Size{kRow, kLine}, color), Vec2{12, y});
        };
        line(kTop - kLine, ui::color::def)->show("排名", "角色名", "BOSS伤害值");
        // The table counts its rows from 1, the ranking from 0. More than three hunters are
        // reached by scrolling.
        list_ = getLayer()->addChild(
            ui::newSimpleTableview(
                {.viewSize = {kRow, kShown * kLine}, .cellSize = {kRow, kLine}, .selected = 0, .scrollBar = true},
                [] {
                    return make<Line>(Size{kRow, kLine}, ui::color::white);
                },
                [](Line& row, int i) { row.show(hunt().ranking[size_t(i) - 1]); }),
            Vec2{12, kTop - (kShown + 1) * kLine});
        // apart from the places above, or he reads as one more of them
        constexpr float kMine = kTop - (kShown + 2) * kLine - 6;
        getLayer()->addChild(ui::newLightBand({kRow, 2 * kLine + 4}), Vec2{kWide / 2, kMine}, -1);
        getLayer()
            ->addChild(ui::newLabel("我的排名：", {.size = 18, .color = ui::color::gold, .stroke = 1.5f}),
                       Vec2{14, kMine + kLine / 2})
            ->setAnchorPoint({0, 0.5f});
        own_ = line(kMine - kLine, ui::color::green);
        buy_ = getLayer()->addChild(ui::newCustomButton(ui::facesOf("yellowBtn"), "购买力量", 20, {150, 44}),
                                    Vec2{kWide / 2, 0});
        buy_->setName("strength");
        buy_->onClick(buyBuff);
        closeBelow(*own_, kLine, {buy_});
    }
    void onEnter() override {
        BossBaseView::onEnter();
        // Messages can have come before the panel was there, so it also fills itself once on
        // entering.
        changed().connect(scope, [this] { refreshSoon(); });
        refresh();
    }

private:
    void refresh() override {
        list_->flushView(int(hunt().ranking.size()));
        if (hunt().own.index) own_->show(hunt().own);
        else own_->show("-", "未上榜", "0");
        // Grey goes with buyBuff(), which does nothing when no offer is left.
        buy_->setGrey(!nextBuff());
    }
    TableView* list_;
    Line* own_;
    UIButton* buy_;
};

void call() {
    // Kept so that forget() can take the question away if the beast goes before he has answered.
    hunt().question =
        ui::createAlertView({.btns = {{},
                                      {.action =
                                           [] {
                                               if (const auto* map = gameconfig::mapClientVO[kMap])
                                                   SceneModule::startChangeMap(kMap, map->liveMapX, map->liveMapY);
                                           }}},
                             .text = "元旦凶兽已刷新，是否马上传送过去？？？",
                             .alertTag = "NewYearMonster",
                             .silence = AlertView::Silence::Ignore});
}
void forget() {
    // Must come before the reset, which drops the reference to the question.
    if (hunt().question) hunt().question->removeSelf();
    hunt() = {};
    if (!isThere()) return;
    MapTime::set(0);
    // Comes after the reset: the provider registered below now finds isOn false and no longer
    // offers the ranking.
    MapPanels::showFor(kMap);
    Dispatcher::dispatchEvent(EventType::SHOW_GUIDE_TIP_LEAVE);
}
/// Each takes the place of the other while that still waits for its turn.
void event(const m_yuan_dan_fb_event_toc& m) {
    enum { Here = 1, Gone };
    if (m.state == Here) {
        hunt().isHere = true;
        // The condition is a function so that it can be asked later: he may be in an instance now
        // and in the city soon, or the beast may have gone by then.
        Unasked::invite(kCall, call, [] { return hunt().isHere && !isThere() && isAdmitted(); });
    } else if (m.state == Gone) {
        // Clears isHere, which voids a call that still waits. The map stays as it is, so isThere()
        // below still tells whether he was at the fight.
        forget();
        const auto tell = [] {
            ui::createAlertView({.btns = {{"确 定"}}, .text = "元旦凶兽活动已结束，奖励通过邮件发放！"});
        };
        if (isThere()) Unasked::soon(kCall, tell);
        else Unasked::invite(kCall, tell, isAdmitted);
    }
}
void info(const m_yuan_dan_fb_info_toc& m) {
    // An end_time of 0 means that none was told and passes; one equal to now counts as over.
    if (m.end_time && m.end_time <= GameGlobal().serverTime) return forget();  // who took no part hears only this
    // True only for the first info since the last forget(); later ones reach the panel through
    // changed(). isOn has to be set before showFor(), whose provider reads it.
    const bool isNew = !std::exchange(hunt().isOn, true);
    hunt().isHere = true;
    hunt().offers = m.shop_list;
    std::ranges::stable_sort(hunt().offers, {}, &p_kv::val);
    hunt().buffs = m.buff_list;
    const int64_t now = GameGlobal().serverTime;
    // Outside the span the clock is left alone, as it is with an end_time of 0, which can't lie
    // after now.
    if (m.start_time < now && now < m.end_time) MapTime::set(m.end_time);
    if (isNew && isThere()) MapPanels::showFor(kMap);
    changed()();
}
void ranked(const m_yuan_dan_fb_rank_toc& m) {
    hunt().ranking = m.list;
    std::ranges::stable_sort(hunt().ranking, {}, &p_yuan_dan_hunter::index);
    // A message without a place for him leaves his last known one standing.
    if (m.my_info.index) hunt().own = m.my_info;
    changed()();
}

}  // namespace

MODULE(newYearBeast) {
    MapPanels::provide([](int map) { return map == kMap && hunt().isOn; },
                       [] { return make<MonsterDamageRankingView>(); });
    ProtoManager::addListenServer(event);
    ProtoManager::addListenServer(info);
    ProtoManager::addListenServer(ranked);
    // The answer carries the whole list, so it replaces the old one; the signal then moves the
    // button on to the next offer.
    ProtoManager::addListenServer([](const m_yuan_dan_fb_buff_buy_toc& m) {
        hunt().buffs = m.buff_list;
        changed()();
    });
}

SHOW_VIEW(MonsterDamageRankingView) {
    const int64_t now = GameGlobal().serverTime;
    hunt().own = {12, "慕容剑心五六七", 12800};  // below those who are listed
    hunt().ranking = {
        {1, "独孤求败", 986000}, {2, "听雨轩主", 345000}, {3, "一笑倾城", 128000}, {4, "墨染青衣", 98000}};
    // The offers come dearest first to put the sorting to use, and info() runs before showFor()
    // because the ranking is provided only once isOn is set.
    info({.start_time = now - 10, .end_time = now + 170, .shop_list = {{10002, 100}, {10001, 50}}});
    MapPanels::showFor(GameGlobal().map.mapId = kMap);
}
