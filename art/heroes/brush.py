"""The painter's hand on a photograph: eyes and brows as posters have them, drawn where the person's own lie, and folds of cloth."""
import cv2
import numpy as np

import human as H
from ways import smoothly, spline, unit


class Canvas:
    """Colours from 0 to 1, the upper row first; places are (right, down) in its pixels."""

    def __init__(self, colour):
        self.colour = np.clip(colour, 0, 1).astype("f4")

    def form(self, corners, soft=0.7):
        """How far each pixel lies within a form, and which pixels those are."""
        corners, edge = np.asarray(corners, float), int(3 * soft + 2)
        h, w = self.colour.shape[:2]
        x, y = np.clip(np.floor(corners.min(0)).astype(int) - edge, 0, (w - 1, h - 1))
        r, b = np.clip(np.ceil(corners.max(0)).astype(int) + edge, (x + 1, y + 1), (w, h))
        a = np.zeros((b - y, r - x), np.uint8)
        cv2.fillPoly(a, [np.round((corners - (x, y)) * 16).astype(np.int32)], 255, cv2.LINE_AA, 4)
        return cv2.GaussianBlur(a.astype("f4") / 255, (0, 0), soft), (slice(y, b), slice(x, r))

    def line(self, way, wide, soft=0.7):
        """A stroke along places, so `wide` at each."""
        along = unit(np.gradient(way, axis=0))
        side = np.stack([-along[:, 1], along[:, 0]], 1) * (np.asarray(wide)[:, None] / 2 + 0.005)
        return self.form(np.concatenate([way + side, (way - side)[::-1]]), soft)

    def cover(self, form, colour, much=1.0):
        a, where = form
        self.colour[where] += (np.asarray(colour, "f4") - self.colour[where]) * (a * much)[..., None]

    def glaze(self, form, colour, much=1.0):
        """Darkens, as thin paint does."""
        a, where = form
        self.colour[where] *= 1 + (np.asarray(colour, "f4") - 1) * (a * much)[..., None]

    def light(self, form, colour, much=1.0):
        a, where = form
        self.colour[where] = 1 - (1 - self.colour[where]) * (1 - (a * much)[..., None] * np.asarray(colour, "f4"))


# One eye is as long as 1, from the inner corner outwards and up. `high` and `low`: how far it opens above and below its corners;
# `wider`: how much further than the photographed one it reaches, in and out; `at`: the iris, and how far `aside` to her right
# it looks; `fold`: how high above the lashes the lid folds; `line`: how thick they are drawn, `lash`: how long; `shadow`: paint
# on the lid; `brow`: its way, `thick` at most.
# `mouth`: so many degrees it is turned, where a leaning head has left it aslant. `blush`: colour on cheeks and nose, and how
# much; `shine`: light on nose and lip; `cheeks`, `jaw`: how broad they stay; `chin`: how much longer, in shares of the eyes'
# distance. The last touches, with what `Frame` is told of them: `tapered` a small chin, `calmed` a cheek, `jawed` the jaw's line.
FACE = dict(size=1.0, high=0.275, low=0.085, peak=0.42, tilt=-0.02, wider=(0.08, 0.17), iris=0.215, at=(0.50, 0.075), aside=0,
            fold=0.085, line=0.058, lash=0.75, ink=(0.07, 0.035, 0.04), hue=((0.16, 0.07, 0.05), (0.55, 0.32, 0.19)),
            shadow=(0.80, 0.50, 0.52), shadowed=0.6, brow=((-0.08, 0.51), (0.25, 0.575), (0.68, 0.61), (1.23, 0.47)), thick=0.14,
            hair=(0.27, 0.18, 0.17), mouth=0, blush=((0.93, 0.55, 0.55), 0.4), shine=0.5, cheeks=1.0, jaw=1.0, chin=0.0,
            tapered=None, calmed=None, jawed=None)


