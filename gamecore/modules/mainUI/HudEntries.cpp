#include "gamecore/modules/mainUI/HudEntries.h"

#include <algorithm>
#include <map>

#include "engine/base/Singleton.h"
#include "engine/draw/Picture.h"
#include "gameconfig/activityIcons2.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/mainUI/MainUIModel.h"
#include "gamecore/modules/role/RoleModel.h"

namespace {

std::string treasureRefusal() { return myRole().attr.level < 30 ? "宝藏系统30级开放！" : ""; }
std::string marketRefusal() { return myRole().attr.level < 60 ? "市场系统60级开放！" : ""; }
std::string artifactRefusal() { return GameUtil::whyClosed(GameUtil::LaterSystem::Artifact); }

std::vector<HudEntry> makeBottom() {
    const std::vector<HudEntry> stronger = {
        {"forge", "锻造", "#mainui/mainui_duanzao_normal.png", "OPEN_CLOSE_FORGE_VIEW"},
        {"specialring", "特戒", "#mainui/mainui_rongling_normal.png", "OPEN_CLOSE_SPECIAL_RING_VIEW"},
        {"horcrux", "魂器", "#mainui/mainui_shengqi_normal.png", "OPEN_CLOSE_HORCRUX_VIEW"},
        {"title", "称号", "#mainui/mainui_chenhao_normal.png", "OPEN_CLOSE_TITLE_VIEW"},
        {"college", "学院", "#mainui/mainui_college.png", "OPEN_CLOSE_COLLEGE_VIEW"},
        {"shenqi", "神器", "#mainui/mainui_thor.png", "OPEN_CLOSE_SHENQISYSTEM_VIEW", {.refusal = artifactRefusal}},
        {"suit", "神化", "#mainui/mainui_suit.png", "OPEN_CLOSE_SUIT_VIEW"},
        {"marriage", "结婚", "#mainui/mainui_marriage.png", "OPEN_CLOSE_MARRIAGE_VIEW"},
        {"talent", "天赋", "#mainui/mainui_talent.png", "OPEN_CLOSE_TALENT_VIEW"},
        {"alchemist", "炼金", "#mainui/mainui_alchemist.png", "OPEN_CLOSE_ALCHEMIST_VIEW"},
        {"magicseal", "魔印", "#mainui/mainui_magicseal.png", "OPEN_CLOSE_MAGIC_SEAL_VIEW"}};
    const std::vector<HudEntry> social = {{"friend", "好友", "#mainui/friendIcon.png", "OPEN_CLOSE_FRIEND_VIEW"},
                                          {"mail", "邮件", "#mainui/mailIcon.png", "OPEN_CLOSE_MAIL_VIEW"},
                                          {"team", "组队", "#mainui/temICon.png", "OPEN_CLOSE_TEAM_VIEW"}};
    const std::vector<HudEntry> setting = {
        {"settingpanel", "设置", "#mainui/mainui_setting2.png", "OPEN_CLOSE_SETTING_PANEL"},
        {"notice", "公告", "#mainui/mainui_gonggao.png", "OPEN_CLOSE_NOTICE_VIEW"}};
    return {
        {"role", "角色", "#mainui/mainui_roleicon.png", "OPEN_CLOSE_ROLE_VIEW", {.reminds = true}},
        {"bag", "背包", "#mainui/mainui_bagicon.png", "OPEN_CLOSE_BAG_VIEW"},
        {"realm", "转生", "#mainui/mainui_jingjieicon.png", "OPEN_CLOSE_REALM_VIEW", {.openlv = 79, .reminds = true}},
        {"skill", "技能", "#mainui/mainui_skillicon.png", "OPEN_CLOSE_SKILL_VIEW", {.reminds = true}},
        {"stronger", "变强", "#mainui/mainui_forgeicon.png", "", {.openlv = 0, .reminds = true}, stronger},
        {"social", "社交", "#mainui/mainui_socialicon.png", "", {}, social},
        {"family", "行会", "#mainui/mainui_familyicon.png", "OPEN_CLOSE_FAMILY_VIEW"},
        {"achievement", "成就", "#mainui/mainui_achievementicon.png", "OPEN_CLOSE_ACHIEVEMENT_VIEW", {.reminds = true}},
        {"market",
         "市场",
         "#mainui/mainui_marketicon.png",
         "OPEN_CLOSE_STALL_VIEW",
         {.openlv = 60, .refusal = marketRefusal}},
        {"setting", "设置", "#mainui/mainui_settingicon.png", "", {}, setting}};
}

/// All that the activity rows may show; a row of their table tells where, from which level and to whom.
const HudEntry kActivities[] = {
    {"boss", "BOSS", "#mainui/mainui_boss.png", "OPEN_CLOSE_BOSSFB_VIEW"},
    {"domiante", "称霸天下", "#mainui/mainui_chenbatianxia.png", "OPEN_CLOSE_DOMINATE_VIEW"},
    {"activity", "精彩活动", "#mainui/mainui_jchd.png", "OPEN_CLOSE_ACTIVITY_PLAY_VIEW", {.highlight = true}},
    {"rune_tower", "无尽挑战", "#mainui/mainui_tower.png", "OPEN_CLOSE_INFINITE_TOWER_VIEW", {.switched = true}},
    {"rankmatch", "跨服排位赛", "#mainui/mainui_qualifying.png", "OPEN_CLOSE_CROSSQUALIFYING_VIEW", {.switched = true}},
    {"shop", "商城", "#mainui/mainui_shop.png", "OPEN_CLOSE_SHOP_VIEW", {.highlight = true}},
    {"ranking", "排行榜", "#mainui/mainui_paihangicon.png", "OPEN_CLOSE_RANKING_VIEW"},
    {"rewardsquare", "奖励大厅", "#mainui/mainui_jianglidating.png", "OPEN_CLOSE_ONLINEREWARD_VIEW"},
    {"24guaji", "挂机经验", "#mainui/mainui_24guaji.png", "OPEN_GUAJI_24_VIEW"},
    {"quanminkuafu", "全民跨服", "#mainui/mainui_quanmingkuafu.png", "OPEN_CLOSE_QUANMINGKUAFU_VIEW"},
    {"baozang",
     "宝藏",
     "#mainui/mainui_baozang.png",
     "OPEN_CLOSE_FIND_TREASURE_VIEW",
     {.switched = true, .refusal = treasureRefusal}},
    {"gm", "命令行", "#common/activitybj.png", "OPEN_CLOSE_CMD_VIEW", {.needsFeature = true}},
    {"afxiulian", "挂机修炼", "#mainui/mainui_xiulian.png", "OPEN_CLOSE_GUAJIPARACTICE_VIEW", {.needsFeature = true}},
    // in the reward hall
    {"rewardsquare2", "在线奖励", "#mainui/mainui_jianglidating.png", "OPEN_CLOSE_ONLINEREWARD_VIEW"},
    {"caishen", "摇钱树", "#mainui/mainui_yqs.png", "OPEN_CLOSE_CAISHEN_VIEW"},
    {"supervip", "超级VIP", "#mainui/mainui_SuperVip.png", "OPEN_SUPER_VIP_VIEW", {.switched = true}},
    {"scanQRCode", "扫二维码", "#mainui/mainui_yeyoudenglu.png", "OPEN_CLOSE_SCANQRCODE_VIEW", {.needsFeature = true}},
    // what comes and goes
    {"dailyrecharge",
     "每日累充",
     "#mainui/mainui_meirileichong.png",
     "OPEN_CLOSE_DAILY_RECHARGE_VIEW",
     {.switched = true, .sells = true}},
    {"dailyconsume",
     "每日消费",
     "#mainui/mainui_dailyconsume.png",
     "OPEN_CLOSE_DAILYCONSUME_VIEW",
     {.switched = true, .closesWithIcon = true, .sells = true}},
    {"hefuhuodong",
     "合服活动",
     "#mainui/mainui_hfhd.png",
     "OPEN_CLOSE_HE_FU_HUO_DONG_VIEW",
     {.switched = true, .closesWithIcon = true, .highlight = true, .needsFeature = true}},
    {"xinfutehui",
     "新服特惠",
     "#mainui/mainui_xfth.png",
     "OPEN_CLOSE_XINFUTEHUI_VIEW",
     {.switched = true, .closesWithIcon = true, .sells = true}},
    {"zhongfu",
     "中服活动",
     "#mainui/mainui_zhongfu.png",
     "OPEN_CLOSE_ZHONGFU_VIEW",
     {.switched = true, .closesWithIcon = true}},
    {"qingdianhuodong",
     "庆典活动",
     "#mainui/mainui_kingdianhuodong.png",
     "OPEN_CLOSE_CELEBRATION_VIEW",
     {.switched = true, .closesWithIcon = true}},
    {"kaifuhuodong",
     "开服活动",
     "#mainui/mainui_kaifuqingdian.png",
     "OPEN_CLOSE_OPEN_SERVER_ACT_VIEW",
     {.switched = true, .closesWithIcon = true}},
    {"nationalSignin",
     "国庆签到",
     "#mainui/mainui_nationalSignin.png",
     "OPEN_CLOSE_NATIONALSIGNIN_VIEW",
     {.switched = true, .closesWithIcon = true}},
    {"rechargepacks",
     "首充",
     "#mainui/mainui_sc.png",
     "OPEN_CLOSE_FIRST_RECHARGE_VIEW",
     {.highlight = true, .needsFeature = true, .sells = true}},
    {"themeActivity1",
     "战国荣耀",
     "#mainui/mainui_zhuti_zhushen.png",
     "OPEN_CLOSE_THEME_ACTIVITY_VIEW",
     {.switched = true, .closesWithIcon = true}},
    {"themeActivity2",
     "端午节活动",
     "#mainui/mainui_zhuti_duanwu.png",
     "OPEN_CLOSE_THEME_ACTIVITY_VIEW",
     {.switched = true, .closesWithIcon = true}},
    {"themeActivity3",
     "中秋节活动",
     "#mainui/mainui_zhuti_zhongqiu.png",
     "OPEN_CLOSE_THEME_ACTIVITY_VIEW",
     {.switched = true, .closesWithIcon = true}},
    {"themeActivity4",
     "春节活动",
     "#mainui/mainui_zhuti_chunjie.png",
     "OPEN_CLOSE_THEME_ACTIVITY_VIEW",
     {.switched = true, .closesWithIcon = true}},
    {"competition",
     "暴击来袭",
     "#mainui/mainui_competition.png",
     "OPEN_CLOSE_CHONGZHIHUIKUI_VIEW",
     {.switched = true, .sells = true}},
    {"shenhuataozhuang",
     "神装来袭",
     "#mainui/mainui_shengzhuanglaixi.png",
     "OPEN_CLOSE_CHONGZHIHUIKUI_VIEW",
     {.switched = true, .sells = true}},
    {"xianshiqianggou",
     "炼魂限时抢购",
     "#mainui/mainui_xianshiqianggou.png",
     "OPEN_CLOSE_XIANSHIQIANGGOU_VIEW",
     {.switched = true, .highlight = true, .sells = true}},
    {"xianshiqianggou2",
     "天赋限时抢购",
     "#mainui/mainui_sale_talent.png",
     "OPEN_CLOSE_XIANSHIQIANGGOU_VIEW",
     {.switched = true, .highlight = true, .sells = true}},
    {"xianshiqianggou3",
     "觉醒限时抢购",
     "#mainui/mainui_sale_mirage.png",
     "OPEN_CLOSE_XIANSHIQIANGGOU_VIEW",
     {.switched = true, .highlight = true, .sells = true}},
    {"xianshiqianggou4",
     "兽魂限时抢购",
     "#mainui/mainui_sale_beast.png",
     "OPEN_CLOSE_XIANSHIQIANGGOU_VIEW",
     {.switched = true, .highlight = true, .sells = true}},
    {"xianshiqianggou5",
     "提品限时抢购",
     "#mainui/mainui_sale_grade.png",
     "OPEN_CLOSE_XIANSHIQIANGGOU_VIEW",
     {.switched = true, .highlight = true, .sells = true}},
    {"linghongbao",
     "领红包",
     "#mainui/mainui_addgroup.png",
     "OPEN_CLOSE_ADD_GROUP_GIFTS_OTHER_VIEW",
     {.switched = true, .highlight = true, .needsFeature = true}},
    {"tiancimiji",
     "天赐秘技",
     "#mainui/mainui_tianci.png",
     "OPEN_CLOSE_TIANCISKILL_VIEW",
     {.switched = true, .closesWithIcon = true, .highlight = true, .sells = true}},
    {"rechargeFangSong",
     "充值放送",
     "#mainui/mainui_recharge_fangsong.png",
     "OPEN_CLOSE_RECHARGE_FANG_SONG_VIEW",
     {.switched = true, .closesWithIcon = true, .sells = true}},
    {"crossLottery",
     "跨服夺宝",
     "#mainui/cross_dubao.png",
     "OPEN_CLOSE_CROSS_DUBAO_VIEW",
     {.switched = true, .closesWithIcon = true, .highlight = true}},
    {"wonderful_carnival_activity",
     "精彩狂欢",
     "#mainui/mainui_carnival.png",
     "OPEN_CLOSE_CARNIVAL_VIEW",
     {.switched = true, .closesWithIcon = true, .highlight = true}},
    {"black_market",
     "黑市商人",
     "#mainui/mainui_blackmarket.png",
     "OPEN_CLOSE_BLACKMARKET_VIEW",
     {.switched = true, .closesWithIcon = true, .highlight = true, .sells = true}},
    {"new_regression",
     "新老玩家回归",
     "#mainui/mainui_new_regression.png",
     "OPEN_CLOSE_HONORREGRESSION_VIEW",
     {.switched = true, .closesWithIcon = true, .highlight = true}},
    {"diaoyuhuodong",
     "神秘鱼塘",
     "#mainui/mainui_fishing.png",
     "OPEN_CLOSE_FISHING_VIEW",
     {.switched = true, .closesWithIcon = true, .highlight = true}},
    {"jinjieri",
     "进阶日",
     "#mainui/mainui_jinjieri.png",
     "OPEN_CLOSE_OPEN_JINJIERI_VIEW",
     {.switched = true, .closesWithIcon = true, .sells = true}},
    {"miscActivity",
     "节日活动",
     "#mainui/mainui_miscactivity.png",
     "OPEN_CLOSE_MISC_ACTIVITY_VIEW",
     {.switched = true, .closesWithIcon = true, .highlight = true}},
    // without a row of the table these stay away
    {"zslq", "在线红包", "#mainui/mainui_zslq_normal.png", "OPEN_CLOSE_DIAMOND_GET_VIEW"},
    {"yueka", "月卡", "#mainui/mainui_yueka.png", "OPEN_CLOSE_RECHARGE_VIEW", {.switched = true, .sells = true}},
    {"dailyfirstrecharge",
     "每日首充",
     "#mainui/mainui_meirisc.png",
     "OPEN_CLOSE_EVERYDAY_RECHARGE",
     {.switched = true, .highlight = true, .sells = true}},
    {"shoujiyanzheng",
     "手机验证",
     "icon/mainui/mainui_shoujiyanzheng.png",
     "OPEN_CLOSE_COLLECTION_INFO_VIEW",
     {.highlight = true, .needsFeature = true}}};

/// Beside the player's head. Of the recharge offers the first that its feature opens is shown.
const HudEntry kBesideHead[] = {
    {"vip", "会员", "#mainui/mainui_vipBtn.png", "OPEN_CLOSE_VIP_VIEW", {.highlight = true}},
    {"recharge", "充值", "#mainui/mainui_rechargeBtn1.png", "OPEN_CLOSE_RECHARGE_VIEW"},
    {"firstrecharge",
     "首充",
     "#mainui/mainui_sc.png",
     "OPEN_CLOSE_FIRST_RECHARGE_VIEW",
     {.highlight = true, .needsFeature = true}},
    {"secondrecharge",
     "二次充值",
     "#mainui/mainui_lc.png",
     "OPEN_CLOSE_ER_RECHARGE_VIEW",
     {.highlight = true, .needsFeature = true}},
    {"dailyoffer",
     "每日首充",
     "#mainui/mainui_meirisc.png",
     "OPEN_CLOSE_EVERYDAY_RECHARGE",
     {.highlight = true, .needsFeature = true}}};
constexpr std::string_view kOffers[] = {"firstrecharge", "secondrecharge", "dailyoffer"};

/// They stand in the hall of activities alone.
const HudEntry kInHall[] = {{"yuandan", "元旦活动", "", "OPEN_CLOSE_NEWYEAR_ACTIVITY_VIEW", {.needsFeature = true}},
                            {"jieri", "节日活动", "", "OPEN_CLOSE_JIERI_VIEW", {.needsFeature = true}}};

struct Provided {
    std::vector<HudEntry> buttons;
    std::map<std::string, HudEntries::Feature, std::less<>> features;
};
Provided& provided() { return singleton<Provided>(); }

struct Tables {
    std::vector<HudEntry> bottom = makeBottom();
    std::map<std::string_view, HudEntry> built;  // all there are, of the activities those that have a row
    std::vector<const HudEntry*> floors[7];

