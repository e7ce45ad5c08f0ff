#pragma once
#include <string>

#include "gamecore/common/MoneyLabel.h"

/// A price: "消耗：[icon] 20000", the amount red while the player has less. It follows his money by itself; of gold and
/// silver the bound kind counts, too, where it is taken, and free silver pays where bound silver does.
class CostLine : public Node {
public:
    explicit CostLine(std::string caption = "消耗：", float fontSize = 20);
    CostLine(Money money, int64_t amount) : CostLine() { setCost(money, amount); }
    void setCost(Money money, int64_t amount, bool takesBound = true);
    /// Of something else that the caller counts: "特戒精华 480", or "武器能量 480/300（需/有）" where nothing else tells how
    /// much he has.
    void setCost(const std::string& unit, int64_t amount, int64_t have, bool tellsHave = false);
    bool isEnough() const { return getHave() >= amount_; }
    void onEnter() override;

private:
    int64_t getHave() const;
    void show(const std::string& unit, bool tellsHave = false);
    void recolour();

    std::string caption_;
    float fontSize_;
    Money money_{};
    bool takesBound_ = true;
    int64_t amount_ = 0, have_ = 0;
    class MultiLabel* line_ = nullptr;
};
