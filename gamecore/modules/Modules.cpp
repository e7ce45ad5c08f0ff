#include "gamecore/modules/Modules.h"

#include <algorithm>
#include <vector>

#include "engine/base/Singleton.h"
#include "gamecore/log/Log.h"

namespace {

// The last twenty depend on everything before them.
// clang-format off
constexpr std::string_view kOrder[] = {
    "login", "scene", "bag", "mission", "chat", "social", "mainUI", "openServerGift", "guaJiPractice",
    "dailyRecharge", "recharge", "deal", "family", "vip", "map", "setting", "activity", "ranking", "onlineReward",
    "achievement", "rechargePacks", "exchangeShop", "daBaoOutline", "daBaoNpc", "actCode", "superMember", "horcrux",
    "totalLogin", "baiFu", "crossServer", "voice", "upgradeDrug", "findBack", "equipAdvance", "sevenDaysActivity",
    "stall", "share", "xinfutehui", "upgradeActivity", "gameBox", "newYearActivity", "jieRi", "configEvent", "caishen",
    "contactGM", "transferStone", "npcTalk", "dungeon", "tdBossFB", "activityPlay", "levelReward", "bossFB",
    "openServerAct", "checkIn", "activityBox", "diamondGet", "title", "miJingShiLian", "answer", "bloodSystem",
    "dominate", "hallOfFame", "selectgit", "celebration", "zhongfu", "cs_FamilyBoss", "heFuHuoDong", "scanQRCode",
    "rebateActivity", "college", "yiJieRuQin", "crossFight", "shenqi", "silverFb", "timerBuy", "yueka",
    "addGroupGifts", "godOfWar", "nationalSignin", "systemGuide", "systemOpen", "chongZhiHuiKui", "theme", "suit",
    "infinitetower", "xianshiqianggou", "crossGVG", "talent", "blackmarket", "carnival", "zhuanzhi", "tianciskill",
    "dailyConsume", "familyTeamFight", "familyMap", "crossConflict", "miscActivity", "alchemist", "fishing",
    "shenshou", "crossQualifying", "zhulin", "honorRegression", "treasureFB", "treasureHunter", "jinjieriActivity",
    "magicSeal", "marriage", "children", "arsenal", "systemGlobal", "role", "shop", "depot", "findTreasure",
    "realm", "warOfCity", "newerGuide", "forge", "skill", "godEquips", "youmingshendian", "godStoneSys",
    "hangupPractice", "wardrobe", "kuafu", "boss", "specialRing", "iosScore", "collectInfo"};
// clang-format on

std::vector<const Module*>& all() {
    static std::vector<const Module*> modules;
    return modules;
}

struct Waiting {
    std::vector<const Module*> modules = all();  // the next one last
    Waiting() {
        const auto place = [](const Module* m) {
            return std::find(std::begin(kOrder), std::end(kOrder), m->name) - kOrder;
        };
        std::sort(modules.begin(), modules.end(), [&](auto* a, auto* b) {
            return place(a) != place(b) ? place(a) > place(b) : std::string_view(a->name) > b->name;
        });
    }
};
Waiting& waiting() { return singleton<Waiting>(); }

void start(const Module& m) {
    guarded(m.name, [&] { m.init(); });
}

}  // namespace

Module::Module(const char* n, void (*i)()) : name(n), init(i) { all().push_back(this); }

size_t Modules::count() { return waiting().modules.size(); }
void Modules::initNext() {
    auto& modules = waiting().modules;
    if (modules.empty()) return;
    const Module* next = modules.back();
    modules.pop_back();
    start(*next);
}
void Modules::initAll() {
    while (count()) initNext();
}
void Modules::init(std::string_view name) {
    auto& modules = waiting().modules;
    const auto it = std::find_if(modules.begin(), modules.end(), [&](auto* m) { return name == m->name; });
    if (it == modules.end()) return;
    const Module* module = *it;
    modules.erase(it);
    start(*module);
}