    Tables() {
        std::vector<HudEntry> activities(std::begin(kActivities), std::end(kActivities));
        std::ranges::copy(provided().buttons, std::back_inserter(activities));
        for (const HudEntry& activity : activities) {
            const auto* row = gameconfig::activityIcons2[activity.key];
            if (!row) continue;
            HudEntry& e = built[activity.key] = activity;
            e.id = row->id, e.floor = row->floor, e.weight = row->weight;
            e.rules.openlv = std::max(1, int(row->openlv));
            e.compactFloor = row->show_floor ? row->show_floor + 3 : 0;
            e.proxy = row->proxy;
        }
        for (auto& [key, entry] : built) {
            const auto* row = gameconfig::activityIcons2[key];
            if (row->up_icon != 1) continue;
            for (const auto& child : row->down_icon)
                if (const auto it = built.find(child); it != built.end()) entry.children.push_back(it->second);
            std::stable_sort(entry.children.begin(), entry.children.end(),
                             [](auto& a, auto& b) { return a.weight > b.weight; });
            if (entry.floor >= 1 && entry.floor <= 3) floors[entry.floor].push_back(&entry);
        }
        for (int f = 1; f <= 3; ++f) {
            std::ranges::stable_sort(floors[f], {}, &HudEntry::weight);
            std::map<std::string_view, int> first;  // buttons of one window stand together
            const auto window = [](const HudEntry* e) { return e->event.empty() ? e->key : e->event; };
            for (const HudEntry* entry : floors[f]) first.emplace(window(entry), entry->weight);
            std::ranges::stable_sort(floors[f], {}, [&](const HudEntry* e) { return first[window(e)]; });
            for (const HudEntry* entry : floors[f])
                if (entry->compactFloor) floors[entry->compactFloor].push_back(entry);
        }
        for (const HudEntry& entry : kBesideHead) built[entry.key] = entry;
        for (const HudEntry& entry : kInHall) built[entry.key] = entry;
        for (const HudEntry& entry : bottom) built[entry.key] = entry;
    }
};
Tables& tables() { return singleton<Tables>(); }

}  // namespace

