#pragma once
#include <map>
#include <vector>

#include "engine/base/Signal.h"
#include "proto/mount.h"
#include "proto/p_equip_upgrade.h"
#include "proto/p_jinjie_skill.h"
#include "proto/role.h"

struct jinjie_skillRow;

/// The seven systems that advance order by order with collected experience, each known by its load position, and the
/// soul training beside them. Their place in the list, from 1, is their index; soul training has index 8.
class AdvanceSystems {
public:
    static constexpr int YIJINGLOADPOSITION = 171, XINHUNLOADPOSITION = 170, LINGHUOLOADPOSITION = 169,
                         ZHENFALOADPOSITION = 140, JUEWEILOADPOSITION = 125, CHIBANGLOADPOSITION = 123,
                         ZUOQILOADPOSITION = 124;
    struct System {
        int position;
        const char* name;
    };
    static constexpr System kSystems[] = {{YIJINGLOADPOSITION, "星座"},  {XINHUNLOADPOSITION, "灵魂"},
                                          {LINGHUOLOADPOSITION, "灵火"}, {ZHENFALOADPOSITION, "魔环"},
                                          {JUEWEILOADPOSITION, "印绶"},  {CHIBANGLOADPOSITION, "翅膀"},
                                          {ZUOQILOADPOSITION, "坐骑"}};
    static constexpr int kSoulTraining = 8;

    // --- orders and experience ---
    const p_equip_upgrade* getEquipUpgradeInfos(int itemType) const;  // nothing when the server told of none
    int getOrder(int itemType) const;                                 // 0: not open yet
    void updateEquipUpgradeInfos(const std::vector<p_equip_upgrade>& all);
    void updateEquipUpgradeInfosByLoadposition(const p_equip_upgrade& advanced);
    void updateEquipUpgradeExp(int itemType, int64_t gain);
    Signal<int> equip_upgrade_infos;  // the type whose record changed; 0: all
    bool isUp = false;                // an advance succeeded and no page has shown it yet

    static int getAdvanceKey(int position, int order);  // of its row in `mount2`
    bool isCanUpgradeByLoadPosition(int position) const;

    // --- tabs of the role window and their red dots ---
    static int getIndexByKind(int position);  // 0: none of the systems
    int getTipNum(int index) const;
    int isNotice() const;
    std::string getNoticeTab() const;  // the count of each
    bool isPanelTabOpened(int index) const;
    int getPanelTabNum() const;
    int getPanelTabRealIndex(int index) const;

    // --- skills that orders unlock ---
    void setJinJieSKillInfo(const std::vector<p_jinjie_skill>& all);
    void changeJinJieSkillInfoModel(const p_jinjie_skill& skill);
    enum class SkillTag { Locked = -1, Next, Active };
    SkillTag getJinJieSkillTag(int skillType, int skillId) const;
    bool jinJieSkillIsCanActivited(const jinjie_skillRow& skill) const;
    bool canPayFor(const jinjie_skillRow& skill) const;
    int getJinJieSkillMaxIdByLoadPosition(int position) const;

    // --- soul training ---
    m_peiyang_info_toc peiYangData;
    bool isOpenPeiYangSys = false;
    bool isBaoCun = false;  // the last result is saved

private:
    int countActive(int skillType) const;
    std::map<int, p_equip_upgrade> records_;
    std::map<int, std::map<int, p_jinjie_skill>> skills_;  // by type, then id
};

/// Opens the page where that system advances. Who can't go there reads why: it comes at `level`, or isn't his yet.
bool openAdvancement(int position, int level = 0);