class Eye:
    def __init__(self, canvas, inner, outer, up, look, light):
        """`inner`, `outer`: its corners; `up`: a step as high as it is long, seen from before; `light` on the skin there."""
        self.canvas, self.look, self.lit, self.up = canvas, look, light, up
        self.brow_at, self.along = inner, outer - inner
        near, far = look["wider"]
        self.inner = inner - near * self.along
        self.way = outer + far * self.along + look["tilt"] * up - self.inner
        self.long = np.linalg.norm(up)
        self.fine = self.long / 260

    def at(self, places):
        places = np.asarray(places, float)
        return self.inner + places[..., :1] * self.way + places[..., 1:] * self.up

    def line(self, places, wide, soft=0.7):
        return self.canvas.line(self.at(places), self.long * np.asarray(wide), soft * self.fine)

    def draw(self, rng):
        c, look, h, low = self.canvas, self.look, self.look["high"], self.look["low"]
        upper = spline([(0, 0), (0.09, 0.36 * h), (0.24, 0.5 * h + 0.085), (look["peak"], h), (0.66, 0.93 * h), (0.86, 0.6 * h),
                        (1, 0.03)], 90)
        lower = spline([(0, 0), (0.1, -0.012), (0.3, -0.7 * low), (0.58, -low), (0.82, -0.62 * low), (1, 0.03)], 90)
        t = np.linspace(0, 1, 90)
        x0, y0 = np.maximum((self.at((0.5, 0.1)) - 1.3 * self.long).astype(int), 0)
        window = slice(y0, y0 + int(2.6 * self.long)), slice(x0, x0 + int(2.6 * self.long))
        py, px = np.mgrid[window].astype("f4")[:, :c.colour[window].shape[0], :c.colour[window].shape[1]]
        x, y = np.moveaxis(np.stack([px - self.inner[0], py - self.inner[1]], -1) @
                           np.linalg.inv(np.stack([self.way, self.up], 1)).T, -1, 0)
        above = y - np.interp(x, upper[:, 0], upper[:, 1])
        opening = np.zeros(c.colour.shape[:2], "f4")
        a, where = c.form(self.at(np.concatenate([upper, lower[::-1]])), 0.8 * self.fine)
        opening[where] = a
        opening = opening[window]

        lid = smoothly(-0.02, 0.02, above) * smoothly(0.34, 0.02, above) * smoothly(-0.15, 0.35, x) * smoothly(1.42, 0.95, x)
        c.glaze((lid * (0.45 + 0.55 * smoothly(0.2, 0.9, x)), window), look["shadow"], look["shadowed"])
        fold = (upper + np.stack([0 * t, look["fold"] * smoothly(-0.1, 0.35, upper[:, 0]) + 0.01], 1)) * (1.04, 1)
        c.glaze(self.line(fold[4:], 0.022 * smoothly(0, 0.3, t[4:]) * smoothly(1.05, 0.7, t[4:]), 1.3), (0.42, 0.22, 0.22), 0.75)

        c.cover((opening, window), np.array((0.95, 0.92, 0.91)) * self.lit)
        c.glaze((opening * smoothly(0.2, 0, np.minimum(x, 1 - x)), window), (0.80, 0.62, 0.62), 0.8)
        r, (cx, cy) = look["iris"], look["at"]
        dx, dy = (x - cx) * np.linalg.norm(self.way) / self.long, y - cy
        far = np.hypot(dx, dy) / r
        rays = np.convolve(rng.normal(0, 1, 720), np.ones(5) / 5,
                           "same")[((np.arctan2(dy, dx) / 2 / np.pi + 0.5) * 719).astype(int)]
        below = np.clip(1.05 * smoothly(0.75, -0.9, dy / r) + 0.12 * rays * smoothly(0.3, 0.5, far), 0, 1)  # there light flows in
        dark, bright = np.array(look["hue"])
        hue = (dark + (bright - dark) * below[..., None]) * ((0.25 + 0.75 * smoothly(1, 0.8, far)) *
                                                             (1 - 0.94 * smoothly(0.47, 0.38, far)))[..., None]
        c.cover((opening * smoothly(1.05, 0.95, far), window), hue * self.lit)
        c.glaze((opening * smoothly(-0.17, -0.01, above), window), (0.42, 0.34, 0.38), 0.85)  # the lid's shadow
        ring = np.linspace(0, 2 * np.pi, 24)
        for u, v, wide, high, much in ((0.30, 0.34, 0.20, 0.24, 0.97), (-0.36, -0.42, 0.12, 0.10, 0.5)):
            spark = np.stack([u + wide * np.cos(ring), -(v + high * np.sin(ring))], 1) * self.long * r
            c.light(c.form(self.at((cx, cy)) + spark, 0.7 * self.fine), (1, 1, 1), much)
        c.glaze((opening * smoothly(0.1, 0, x), window), (0.95, 0.62, 0.58), 0.7)

        c.light(self.line(lower - (0, 0.018), 0.018 * smoothly(0.1, 0.4, t) * smoothly(1, 0.7, t), 1.2), (1, 0.90, 0.86), 0.35)
        c.glaze(self.line(lower, 0.016 * smoothly(0.15, 0.75, t), 0.8), (0.40, 0.22, 0.22), 0.75)
        c.glaze(self.line(lower - (0, 0.13), 0.03 * smoothly(0.1, 0.4, t) * smoothly(0.95, 0.6, t), 5), (0.80, 0.58, 0.55), 0.3)
        self._lashes(upper, lower)

    def _lashes(self, upper, lower):
        c, lash, ink = self.canvas, self.look["lash"], self.look["ink"]
        t = np.linspace(0, 1, 120)
        way = spline(np.concatenate([upper[3:-6:8], [(1.02, 0.085), (1.02 + 0.1 * lash, 0.09 + 0.07 * lash)]]), 120) + (0, 0.008)
        wide = self.look["line"] * (0.25 + 0.75 * smoothly(0.05, 0.6, t)) * smoothly(1.01, 0.8, t)
        c.cover(self.line(way, wide, 0.8), ink, 0.96)
        for x, long, lean in ((0.45, 0.05, 0.03), (0.60, 0.07, 0.06), (0.73, 0.09, 0.10), (0.85, 0.11, 0.14), (0.95, 0.11, 0.17)):
            root, long = np.array((x, np.interp(x, *upper.T) + 0.01)), long * lash
            c.cover(self.line(spline([root, root + (0.45 * lean, 0.35 * long), root + (1.05 * lean, long)], 16),
                              0.026 * np.linspace(1, 0, 16)), ink, 0.85)

    def draw_brow(self, rng):
        """Painted first, soft at its beginning; then single hairs."""
        c, look = self.canvas, self.look
        at = lambda p: self.brow_at + p[:, :1] * self.along + p[:, 1:] * self.up
        way, t = spline(look["brow"], 80), np.linspace(0, 1, 80)
        wide = look["thick"] * smoothly(-0.45, 0.3, t) * smoothly(1.1, 0.45, t) ** 0.8
        colour = np.array(look["hair"]) * self.lit
        for a, b, much in ((0, 30, 0.30), (12, 80, 0.50), (26, 80, 0.35)):
            c.cover(c.line(at(way[a:b]), 0.85 * self.long * wide[a:b], 4 * self.fine), colour, much)
        along = unit(np.gradient(way, axis=0))
        up = np.stack([-along[:, 1], along[:, 0]], 1)
        for _ in range(170):
            s, across = rng.uniform(0, 1) ** 0.95, rng.uniform(-0.5, 0.5)
            i = int(79 * s)
            to = unit(along[i] + up[i] * (0.55 * smoothly(0.25, 0, s) - 0.8 * across * smoothly(0, 0.3, s) + rng.normal(0, 0.08)))
            root, long = way[i] + 0.88 * across * wide[i] * up[i], 0.2 * (1 - 0.4 * s)
            strand = spline([root, root + 0.5 * long * to, root + long * to + 0.02 * along[i]], 8)
            c.cover(c.line(at(strand), 0.012 * self.long * np.linspace(1, 0.1, 8), 0.8 * self.fine), 0.7 * colour,
                    0.16 + 0.34 * smoothly(0, 0.35, s))


