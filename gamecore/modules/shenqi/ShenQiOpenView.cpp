// 神器: artifacts, woken one after the other.
#include "gamecore/modules/shenqi/ShenQiOpenView.h"

#include "engine/node/Action.h"
#include "gamecore/common/tell/Announcements.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagEffects.h"
#include "gamecore/modules/mainUI/MainUIController.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/mainUI/MainUIView.h"
#include "gamecore/modules/mission/PlayerGuideModule.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/systemOpen/SystemOpenEvents.h"
#include "gamecore/ui/ScreenCover.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"
#include "proto/unlock.h"

namespace {

constexpr float kFlight = 1.9f;
constexpr Color kBackdrop{0, 0, 0, 220};

struct Look {
    int type;
    const char *title, *icon;  // "$" stands for the number behind the type
    Vec2 target{};             // none: the middle of the function bar
    const char* window = "";
    int index = 0;
};
constexpr Look kLooks[] = {
    {SystemOpened::Artifact, "#shenqi/openSystem.png", "#shenqi/hammer3.png", {}, "OPEN_CLOSE_SHENQISYSTEM_VIEW"},
    {SystemOpened::ArtifactSkill, "#shenqi/skill_$.png", "icon/skill/2110210$.png"},
    {SystemOpened::Suit, "#shenqi/openSystem_suit.png", "#mainui/mainui_suit.png", {}, "OPEN_CLOSE_SUIT_VIEW"},
    {SystemOpened::SoulTraining,
     "#shenqi/openSystem_lianhun.png",
     "#peiYang/soul.png",
     {105, 100},
     "OPEN_CLOSE_ROLE_VIEW",
     1},
    {SystemOpened::Talent,
     "#shenqi/openSystem_talent.png",
     "#mainui/mainui_talent.png",
     {},
     "OPEN_CLOSE_TALENT_VIEW",
     3},
    {SystemOpened::Disillusion,
     "#shenqi/openSystem_disillusion.png",
     "#mainui/mainui_disillusion.png",
     {},
     "OPEN_CLOSE_DISILLUSION_VIEW",
     1},
    {SystemOpened::HeavenGift, "#tianci/jihuo_$.png", "#tianci/skill_$.png", {840, 460}},
    {SystemOpened::GradeUp,
     "#shenqi/openSystem_tipin.png",
     "#mainui/mainui_duanzao_normal.png",
     {},
     "OPEN_CLOSE_FORGE_VIEW",
     6},
    {SystemOpened::Alchemist,
     "#shenqi/openSystem_alchemist.png",
     "#mainui/mainui_alchemist.png",
     {},
     "OPEN_CLOSE_ALCHEMIST_VIEW",
     3},
    {SystemOpened::MagicSeal,
     "#shenqi/openSystem_magicSeal.png",
     "#mainui/mainui_magicseal.png",
     {},
     "OPEN_CLOSE_MAGIC_SEAL_VIEW"},
    {SystemOpened::Marriage,
     "#shenqi/openSystem_marriage.png",
     "#mainui/mainui_marriage.png",
     {},
     "OPEN_CLOSE_MARRIAGE_VIEW"},
    {SystemOpened::GodSoul,
     "#shenqi/openSystem_shenhun.png",
     "#shenqi/shenhun.png",
     {105, 100},
     "OPEN_CLOSE_ZHULIN_VIEW",
     2},
    {SystemOpened::Inscription, "#shenqi/openSystem_mingke.png", "#mainui/mingke.png", {100, 105}},
    {SystemOpened::BeastSoul,
     "#shenqi/openSystem_fursuit.png",
     "#mainui/shouhun.png",
     {105, 100},
     "OPEN_CLOSE_ROLE_VIEW"},
    {SystemOpened::TalentSkill, "#shenqi/talent_skill_word.png", "#shenqi/talent_skill_icon.png"},
    {SystemOpened::Child, "#shenqi/children_quality_$.png", "#children/quality_$.png"}};

const Look* lookOf(int type) {
    const auto it = std::find_if(std::begin(kLooks), std::end(kLooks), [&](auto& l) { return l.type == type; });
    return it == std::end(kLooks) ? nullptr : it;
}
std::string picture(std::string path, const SystemOpened& what) {
    const size_t at = path.find('$');
    return at == path.npos ? path : path.replace(at, 1, std::to_string(what.kind ? what.kind : what.number));
}

Ref<ShenQiOpenView>& shown() {
    static Ref<ShenQiOpenView> view;
    return view;
}
/// What he has won himself is celebrated where he won it.
bool isWon(const SystemOpened& what) {
    constexpr int kWon[] = {SystemOpened::ArtifactSkill, SystemOpened::HeavenGift, SystemOpened::TalentSkill,
                            SystemOpened::Child};
    return std::ranges::find(kWon, what.type) != std::end(kWon);
}
void openClose(const SystemOpened& what) {
    if (what.close) {
        if (shown()) shown()->removeSelf();
    } else if (lookOf(what.type)) {
        (isWon(what) ? Announcements::show : Announcements::showInPeace)([what] {
            Node* layer = LayerManager().alertLayer;
            shown() = layer->addChild(make<ShenQiOpenView>(what), layer->fromScreen(VisibleRect::center()), 101);
            PlayerGuideModule::waitFor(*shown());
            PanelManager::asksInTheMiddle(*shown());  // nobody else's question lies over it
            return shown().get();
        });
    }
}

void goThere(const SystemOpened& what) {
    if (what.endCallback) return what.endCallback();
    const Look& look = *lookOf(what.type);
    if (what.type == SystemOpened::HeavenGift)
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ADVANCED_SYS_SKILL_TIP_VIEW,
                                  SystemSkillWindow{kOpen, nullptr, 11, what.kind});
    else if (*look.window) Dispatcher::openByName(look.window, {.index = look.index});
}

