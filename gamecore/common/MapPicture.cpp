/*
 * Turns map ids into framed pictures and names into map ids. Every view starts in show, which
 * picks the picture, centres it and scales it to cover the frame; lookAt then enlarges it, and
 * moveTo shifts it without baring an edge. The scale has to be set before moveTo, which reads it.
 * showAmong chooses between the two for lists.
 */
#include "gamecore/common/MapPicture.h"

#include <algorithm>
#include <string>

#include "gameconfig/mapClientVO.h"
#include "gamecore/common/FromAfar.h"
#include "gamecore/common/Sights.h"
#include "gamecore/ui/ui.h"

// Drops what stands before and in the brackets, and all spaces: "【印绶】净莲妖地" is sought as "净莲妖地".
int landCalled(std::string_view name, int otherwise) {
    constexpr std::string_view kSubjectEnds = "】";
    if (const size_t end = name.find(kSubjectEnds); end != name.npos) name.remove_prefix(end + kSubjectEnds.size());
    std::string called(name);
    std::erase(called, ' ');
    constexpr std::pair<std::string_view, int> kLike[] = {{"青莲火山", 830001},
                                                          {"黄沙盆地", 850003}};  // no map's names
    for (const auto& [land, map] : kLike)
        if (called == land) return map;
    // Asked before the search, so that among maps of the same name the caller's own is kept
    // instead of the first row.
    const auto* own = gameconfig::mapClientVO[otherwise];
    if (called.empty() || (own && own->mapName == called)) return otherwise;
    const auto& maps = gameconfig::mapClientVO.rows();
    const auto same = std::ranges::find(maps, called, &mapClientVORow::mapName);
    return same == std::end(maps) ? otherwise : same->mapId;
}

class MapPicture::Distant : public Sprite {
public:
    void draw(Painter& painter) override {
        if (!picture_) return;
        const auto draw = [&](Vec2 aside, Color tint) {
            painter.picture(*picture_, {aside.x, aside.y, getContentSize().width, getContentSize().height}, tint);
        };
        lookFromAfar(painter, *picture_, 1, getColor(), draw);
        constexpr int kBrighter = 55;  // on its map fights shine on it
        const Painter::State outside = painter.enter({}, kBrighter, false, true);
        draw({}, {});
        painter.leave(outside);
    }
};

MapPicture::MapPicture(Size size, int mapId) : ClipNode(size) {
    constexpr float kRim = 1.5f;  // or its corners would look out of the frame's round ones
    setAnchorPoint({0.5f, 0.5f});
    // The inner clip is smaller by the rim on each side, and the node in it is shifted back by as
    // much, so view_ can be placed in the coordinates of the whole frame.
    view_ = addChild(make<ClipNode>(Size{size.width - 2 * kRim, size.height - 2 * kRim}), Vec2{kRim, kRim})
                ->addChild(ui::newNode(size), Vec2{-kRim, -kRim})
                ->addChild(std::make_unique<Distant>(), getBox().center());
    addChild(ui::new9Spr("#common/pictureframe.png", size), getBox().center(), 2);
    if (mapId) show(mapId);
}

void MapPicture::show(int mapId, float least) {
    const auto* map = gameconfig::mapClientVO[mapId];
    const std::string picture = map ? "map/image/" + std::string(map->mapUrl) + "/map.jpg" : "";
    ui::changeSpr(view_, Pictures::exists(picture) ? picture : "platform/logoBg.png");
    const Size own = view_->getContentSize(), size = getContentSize();
    view_->setPosition(getBox().center());
    // A picture of 1000 by 500 in a frame of 200 by 150 needs 0.3 to cover it, and gets 0.36 by
    // the default `least`.
    if (own.width > 0) view_->setScale(std::max(fillingScale(own, size), least));
    if (const auto sight = map ? findSight(map->mapUrl) : std::nullopt) moveTo(sight->at);
    view_->setGrey(!map || map->cols == 0);
}

void MapPicture::showAmong(int mapId, std::span<const int> before) {
    const auto* land = gameconfig::mapClientVO[mapId];
    const auto same = std::ranges::count_if(before, [&](int other) {
        const auto* map = gameconfig::mapClientVO[other];
        return land && map && map->mapUrl == land->mapUrl;
    });
    constexpr float kCloser = 2;
    // Repeats alternate between a quarter and three quarters of the width: on 80 columns the first
    // looks at column 20, the second at 60, the third at 20 again. A count above 0 also proves
    // that land isn't null.
    if (same) lookAt(mapId, land->cols * (same % 2 ? 1 : 3) / 4, land->rows / 4, kCloser);
    else show(mapId);
}

Vec2 MapPicture::lookAt(int mapId, int x, int y, float closer) {
    // With 0 as `least` the scale is just what fills the frame, so `closer` multiplies that and
    // nothing larger.
    show(mapId, 0);
    view_->setScale(view_->getScaleX() * closer);
    const auto* map = gameconfig::mapClientVO[mapId];
    if (!map || !map->cols || !map->rows) return getBox().center();
    // Half a tile is added to aim at its middle.
    return moveTo({(float(x) + 0.5f) / float(map->cols), (float(y) + 0.5f) / float(map->rows)});
}

Vec2 MapPicture::moveTo(Vec2 part) {
    const Size own = view_->getContentSize();
    const float scale = view_->getScaleX();
    const Size whole{own.width * scale, own.height * scale};
    view_->setPosition(getBox().center() + shiftTo(whole, getContentSize(), part));
    // Where `part` lies after the shift was limited, with y turned upwards. In a frame 200 wide
    // with a land 400 wide, 0.25 comes to the middle, 100; 0 can't, and is answered as 0, the left
    // edge.
    return view_->getPosition() - Vec2{whole.width * (0.5f - part.x), whole.height * (part.y - 0.5f)};
}
