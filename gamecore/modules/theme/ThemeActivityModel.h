#pragma once
#include <vector>

#include "gamecore/events/EventModel.h"
#include "proto/p_dabao_boss.h"
#include "proto/p_theme_record.h"

struct zhuti_activityRow;
struct zhuti_activity_qifuRow;

/// Weeks with a theme, and the five things that go on in them.
class ThemeActivityModel : public EventModel {
public:
    enum Activity { DaysOfRecharge = 1, Boss, Recharge, Prayer, Exchange };
    static constexpr int kMedal = 20000609, kBossMap = 870001;

    static ThemeActivityModel& getInstance();
    void ask(int type) override;
    void claim(int type, int id) override;
    bool isOn() const override;
    std::vector<int> asksAtLogin() const override;
    int64_t getEnd() const override { return get(DaysOfRecharge).end; }  // medals may be exchanged for longer

    void updateThemeData(const p_theme_record& told);
    void updateExchangeData(int itemId, int left);
    void updateShenZhuangRedPoint();  // something can be had for the medals in the bag
    const p_theme_record& getRecord(int activity) const;

    /// Open ones of this publisher's edition; where it has none, those of everybody.
    static std::vector<const zhuti_activityRow*> getThemeDataList();
    static std::vector<const zhuti_activity_qifuRow*> getQiFuData();

    p_dabao_boss boss{};  // as it was reported last

private:
    std::map<int, p_theme_record> records_;
};
