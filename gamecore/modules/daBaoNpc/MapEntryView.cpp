// BOSS之家, 幽冥大殿 and their kin: who leads there, and for what.
#include "gamecore/modules/daBaoNpc/MapEntryView.h"

#include <algorithm>

#include "gameconfig/activity.h"
#include "gameconfig/dabaoFbVO.h"
#include "gameconfig/fbserverVO.h"
#include "gameconfig/flyRaiseVO.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/mapClientVO.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/shop2.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/rules/Schedule.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/daBaoNpc/IdleMaps.h"
#include "gamecore/modules/dungeon/DungeonController.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/modules/dungeon/EnterCost.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/modules/yueka/YueKaModel.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

namespace {

// A map without a row gets one shared default row, so callers can read its limits without a null
// check. It is static because a reference to it is returned.
const mapServerVORow& rulesOf(int mapId) {
    static const mapServerVORow none{};
    const auto* rules = gameconfig::mapServerVO[mapId];
    return rules ? *rules : none;
}
// A grade that the table does not know is named by its number, so 3 would read 3转.
std::string gradeName(int grade) {
    const auto* row = gameconfig::flyRaiseVO[grade];
    return row ? std::string(row->name) : std::to_string(grade) + "转";
}

// What a map asks, as words to show and as whether the player meets it at this moment. It is a
// snapshot: refresh and enter make a new one each time they need the answer.
struct Condition {
    std::string text;
    bool isMet;
};
Condition byLevel(int map) {
    const int level = rulesOf(map).enter_level;
    return {std::to_string(level) + "级", myRole().attr.level >= level};
}
Condition byGrade(int map) {
    const int grade = rulesOf(map).enter_reincarnation;
    return {gradeName(grade) + "以上", myRole().attr.grade >= grade};
}
Condition byVip(int map) {
    const int level = rulesOf(map).enter_super_vip_level;
    return {"VIP" + std::to_string(level), myRole().attr.super_vip_level >= level};
}
// The card does not depend on the map. The unnamed parameter only makes the signature fit
// Kind::condition.
Condition byMonthCard(int) { return {"月卡会员", DataGlobal().month_vip}; }

// The first row that belongs to this npc, or null if there is none. The constructor copes with
// null by showing the whole day as the time and leaving out the rules and the activity's rewards.
const activityRow* bossActivity() {
    constexpr int kNpc = 10000294;
    for (const auto& row : gameconfig::activity.rows())
        if (row.npcId == kNpc) return &row;
    return nullptr;
}

constexpr int kTemple = 810001, kBosses = 810005, kMembers = 810011, kNewcomers = 810013, kAdvance = 890001;

}  // namespace

// What sets one panel apart from another. The constructor, addButtons, refresh and enter branch on
// these fields, and an optional one left at its default turns its feature off. A view keeps a
// reference to its row, so a row must outlive the view; the ones below are static for that reason.
struct MapEntryView::Kind {
    const char* title;
    // A function and not a number, since some maps depend on the player's rebirths. The view calls
    // it once, while it is being built.
    int (*map)();
    Condition (*condition)(int map);
    const char* refusal = nullptr;   // none: the server says whether he may
    const char* noPass = nullptr;    // said when the item that opens the way is missing
    const char* buy = "购买卷轴";    // where that item is sold
    int help = 0;                    // row of gameDesc
    int (*plainMap)() = nullptr;     // one more map, for everybody
    const char* question = nullptr;  // asked first
    const char* entrance = nullptr;  // where one sets out, instead of the times
    int leader = 0;                  // who waits there, if not the map's own first
    bool isActivity = false;         // its times, rules and rewards are an activity's
};

// Has no refusal of its own, because enter makes separate checks of level, rebirths and VIP for a
// kind with a plainMap. The condition still colours the text and greys the button.
static const MapEntryView::Kind kIdle{.title = "安全挂机",
                                      .map = IdleMaps::forMembers,
                                      .condition = byGrade,
                                      .plainMap = IdleMaps::forAll,
                                      .leader = 6100401};
// The level is shown and coloured, but enter does not test it, as there is no refusal text. After
// the question is answered the request goes out.
static const MapEntryView::Kind kNewcomer{.title = "新手打宝",
                                          .map = [] { return kNewcomers; },
                                          .condition = byLevel,
                                          .help = 26,
                                          .question = "是否进入活动场景？"};
static const MapEntryView::Kind kVip{.title = "BOSS之家",
                                     .map = [] { return kBosses; },
                                     .condition = byVip,
                                     .refusal = "VIP等级不足，无法进入",
                                     .help = 75,
                                     .leader = 81000502};  // the king of lions, the mightiest to look at
