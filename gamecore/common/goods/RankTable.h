#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "gamecore/common/NameSign.h"
#include "gamecore/common/goods/GoodsList.h"
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Theme.h"

class Label;
class TableView;

/// A place in a ranking, or those that get the same reward.
struct PlaceRange {
    PlaceRange(int place) : from(place), to(place) {}
    PlaceRange(int first, int last) : from(first), to(last) {}
    bool holds(int place) const { return place >= from && place <= to; }
    int from, to;
};

/// What RankTable<Row> needs that does not depend on its rows.
class RankTableBase : public BaseLayer {
public:
    using Sign = NameSign::Kind;
    static constexpr float kTwoLines = 58;  // the height of rows with a name over its server

protected:
    struct Icon {
        std::string picture, letter;
        bool isSign = false;
    };
    struct Head {
        std::string title;
        float width;
        bool hasGoods, isButton;
        bool leads = false;  // with a picture before each name: they begin at the left edge
        bool hasIcons = false;
        float widest = 0;   // of its texts
        float longest = 0;  // of their first lines
        int mostGoods = 0;
    };
    struct Look {
        Size size;
        float rowHeight;
        std::string ownCaption;
        bool choosable;
        bool hasPlaces;
        std::string empty, emptyPicture;
        float places;
        float placeWidth() const { return hasPlaces ? places : 6; }
    };
    RankTableBase(std::vector<Head> heads, Look look);
    void showRows(int count, bool areOthers);

public:
    /// How high the middle of a row stands that one sees without scrolling; from 0.
    std::optional<float> middleOf(int row) const;

protected:
    // rows and columns from 0
    virtual std::string textOf(int row, int column) const = 0;
    virtual Icon iconOf(int row, int column) const = 0;
    virtual GoodsList goodsOf(int row, int column) const = 0;
    virtual PlaceRange placeOf(int row) const = 0;
    virtual Color colorOf(int row, int column, Color usual) const = 0;
    virtual bool mayPress(int row, int column) const = 0;
    virtual bool isOwn(int row) const = 0;
    virtual void chosen(int row, Vec2 screenPoint) const = 0;

    static Icon medal(const std::string& picture);  // a medal bears its place
    static Icon signOf(std::string_view name, Sign sign);

private:
    class Line;
    void measure(int count);
    bool isLow() const { return look_.rowHeight < 50; }  // its second lines stand beside the first ones
    std::vector<Head> heads_;
    Look look_;
    TableView* list_ = nullptr;
    Label* own_ = nullptr;
    Node* empty_ = nullptr;
};

/// A ranking. Columns are functions of a row; the first shows the place, with a medal for the first three. The player's
/// own row is coloured, and his place stands below the list, "未上榜" when he has none.
///     table = layout.add(this, make<RankTable<p_rank>>(RankTable<p_rank>::Options{
///                 .columns = {{"角色名", 200, [](auto& r) { return r.role_name; }}, {"等级", 100, …}},
///                 .isOwn = [](auto& r) { return r.role_id == myRole().base.roleid; }}), "table");
///     table->setRows(reply.ranks);
/// Rewards by place are such a table, too: `.place` answers a range, and a column has `.goods`.
template <class Row>
class RankTable : public RankTableBase {
public:
    struct Column {
        std::string title;
        float width = 0;                              // shares what is left over
        std::function<std::string(const Row&)> text;  // a second line is smaller and quieter; in low rows it follows
        std::function<GoodsList(const Row&)> goods;   // instead of a text
        std::function<std::string(const Row&)> icon;  // before the text
        bool isButton = false;                        // it says what a tap on the row does; not on the own one
        std::function<bool(const Row&)> may;          // none: always; else it only says why not
        std::function<Color(const Row&)> color;       // none: that of the row
        Sign sign = Sign::None;                       // in place of an icon
    };
    struct Options {
        Size size{560, 420};
        std::vector<Column> columns;
        std::function<PlaceRange(const Row&)> place;  // none: as the rows follow each other
        std::function<bool(const Row&)> isOwn;
        std::function<void(const Row&)> choose;                  // a tap on a row
        std::function<void(const Row&, Vec2 screenPoint)> menu;  // the same, where something opens there
        std::string ownCaption = "我的排名：";                   // "": no such line
        float rowHeight = 46;
        bool hasPlaces = true;  // else it is a list of people or things that are no rivals
        std::string empty = "暂无排名", emptyPicture = "#nothing/ranks.png";
        float places = 96;  // how wide their column is
    };
    explicit RankTable(Options options)
        : RankTableBase(headsOf(options), {options.size, options.rowHeight, options.isOwn ? options.ownCaption : "",
                                           options.choose || options.menu, options.hasPlaces, options.empty,
                                           options.emptyPicture, options.places}),
          options_(std::move(options)) {}
    /// The others of the ranking, when its first ones are shown elsewhere, are no empty ranking.
    void setRows(std::vector<Row> rows, bool areOthers = false) {
        rows_ = std::move(rows);
        showRows(int(rows_.size()), areOthers);
    }

private:
    static std::vector<Head> headsOf(const Options& options) {
        std::vector<Head> heads;
        for (const Column& c : options.columns)
            heads.push_back({c.title, c.width, bool(c.goods), c.isButton,
                             !options.hasPlaces && heads.empty() && (c.icon || c.sign != Sign::None)});
        return heads;
    }
    const Row& row(int i) const { return rows_[size_t(i)]; }
    std::string textOf(int i, int column) const override { return options_.columns[size_t(column)].text(row(i)); }
    Icon iconOf(int i, int column) const override {
        const Column& c = options_.columns[size_t(column)];
        return c.icon ? medal(c.icon(row(i))) : signOf(c.text(row(i)), c.sign);
    }
    GoodsList goodsOf(int i, int column) const override { return options_.columns[size_t(column)].goods(row(i)); }
    Color colorOf(int i, int column, Color usual) const override {
        const auto& color = options_.columns[size_t(column)].color;
        return color ? color(row(i)) : usual;
    }
    bool mayPress(int i, int column) const override {
        const auto& may = options_.columns[size_t(column)].may;
        return !may || may(row(i));
    }
    PlaceRange placeOf(int i) const override { return options_.place ? options_.place(row(i)) : i + 1; }
    bool isOwn(int i) const override { return options_.isOwn && options_.isOwn(row(i)); }
    void chosen(int i, Vec2 at) const override {
        if (options_.choose) options_.choose(row(i));
        if (options_.menu) options_.menu(row(i), at);
    }

    Options options_;
    std::vector<Row> rows_;
};
