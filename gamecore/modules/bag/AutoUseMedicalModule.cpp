#include "gamecore/modules/bag/AutoUseMedicalModule.h"

#include <algorithm>

#include "engine/base/Singleton.h"
#include "gameconfig/cdType.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/bag/ItemUse.h"
#include "gamecore/modules/dungeon/WaysOut.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/role/RoleStatus.h"
#include "gamecore/modules/setting/SettingModel.h"
#include "gamecore/scene/MapTravel.h"

namespace {

constexpr int kMedicine = 24000101, kMedicinePack = 20500101;
constexpr int kStones[] = {20200101, 20400101};
constexpr float kStoneGap = 11;

BagModel& bag() { return BagModel::getInstance(); }
bool isForbiddenHere() { return !WaysOut::here().hasMedicine; }
bool isStone(int type) { return std::ranges::count(kStones, type); }

class AutoUse {
public:
    AutoUse() {
        TimerManager::scheduleGlobal([this](float elapsed) { tick(elapsed); }, 1);
        SettingModel::getInstance().registerModelChanged(scope_, &SettingModel::config, [this] { readSettings(); });
        readSettings();
    }

private:
    struct Need {
        int32_t p_sys_config::*gap;                // seconds between two medicines
        std::vector<SettingModel::AutoUse> rules;  // the highest threshold first
        float since = 0;                           // the last use
        bool isArmed = false;                      // what arrives in the bag may be used at once
        Scope watched{};
    };

    void readSettings() {
        const SettingModel& settings = SettingModel::getInstance();
        life_.rules = settings.getHpAutoUseGoodsTypeIds();
        magic_.rules = settings.getMpAutoUseGoodsTypeIds();
        for (Need* need : {&life_, &magic_}) {
            need->watched.end();
            for (const auto& rule : need->rules)
                bag()
                    .getKindOfGoodsModelByTypeid(rule.typeId)
                    .registerModelChanged(need->watched, &GoodsModel::p_goods, [this, need](const p_goods& all) {
                        if (need->isArmed && all.num > 0) help(*need);
                    });
        }
    }

    void tick(float elapsed) {
        sinceStone_ += elapsed;
        for (Need* need : {&life_, &magic_}) {
            need->since += elapsed;
            help(*need);
            need->isArmed = true;
        }
    }

    double percentOf(const Need& need) const {
        const p_role_fight& f = myRole().fight;
        const auto [now, most] = &need == &life_ ? std::pair{f.hp, f.max_hp} : std::pair{f.mp, f.max_mp};
        return most > 0 ? 100. * double(now) / double(most) : 100;
    }

    void help(Need& need) {
        if (!GameGlobal().alreadyEnterGame) return;  // a lost line would swallow the request and the pause after it
        if (isForbiddenHere() || myRole().base.status == RoleStatus::kDead) return;
        const double percent = percentOf(need);
        const int type = choose(need, percent);
        if (type == 0) return;
        need.isArmed = false;  // its use changes the bag, too
        if (isReady(need, type)) use(type);
        const auto stone = std::ranges::find_if(need.rules, [](auto& rule) { return isStone(rule.typeId); });
        if (stone != need.rules.end() && percent < stone->percent) use(stone->typeId);
    }

    static int choose(const Need& need, double percent) {
        for (const auto& rule : need.rules)
            for (const int type : {rule.typeId, kMedicinePack})
                if (percent < rule.percent && bag().getGoodsNumByTypeId(type) > 0) return type;
        return 0;
    }

    /// Only what heals at once has to wait.
    static bool isReady(Need& need, int type) {
        if (type != kMedicine && type != kMedicinePack && !isStone(type)) return true;
        const auto* item = gameconfig::itemVO[type];
        const auto* cd = item ? gameconfig::cdType[item->useCD] : nullptr;
        const int gap = SettingModel::getInstance().config.*need.gap;
        if (need.since < (gap > 0 ? float(gap) : cd ? float(cd->cd) / 1000 : 0)) return false;
        need.since = 0;
        return true;
    }

    void use(int type) {
        if (isStone(type) && sinceStone_ < kStoneGap) return;
        const auto& stacks = bag().getBagGoodsByTypeid(type);
        if (stacks.empty()) return;
        const int64_t goods = stacks.front()->p_goods.id;
        if (!isStone(type)) return ItemUse::useUnannounced(goods);  // under attack again and again
        sinceStone_ = 0;
        Dispatcher::dispatchEvent(EventType::REQUEST_USE_GOODS, goods);
    }

    Need life_{&p_sys_config::auto_use_gap1}, magic_{&p_sys_config::auto_use_gap2};
    float sinceStone_ = 0;
    Scope scope_;
};

}  // namespace

void AutoUseMedicalModule::init() { singleton<AutoUse>(); }