static const MapEntryView::Kind kMonthCard{.title = "月卡打宝",
                                           .map = [] { return kMembers; },
                                           .condition = byMonthCard,
                                           .refusal = "月卡会员才能进入该地图!",
                                           .help = 104};
static const MapEntryView::Kind kReborn{.title = "祭神遗迹",
                                        .map = [] { return kTemple; },
                                        .condition = byGrade,
                                        .refusal = "转生等级不足，无法进入",
                                        .noPass = "不能跳转地图：祭神遗迹卷轴数量不足",
                                        .help = 74};
static const MapEntryView::Kind kCaves{.title = "恐惧地穴",
                                       .map = IdleMaps::cave,
                                       .condition = byGrade,
                                       .refusal = "转生等级不足，无法进入",
                                       .noPass = "不能跳转地图：恐惧地穴凭证不足",
                                       .buy = "购买凭证"};
static const MapEntryView::Kind kAdvanceBoss{
    .title = "进阶BOSS",
    .map = [] { return kAdvance; },
    .condition = byLevel,
    .help = 125,
    .leader = 89000113,  // the azure dragon: his head and coils are clear in a small hall
    .isActivity = true};

// The table is looked up by grade, and 0 stands for no temple. The check before the panel opens
// relies on that 0, so a new caller has to handle it too.
static int templeOf(int grade) {
    const auto* row = gameconfig::fbserverVO[grade];
    return row ? row->map_id : 0;
}
/// People name its guests by their realm: 斗王 and those above.
static Condition byRealm(int map) {
    Condition condition = byGrade(map);
    const int grade = rulesOf(map).enter_reincarnation;
    if (const auto* row = gameconfig::fbserverVO[grade]) {
        const std::string name(row->map_name);  // 幽冥大殿（斗王）
        // Cuts the realm out of the name: 幽冥大殿（斗王） leaves （斗王）, which goes between the grade's
        // name and 以上. If there is no bracket, find gives npos, and min turns it into the length
        // of the name, so that substr returns an empty text instead of throwing.
        condition.text = gradeName(grade) + name.substr(std::min(name.size(), name.find("（"))) + "以上";
    }
    return condition;
}
static const MapEntryView::Kind kDarkTemple{.title = "幽冥大殿",
                                            .map = [] { return templeOf(myRole().attr.grade); },
                                            .condition = byRealm,
                                            .refusal = "转生等级不足，无法进入",
                                            .noPass = "幽冥令数量不足",
                                            .buy = "购买幽冥令",
                                            .entrance = "主城",
                                            .leader = 81000101};

