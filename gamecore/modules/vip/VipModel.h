#pragma once
#include <optional>
#include <string>

#include "gamecore/ui/BaseModel.h"
#include "proto/phone.h"
#include "proto/vip.h"

/// How somebody stands as a guest who pays, and whom the publisher's players can ask.
class VipModel : public BaseModel<VipModel> {
public:
    std::optional<m_get_frechangeinfo_toc> frechangeInfo;  // observed; nothing until it was told
    std::optional<m_super_vip_info_toc> info;              // observed; of the role that plays
    std::optional<int64_t> total_charge() const;           // gold, of all recharges; nothing until it was told

    void belongTo(int64_t role);  // forgets what was another one's
    void setFrechangeInfo(const m_get_frechangeinfo_toc& record);

    /// The way to the next level, or at the top that to the present one.
    struct Way {
        int level = 0, next = 0;         // the same at the top
        int64_t charged = 0, whole = 0;  // gold
        bool isTop() const { return next == level; }
        int64_t missing() const { return whole > charged ? whole - charged : 0; }
    };
    static Way wayFrom(int level, int64_t charged);
    Way getWay() const;
    static int topLevel();
    bool hasOwnService() const;  // somebody answers him in person: he has recharged enough for that

    /// What a level brings to be looked at.
    struct Showcase {
        enum Kind { Nothing, Ring, Figure, Effect } kind = Nothing;
        std::string id;  // of the own class
    };
    static Showcase getVipShowInfoByLevel(int level);

private:
    int64_t whose_ = 0;
};
