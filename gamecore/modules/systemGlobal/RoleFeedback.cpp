#include "gamecore/modules/systemGlobal/RoleFeedback.h"

#include <algorithm>

#include "engine/app/Clock.h"
#include "engine/base/Singleton.h"
#include "engine/node/Action.h"
#include "gamecore/common/tell/NewsLane.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/OverWindow.h"
#include "gamecore/common/tell/TalkLayer.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/systemGlobal/PowerPanel.h"
#include "gamecore/modules/systemGlobal/SystemOpenPanel.h"
#include "gamecore/scene/BattleModule.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/elements/PlateCrowd.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"

namespace {

constexpr int kOrder = 100;      // above the main screen
constexpr float kToMiddle = 36;  // the plate of strength reaches further to the left

/// How a floating number looks: pictures of #hwn/, and the strip of number/ with its digits.
struct Look {
    const char *icon, *sign, *digits;
    Size digit{17, 24};
    bool isDark = false;  // violet: it needs light of its own
};
constexpr Size kFlat{17, 23}, kLarge{26, 30};
constexpr struct {
    const Event<RoleChange>* event;
    Look gain, loss;
} kMoney[] = {{&EventType::ROLE_GOLD_CHANGED,
               {"yuanbao", "yuanbaojiafu", "yuanbaonum"},
               {"redyuanbao", "yuanbaojianfu", "redyuanbaonum"}},
              {&EventType::ROLE_BGOLD_CHANGED,
               {"bangdingyuanbao", "yuanbaojiafu", "yuanbaonum"},
               {"redbangdingyuanbao", "yuanbaojianfu", "redyuanbaonum"}},
              {&EventType::ROLE_SILVER_CHANGED,
               {"jinbi", "jinbifu", "jinbinum", kFlat},
               {"redjingbi", "moneyjian", "redjinbinum"}},
              {&EventType::ROLE_BSILVER_CHANGED,
               {"bangdingjinbi", "jinbifu", "jinbinum", kFlat},
               {"redbangdingjinbi", "moneyjian", "redjinbinum"}}};
constexpr Look kExp{"jingyan", "jingyanfu", "jingyannum", kFlat, true},
    kExpLoss{"redjingyan", "jingyanjian", "redjingyannum", kFlat}, kHp{"", "jiaxuefu", "jiaxuenum", kLarge},
    kHpLoss{"", "jianxuefu", "jianxuenum", kLarge}, kCultivation{"xiuwei", "xiuweifu", "xiuweinum", kFlat, true};

struct State {
    struct Slot {
        Ref<> number;
        float y, height;
    };
    struct Told {
        Ref<> node;
        Rect box;
    };
    std::vector<Told> told;   // attributes, and money over a window: each finds its own place
    std::vector<Slot> slots;  // of the column, from below; a free one is used again
    double taken[2] = {};     // until when the places above a window are, left and right of the plate of strength
    Ref<> power;
    int powerSoon = 0;  // time-out: of several changes at once the last one is shown
    Scope scope;
};
State& state() { return singleton<State>(); }

/// What is told on the screen now and finds its own place.
std::vector<Rect> placesTaken() {
    std::erase_if(state().told, [](const State::Told& t) { return !t.node; });
    std::vector<Rect> places;
    for (const auto& [node, box] : state().told) places.push_back(node->toScreen().box(box));
    return places;
}

State::Slot& freeSlot(float height) {
    auto& slots = state().slots;
    for (State::Slot& slot : slots)
        if (!slot.number) return slot;
    const float y = slots.empty() ? 0 : slots.back().y + slots.back().height + (VisibleRect::isNarrow() ? 3 : 10);
    return slots.emplace_back(Ref<>(), y, height);
}

constexpr float kComes = 0.5f, kRests = 1, kGoes = 0.3f;

/// What finds both places above a window taken waits until it can be read. Nothing: it would come so late that nobody
/// knew any more what it was for.
std::optional<float> waitsFor(double& until) {
    constexpr double kPatience = 4;
    const double now = Clock::seconds(), begins = std::max(now, until);
    if (begins > now + kPatience) return {};
    until = begins + kComes + kRests + kGoes;
    return float(begins - now);
}

/// Beside what he reads there of the money that it changes: a balance, else the price. Where a window shows none of that
/// it is told above, beside the plate of strength.
void showOverWindow(Owned<Node> number, const Rect& box, const std::vector<int64_t>& money) {
    constexpr float kRise = 16, kSmaller = 0.72f, kHalfPlate = 105;
    const auto read = OverWindow::numbered(money);
    float wait = 0;
    Vec2 middle;
    if (read) {
        const Size way{box.width * kSmaller, box.height * kSmaller + kRise};
        middle = OverWindow::freePlace(way, read->center(), placesTaken()) - Vec2{0, kRise / 2};
        number->setScale(kSmaller);
    } else {
        auto& taken = state().taken;
        double* place = std::ranges::min_element(taken);
        const auto turn = waitsFor(*place);
        if (!turn) return;
        wait = *turn;
        const Rect above = OverWindow::above();
        number->setScale(std::min(kSmaller, above.height / box.height));
        const float aside = kHalfPlate + box.width * number->getScaleX() / 2;
        middle = above.center() + Vec2{place == taken ? -aside : aside, 0};
    }
    number->setAnchorPoint({0, 0});
    number->setOpacity(0);
    Node* shown = NewsLane::layer().addChild(std::move(number), kOrder);
    shown->setPosition(middle - box.center() * shown->getScaleX());
    state().told.push_back({shown, box});
    shown->runAction(action::sequence(
        action::wait(wait), action::fadeTo(kComes / 2, 255, Ease::QuadOut), action::wait(kRests),
        action::together(action::moveBy(kGoes, {0, read ? kRise : 0}), action::fadeOut(kGoes)), action::removeSelf()));
}

/// Up and away; through no number that still rests above it. Whoever comes next finds its row free.
void leaveColumn(Node& number) {
    constexpr float kRise = 100;
    const auto& slots = state().slots;
    const auto own = std::ranges::find_if(slots, [&](const State::Slot& s) { return s.number == &number; });
    const bool rises =
        own == slots.end() || std::none_of(own + 1, slots.end(), [](const State::Slot& above) { return above.number; });
    if (rises && own != slots.end()) state().slots[size_t(own - slots.begin())].number = {};
    number.runAction(action::sequence(
        action::together(action::moveBy(kGoes, {0, rises ? kRise : 0}), action::fadeOut(kGoes)), action::removeSelf()));
}

void showNumber(const Look& look, int64_t value, const std::vector<int64_t>& money = {}) {
    if (value == 0) return;
    const auto picture = [](const char* name) { return ui::newSpr("#hwn/" + std::string(name) + ".png"); };
    const auto icon = *look.icon ? picture(look.icon) : nullptr;
    const Size size = icon ? icon->getContentSize() : Size{0, look.digit.height};
    auto number = ui::newNode(size);
    number->setName("floatingNumber");
    number->setAnchorPoint({1, 0});
    const auto write = [&](bool isLight) {
        const auto add = [&](Owned<Node> part, float left) {
            if (!part) return;
            part->setAnchorPoint({0, 0.5f});
            number->addChild(std::move(part), Vec2{left, size.height / 2})->setAdditive(isLight);
        };
        if (*look.icon) add(picture(look.icon), 0);
        add(picture(look.sign), size.width + 15);
        add(ui::newLabelAtlas(std::to_string(std::abs(value)), "number/" + std::string(look.digits) + ".png",
                              look.digit.width, look.digit.height),
            size.width + 40);
    };
    const float wide = size.width + 62 + look.digit.width * float(std::to_string(std::abs(value)).size());
    number->addChild(ui::new9Spr("#hwn/plate.png", {wide, size.height}), Vec2{wide / 2 - 10, size.height / 2}, -1);
    write(false);
    if (look.isDark) write(true);
    if (PanelManager::getTitleRow()) return showOverWindow(std::move(number), {-10, 0, wide, size.height}, money);

    // beasts are seen beside it, and the hero
    if (VisibleRect::isNarrow() || BattleModule::isAutoFight() || ElementsManager::isBesieged())
        number->setScale(0.82f);
    constexpr float kAside = 80;
    State::Slot& slot = freeSlot(size.height);
    // beside the tracker
    const Vec2 row = NewsLane::isOpen() ? NewsLane::gainsRow() : Vec2{-300, 150};
    Node* shown = NewsLane::layer().addChild(std::move(number), VisibleRect::center() + row + Vec2{0, slot.y}, kOrder);
    slot.number = shown;
    shown->setOpacity(0);
    shown->runAction(action::sequence(
        action::together(action::moveBy(kComes, {kAside, 0}), action::fadeTo(kComes, 255, Ease::QuadOut)),
        action::wait(kRests), action::call([shown = Ref<>(shown)] { leaveColumn(*shown); })));
}

void onExp(const ExpChange& c) {
    const int64_t gain = c.changeExpValue ? c.changeExpValue : c.newValue - c.oldValue;
    if (gain < 0 && !c.changeExpValue && c.lvGap > 0) return;  // the new level began at nothing
    constexpr int kTriumph =
        33;  // a quest or a boss, not one beast of a pack: more than one part in so many of a level
    if (gain * kTriumph > myRole().attr.next_level_exp) TalkLayer::letRead(kComes + kRests + kGoes);
    showNumber(gain < 0 ? kExpLoss : kExp, gain);
}

void onSoul(const RoleChange& c) {
    constexpr std::pair<std::string_view, const char*> kNames[] = {
        {"war_soul", "获得战魂值："}, {"wild_soul", "获得兽魂值："}, {"wing_soul", "获得翼魂值："}};
    for (auto& [field, text] : kNames)
        if (field == c.fieldName && c.newValue > c.oldValue)
            NotifyOnScreen::add(text + std::to_string(c.newValue - c.oldValue));
}

void introduce(const std::map<int, SystemOpenGuideConfig::Entry>& entries, int reached) {
    if (const auto it = entries.find(reached); it != entries.end()) SystemOpenPanel::show(it->second);
}

void onLevel(const LevelChange& c) {
    constexpr float kShines = 2;
    TalkLayer::letRead(kShines);
    AnimationManager::showEffect(ElementsManager::getMyPlayer(), {.id = "upgrade", .loop = false, .z = 6});
    const auto& entries = SystemOpenGuideConfig::level;
    for (auto it = entries.upper_bound(c.oldValue); it != entries.end() && it->first <= c.newValue; ++it)
        TalkLayer::inPeace([entry = &it->second] { SystemOpenPanel::show(*entry); });
}

/// How far it may go from its place, in steps.
struct Leeway {
    int aside, down, up;
};
/// A few steps away, to where the box of a node hides the fewest people and names, and no button.
Vec2 besidePeople(const Node& node, const Rect& box, Leeway leeway) {
    constexpr float kStep = 10, kName = 30, kMark = 44, kHalf = 20, kHalfName = 40;
    const Rect plate = node.toScreen().box(box);
    std::vector<Rect> people, parts = PlateCrowd::shownParts();
    ElementsManager::eachElement([&](const Element& e) {
        if (!e.isVisible()) return;
        auto& kept = &e == ElementsManager::getMyPlayer() ? parts : people;  // he himself is never hidden
        kept.push_back(e.toScreen().box({-kHalf, 0, 2 * kHalf, e.getHeight()}));
        people.push_back(e.toScreen().box({-kHalfName, e.getHeight(), 2 * kHalfName, kName}));
        if (e.eletype == ElementsManager::TYPE_NPC)  // what he has to say
            people.push_back(e.toScreen().box({-kHalf, e.getHeight() + kName, 2 * kHalf, kMark}));
    });
    for (const Rect& told : placesTaken()) parts.push_back(told);
    for (const auto& slot : state().slots)
        if (slot.number) parts.push_back(slot.number->toScreen().box({0, 0, 200, slot.height}));
    constexpr Size kGains{240, 116};  // money and experience of a quest come a moment later
    const Vec2 gains = VisibleRect::center() + NewsLane::gainsRow();
    parts.push_back({gains.x + 25, gains.y, kGains.width, kGains.height});
    if (const Node* counter = LayerManager().topLayer->getChildByName(NewsLane::kCounter))
        parts.push_back(counter->toScreen().box({-100, -55, 200, 54}));
    Vec2 best;
    float least = 1e9f;
    for (int x = -leeway.aside; x <= leeway.aside; ++x)
        for (int y = leeway.up; y >= -leeway.down; --y) {
            const Vec2 by = Vec2{float(x), float(y)} * kStep;
            const Rect there{plate.x + by.x, plate.y + by.y, plate.width, plate.height};
            const float area = there.width * there.height;
            const float cost =
                area * (PlateCrowd::hidden(there, people) + 8 * PlateCrowd::hidden(there, parts)) + 2 * by.length();
            if (cost < least) least = cost, best = by;
        }
    return node.getPosition() + best;
}

/// A column with what grew and what shrank in the record of the role's strength.
void showAttributes(const p_role_fight& now, const p_role_fight& before) {
    using Field = int32_t p_role_fight::*;
    std::vector<std::pair<std::string, int64_t>> lines;
    const auto add = [&](const char* name, int64_t change) {
        if (change) lines.emplace_back(name, change);
    };
    const int category = myRole().attr.category;
    if (category == 1) add("attack", now.max_attack - before.max_attack);
    else add(category == 3 ? "daoshu" : "max_magic", now.max_magic - before.max_magic);
    add("max_hp", now.max_hp - before.max_hp);
    add("max_mp", now.max_mp - before.max_mp);
    constexpr std::pair<const char*, Field> kFields[] = {{"defence", &p_role_fight::defence},
                                                         {"magic_defence", &p_role_fight::magic_defence},
                                                         {"crit", &p_role_fight::crit},
                                                         {"tough", &p_role_fight::tough},
                                                         {"crit_damage", &p_role_fight::crit_damage},
                                                         {"amplify", &p_role_fight::amplify},
                                                         {"immune", &p_role_fight::immune}};
    for (auto& [name, field] : kFields) add(name, now.*field - before.*field);
    if (lines.empty()) return;

    Node* column = NewsLane::layer().addChild(ui::newNode({}), kOrder);
    column->setName(std::string(NewsLane::kAttributes));
    std::vector<Rect> boxes;
    for (auto& [name, change] : lines) {
        Node* line = column->addChild(ui::newNode({}));
        auto word = ui::newSpr("moduleImgs/attrName/" + name + ".png");
        word->setAnchorPoint({1, 0.5f});
        const float wide = 132 + 17 * float(std::to_string(std::abs(change)).size());
        line->addChild(ui::new9Spr("#hwn/plate.png", {wide, 29}), Vec2{wide / 2 - 108, 0}, -1);
        boxes.push_back({-108, -15, wide, 30});
        line->addChild(std::move(word), Vec2{});
        // the strip's third character is the sign
        auto digits =
            ui::newLabelAtlas("/" + std::to_string(std::abs(change)),
                              change > 0 ? "number/attr_num_add.png" : "number/attr_num_minus.png", 17, 21, '-');
        digits->setAnchorPoint({0, 0.5f});
        line->addChild(std::move(digits), Vec2{});
    }
    Rect all;
    const auto stand = [&](size_t inRow) {  // one below the other, or in rows
        const float step = std::ranges::max(boxes, {}, &Rect::width).width + 6;
        all = {};
        for (size_t i = 0; i < boxes.size(); ++i) {
            const Vec2 at{step * float(i % inRow), -30 * float(i / inRow + 1)};
            column->getChildren()[i]->setPosition(at);
            const Rect box{boxes[i].x + at.x, boxes[i].y + at.y, boxes[i].width, boxes[i].height};
            all = all.height > 0 ? all.joined(box) : box;
        }
    };
    stand(1);
    constexpr float scale = 0.8f;
    const float rise = NewsLane::isOpen() ? 50 : 20;
    column->setScale(scale);
    Rect way = all;  // it crosses nobody as it goes either
    way.height += rise / scale;
    if (NewsLane::isOpen()) {
        constexpr float kBelowTop = 190;
        column->setPosition(NewsLane::besideTracker() - all.x * scale, Screen::size().height - kBelowTop);
        column->setPosition(besidePeople(*column, way, {.aside = 4, .down = 22, .up = 1}));
    } else {  // close to whoever has grown: neither over him nor over the numbers that have
        Size size{way.width * scale, way.height * scale};
        std::vector<Rect> taken = placesTaken();
        Vec2 wanted = VisibleRect::center();
        if (const auto figure = OverWindow::figure()) {
            wanted = {figure->right() - size.width / 2, figure->center().y};
            taken.push_back(figure->body());
        }
        Vec2 middle = OverWindow::freePlace(size, wanted, taken);
        if (boxes.size() > 2 && OverWindow::covers(size, middle, taken)) {  // beside a title there is room for two rows
            stand((boxes.size() + 1) / 2);
            way = all;
            size = {way.width * scale, way.height * scale};
            middle = OverWindow::freePlace(size, wanted, taken);
        }
        column->setPosition(middle - way.center() * scale);
    }
    state().told.push_back({column, all});
    column->setOpacity(0);
    // soon there and long enough to be read on light ground
    column->runAction(
        action::sequence(action::fadeTo(0.8f, 255, Ease::QuadOut), action::wait(0.3f),
                         action::together(action::moveBy(0.5f, {0, rise}), action::fadeTo(0.5f, 0, Ease::SineIn)),
                         action::removeSelf()));
}

/// Of several changes at once the last one is shown.
void showPower(int64_t change, float soon) {
    TimerManager::clearTimeOut(state().powerSoon);
    const auto show = [change] {
        constexpr float kLook = 0.3f;
        const bool isOffered = NewsLane::hasCard();  // what it brought is told above it
        // they have that place for a moment
        if ((isOffered && LayerManager().alertLayer->getChildByName("notice")) || NewsLane::isTaken(NewsLane::kGained))
            return showPower(change, kLook);
        if (state().power) state().power->removeSelf();
        // in the middle: neither over the player's left thumb nor over his letters
        const bool isSmall = VisibleRect::isNarrow() && NewsLane::isOpen();
        float scale = NewsLane::isOpen() ? 0.8f : 1;
        Vec2 at{VisibleRect::center().x + kToMiddle * scale, isSmall ? 155.f : 180.f};
        if (isOffered) at.y = 240;
        // at the edge of a map he does not stand in the middle: the plate is never over him
        constexpr float kBelowFeet = 72, kLowest = 96;
        if (const Element* me = ElementsManager::getMyPlayer(); me && NewsLane::isOpen())
            at.y = std::max(kLowest, std::min(at.y, me->toScreen()({0, 0}).y - kBelowFeet * scale));
        if (PanelManager::getTitleRow()) {
            constexpr float kPlate = 48, kUnder = 9, kOnFrame = 4;
            const Rect above = OverWindow::above();
            scale = std::min(scale, (above.height + kOnFrame) / kPlate);
            at = {VisibleRect::center().x + kToMiddle * scale, above.y - kOnFrame + kUnder * scale};
        }
        PowerPanel* panel = NewsLane::layer().addChild(make<PowerPanel>(change), at, kOrder);
        panel->setName(std::string(NewsLane::kStrength));
        panel->setScale(scale);
        if (NewsLane::isOpen()) {
            constexpr float kFire = 12;  // above its plate
            Rect plate = panel->getPlate();
            plate.height += kFire;
            panel->setPosition(besidePeople(*panel, plate, {.aside = isOffered ? 30 : 16, .down = 2, .up = 0}));
        }
        TalkLayer::givesWay(panel);
        PlateCrowd::keepOff(*panel);
        state().power = panel;
    };
    state().powerSoon = TimerManager::addTimeOut([show](float) { TalkLayer::afterwards(show); }, soon);
}
/// Whether a change is shown is told with it; by the time that somebody has finished speaking the next one may differ.
void afterwards(std::function<void()> show) {
    if (myRole().isShowEff) TalkLayer::afterwards(std::move(show));
}

}  // namespace

