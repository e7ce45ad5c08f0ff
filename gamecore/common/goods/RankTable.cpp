/*
 * Lays out and fills a ranking: places or medals, then columns of text, icons, buttons or goods,
 * and below them the player's own place if asked for. The constructor settles column widths and
 * row height before the list is made, because each Line builds its nodes from them. Later showRows
 * measures the texts of all rows and only then refreshes the list, since Line::show scales a whole
 * column by heads_ and asks the table for each cell's words, colour and picture. Rows count from 0
 * here, while the list counts from 1.
 */
#include "gamecore/common/goods/RankTable.h"

#include "gamecore/common/Nothing.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

static constexpr float kBeside = 16;  // of a row: the page's rims and, at the right, the scroll bar
static constexpr float kHead = 38, kFoot = 40, kIcon = 42, kLeadingIcon = 46, kAfterIcon = 12, kBetween = 14,
                       kButton = 45, kFontSize = 20, kUnderSize = 17;
static constexpr float kHighRow = 80, kLarger = 1.2f;  // rows with room take larger letters

// Cuts at the first break only, so a third line would stay in the second part. Without a break
// that part is empty.
static std::pair<std::string, std::string> linesOf(const std::string& text) {
    const size_t end = text.find('\n');
    return end == text.npos ? std::pair(text, std::string()) : std::pair(text.substr(0, end), text.substr(end + 1));
}

static const TextStyle kOnMedal{.size = kFontSize, .stroke = 1.5f, .strokeColor = ui::color::brown};
static constexpr std::string_view kMedalPicture = "#common/medal";
// The letter is the single character after the prefix, so #common/medal2.png is marked with 2;
// other pictures get none.
RankTableBase::Icon RankTableBase::medal(const std::string& picture) {
    return {picture, picture.starts_with(kMedalPicture) ? picture.substr(kMedalPicture.size(), 1) : ""};
}

RankTableBase::Icon RankTableBase::signOf(std::string_view name, Sign sign) {
    name = name.substr(0, name.find('\n'));
    if (sign == Sign::None || name.empty()) return {};
    return {NameSign::pictureOf(name, sign), NameSign::letterOf(name), true};
}