// Builds the panel from top to bottom and leaves the values that change to refresh. The map is
// fixed here: if the player's grade rises while the panel is open, mapId_ stays as it was, and a
// new panel is needed to follow it.
MapEntryView::MapEntryView(const Kind& kind)
    : BasePanel({.style = 2, .title = kind.title}), kind_(kind), mapId_(kind.map()) {
    Layout layout("MapEntryView");
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -2);
    // Adds one row of caption and value. An activity takes its rows from other places in the
    // layout, for instance conditionOverRules instead of condition.
    const auto fact = [&](const std::string& caption, const std::string& text, const std::string& place) {
        return layout.add(this, make<MultiLabel>(MultiLabel::Parts{{caption, ui::color::def}, {text}}),
                          place + (kind.isActivity ? "OverRules" : ""), Vec2{0, 0.5f});
    };
    const Condition condition = kind.condition(mapId_);
    const std::string colon = kind.isActivity ? ": " : kind.entrance ? ":" : "：";
    condition_ = fact((kind.isActivity ? "参与等级" : "进入条件") + colon, condition.text, "condition");
    const activityRow* activity = kind.isActivity ? bossActivity() : nullptr;
    // Three cases: a kind with an entrance tells where to set out, an activity of type 1 tells its
    // start and end, and the rest, including an activity whose row was not found, say 全天, the
    // whole day.
    MultiLabel* time =
        kind.entrance
            ? fact("副本入口:", kind.entrance, "time")
            : fact(kind.noPass || kind.plainMap ? "活动时间：" : "活动时间: ",
                   activity && activity->actType == 1 ? Schedule::text(activity->startTime, activity->endTime) : "全天",
                   "time");
    Node* when = time->getChildByIndex(2);  // below what is told above it, whatever colon they have
    when->setPosition({condition_->getChildByIndex(2)->getPosition().x, when->getPosition().y});
    // Fills both members at once from the returned pair. This must come before addButtons and
    // refresh, which read pass_; a pass_ of 0 means that no item is asked.
    std::tie(pass_, passes_) = enterCost(rulesOf(mapId_).enter_cost);
    // The word 无 remains if the map asks neither an item nor money; otherwise refresh replaces it.
    cost_ = fact("进入消耗" + colon, "无", "cost");
    if (activity)
        layout.add(this,
                   make<HtmlLabel>("活动规则: " + std::string(activity->desc),
                                   HtmlLabel::Options{.width = 296, .fontSize = 18}),
                   "rules", Vec2{0, 1});

    // May be null, in which case a map without an activity shows no goods.
    const auto* hunt = gameconfig::dabaoFbVO2[mapId_];
    std::vector<p_goods> goods;
    constexpr int kExperience = 22800100;
    // An activity's rewards take the place of the map's own drops, so the two lists are not mixed.
    // Rewards are marked as bound except for kExperience, and zeros among the drops are skipped.
    if (activity)
        for (const int item : activity->rewardsId)
            goods.push_back({.typeid_ = item, .num = 1, .bind = item != kExperience});
    else if (hunt)
        for (const int item : hunt->desc)
            if (item) goods.push_back({.typeid_ = item, .num = 1});
    // With nothing to list, the title is left out together with the row.
    if (!goods.empty()) {
        layout.add(this, ui::newLabel("可能获得", {.size = 20, .color = ui::color::gold}),
                   activity ? "prizeTitle" : "dropTitle", Vec2{0, 0.5f});
        layout.add(
            this,
            make<RewardRow>(goods, RewardRow::Options{.width = activity ? 296.f : 576.f, .scale = activity ? 0.8f : 1}),
            activity ? "prizes" : "drops");
    }
    // The map's first monster is derived by number: 810001 * 100 + 1 gives 81000101. A kind names
    // its leader when another one should stand there, as 81000502 does for map 810005.
    const int leader = kind.leader ? kind.leader : mapId_ * 100 + 1;  // ids of monsters are map and number
    auto* stage =
        layout.add(this, make<Stage>(Size{276, activity ? 288.f : 196}), activity ? "tallStage" : "stage", -1);
    // An id without a row in the monster table must not reach show, so the stage falls back to the
    // land itself.
    if (gameconfig::monsterVO[leader]) stage->show(leader);
    else stage->showLand(mapId_);
    if (kind.help) layout.add(this, ui::newHelpButton(kind.help), "help");
    addButtons();
    // Comes last because it writes to the labels and the button made above. Called from a
    // constructor, it runs this class's refresh even if a derived class were to override it.
    refresh();
}

// Chooses the left button in a fixed order: the plain map if the kind has one, else the shop if a
// pass is needed and on sale, else a way back. An activity that gets neither of the first two has
// no left button. The enter button is added in each case.
void MapEntryView::addButtons() {
    Layout layout("MapEntryView");
    const char* go = "进入地图";
    if (kind_.plainMap) {
        go = "VIP挂机";
        // The plain map is looked up at the tap and so follows the player's present grade, unlike
        // mapId_.
        layout.add(this, ui::newBlueButton("普通挂机"), "leftBtn")->onClick([this] { enter(kind_.plainMap()); });
        others_ =
            layout.add(this, ui::newLabel("", {.size = 18, .color = ui::color::lightBlue, .stroke = 1}), "others");
        members_ = layout.add(this, ui::newLabel(byVip(mapId_).text + "专享", {.size = 18, .stroke = 1}), "members");
    } else if (kind_.noPass && gameconfig::quickbuyshop2[pass_]) {
        layout.add(this, ui::newBlueButton(kind_.buy), "leftBtn")->onClick([this] { buyPass(); });
    } else if (!kind_.isActivity) {
        layout.add(this, ui::newCommonButton("返回"), "leftBtn")->onClick([this] { onCloseClickedHandler(); });
    }
    enter_ = layout.add(this, ui::newRedButton(go), "enterBtn");
    // With no button beside it, the enter button moves under the stage. Only x changes; the height
    // stays that of the layout.
    if (kind_.isActivity) enter_->setPosition(layout.at("tallStage").x, enter_->getPosition().y);
    enter_->onClick([this] { enter(mapId_); });
}

