#pragma once
#include "gamecore/ui/BaseLayer.h"

/// A card that offers something at the right edge, where it hides neither skills nor hero. Cards take turns: the others
/// wait unseen, and one that nobody touches goes after a while. None lies on a button, nor comes while a window is open
/// or a contest goes on.
/// While he fights a boss, and until he has picked up what fell, only those come that go by themselves. A feature derives
/// its own and shows it:
///     OfferCard::show(make<GiftCard>(gift), "gift7");       // takes the place of an older one of that name
class OfferCard : public BaseLayer {
public:
    static void show(Owned<OfferCard> card, const std::string& name);
    static const OfferCard* getShown();  // or nothing
    /// No window has buttons under it, nobody speaks, and no contest leaves him without time to read.
    static bool mayOffer();
    void onEnter() override;
    void onExit() override;

protected:
    OfferCard();
    virtual bool goesByItself() const { return false; }  // in a few seconds
    virtual bool isAnswered() const { return false; }    // what it leads to is on show: it goes

private:
    bool isTurn() const;
    bool place();
    double shownAt_ = 0;
    bool isHigh_ = false;  // above the skills
};