// Its nodes are built once and refilled by show for whatever row it is given, so show has to set
// again what differs from row to row. The vectors are indexed by column and equally long: a goods
// column has null texts and unders, a text column null goods, and a column without a button a null
// button.
class RankTableBase::Line : public Node {
public:
    explicit Line(const RankTableBase& table) : table_(table) {
        const Size size{table.look_.size.width - kBeside, table.look_.rowHeight};
        setContentSize(size);
        own_ = addChild(ui::new9Spr("#common/tab_3_2.png", {size.width, size.height - 2}), getBox().center(), -1);
        const float place = table.look_.placeWidth();
        medal_ = addChild(std::make_unique<Sprite>(), {place / 2, size.height / 2});
        place_ = addChild(ui::newLabel("", {.size = 20, .stroke = 1.5f, .strokeColor = ui::color::brown}),
                          {place / 2, size.height / 2});
        if (constexpr float kMedal = 1.5f; size.height >= kHighRow) medal_->setScale(kMedal), place_->setScale(kMedal);
        float x = place;
        for (const Head& c : table.heads_) {
            if (c.hasGoods) {
                const float scale = std::min(1.f, (size.height - 14) / GoodsItem::kSize);
                goods_.push_back(addChild(
                    make<RewardRow>(GoodsList(),
                                    RewardRow::Options{.width = c.width - 16, .scale = scale, .centered = true}),
                    {x + c.width / 2, size.height / 2}));
                texts_.push_back(nullptr);
                unders_.push_back(nullptr);
            } else {
                goods_.push_back(nullptr);
                texts_.push_back(text(x + c.width / 2, {.size = kFontSize, .stroke = c.isButton ? 1.5f : 0}));
                unders_.push_back(text(x + c.width / 2, {.size = kUnderSize, .color = ui::color::tabOff}));
            }
            const Vec2 middle{x + c.width / 2, size.height / 2};
            middles_.push_back(middle.x);
            // A row of 40 gets a button 33 high; from 52 on it stays at 45. It lies on layer -1,
            // behind its words.
            buttons_.push_back(c.isButton ? addChild(ui::new9Spr("#common/blueSmallBtn1.png",
                                                                 {c.width - 8, std::min(kButton, size.height - 7)}),
                                                     middle, -1)
                                          : nullptr);
            icons_.push_back(addChild(std::make_unique<Sprite>(), middle));
            marks_.push_back(addChild(ui::newLabel("", kOnMedal), middle));
            x += c.width;
        }
    }
    void show(int row) {
        static constexpr Color kMedals[] = {Color::hex(0xffd84a), Color::hex(0xd7e4f2), Color::hex(0xe59a5c)};
        const PlaceRange places = table_.placeOf(row);
        const int place = places.from;
        // A medal stands for one place alone, so 2-3 shows as numbers. The bounds also keep place
        // - 1 within the three entries of kMedals.
        const bool isOwn = table_.isOwn(row), hasPlace = table_.look_.hasPlaces,
                   hasMedal = hasPlace && place >= 1 && place <= 3 && places.to == place;
        own_->setVisible(isOwn);
        medal_->setVisible(hasMedal);
        const Color color = isOwn ? ui::color::def : hasMedal ? kMedals[place - 1] : ui::color::plain;
        if (hasMedal) ui::changeSpr(medal_, std::string(kMedalPicture) + std::to_string(place) + ".png");
        place_->setString(std::to_string(place) + (places.to > place ? "-" + std::to_string(places.to) : ""));
        place_->setVisible(hasPlace);
        place_->setColor(hasMedal ? ui::color::white : color);
        for (size_t i = 0; i < texts_.size(); ++i) {
            if (goods_[i]) {
                goods_[i]->setGoods(table_.goodsOf(row, int(i)), table_.heads_[i].mostGoods);
                continue;
            }
            const auto [words, under] = linesOf(table_.textOf(row, int(i)));
            texts_[i]->setString(words);
            unders_[i]->setString(under);
            const bool mayPress = !buttons_[i] || table_.mayPress(row, int(i));
            const bool isDeed = buttons_[i] && !isOwn;
            texts_[i]->setColor(isDeed && !mayPress ? ui::color::grey
                                : isDeed            ? ui::color::white
                                                    : table_.colorOf(row, int(i), color));
            // one size for all of a column, whose pictures stand in line
            const Head& head = table_.heads_[i];
            const float icon = !head.hasIcons ? 0 : head.leads ? kLeadingIcon + kAfterIcon : kIcon;
            const float room = head.width - icon - (head.leads ? 4 : std::min(20.f, head.width * 0.15f));
            // With 120 wide and no icons, 18 is kept free and 102 is left; if the widest text of
            // the column takes 136, every row is scaled by 0.75. Rows from 80 high may grow to 1.2
            // where there is room.
            texts_[i]->setScale(
                std::min(getContentSize().height < kHighRow ? 1 : kLarger, room / std::max(1.f, head.widest)));
            const bool isLow = table_.isLow();
            const float middle = getContentSize().height / 2,
                        apart = under.empty() || isLow ? 0 : 11 * texts_[i]->getScaleX();
            texts_[i]->setPosition(middles_[i], middle + apart);
            unders_[i]->setPosition(middles_[i], middle - apart);
            unders_[i]->setScale(texts_[i]->getScaleX());
            // In the player's own row a button gives way: it is hidden, and its words too unless
            // the deed may not be done. Elsewhere a deed that may not be done loses its button and
            // leaves grey words.
            if (buttons_[i]) buttons_[i]->setVisible(!isOwn && mayPress), texts_[i]->setVisible(!isOwn || !mayPress);
            if (!head.hasIcons) continue;
            const auto [picture, letter, isSign] = table_.iconOf(row, int(i));
            // A row without a picture hides its icon but keeps the room for it, so that its words
            // stay in line with the others.
            icons_[i]->setVisible(!picture.empty());
            if (!picture.empty()) ui::changeSpr(icons_[i], picture);
            const float high =  // within the row's own rim
                std::min(head.leads ? kLeadingIcon : kIcon, getContentSize().height - 8);
            icons_[i]->setScale(std::min(1.f, high / std::max(1.f, icons_[i]->getContentSize().height)));
            // A leading icon starts 2 from the column's left edge, where the title counts from
            // too. Otherwise icon and widest text are centred as one block: 42 and 100 at scale 1
            // begin 71 left of the middle.
            const float wide = head.leads ? head.width - 4 : icon + head.widest * texts_[i]->getScaleX(),
                        left = middles_[i] - wide / 2, y = getBox().center().y;
            icons_[i]->setPosition(left + (head.leads ? kLeadingIcon / 2 : icon / 2 - 4), y);
            marks_[i]->setPosition(icons_[i]->getPosition());
            marks_[i]->setScale(icons_[i]->getScaleX());
            marks_[i]->setStyle(isSign ? NameSign::kLetter : kOnMedal);
            marks_[i]->setString(letter);
            for (Label* line : {texts_[i], unders_[i]}) line->setAnchorPoint({0, 0.5f});
            texts_[i]->setPosition(left + icon, y + apart);
            // In low rows the second text starts after the longest first text of the column and a
            // gap, not after its own neighbour, so the second texts line up as well.
            unders_[i]->setPosition(left + icon + (isLow ? (head.longest + kBetween) * texts_[i]->getScaleX() : 0),
                                    y - apart);
        }
    }

private:
    Label* text(float x, TextStyle style) {
        return addChild(ui::newLabel("", style), {x, getContentSize().height / 2});
    }
    const RankTableBase& table_;
    Node* own_;
    Sprite* medal_;
    Label* place_;
    std::vector<float> middles_;
    std::vector<Label*> texts_, unders_, marks_;
    std::vector<Sprite9*> buttons_;
    std::vector<Sprite*> icons_;
    std::vector<RewardRow*> goods_;
};

