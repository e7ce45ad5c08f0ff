#pragma once
#include "gamecore/common/tell/SellingHand.h"
#include "gamecore/modules/godEquips/GodEquipsEvents.h"
#include "gamecore/modules/role/ShownRole.h"
#include "gamecore/modules/role/SystemTraits.h"
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class AttrRow;
class DigitLabel;
class Label;
class PageTableview;
class UIButton;

/// The tab of a system that advances: how it looks at each order, what it gives, and its skills.
class RoleStrongerView : public BaseLayer {
public:
    RoleStrongerView(Size room, ShownRole role, int system);
    void onEnter() override;
    void onExit() override;

private:
    void refresh() override;
    void addModels();
    void addSkills();
    void addHeavenGift();
    void addPacks();
    void addShowcase();
    void pointAtPacks();
    void pointTheWay();
    int getPackShop() const;
    void showPage(int order);  // also the next one, which is not reached yet
    void showAttributes();
    void pressSkill(int number);
    void changeLook();
    void toggleMount(int mount);
    int getShownLook() const;  // of this system, on the own character; 0: none

    Layout layout_;
    ShownRole role_;
    const SystemTraits& traits_;
    const int system_;
    int order_ = 0, page_ = 0;
    PageTableview* models_ = nullptr;
    Node *caption_ = nullptr, *previous_ = nullptr, *next_ = nullptr;
    DigitLabel* power_ = nullptr;
    std::vector<AttrRow*> rows_;
    std::vector<UIButton*> skills_;
    std::vector<Node*> marks_, locks_;  // over them; on those that a later order opens
    std::vector<Label*> words_;         // under them
    UIButton *look_ = nullptr, *advance_ = nullptr, *gift_ = nullptr, *packs_ = nullptr;
    Node *giftOrder_ = nullptr, *guided_ = nullptr, *showcase_ = nullptr;
    Showcase::Kind sold_{};
    SellingHand offer_{"购买进阶礼包"};
};
