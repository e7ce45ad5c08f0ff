#pragma once
#include <string>

#include "gamecore/ui/BaseLayer.h"
#include "proto/p_family_log.h"

/// What happened in the guild lately, the newest at the bottom.
class FamilyNoteView : public BaseLayer {
public:
    explicit FamilyNoteView(Size room);
    void onEnter() override;
    static std::string describe(const p_family_log& entry);  // markup; empty: nothing to tell

private:
    void refresh() override;
    class ScrollArea* text_ = nullptr;
    Node* none_;
};