RankTableBase::RankTableBase(std::vector<Head> heads, Look look)
    : BaseLayer({.enabled = false}), heads_(std::move(heads)), look_(std::move(look)) {
    const Size size = look_.size;
    setContentSize(size);
    setAnchorPoint({0.5f, 0.5f});
    addChild(ui::newPage(size), getBox().center(), -2);

    const float place = look_.placeWidth();
    float left = size.width - kBeside - place;
    int sharing = 0;
    // Columns of width 0 share what the others leave: 400 less 16 for the rims, say 60 for places
    // and a column of 120 leaves 204, or 102 each for two. The division is reached only for such a
    // column, so sharing is not 0 there.
    for (const Head& c : heads_) left -= c.width, sharing += c.width == 0;
    for (Head& c : heads_)
        if (c.width == 0) c.width = left / float(sharing);

    const float top = size.height - 6 - kHead / 2;
    addChild(ui::new9Spr("#common/smalltitlebg.png", {size.width - 12, kHead}), {size.width / 2, top}, -1);
    const auto title = [&](const std::string& text, float x) {
        return addChild(ui::newLabel(text, {.size = 20, .color = ui::color::gold}), {x, top});
    };
    if (look_.hasPlaces) title("排名", 6 + place / 2);
    float x = 6 + place;
    for (const Head& c : heads_) {
        if (c.leads) title(c.title, x + 2 + kLeadingIcon + kAfterIcon)->setAnchorPoint({0, 0.5f});
        else title(c.title, x + c.width / 2);
        x += c.width;
    }

    const float foot = look_.ownCaption.empty() ? 6 : kFoot;
    if (!look_.ownCaption.empty()) {
        Node* caption =
            addChild(ui::newLabel(look_.ownCaption, {.size = 20, .color = ui::color::def}), {18, kFoot / 2 + 2});
        caption->setAnchorPoint({0, 0.5f});
        own_ = addChild(ui::newLabel("", {.size = 20}), {20 + caption->getContentSize().width, kFoot / 2 + 2});
        own_->setAnchorPoint({0, 0.5f});
    }
    const Size view{size.width - kBeside, size.height - 10 - kHead - foot};
    // The row grows until a whole number fits: 442 high with rows of 50 holds 8, which become 55.
    // At least one row is counted, so a height above the view shrinks to it. This has to come
    // before the list takes its cell size and before a Line reads it.
    look_.rowHeight =  // none is cut at first
        std::floor(view.height / std::max(1.f, std::floor(view.height / look_.rowHeight)));
    list_ = addChild(ui::newSimpleTableview(
                         {.viewSize = view,
                          .cellSize = {view.width, look_.rowHeight},
                          .selected = 0,
                          .off = "#common/tab_3_1.png",
                          .scrollBar = true},
                         [this] { return make<Line>(*this); }, [](Line& line, int i) { line.show(i - 1); }),
                     {6, foot});
    if (look_.choosable) list_->setSelectItemHandler([this](int i, int, Vec2 at) { chosen(i - 1, at); });
    empty_ = addChild(view.height < 200 ? ui::newLabel(look_.empty, {.size = 22, .color = ui::color::plain})
                                        : ui::newNothing(look_.empty, look_.emptyPicture),
                      {size.width / 2, size.height / 2});
}

