#pragma once
#include <map>
#include <vector>

#include "proto/skill.h"

struct zhiyao_jinengRow;

/// The skills that make medicine, 0 while not learned. Every making costs energy, which comes back with time.
class DrugMaking {
public:
    int getZhiyaoLv(int skillId) const;
    static const zhiyao_jinengRow* getZhiyaoJineng(int skillId, int level);
    static int getZhiyaoMaxLv(int skillId);
    void setZhiyaoData(const std::vector<p_kv>& levels);
    void updateZhiyaoData(int skillId, int level) { levels_[skillId] = level; }

    void setHuoliData(const m_zhiyao_huoli_toc& energy);
    const m_zhiyao_huoli_toc& getHuoliData() const { return energy_; }
    int64_t getHuoliLeftTime() const;  // seconds until some of it comes back

private:
    std::map<int, int> levels_;
    m_zhiyao_huoli_toc energy_;
    int64_t toldAt_ = 0;  // server seconds
};
