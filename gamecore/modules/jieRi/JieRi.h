#pragma once
#include <vector>

#include "gamecore/events/EventPage.h"
#include "gamecore/ui/OfRole.h"
#include "proto/jieri.h"

/// Holidays: which festivals there are, says the server; each is a page of its kind.
struct JieRi : EventModel {
    enum Kind {
        Login = 1,
        Recharge,
        Wheel,
        Boss,
        Sale,
        DayRecharge,
        RedPacket,
        Idle,
        Flash = 10,
        Hunts = 15,
        Pool = 17,
        Showcase,
        DayConsume = 96,
        MysteryShop,
        Rebate = 99
    };
    void ask(int kind) override;
    void claim(int kind, int id) override;
    bool isOn() const override;
    static void askWhatWaits();
};
JieRi& jieRi();

/// What the role who plays was told.
struct HolidayFacts {
    std::vector<p_festival> festivals;
    int spins = 0;                      // of the wheel
    bool isDrawing = false;             // his spin is on its way
    bool pays = false, hasWon = false;  // what it has drawn is still to be collected; it brought something
    m_festival_hongbao_toc packet;
    m_festival_turn_info_toc pool;
    struct Offer {
        int id = 0, left = 0, today = 0, inAll = 0;  // in stock, and what he has bought
    };
    std::vector<Offer> offers;
    int64_t renewal = 0;  // the shop's next goods, in server seconds
};
inline HolidayFacts& holiday() { return ofRole<HolidayFacts>(); }

Owned<Node> wheelPage(const EventPage::Place& place);
Owned<Node> poolPage(const EventPage::Place& place);
Owned<Node> mysteryShopPage(const EventPage::Place& place);
void showPacketRanks();
