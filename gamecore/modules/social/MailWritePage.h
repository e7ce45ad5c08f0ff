/*
 * Holds the state of one letter in the making: picks_ says what goes along, while the slots and
 * the bag grid only display it after refresh.
 */
#pragma once
#include <array>
#include <string>
#include <vector>

#include "gamecore/common/AskOnce.h"
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class EditBox;
class GoodsModel;

/// A letter to somebody, with up to four things from the bag, or one to the whole guild.
class MailWritePage : public BaseLayer {
public:
    MailWritePage(Size room, const std::string& name, bool toFamily);
    void onEnter() override;
    void onExit() override;

protected:
    void refresh() override;

private:
    // A stack in the bag by its id, and how many of it to send. An id occurs at most once in
    // picks_, which pick and askHowMany see to.
    struct Pick {
        int64_t id;
        int num;
    };
    void pick(GoodsModel& goods);
    void askHowMany(const GoodsModel& goods);
    void unpick(int64_t id) {
        std::erase_if(picks_, [id](const Pick& p) { return p.id == id; }), refresh();
    }
    bool isPicked(int64_t id) const;
    void showFriends();
    void send();

    Layout layout_;
    bool toFamily_;
    AskOnce sending_;
    // True from send until the next answer.
    bool awaitsAnswer_ = false;
    std::vector<Pick> picks_;
    EditBox *name_ = nullptr, *text_ = nullptr;
    std::array<class GoodsItem*, 4> slots_{};
    class GoodsGrid* bag_ = nullptr;
    class Label* hint_ = nullptr;
    Ref<Node> dialog_;
};