std::vector<int64_t> RoleFeedback::countUp(int64_t number) {
    if (number <= 0) return {0};
    std::vector<int64_t> shown;
    int64_t total = 0;
    for (int64_t place = 1; total < number; place *= 10) {
        const bool isTop = place > (number - 1) / 10;  // a power of ten counts to its end in the place below
        const int64_t digit = isTop ? (number - total) / place : number / place % 10;
        for (int64_t i = 1; i <= (digit ? digit : 9); ++i) shown.push_back(total + i * place);
        total += digit * place;
    }
    return shown;
}

void RoleFeedback::init() {
    for (auto& money : kMoney)
        Dispatcher::addEventListener(*money.event, [&money](const RoleChange& c) {
            const int64_t change = c.newValue - c.oldValue;
            showNumber(change < 0 ? money.loss : money.gain, change, {c.newValue, c.oldValue, std::abs(change)});
        });
    Dispatcher::addEventListener(EventType::ROLE_EXP_CHANGED, onExp);
    Dispatcher::addEventListener(EventType::ROLE_NEXT_LEVEL_CULTIVATION_CHANGE, [](const RoleChange& c) {
        if (c.newValue > c.oldValue) showNumber(kCultivation, c.newValue - c.oldValue);
    });
    Dispatcher::addEventListener(EventType::ROLE_MP_HP_CHANGED, [](const RoleChange& c) {
        if (c.fieldName == "hp" && c.newValue > c.oldValue) showNumber(kHp, c.newValue - c.oldValue);
    });
    Dispatcher::addEventListener(EventType::ROLE_SUB_HP_CHANGED, [](const RoleChange& c) {
        if (c.fieldName == "hp" && c.newValue < c.oldValue) showNumber(kHpLoss, c.newValue - c.oldValue);
    });
    Dispatcher::addEventListener(EventType::ROLE_SOUL_CHANGED, onSoul);
    Dispatcher::addEventListener(EventType::ROLE_LEVEL_CHANGED,
                                 [](const LevelChange& c) { TalkLayer::afterwards([c] { onLevel(c); }); });
    Dispatcher::addEventListener(EventType::ROLE_GRADE_CHANGED,
                                 [](const RoleChange& c) { introduce(SystemOpenGuideConfig::grade, int(c.newValue)); });
    Dispatcher::addEventListener(EventType::ROLE_COMBAT_POWER_CHANGED, [](const RoleChange& c) {
        afterwards([gain = c.newValue - c.oldValue] { showPower(gain, 0.3f); });
    });
    myRole().registerModelChanged(state().scope, &RoleModel::fight,
                                  [](const p_role_fight& now, const p_role_fight& before) {
                                      afterwards([now, before] { showAttributes(now, before); });
                                  });
}
