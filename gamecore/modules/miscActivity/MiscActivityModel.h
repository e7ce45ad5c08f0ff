#pragma once
#include <map>
#include <vector>

#include "gamecore/events/EventModel.h"
#include "proto/fair.h"

/// The fair: what goes on there today, and what the server told of it last.
class MiscActivityModel : public EventModel {
public:
    enum Activity { Recharge = 101, Prayer, Flowers, Hunt, BigBoss, PrayerGifts, Login, Fireworks, Feast, Rabbits };
    static MiscActivityModel& getInstance();

    void ask(int activity) override;
    void claim(int activity, int id) override;
    static void askList();

    void setOpenActList(std::vector<p_jieri> list);  // sorted here
    static const std::vector<p_jieri>& getOpenActInfo();
    static bool isActOpened(int activity);  // the last day counts until midnight
    bool isNotice() const;                  // on the main screen; the exchange for flowers has none there
    /// Something waits there. Of what is over, or not listed, nobody is reminded.
    void updateRedPointData(int activity, bool waits) { setReady(activity, waits && isActOpened(activity)); }

    /// An entrance, or goods to look at: told anew whenever somebody looks.
    struct Door {
        std::vector<int32_t> goods;
        int64_t start = 0, end = 0;
        int map = 0;
        bool isUsed = false;  // he was there
    };
    static Door& door(int activity);

    static m_jieri_qifu_info_toc& getQueQiaoHuiInfo();
    static m_jieri_jidc_info_toc& getDacanInfo();
    static m_jieri_bhxq_info_toc& getHuntInfo();
    void feastChanged();   // another number of achievements can be claimed
    void prayerChanged();  // so far he has come
};