def bared(colour, hair):
    """As if no lock hung before the skin: around each hair it goes on."""
    clear = np.clip(1 - 1.15 * hair, 0, 1)[..., None] ** 4
    out, left = colour * clear, 1 - clear
    for size in (2, 5, 12, 30):
        much = cv2.GaussianBlur(clear, (0, 0), size)[..., None]
        share = left * np.clip(4 * much, 0, 1)
        out += share * cv2.GaussianBlur(colour * clear, (0, 0), size) / np.maximum(much, 1e-4)
        left = left - share
    return out + colour * left


def _closed(colour, hole):
    """Skin flows over the photographed eyes."""
    flat = colour.copy()
    flat[hole] = colour[(cv2.dilate(hole.astype("u1"), np.ones((5, 5))) > 0) & ~hole].mean(0)
    for size in (15, 7, 3):
        for _ in range(60):
            flat[hole] = cv2.blur(flat, (size, size))[hole]
    return flat


class Frame:
    """Where a face's parts lie: to her left, up, and how far apart her eyes are."""

    def __init__(self, lids, nose, mouth):
        eyes = [e.mean(0) for e in lids]
        self.eyes, self.nose, self.mouth, self.cheeks = np.mean(eyes, 0), nose, np.mean(mouth, 0), eyes
        self.wide = np.linalg.norm(eyes[0] - eyes[1])
        self.left = (eyes[0] - eyes[1]) / self.wide
        self.up = np.array([self.left[1], -self.left[0]])

    def away(self, picture, middle):
        """How far each pixel lies from there, to her left and up."""
        y, x = np.mgrid[:picture.shape[0], :picture.shape[1]].astype("f4")
        dx, dy = x - middle[0], y - middle[1]
        return dx * self.left[0] + dy * self.left[1], dx * self.up[0] + dy * self.up[1]

    def drawn(self, picture, middle, aside, up):
        """The picture as it is there, for places told so."""
        at = [middle[i] + aside * self.left[i] + up * self.up[i] for i in (0, 1)]
        return cv2.remap(picture.astype("f4"), *(a.astype("f4") for a in at), cv2.INTER_CUBIC)

    def levelled(self, picture, degrees):
        """The mouth turned about its middle, clockwise; towards the cheeks less and less."""
        aside, up = self.away(picture, self.mouth)
        angle = np.radians(degrees) * smoothly(1.15, 0.55, np.hypot(aside, up) / (0.95 * self.wide))
        cos, sin = np.cos(angle), np.sin(angle)
        return self.drawn(picture, self.mouth, cos * aside - sin * up, sin * aside + cos * up)

    def slimmed(self, picture, cheeks, jaw, chin):
        aside, up = self.away(picture, self.mouth)
        high = up / self.wide
        eyes = (self.eyes - self.mouth) @ self.up / self.wide
        wide = np.interp(high, (-1.2, -0.5, -0.05, 0.55 * eyes, eyes, eyes + 0.5), (1, jaw, jaw, cheeks, 1, 1))
        near = smoothly(1.5, 0.75, np.abs(aside) / self.wide) * smoothly(0.1, 0.6, np.abs(aside) / self.wide)  # lips stay
        longer = chin * self.wide * smoothly(0.1, -0.35, high) * smoothly(-1.3, -0.5, high)
        return self.drawn(picture, self.mouth, aside / (1 + (wide - 1) * near), up + longer * near)

    def tapered(self, picture, aside, low, tip, shadow):
        """A chin that ends round and small, `tip` as broad as it was: it ends so far from the mouth, and what stands out at its
        sides lies in the jaw's shadow."""
        left, up = self.away(picture, self.mouth)
        x, y = left / self.wide - aside, up / self.wide
        narrow = 1 + (np.interp(y, (-low - 0.5, -low, -0.12), (1, tip, 1)) - 1) * smoothly(1.0, 0.6, np.abs(x))
        picture = self.drawn(picture, self.mouth, (x / narrow + aside) * self.wide, up)
        much = (smoothly(0.035, -0.045, y + low - 1.5 * x * x) * smoothly(-low - 0.10, -low - 0.03, y) *
                smoothly(-0.10, -0.42, y) * smoothly(0.75, 0.60, np.abs(x)))
        return picture * (1 - much[..., None] * (1 - np.array(shadow, "f4")))

    def calmed(self, picture, middle, size):
        """Hair threw a hard shadow on a cheek: there skin runs softly from light to dark."""
        canvas = Canvas(picture)
        a, where = self.oval(canvas, self.place(self.mouth, middle), size, 0.10)
        skin = smoothly(0.22, 0.34, canvas.colour[..., 0]) * smoothly(0.03, 0.08, canvas.colour[..., 0] - canvas.colour[..., 2])
        flat = lambda c: cv2.GaussianBlur(c, (0, 0), 0.26 * self.wide)
        soft = flat(canvas.colour * skin[..., None]) / np.maximum(flat(skin), 1e-3)[..., None]
        canvas.colour[where] += (soft[where] - canvas.colour[where]) * (a * cv2.GaussianBlur(skin, (0, 0), 1)[where])[..., None]
        return canvas.colour

    def jawed(self, picture, way, shadow):
        """A clear jaw: below a line, told from the mouth, her neck lies in its shadow, and no fold runs down beside her lips."""
        canvas = Canvas(picture)
        a, where = self.oval(canvas, self.place(self.mouth, (-0.50, -0.10)), (0.15, 0.20), 0.05)
        smooth = cv2.GaussianBlur(canvas.colour, (0, 0), 0.13 * self.wide)[where]
        canvas.colour[where] += (smooth - canvas.colour[where]) * a[..., None]
        a, where = canvas.form(self.place(self.mouth, [*spline(way, 60), (1.6, 0.5), (1.6, 2.5), (-1.6, 2.5)]), 0.05 * self.wide)
        face = np.zeros(picture.shape[:2], "f4")
        face[where] = a
        near = np.clip(2.2 * cv2.GaussianBlur(face, (0, 0), 0.30 * self.wide), 0, 1)
        skin = smoothly(0.03, 0.10, canvas.colour[..., 0] - canvas.colour[..., 2])
        aside, up = (a / self.wide for a in self.away(picture, self.mouth))  # beside her cheek hair throws its shadow, too
        beside = smoothly(-0.35, 0.05, up) * smoothly(1.25, 0.95, up) * smoothly(1.75, 1.50, np.abs(aside))
        dark = np.array(shadow, "f4") ** (1 + 2.2 * beside)[..., None]
        return canvas.colour * (1 - ((1 - face) * np.maximum(near, beside) * skin)[..., None] * (1 - dark))

    def place(self, middle, way):
        """Places told from there in shares of the eyes' distance, to her left and up."""
        return middle + self.wide * (np.asarray(way) @ np.stack([self.left, self.up]))

    def oval(self, canvas, middle, size, soft):
        turn = np.linspace(0, 2 * np.pi, 40)
        return canvas.form(self.place(middle, np.stack([np.cos(turn), np.sin(turn)], 1) * size), soft * self.wide)

    def stroke(self, canvas, middle, way, wide, soft):
        return canvas.line(spline(self.place(middle, way), 20), wide * self.wide * np.ones(20), soft * self.wide)

    def warm(self, canvas, blush, shine):
        """Blood under the skin of cheeks and nose, light on nose and lip."""
        colour, much = blush
        for eye in self.cheeks:
            canvas.glaze(self.oval(canvas, self.place(1.32 * eye - 0.32 * self.eyes, (0, -0.36)), (0.20, 0.11), 0.10), colour, much)
        canvas.glaze(self.oval(canvas, self.place(self.nose, (0, 0.02)), (0.09, 0.06), 0.06), colour, 0.6 * much)
        self.draw_nose(canvas)
        bridge = np.linspace(self.place(self.eyes, (0, -0.05)), self.place(self.nose, (0, 0.10)), 30)
        canvas.light(canvas.line(bridge, np.full(30, 0.05 * self.wide), 0.035 * self.wide), (1, 0.95, 0.90), 0.7 * shine)
        canvas.light(self.oval(canvas, self.place(self.nose, (0.02, 0.015)), (0.035, 0.03), 0.02), (1, 0.97, 0.94), shine)
        canvas.light(self.oval(canvas, self.place(self.mouth, (0.03, -0.075)), (0.075, 0.012), 0.012), (1, 0.93, 0.93), 0.9 * shine)

    def draw_nose(self, canvas):
        """Its wings, and the side in the shadow; from below a photographed one is a wedge with edges."""
        below = self.place(self.nose, (0, 0.005))
        a, where = self.oval(canvas, below, (0.22, 0.075), 0.03)
        flat = cv2.GaussianBlur(canvas.colour, (0, 0), 0.075 * self.wide)[where]
        canvas.colour[where] += (flat - canvas.colour[where]) * a[..., None]
        t = np.linspace(0, 1, 20)
        for side in (1, -1):
            hole = np.array([(0.035, -0.020), (0.068, -0.026), (0.104, -0.016), (0.124, 0.008)]) * (side, 1)
            canvas.glaze(self.stroke(canvas, below, hole, 0.030 * np.sin(0.3 + 2.6 * t), 0.009), (0.50, 0.25, 0.24), 0.75)
            wing = np.array([(0.138, -0.002), (0.164, 0.033), (0.158, 0.075), (0.128, 0.105)]) * (side, 1)
            canvas.glaze(self.stroke(canvas, below, wing, 0.020 * (1 - t), 0.014), (0.66, 0.40, 0.38), 0.5)
        shaded = (-0.10, 0.04), (-0.085, -0.14), (-0.10, -0.28)
        canvas.glaze(self.stroke(canvas, self.eyes, shaded, 0.08, 0.04), (0.72, 0.50, 0.50), 0.60)