void HudEntry::open() const {
    if (const std::string why = rules.refusal ? rules.refusal() : ""; !why.empty()) return NotifyOnScreen::add(why);
    if (const auto& open = HudEntries::feature(key).open) open();
    else if (!Dispatcher::openByName(event)) NotifyOnScreen::add("系统尚未开放");
}

bool HudEntry::isThere() const {
    if (!children.empty()) return std::any_of(children.begin(), children.end(), [](auto& c) { return c.isThere(); });
    return event.empty() || HudEntries::feature(key).open || Dispatcher::hasListener(event);
}

bool HudEntry::isOpen() const {
    if (!isThere()) return false;
    if (myRole().attr.level < rules.openlv || (!proxy.empty() && proxy != DataGlobal().agent_name)) return false;
    if (rules.switched && !MainUIModel::getInstance().isIconOn(id)) return false;
    const auto& feature = HudEntries::feature(key);
    return feature.isOpen ? feature.isOpen() : !rules.needsFeature;
}

RedMark HudEntry::notice() const {
    const auto& feature = HudEntries::feature(key);
    return feature.notice ? feature.notice() : std::any_of(children.begin(), children.end(), [](auto& child) {
        return child.isOpen() && child.notice().shown;
    });
}
bool HudEntry::shows(std::string_view other) const {
    return key == other ||
           std::any_of(children.begin(), children.end(), [&](auto& child) { return child.key == other; });
}

