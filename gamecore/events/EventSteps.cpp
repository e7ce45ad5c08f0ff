#include <algorithm>
#include <map>
#include <optional>
#include <set>

#include "engine/app/Clock.h"
#include "engine/drive/Drive.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/events/EventWindow.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/activity/ActivityModel.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "proto/gm.h"

// Steps of driven runs that live through the events of a server:
//     days N [WISH…]        so many midnights; each morning the wishes are granted, every event is opened, every tab of it
//                           looked at, and what its red dot calls to is taken. A dot that nothing answers is a fault, and
//                           so is a window that was open when its event ended and stays, and a row that gives a thing in
//                           another number than it shows, or bound where it shows no lock.
//     met VIEW TITLE…       he has seen these tabs of that window

namespace {

using Drive::Answer;

/// By kind, and whether it is bound: how many.
using Heap = std::map<std::pair<int, bool>, int64_t>;
struct Claimed {
    std::string row;
    Heap shown, before;  // beside its button; in the bag
};

struct Days {
    enum Phase { Evening, Night, Morning, Open, Look, Take, Close } phase = Morning;
    double next = 0;  // Clock seconds
    int gone = 0;
    int64_t midnight = 0;
    std::string button;  // whose window is open
    std::vector<std::string> buttons;
    std::vector<std::pair<Ref<Node>, std::string>> overnight;  // windows of events that are about to end, with theirs
    int tab = 0, taken = 0, looked = 0;
    std::map<std::string, std::string> faults;  // each once, with its first day
    std::optional<Claimed> claimed;
};
std::map<std::string, std::set<std::string>> met;  // tabs, by the class of their window

struct Button {
    std::string name;
    std::function<void()> open;
    bool isOpen = false, calls = false;
    int64_t end = 0;
};
/// All that may lead to an event, now.
std::vector<Button> buttons() {
    std::vector<Button> all;
    const auto add = [&](const HudEntry& entry) {
        const auto& endTime = HudEntries::feature(entry.key).endTime;
        all.push_back({std::string(entry.key), [&entry] { entry.open(); }, entry.isOpen(), entry.notice().shown,
                       endTime && entry.isOpen() ? endTime() : 0});
    };
    for (const int floor : {1, 2, 3})
        for (const HudEntry* entry : HudEntries::floor(floor))
            if (entry->children.empty()) add(*entry);
            else std::ranges::for_each(entry->children, add);
    for (const auto* launcher : ActivityModel::getLaunchers(ActivityModel::Rewards))
        all.push_back(
            {std::string(launcher->name), [launcher] { launcher->open(); }, launcher->isThere(), launcher->hasNews()});
    all.push_back({"百服庆典", [] { Dispatcher::openByName("OPEN_CLOSE_BAIFU_VIEW", kOpen); }, true});  // from the chat
    return all;
}
Button buttonOf(const std::string& name) {
    const auto all = buttons();
    const auto it = std::ranges::find(all, name, &Button::name);
    return it == all.end() ? Button{name} : *it;
}

EventWindow* window() {  // the top one
    EventWindow* top = nullptr;
    PanelManager::eachView([&](StackedWindow& shown) {
        if (auto* event = dynamic_cast<EventWindow*>(&shown)) top = event;
    });
    return top;
}
UIButton* tabOf(const EventWindow& window, int index) {
    return window.getTabBar() ? window.getTabBar()->getButtonAtIndex(index) : nullptr;
}
bool calls(const Node* node) {
    const Node* dot = node ? node->getChildByName("redDot") : nullptr;
    return dot && dot->isVisible();
}

bool says(const Node& node, const char* word) { return node.getText().find(word) != std::string::npos; }
/// What somebody would press who sees the dot of a tab.
UIButton* findLit(const Node& from) {
    constexpr const char* kOthers[] = {"signIn", "spin", "draw", "pray1", "fetchBtn"};
    for (const auto& child : from.getChildren()) {
        if (!child->isVisible()) continue;
        auto* button = dynamic_cast<UIButton*>(child.get());
        const bool isLit = button && !button->isGrey() && button->isEnabled();
        if (isLit && (std::ranges::count(kOthers, button->getName()) ||
                      (button->getName().starts_with("claim") && (calls(button) || says(*button, "领")))))
            return button;
        if (UIButton* deeper = findLit(*child)) return deeper;
    }
    return nullptr;
}

void wish(const std::string& text) { ProtoManager::send(m_gm_command_tos{.text = text}); }
void closeAll() {
    while (AlertView* question = dynamic_cast<AlertView*>(Drive::find("AlertView"))) question->removeSelf();
    PanelManager::clearView();
}
void blame(Days& days, const std::string& what) { days.faults.try_emplace(what, "day " + std::to_string(days.gone)); }

/// Windows of what is about to end stay open over midnight.
double evening(Days& days) {
    days.midnight = GameUtil::daysConvertToEndSec(1);
    for (const Button& button : buttons()) {
        if (!button.isOpen || !button.end || button.end > days.midnight) continue;
        const EventWindow* before = window();  // not every button opens one of them
        button.open();
        if (EventWindow* shown = window(); shown && shown != before) days.overnight.emplace_back(shown, button.name);
    }
    wish("midnight");
    days.phase = Days::Night;
    return 1;
}
double night(Days& days) {
    if (GameGlobal().serverTime < days.midnight + 3) return 0.2;
    ++days.gone;
    for (const auto& [left, name] : std::exchange(days.overnight, {}))
        if (left && !buttonOf(name).isOpen) blame(days, left->getClassName() + " outlives " + name);
    closeAll();
    days.phase = Days::Morning;
    return 0;
}
double morning(Days& days, const Drive::Step& step) {
    for (size_t i = 2; i < step.words.size(); ++i) wish(step.words[i]);
    for (const Button& button : buttons())
        if (button.isOpen) days.buttons.push_back(button.name);
    days.phase = Days::Open;
    return 1.5;
}
double open(Days& days) {
    if (days.buttons.empty()) return days.phase = Days::Evening, 0;
    days.button = days.buttons.back();
    days.buttons.pop_back();
    closeAll();
    if (const Button button = buttonOf(days.button); button.isOpen) button.open();
    else return 0;
    days.tab = 0;
    days.phase = Days::Look;
    return 0.4;
}
double look(Days& days) {
    const EventWindow* shown = window();
    if (!shown || !tabOf(*shown, ++days.tab)) return days.phase = Days::Close, 0;
    met[shown->getClassName()].insert(tabOf(*shown, days.tab)->getText());
    shown->getTabBar()->onSetButtonSelected(days.tab);
    days.taken = days.looked = 0;
    days.phase = Days::Take;
    return 0.3;
}
Heap inBag() {
    Heap heap;
    for (const GoodsModel* one : BagModel::getInstance().goods())
        heap[{one->p_goods.typeid_, one->p_goods.bind}] += one->p_goods.num;
    return heap;
}
void addShown(const Node& from, Heap& heap) {
    for (const auto& child : from.getChildren()) {
        const auto* item = dynamic_cast<const GoodsItem*>(child.get());
        if (item && item->getModel()) {
            const p_goods& goods = item->getModel()->p_goods;
            heap[{goods.typeid_, goods.bind}] += std::max(1, goods.num);
        } else if (child->isVisible()) addShown(*child, heap);
    }
}
Claimed claimOf(const EventWindow& window, const UIButton& button) {
    Claimed claimed{.row = window.getClassName() + "/" + button.getName(), .before = inBag()};
    for (const Node* at = button.getParent(); at && claimed.shown.empty(); at = at->getParent())
        addShown(*at, claimed.shown);
    return claimed;
}
void settle(Days& days) {
    if (!days.claimed) return;
    const Claimed claimed = *std::exchange(days.claimed, {});
    Heap got = inBag();
    for (const auto& [thing, count] : claimed.before) got[thing] -= count;
    for (const auto& [thing, count] : claimed.shown) {
        const auto [kind, isBound] = thing;
        const int64_t same = got[thing], other = got[{kind, !isBound}];
        if (other > 0 || (same > 0 && same != count))
            blame(days, claimed.row + " shows " + std::to_string(count) + " " + GameUtil::getItemName(kind) +
                            " and gives " + std::to_string(same) +
                            (other ? ", others " + std::string(isBound ? "free" : "bound") : ""));
    }
}
double take(Days& days) {
    constexpr int kMost = 40, kPatience = 4;
    settle(days);
    const EventWindow* shown = window();
    const UIButton* tab = shown ? tabOf(*shown, days.tab) : nullptr;
    if (!calls(tab)) return days.phase = Days::Look, 0;
    if (UIButton* free = dynamic_cast<UIButton*>(Drive::find("AlertView/免费领取"))) return free->simulateClick(), 0.6;
    UIButton* lit = shown->getPage() ? findLit(*shown->getPage()) : nullptr;
    if (lit && (says(*lit, "进入") || says(*lit, "前往"))) return days.phase = Days::Look, 0;  // a fight that waits
    if (!lit && ++days.looked < kPatience) return 0.3;
    if (lit && ++days.taken <= kMost) {
        const bool turns = lit->getName() == "spin" || lit->getName() == "draw";
        if (!turns && lit->getName() != "pray1") days.claimed = claimOf(*shown, *lit);  // luck decides the others
        lit->simulateClick();
        days.looked = 0;
        return turns ? 8 : 1.1;  // seconds of a wheel
    }
    blame(days, "nothing answers the dot of " + shown->getClassName() + "/" + tab->getText());
    return days.phase = Days::Look, 0;
}
double close(Days& days) {
    if (const EventWindow* shown = window()) {
        bool any = false;
        for (int tab = 1; tabOf(*shown, tab); ++tab) any |= calls(tabOf(*shown, tab));
        if (!any && buttonOf(days.button).calls) blame(days, "the dot of " + days.button + " leads nowhere");
    }
    closeAll();
    days.phase = Days::Open;
    return 0.1;
}

Answer live(Drive::Step& step) {
    static Days days;
    if (step.stage == 0) days = {}, step.stage = 1;
    if (Clock::seconds() < days.next) return Answer::NotYet;
    if (days.phase == Days::Morning && days.gone == int(step.number(1))) {
        for (const auto& [what, when] : days.faults) step.why += "\n  " + when + ": " + what;
        return step.why.empty() ? Answer::Done : Answer::Failed;
    }
    constexpr double (*kPhases[])(Days&) = {evening, night, nullptr, open, look, take, close};
    days.next = Clock::seconds() + (days.phase == Days::Morning ? morning(days, step) : kPhases[days.phase](days));
    return Answer::NotYet;
}

Answer hasMet(Drive::Step& step) {
    for (size_t i = 2; i < step.words.size(); ++i)
        if (!met[step.words[1]].contains(step.words[i])) step.why += " " + step.words[i];
    if (step.why.empty()) return Answer::Done;
    step.why = "he has not met" + step.why;
    return Answer::Failed;
}

[[maybe_unused]] const bool known = [] {
    Drive::add("days", live);
    Drive::add("met", hasMet);
    return true;
}();

}  // namespace
