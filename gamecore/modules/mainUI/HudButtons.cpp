#include "gamecore/modules/mainUI/HudButtons.h"

#include "engine/app/Screen.h"
#include "engine/node/Action.h"
#include "gamecore/common/tell/FloatingWindow.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/mainUI/MainUIModel.h"
#include "gamecore/scene/elements/PlateCrowd.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"

static constexpr int kGlow = 1;

/// Offers to recharge follow each other in one place: who has seen one is not called to the next.
static std::string_view markOf(const HudEntry& entry) {
    return &entry == HudEntries::rechargeOffer() ? "rechargepacks" : entry.key;
}

static bool glows(const HudEntry& entry) {
    const auto& feature = HudEntries::feature(entry.key);
    const bool wanted = feature.glows ? feature.glows() : entry.rules.highlight;
    return wanted && !MainUIModel::getInstance().wasTapped(markOf(entry));
}

static void setGlow(UIButton& button, bool on) {
    Node* glow = button.getChildByTag(kGlow);
    if (bool(glow) == on) return;
    if (!on) return glow->removeSelf();
    const Size size = button.getContentSize();
    const Vec2 middle = button.getBox().center();
    if (size.width > 1.5f * size.height) {  // a ring would run across the word of a plate
        constexpr float kReach = 8;
        glow = button.addChild(
            ui::new9Spr("#mainui/platelight.png", {size.width + 2 * kReach, size.height + 2 * kReach}), middle, 1);
        glow->runAction(action::forever(action::sequence(action::fadeTo(0.7f, 90), action::fadeTo(0.7f, 255))));
    } else if ((glow =
                    AnimationManager::showEffect(&button, {.id = "shop_roll", .at = middle, .z = -2, .blend = true})))
        glow->setScale(0.84f);  // whole also beside the screen's edge
    if (glow) glow->setTag(kGlow);
}

Owned<UIButton> newHudButton(const HudEntry& entry) {
    auto button = ui::newCustomButton({std::string(entry.picture)});
    button->setAnchorPoint({0.5f, 0.5f});
    button->setName(std::string(entry.key));
    button->onClick([&entry](UIButton& pressed) {
        if (Node* glow = pressed.getChildByTag(kGlow)) {
            glow->removeSelf();
            MainUIModel::getInstance().setTapped(markOf(entry));
        }
        tapHudEntry(entry, pressed, true);
    });
    refreshHudButton(*button, entry);
    PlateCrowd::keepOff(*button);
    return button;
}

/// Low enough to stay on the screen in the uppermost row.
void setHudNotice(UIButton& button, const HudEntry& entry) { ui::setRedPoint(button, entry.notice(), {-10, -12}); }

void refreshHudButton(UIButton& button, const HudEntry& entry) {
    setGlow(button, glows(entry));
    setHudNotice(button, entry);
}

void tapHudEntry(const HudEntry& entry, UIButton& button, bool below) {
    if (entry.children.empty()) return entry.open();
    constexpr const char *kEvents = "活\n动", *kOffers = "特\n惠";
    FloatingWindow::Options window{.button = button.toScreen()(button.getBox().center()), .below = below};
    for (const HudEntry& child : entry.children) {
        if (!child.isOpen()) continue;
        window.entries.push_back({.normal = std::string(child.picture),
                                  .click =
                                      [child] {
                                          MainUIModel::getInstance().setTapped(child.key);
                                          child.open();
                                      },
                                  .glows = glows(child),
                                  .red = child.notice(),
                                  .group = child.rules.sells ? kOffers : kEvents});
    }
    const int count = int(window.entries.size()), inThreeRows = (count + 2) / 3,
              offers = int(std::ranges::count(window.entries, kOffers, &FloatingWindow::Entry::group));
    int inTwoRows = (count + 1) / 2;
    if (below && offers && offers < count) {  // a row or two for each kind, those first that call the player
        std::ranges::stable_sort(window.entries, {}, [](const FloatingWindow::Entry& e) {
            return std::pair(e.group, !e.glows && !e.red.shown);
        });
        inTwoRows = std::max(offers, count - offers);
    } else {
        for (FloatingWindow::Entry& e : window.entries) e.group.clear();
    }
    // low, above the hands of who plays, but on a small screen no wider than half of it
    const int inHalf = int(0.58f * Screen::size().width / (window.itemSize.width + window.gap.x));
    constexpr float kSkills = 156, kFrame = 80;
    const int room = int((Screen::size().width - 2 * VisibleRect::side() - kSkills - kFrame) /
                         (window.itemSize.width + window.gap.x));
    window.columns =
        std::clamp(count, 1, std::min(std::max({window.columns, std::min(inTwoRows, inHalf), inThreeRows}), room));
    const int longest = count == 0                             ? 1
                        : window.entries.front().group.empty() ? count
                                                               : inTwoRows,
              rows = (longest + window.columns - 1) / window.columns;
    window.columns = (longest + rows - 1) / rows;  // rows alike leave no bare corner
    constexpr float kLow = 66;
    if (count > window.columns)
        window.itemSize.height = kLow,
        window.gap.y = VisibleRect::isNarrow() ? 2.f : 6.f;  // several rows keep off the skills
    window.aside = below && count > window.columns;
    if (window.aside) window.free = kSkills;
    ui::createFloatingWindow(std::move(window));
}