def folded(picture, folds):
    """Folds that cloth should throw, from where it is held: (places in shares of the picture, how wide)."""
    canvas, high = Canvas(picture), len(picture)
    for places, wide in folds:
        way = spline(np.array(places) * picture.shape[1::-1], 40)
        thin = wide * high * np.linspace(1, 0.15, 40)
        beside = np.array([-0.6, -0.8]) * wide * high
        canvas.glaze(canvas.line(way, thin, 0.3 * wide * high), (0.42, 0.38, 0.55), 0.75)
        canvas.light(canvas.line(way + beside, 0.8 * thin, 0.35 * wide * high), (0.62, 0.64, 1), 0.28)
    return canvas.colour


def awake(picture, eyes):
    """Figures are seen from above and look at the ground before them: narrow eyes would be slits. These are opened wider."""
    y, x = np.mgrid[:picture.shape[0], :picture.shape[1]].astype("f4")
    apart, from_x, from_y = np.linalg.norm(eyes[1] - eyes[0]), x.copy(), y.copy()
    for eye in eyes:
        aside, up = x - eye[0], y - eye[1]
        near = smoothly(0, 1, 1 - (aside / (0.48 * apart)) ** 2 - (up / (0.33 * apart)) ** 2)
        from_x -= 0.13 * near * aside
        from_y -= 0.43 * near * up
    return cv2.remap(picture.astype("f4"), from_x.astype("f4"), from_y.astype("f4"), cv2.INTER_LINEAR)