// Holds for a list that stands at its top: with rows of 55, the middle of row 1 is 82.5 below the
// upper edge. Nothing is returned once the middle reaches the lower edge.
std::optional<float> RankTableBase::middleOf(int row) const {
    const Rect view = list_->getBoxInParent();
    const float y = view.top() - (float(row) + 0.5f) * look_.rowHeight;
    return y > view.y ? std::optional(y) : std::nullopt;
}

// The labels for measuring use the font sizes of the rows, or the widths would not fit what Line
// draws. Each column is reset first, since a new set of rows must not keep the widths of the last
// one.
void RankTableBase::measure(int count) {
    Label probe("", {.size = kFontSize}), under("", {.size = kUnderSize});
    for (int column = 0; column < int(heads_.size()); ++column) {
        Head& head = heads_[size_t(column)];
        head.widest = head.longest = 0, head.hasIcons = false, head.mostGoods = 0;
        float further = 0;
        for (int row = 0; row < count && head.hasGoods; ++row)
            head.mostGoods = std::max(head.mostGoods, goodsOf(row, column).size());
        for (int row = 0; row < count && !head.hasGoods; ++row) {
            head.hasIcons |= !iconOf(row, column).picture.empty();
            const auto lines = linesOf(textOf(row, column));
            probe.setString(lines.first);
            under.setString(lines.second);
            head.longest = std::max(head.longest, probe.getContentSize().width);
            further = std::max(further, under.getContentSize().width);
        }
        // In low rows both lines stand side by side: 80 and 40 need 80 + 14 + 40 = 134; otherwise
        // the wider one decides, 80.
        head.widest = further > 0 && isLow() ? head.longest + kBetween + further : std::max(head.longest, further);
    }
}

void RankTableBase::showRows(int count, bool areOthers) {
    measure(count);
    list_->flushView(count);
    // With areOthers the notice stays hidden even when there are no rows.
    empty_->setVisible(count == 0 && !areOthers);
    if (!own_) return;
    int place = 0;
    // Stops at the first own row with a place; 0 stands for none and reads as not ranked.
    for (int row = 0; row < count && !place; ++row)
        if (isOwn(row)) place = placeOf(row).from;
    own_->setString(place ? std::to_string(place) : "未上榜");
    own_->setColor(place ? ui::color::green : ui::color::red);
}
