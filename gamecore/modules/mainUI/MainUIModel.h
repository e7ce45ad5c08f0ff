#pragma once
#include <map>
#include <set>
#include <string>
#include <vector>

#include "gamecore/ui/BaseModel.h"
#include "proto/hud.h"
#include "proto/p_buff.h"
#include "proto/p_icon_switch.h"

/// What the main screen shows beside the role: the server's icon switches, buffs, the world level.
class MainUIModel : public BaseModel<MainUIModel> {
public:
    static constexpr int kWorldLevel = 200001;  // stands among the buffs

    std::map<int, p_buff> p_actor_buffs;  // by id; observed
    std::set<int> icon_list;              // icons that are on; observed
    m_role2_world_lv_info_toc worldLevel;

    bool isIconOn(int id) const { return icon_list.contains(id); }
    void onSaveIconList(const std::vector<int>& all);
    void onIconListSwitch(const std::vector<p_icon_switch>& list);

    void updateActorBuffs(const std::vector<p_buff>& buffs);
    void setWorldLevel(const m_role2_world_lv_info_toc& info);

    /// Whether a button still glows: the first tap ends it for this run.
    bool wasTapped(std::string_view key) const { return tapped_.contains(key); }
    void setTapped(std::string_view key) { tapped_.emplace(key); }

    static bool isInPKModeMap();  // the player chooses his mode himself

private:
    std::set<std::string, std::less<>> tapped_;
};