def lashes(corners):
    """Where those of her left and her right eye grow, in a picture in which the body's corners lie so."""
    return {s: corners[[np.argmin(np.linalg.norm(H.BASE - H.BASE[i] * (s, 1, 1), axis=1)) for i in H.LASHLINE]] for s in (1, -1)}


def framed(corners):
    return Frame(list(lashes(corners).values()), corners[H.NOSE_END], corners[list(H.MOUTH)])


def face(picture, corners, hair, look, seed=3):
    """`picture`: colours, the upper row first; `corners`: where the body's corners lie in it; `hair`: how much of each pixel
    hangs before the face."""
    look, rng = {**FACE, **look}, np.random.default_rng(seed)
    lids = lashes(corners)
    left = unit(lids[1].mean(0) - lids[-1].mean(0))
    size = 1.3 * look["size"] * max(np.linalg.norm(e[-1] - e[0]) for e in lids.values())
    middle = (lids[1].mean(0) + lids[-1].mean(0)) / 2
    x, y = np.maximum((middle - (3.6 * size, 3 * size)).astype(int), 0)
    where = slice(y, y + int(7 * size)), slice(x, x + int(7.2 * size))
    before = picture[where].astype("f4")
    frame = framed(corners - (x, y))
    if look["mouth"]:
        before = frame.levelled(before, look["mouth"])
    up = np.array([left[1], -left[0]]) * size

    hole = np.zeros(before.shape[:2], np.uint8)
    for e in lids.values():
        way = e[-1] - e[0]
        cv2.ellipse(hole, (((e[0] + e[-1]) / 2 - 0.04 * up - (x, y)).tolist(), (1.32 * np.linalg.norm(way), 0.62 * size),
                           np.degrees(np.arctan2(way[1], way[0]))), 255, -1)
    behind = cv2.dilate(cv2.morphologyEx(hair[where], cv2.MORPH_OPEN, np.ones((3, 3))), np.ones((7, 7)))
    hair = hair.copy()
    hair[where][(behind > 0.2) & (hole > 0)] = 0  # it is seen through the gap beside an eye
    skin = bared(before, hair[where])
    soft = cv2.GaussianBlur(hole.astype("f4") / 255, (0, 0), 0.025 * size)[..., None]
    closed = skin + (_closed(skin, hole > 0) - skin) * soft
    beside = np.zeros_like(hole)  # the nose: there a thin line would run down from each eye
    for side, e in lids.items():
        cv2.ellipse(beside, ((e[0] - 0.08 * up - 0.12 * side * size * left - (x, y)).tolist(), (0.36 * size, 1.10 * size),
                             np.degrees(np.arctan2(left[1], left[0]))), 255, -1)
    soft = cv2.GaussianBlur(beside.astype("f4") / 255, (0, 0), 0.07 * size)[..., None]
    closed += (cv2.GaussianBlur(closed, (0, 0), 0.085 * size) - closed) * soft

    zoom = max(1, int(np.ceil(200 / size)))  # it is drawn large
    enlarged = lambda a: cv2.resize(a, None, fx=zoom, fy=zoom, interpolation=cv2.INTER_CUBIC)
    canvas = Canvas(closed)
    frame.warm(canvas, look["blush"], look["shine"])
    canvas = Canvas(enlarged(canvas.colour))
    to = lambda p: (np.asarray(p) - (x, y)) * zoom + 0.5 * (zoom - 1)
    up = up * zoom
    for side, e in lids.items():
        px, py = (to(e).mean(0) + 0.38 * up).astype(int)
        lit = canvas.colour[py - 5:py + 5, px - 5:px + 5].mean((0, 1)) / (0.92, 0.80, 0.74)
        at = (look["at"][0] - side * look["aside"], look["at"][1])
        eye = Eye(canvas, to(e[0]), to(e[-1]), up, {**look, "at": at}, np.clip(0.25 + 0.75 * lit, 0, 1.05))
        eye.draw(rng)
        eye.draw_brow(rng)
    drawn = cv2.resize(canvas.colour, skin.shape[1::-1], interpolation=cv2.INTER_AREA)
    out = picture.copy()
    aside, high = frame.away(before, (frame.eyes + frame.mouth) / 2)
    over = smoothly(1.0, 0.8, np.hypot(aside / 1.15, high / 1.45) / frame.wide)  # single hairs over a face look like scratches
    alone = over * smoothly(0.32, 0.12, cv2.GaussianBlur(hair[where], (0, 0), 0.06 * size))
    before += (drawn - skin) * (1 - hair[where])[..., None] - (before - skin) * alone[..., None]
    before = frame.slimmed(before, look["cheeks"], look["jaw"], look["chin"])
    for touch in ("tapered", "calmed", "jawed"):
        if look[touch]:
            before = getattr(frame, touch)(before, *look[touch])
    out[where] = np.clip(before, 0, 1)
    return out