// --- what the server opens ---

/// What to tell of each of its codes, from 1; the rune tower (4) and the ladder (9) have a window of their own.
constexpr int kOfCode[] = {SystemOpened::Suit,
                           SystemOpened::SoulTraining,
                           SystemOpened::Artifact,
                           0,
                           SystemOpened::Talent,
                           SystemOpened::Disillusion,
                           SystemOpened::GradeUp,
                           SystemOpened::Alchemist,
                           0,
                           SystemOpened::MagicSeal,
                           SystemOpened::Marriage,
                           SystemOpened::GodSoul,
                           SystemOpened::Inscription,
                           SystemOpened::BeastSoul};
constexpr int kSoulTraining = 2, kRuneTower = 4, kLadder = 9;

/// What has no window is not announced: the light would lead nowhere.
bool isBuilt(int type) {
    const Look* look = lookOf(type);
    return look && (!*look->window || Dispatcher::hasListener(look->window));
}

void common_sys_unlock(const m_common_sys_unlock_toc& m) {
    const auto opens = [](int code) {
        if (code == kSoulTraining) myRole().setModel(&RoleModel::isOpenPeiYangSys, true);
    };
    for (const int code : m.open_list) opens(code);
    for (const int code : m.new_open_list) {
        opens(code);
        if (code == kRuneTower || code == kLadder) {
            Dispatcher::dispatchEvent(EventType::REQUEST_MODIFY_MAINUI_ICON, HudIcons{.floor = 1});
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SYSTEM_OPEN_SHOW_VIEW,
                                      code == kRuneTower ? SystemOpenShow{kOpen, SystemOpenShow::RuneTower, 1, 4}
                                                         : SystemOpenShow{kOpen, SystemOpenShow::Ladder, 1, 5});
        } else if (code >= 1 && code <= int(std::size(kOfCode)) && isBuilt(kOfCode[code - 1]))
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHENQISYSTEMOPEN_VIEW,
                                      SystemOpened{kOpen, kOfCode[code - 1]});
        Dispatcher::openByName("OPEN_CLOSE_REALM_VIEW", kClose);
    }
}

}  // namespace

ShenQiOpenView::ShenQiOpenView(SystemOpened what) : what_(std::move(what)) {
    const Look& look = *lookOf(what_.type);
    addChild(make<ScreenCover>(ScreenCover::Options{.color = kBackdrop, .onTouch = [this] { fly(); }}), -5);
    AnimationManager::showEffect(this, {.id = "jipinzhanshi", .at = {0, 18}});
    auto icon = ui::newSpr(picture(look.icon, what_));
    icon->setScale(std::min(1.8f, 130 / std::max(1.f, icon->getContentSize().width)));
    addChild(std::move(icon), {0, 20}, 2);
    addChild(ui::newSpr(picture(look.title, what_)), {0, 172}, 2);
    Label* hint = addChild(ui::newLabel("点击任意处继续", {.size = 20, .color = ui::color::plain}), {0, -170}, 2);
    hint->runAction(action::forever(action::sequence(action::fadeTo(0.8f, 110), action::fadeTo(0.8f, 255))));
}

void ShenQiOpenView::fly() {
    if (std::exchange(touched_, true)) return;
    const MainUIView* hud = MainUIController::getMainUIView();
    if (hud && hud->getUIState() == HudState::Normal) Dispatcher::dispatchEvent(EventType::MAINUI_ROLEHEAD_CLICKED);
    const Vec2 middle = VisibleRect::center(), start{middle.x - 120, middle.y};
    const Look& look = *lookOf(what_.type);
    const auto isGiven = [](Vec2 p) { return p.x != 0 || p.y != 0; };
    const Vec2 target = isGiven(what_.endPoint) ? what_.endPoint
                        : isGiven(look.target)  ? look.target
                                                : Vec2{start.x, 10};
    for (const auto& child : getChildren())
        if (child->getName() == "cover") child->setOpacity(0);  // goes on to stop touches
        else child->setVisible(false);
    BagEffects::playLightPointEffect(target, start);
    TimerManager::after(scope, kFlight, [what = what_] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHENQISYSTEMOPEN_VIEW, SystemOpened{kClose, what.type});
        goThere(what);
    });
}

MODULE(shenqi) {
    ProtoManager::addListenServer(common_sys_unlock);
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_SHENQISYSTEMOPEN_VIEW, openClose);
}
