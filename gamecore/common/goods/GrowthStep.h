#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "gamecore/common/MoneyLabel.h"
#include "gamecore/ui/BaseLayer.h"

class MaterialItem;
class UIButton;

/// One step of something that grows: what it gives now and next, what the step costs, how likely it succeeds, and the
/// button, grey while something lacks. Costs follow bag and purse by themselves. Forging, mounts, rings, god stones,
/// talents and the like fill it.
///     step = layout.add(this, make<GrowthStep>(GrowthStep::Options{.size = {420, 430}, .buttons = {{"强 化", go}}}),
///                       "step");
///     step->show({.now = "+5", .next = "+6", .attributes = {{"攻击：", 120, 150}}, .costs = {{Money::Silver, 2000}}});
class GrowthStep : public BaseLayer {
public:
    struct Attribute {
        Attribute(std::string attribute, int64_t now, int64_t next);
        /// Texts as tables write them; an empty `next` says that nothing better comes.
        Attribute(std::string attribute, std::string now, std::string next);
        /// What the higher step asks for in return: more of it is no gain.
        static Attribute burden(std::string attribute, int64_t now, int64_t next);
        std::string name, now, next;
        bool rises, isBurden = false;
    };
    struct Cost {
        Cost(int typeid_, int64_t count) : item(typeid_), need(count) {}
        Cost(Money currency, int64_t amount) : money(currency), need(amount) {}
        Cost(std::string what, int64_t amount, int64_t owned) : unit(std::move(what)), need(amount), have(owned) {}
        int item = 0;
        Money money{};
        std::string unit;  // anything else, counted by the caller
        int64_t need = 0, have = 0;
        bool tellsHave = false;  // "480/300": of a unit that is seen nowhere else
    };
    struct Progress {
        int64_t now, whole;
        std::string of;  // "魂值": until it is full, words tell how much of it lacks
    };
    struct Content {
        std::string now, next;  // over the two columns: levels, names
        std::vector<Attribute> attributes;
        std::optional<Progress> progress;  // experience that has to be full first
        std::vector<Cost> costs;
        std::optional<double> chance;  // percent
        float room = 0;                // kept free above the buttons, for words of the page
        bool isTop = false;            // there is no next step: no costs, and the buttons are grey
    };
    struct Button {
        std::string text;
        std::function<void()> go;  // also when grey or short of something: it says why not
    };
    struct Options {
        Size size{420, 430};
        float head = 0;               // its page goes on so far above it, for what the step is about
        std::vector<Button> buttons;  // the first is the main one
        std::string top = "已达到最高等级";
        std::string price = "消耗：", materials, progress, chance = "成功率：";  // what stands before each
    };
    explicit GrowthStep(Options options);

    void show(const Content& content);
    bool canPay() const;
    void onEnter() override;
    UIButton* getButton(int i = 1) const { return buttons_[size_t(i) - 1]; }  // for guides, red dots, other words

private:
    void showAttributes(const Content& content, float top, float bottom);
    void showHead(const Content& content, float y, float now = 0, float next = 0);
    float showCosts(const Content& content, float bottom);
    static bool isSole(const Content& content, float room);
    static float heightOf(const Content& content, float room);
    void showSole(const Attribute& attribute, float top);
    void liftMaterials(const Content& content, float top, float bottom);
    void showTop(bool isAlone);
    void refresh() override;

    Options options_;
    std::vector<UIButton*> buttons_;
    std::vector<std::function<bool()>> paid_;
    Node* content_ = nullptr;
    std::vector<MaterialItem*> materials_;
    Node* wanted_ = nullptr;       // the words before them
    std::optional<bool> isReady_;  // the last that the main button told
    bool isTop_ = false;
    Node* summit_ = nullptr;  // says so; where no button is left, below all of the attributes
    float summitTop_ = 0, summitFoot_ = 0;
    bool hasWords_ = false;  // the page's own, below it
    bool isFull_ = true;     // there is a next step, and experience enough for it
};

namespace ui {
constexpr float kSummit = 66;
/// That nothing comes after this, in light where there is more room than `kSummit` for it.
Owned<Node> newSummit(const std::string& words, float room, float width = 400);
}  // namespace ui