// Subscribes to the changes that can alter what refresh shows. The listeners go through
// refreshSoon and do not touch the labels themselves, so refresh remains the one place that knows
// how the values are drawn.
void MapEntryView::onEnter() {
    BasePanel::onEnter();
    Dispatcher::addEventListener(scope, EventType::ROLE_SUPER_VIP_LEVEL_CHANGE, [this] { refreshSoon(); });
    YueKaModel::getInstance().registerModelChanged(scope, &YueKaModel::info, [this] { refreshSoon(); });
    // Only a kind with two maps shows how many players rest there, so the others neither listen
    // for these numbers nor ask for them.
    if (kind_.plainMap) {
        DungeonModel::getInstance().registerModelChanged(scope, &DungeonModel::guajiNum, [this] { refreshSoon(); });
        askAnew(scope, DungeonController::requestGuajiNumInfo);
    }
    // Watches the pass itself, so that buying or using one corrects the count, its colour and the
    // button. Without a pass there is no item to watch.
    if (pass_)
        BagModel::getInstance().getKindOfGoodsModelByTypeid(pass_).registerModelChanged(scope, &GoodsModel::p_goods,
                                                                                        [this] { refreshSoon(); });
}

// True also if no item is asked. If the map wants 2, then 1 in the bag is too few and 2 are
// enough.
bool MapEntryView::hasPass() const { return !pass_ || BagModel::getInstance().getGoodsNumByTypeId(pass_) >= passes_; }

// Writes anew whatever depends on the bag, the purse, the role or the crowd. It reads the present
// state and adds no nodes, so it can run as often as needed.
void MapEntryView::refresh() {
    // The same split as for the pass, but here the first number is a kind of money and the second
    // how much of it.
    const auto [money, amount] = enterCost(rulesOf(mapId_).enter_gold);
    const auto& role = myRole().attr;
    // An item goes before money: if a map asked both, only the item would be shown. An id that the
    // item table does not know falls through to the money.
    if (const auto* item = gameconfig::itemVO[pass_]) {
        cost_->setString(std::string(item->name) + "（" +
                         std::to_string(BagModel::getInstance().getGoodsNumByTypeId(pass_)) + "/" +
                         std::to_string(passes_) + "）");
        cost_->setColor(hasPass() ? ui::color::green : ui::color::red, 2);
    } else if (amount) {
        // The order matters, since the kind of money is the position in this table, counted from
        // 1. The third entry accepts bound and unbound silver together and therefore adds the two.
        const struct {
            const char* name;
            int64_t held;
        } kMoney[] = {{"金币", role.silver},
                      {"元宝", role.gold},
                      {"金币", role.silver + role.silver_bind},
                      {"绑定元宝", role.gold_bind}};
        // Kind 3 becomes index 2, the sum of both silvers. The clamp keeps the index inside the
        // table: 0 is read as 1, and 7 as 4.
        const auto& kind = kMoney[std::clamp(money, 1, 4) - 1];
        cost_->setString(std::to_string(amount) + kind.name);
        cost_->setColor(kind.held >= amount ? ui::color::green : ui::color::red, 2);
    }
    // Membership is a question of its own only where a plain map lies beside the one for members.
    // For the other kinds it counts as met, and a kind that wants VIP says so through its
    // condition.
    const bool isMember = !kind_.plainMap || byVip(mapId_).isMet, isAllowed = kind_.condition(mapId_).isMet;
    condition_->setColor(isAllowed ? ui::color::green : ui::color::red, 2);
    // addButtons makes both labels in the same branch, so testing one pointer covers the other.
    if (members_) {  // where there is company
        // A map that the server has not counted gives an empty text, which is not the same as
        // telling of 0 players.
        const auto crowd = [](int map) {
            const auto& told = DungeonModel::getInstance().guajiNum;
            const auto it = told.find(map);
            return it == told.end() ? std::string() : std::to_string(it->second) + "人挂机中";
        };
        others_->setString(crowd(kind_.plainMap()));
        members_->setString(byVip(mapId_).text + "专享  " + crowd(mapId_));
        members_->setColor(isMember ? ui::color::gold : ui::color::red);
    }
    // The grey sums up condition, pass and membership without saying which one is lacking. The
    // reason is given by enter, which tests for itself.
    enter_->setGrey(!isAllowed || !hasPass() || !isMember);
}

