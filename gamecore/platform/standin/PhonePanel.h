#pragma once
#include <memory>

#include "gamecore/ui/BaseLayer.h"

class StandInPhone;

/// The stand-in phone at the edge of the screen: what the game asked last, and a button for each answer. A tap on its
/// head shows what can happen to a phone at any time.
class PhonePanel : public BaseLayer {
public:
    explicit PhonePanel(std::shared_ptr<StandInPhone> phone);
    ~PhonePanel() override;
    static void show(std::shared_ptr<StandInPhone> phone);

protected:
    void refresh() override;

private:
    std::shared_ptr<StandInPhone> phone_;
    bool always_ = false;
    Node* body_ = nullptr;
};
