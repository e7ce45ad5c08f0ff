#pragma once
#include <map>
#include <optional>

/// A store whose locked cells open one after the other, for gold or for extension items: the bag, the warehouse.
class CellStore {
public:
    struct Cost {
        int gold = 0, items = 0;  // either
    };
    struct Extension {
        int item;                   // opens more cells
        int lastCell;               // there are no more
        const char *name, *asGift;  // of the item, in the offer
    };
    explicit CellStore(Extension extension) : extension(extension) {}
    virtual ~CellStore() = default;

    virtual int getOpenedCells() const = 0;
    virtual void askToOpen(int cells) const = 0;  // so many more, of the server

    /// The first free usable cell, for a thing that is asked for now; 0: none. For a second it counts as taken: the
    /// next thing, asked for before the answer, would be exchanged for the first.
    int getEmptyItemPosition();

    Cost getOpenGridCost(int cells) const;          // of the next ones
    int getMaxGridNumByExtendNum(int items) const;  // cells that so many extension items open
    int getLastPosByExtend() const;                 // the last cell that those in the bag would open
    const Extension extension;

protected:
    virtual std::optional<Cost> priceOf(int cell) const = 0;  // nothing when it cannot be bought
    virtual bool isEmpty(int cell) const = 0;                 // of the usable ones

private:
    std::map<int, double> claimedUntil_;  // cell → second
};