// Serves both buttons, so the checks use the argument and not mapId_. They run one after another
// and stop at the first that fails, which means the player reads one reason at a time. A map
// without a client row has no place to arrive at, and nothing happens.
void MapEntryView::enter(int mapId) {
    const mapServerVORow& rules = rulesOf(mapId);
    const auto* land = gameconfig::mapClientVO[mapId];
    if (!land) return;
    // Each limit is read from the map that was tapped. A player of grade 6 without VIP passes for
    // 61011 and is refused for 61004.
    if (kind_.plainMap) {  // the map for members asks more than the one beside it
        if (myRole().attr.level < rules.enter_level)
            return NotifyOnScreen::add("需人物等级达到" + std::to_string(rules.enter_level) + "才能进入该地图");
        if (!byGrade(mapId).isMet) return NotifyOnScreen::add("转生等级不足，无法进入");
        if (!byVip(mapId).isMet) return NotifyOnScreen::add("VIP等级不足，无法进入");
    }
    if (kind_.refusal && !kind_.condition(mapId).isMet) return NotifyOnScreen::add(kind_.refusal);
    // Tested only for kinds that have words for it. For a kind without noPass the request goes out
    // whatever the bag holds.
    if (kind_.noPass && !hasPass()) return NotifyOnScreen::add(kind_.noPass);
    // The answer to the question may come later, so the lambda carries the row and a reference to
    // the panel instead of a bare this. The map change is asked for first, and the panel is closed
    // only if it is still there.
    const auto go = [land, self = Ref<MapEntryView>(this)] {
        SceneModule::startChangeMap(land->mapId, land->liveMapX, land->liveMapY);
        if (self) self->onCloseClickedHandler();
    };
    if (!kind_.question) return go();
    // Only the second button carries go, so the first one leaves the player where he is.
    ui::createAlertView({.btns = {{}, {"", go}}, .text = kind_.question, .alertTag = "enternewplayerdabao"});
}

// Looks the offer up again, although addButtons shows the button only if there is one. Without a
// row no window opens.
void MapEntryView::buyPass() {
    if (const auto* offer = gameconfig::quickbuyshop2[pass_])
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOODS_BUY_VIEW,
                                  OpenGoodsBuy{.data = *offer, .limitNum = kMostPasses});
}

// These classes add no behaviour; the row decides it. They are separate types so that each event
// can open its own panel, and the tests find the panels by the class names.
AnQuanGuaJiFBView::AnQuanGuaJiFBView() : MapEntryView(kIdle) {}
NewPlayerDaBaoFBView::NewPlayerDaBaoFBView() : MapEntryView(kNewcomer) {}
VipDaBaoFBView::VipDaBaoFBView() : MapEntryView(kVip) {}
YueKaFBView::YueKaFBView() : MapEntryView(kMonthCard) {}
ZhuanShengFBView::ZhuanShengFBView() : MapEntryView(kReborn) {}
XuKongHaiYuFBView::XuKongHaiYuFBView() : MapEntryView(kCaves) {}
JinJieBossView::JinJieBossView() : MapEntryView(kAdvanceBoss) {}
ShenDianView::ShenDianView() : MapEntryView(kDarkTemple) {}

/// There is a dark temple for each rebirth from the fifth on.
MODULE(youmingshendian) {
    // Runs before the panel is built and keeps out grades for which templeOf gives 0. Without it
    // the view would be made for map 0, which has no temple.
    const auto may = [](const OpenClose&) {
        if (templeOf(myRole().attr.grade)) return true;
        // Names the grade of the table's first row as the one to reach, which counts on the lowest
        // grade standing first.
        NotifyOnScreen::add("斗王境界即" + gradeName(gameconfig::fbserverVO.rows().front().enter_reincarnation));
        NotifyOnScreen::add("境界不足，请提升到斗王境界再来");  // stands above it
        return false;
    };
    PanelManager::opens<ShenDianView>(EventType::OPEN_CLOSE_SHENDIAN_VIEW, {.may = may, .toggles = true});
}

// No check is given here, so these panels open even for a player who does not meet the condition.
// He can read what is asked, and enter refuses him at the button.
MODULE(daBaoNpc) {
    using namespace EventType;
    PanelManager::opens<AnQuanGuaJiFBView>(OPEN_CLOSE_ANQUANGUAJI_FB_VIEW);
    PanelManager::opens<NewPlayerDaBaoFBView>(OPEN_CLOSE_NEWPLAYER_DABAO_FB_VIEW);
    PanelManager::opens<VipDaBaoFBView>(OPEN_CLOSE_VIP_DABAO_FB_VIEW);
    PanelManager::opens<YueKaFBView>(OPEN_CLOSE_YUEKADABAO_VIEW);
    PanelManager::opens<ZhuanShengFBView>(OPEN_CLOSE_ZHUAN_SHENG_FB_VIEW);
    PanelManager::opens<XuKongHaiYuFBView>(OPEN_CLOSE_XUKONGHAIYU_FB_VIEW);
    PanelManager::opens<JinJieBossView>(OPEN_CLOSE_JINJIE_BOSS_VIEW);
}