const std::vector<HudEntry>& HudEntries::bottom() { return tables().bottom; }
const std::vector<const HudEntry*>& HudEntries::floor(int number) { return tables().floors[std::clamp(number, 1, 6)]; }
const HudEntry* HudEntries::find(std::string_view key) {
    const auto it = tables().built.find(key);
    return it == tables().built.end() ? nullptr : &it->second;
}
const HudEntry* HudEntries::rechargeOffer() {
    for (const auto key : kOffers)
        if (const HudEntry* entry = find(key); entry->isOpen()) return entry;
    return nullptr;
}
void HudEntries::closeEnded() {
    std::set<std::string_view> open;  // several buttons may lead to one window
    for (const auto& [key, entry] : tables().built)
        if (MainUIModel::getInstance().isIconOn(entry.id)) open.insert(entry.event);
    for (const auto& [key, entry] : tables().built)
        if (entry.rules.closesWithIcon && !open.contains(entry.event)) Dispatcher::openByName(entry.event, kClose);
}
void HudEntries::provide(std::string_view key, Feature feature) {
    provided().features[std::string(key)] = std::move(feature);
}
void HudEntries::add(HudEntry button) {
    provided().buttons.push_back(std::move(button));
    tables() = Tables();  // another feature may have looked at them while it started
}
std::vector<std::string> HudEntries::faults() {
    std::vector<std::string> found;
    const auto tell = [&](std::string_view key, const std::string& what) {
        found.push_back("button " + std::string(key) + " " + what);
    };
    const auto isDeclared = [](std::string_view key) {
        const auto isIt = [key](const HudEntry& button) { return button.key == key; };
        return std::ranges::any_of(tables().built, [key](const auto& one) { return one.second.shows(key); }) ||
               std::ranges::any_of(kActivities, isIt);
    };
    for (const auto& [key, feature] : provided().features)
        if (!isDeclared(key)) tell(key, "is declared nowhere");
    std::map<int, std::string_view> ids;
    for (const auto& row : gameconfig::activityIcons2.rows())
        if (const auto [first, isNew] = ids.emplace(row.id, row.key); !isNew)
            tell(row.key, "has the id " + std::to_string(row.id) + " of " + std::string(first->second));
    for (const HudEntry& button : provided().buttons) {
        const auto* row = gameconfig::activityIcons2[button.key];
        if (!row) {
            tell(button.key, "has no row in activityIcons2");
            continue;
        }
        if (row->up_icon != 1 || row->floor < 1 || row->floor > 3)
            tell(button.key, "needs up_icon 1 and a floor from 1 to 3");
        if (!Dispatcher::hasListener(button.event))
            tell(button.key, "opens " + std::string(button.event) + ", which nobody hears");
        if (!Pictures::exists(button.picture)) tell(button.key, "has no picture " + std::string(button.picture));
    }
    return found;
}
const HudEntries::Feature& HudEntries::feature(std::string_view key) {
    static const Feature kNone;
    const auto it = provided().features.find(key);
    return it == provided().features.end() ? kNone : it->second;
}
void HudEntries::noticeChanged(std::string_view key) { Dispatcher::dispatchEvent(EventType::HUD_NOTICE_CHANGED, key); }
void HudEntries::allNoticesChanged() {
    for (const auto& [key, feature] : provided().features) noticeChanged(key);
}
