"""The painter's hand on a photograph: brush strokes everywhere, and faces as posters have them: eyes, brows and warm cheeks are
drawn where the person's own lie."""
import cv2
import numpy as np

import human as H
from ways import smoothly, spline, unit


def strokes(a, wide):
    """Every place takes the colour of the calmest side around it: edges stay, what lies between becomes paint."""
    y, x = np.mgrid[-wide:wide + 1, -wide:wide + 1].astype("f4")
    far, way = np.hypot(x, y) / wide, np.arctan2(y, x)
    near = np.exp(-2 * far * far) * (far <= 1.05)
    total, much = 0, 0
    for k in range(8):
        turned = (way - np.pi * k / 4 + np.pi) % (2 * np.pi) - np.pi
        side = near * np.clip(1.2 - np.abs(turned) / (np.pi / 8) * 0.8, 0, 1)
        side[wide, wide] = 0.25
        side = (side / side.sum())[::-1, ::-1]
        mean = cv2.filter2D(a, -1, side, borderType=cv2.BORDER_REFLECT)
        uneven = cv2.filter2D(a * a, -1, side, borderType=cv2.BORDER_REFLECT) - mean * mean
        share = 1 / (1 + (255 * 255 * np.clip(uneven.sum(2, keepdims=True), 0, None)) ** 2)
        total, much = total + mean * share, much + share
    return total / much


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
# `wider`: how much further than the photographed one it reaches, in and out; `at`: the iris; `fold`: how high above the lashes
# the lid folds; `line`: how thick they are drawn, `lash`: how long; `shadow`: paint on the lid; `brow`: its way, `thick` at most;
# `glow`: how much brighter the skin is, `tint` its colour, `soft` how far its light has no edges; `nose`: how clearly it is drawn;
# `lips`: colour, how wide, how full; `old`: bags and crow's feet.
FACE = dict(size=1.0, high=0.275, low=0.085, peak=0.42, tilt=-0.02, wider=(0.08, 0.17), iris=0.215, at=(0.50, 0.075), fold=0.085,
            line=0.058, lash=0.75, ink=(0.07, 0.035, 0.04), hue=((0.16, 0.07, 0.05), (0.55, 0.32, 0.19)),
            shadow=(0.80, 0.50, 0.52), shadowed=0.6, brow=((-0.08, 0.51), (0.25, 0.575), (0.68, 0.61), (1.23, 0.47)), thick=0.14,
            hair=(0.27, 0.18, 0.17), blush=((0.95, 0.55, 0.52), 0.25), glow=0.13, tint=(1.02, 0.99, 0.975), soft=0.85, nose=0.8,
            lips=((0.84, 0.32, 0.32), 0.96, 1.0),
            moist=1.0, smile=0.035, old=0.0)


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
        if look["old"]:
            self._age(look["old"], t)
        self._lashes(upper, lower)

    def _age(self, old, t):
        c = self.canvas
        for down, much in ((0.20, 0.5), (0.30, 0.35)):
            bag = spline([(0.05, -0.4 * down), (0.35, -down - 0.03), (0.75, -down), (1.05, -0.5 * down)], 90)
            c.glaze(self.line(bag, 0.03 * smoothly(0, 0.3, t) * smoothly(1, 0.6, t), 3), (0.62, 0.42, 0.36), much * old)
        for up in (0.16, 0.02, -0.12):
            foot = spline([(1.14, 0.3 * up + 0.02), (1.28, 0.7 * up), (1.42, 1.3 * up - 0.03)], 90)
            c.glaze(self.line(foot, 0.022 * smoothly(0, 0.2, t) * smoothly(1, 0.3, t), 2), (0.55, 0.36, 0.30), 0.6 * old)

    def _lashes(self, upper, lower):
        c, lash, ink = self.canvas, self.look["lash"], self.look["ink"]
        t = np.linspace(0, 1, 120)
        way = spline(np.concatenate([upper[3:-6:8], [(1.02, 0.085), (1.02 + 0.1 * lash, 0.09 + 0.07 * lash)]]), 120) + (0, 0.008)
        wide = self.look["line"] * (0.25 + 0.75 * smoothly(0.05, 0.6, t)) * smoothly(1.01, 0.8, t)
        c.cover(self.line(way, wide, 0.8), ink, 0.96)
        if lash < 0.3:
            return
        for x, long, lean in ((0.45, 0.05, 0.03), (0.60, 0.07, 0.06), (0.73, 0.09, 0.10), (0.85, 0.11, 0.14), (0.95, 0.11, 0.17)):
            root, long = np.array((x, np.interp(x, *upper.T) + 0.01)), long * lash
            c.cover(self.line(spline([root, root + (0.45 * lean, 0.35 * long), root + (1.05 * lean, long)], 16),
                              0.026 * np.linspace(1, 0, 16)), ink, 0.85)
        for x, long in ((0.66, 0.030), (0.78, 0.035), (0.89, 0.030)):
            root = np.array((x, np.interp(x, *lower.T)))
            c.cover(self.line(spline([root, root + (0.02, -0.6 * long), root + (0.05, -long)], 10), 0.01 * np.linspace(1, 0, 10)),
                    ink, 0.5)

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


class Features:
    """All of a face but its eyes. Places on it are told as on the resting one: to its left, up, and forward."""

    def __init__(self, canvas, corners, up, look):
        self.canvas, self.corners, self.look, self.size = canvas, corners, look, np.linalg.norm(up)
        x, y, z = H.BASE.T
        self.front = np.flatnonzero((z > 0.6) & (y > 6.3) & (y < 7.8) & (np.abs(x) < 0.9))

    def at(self, places):
        """Where they lie in the picture: as the nearest corners do."""
        out = []
        for p in np.atleast_2d(np.asarray(places, float)):
            far = np.linalg.norm(H.BASE[self.front] - p, axis=1)
            near = np.argsort(far)[:12]
            a = np.concatenate([H.BASE[self.front[near]] - p, np.ones((12, 1))], 1)
            w = 1 / (far[near] + 0.01)[:, None]
            ridge = 1e-3 * np.eye(4) * (1, 1, 1, 0)
            out.append(np.linalg.solve((a * w).T @ a + ridge, (a * w).T @ self.corners[self.front[near]])[3])
        return np.array(out)

    def spot(self, place, wide, high, colour, much, how=None):
        ring = np.linspace(0, 2 * np.pi, 32)
        around = np.stack([np.cos(ring) * wide, np.sin(ring) * high], 1) * self.size
        (how or self.canvas.glaze)(self.canvas.form(self.at(place) + around, 0.5 * min(wide, high) * self.size), colour, much)

    def line(self, places, wide, soft, n=40):
        return self.canvas.line(spline(self.at(places), n), self.size * wide * np.sin(np.linspace(0.1, np.pi - 0.1, n)),
                                soft * self.size)

    def draw(self, hair):
        c, look = self.canvas, self.look
        self._soften()
        fringe = cv2.GaussianBlur(np.roll(hair, int(0.16 * self.size), 0), (0, 0), 0.10 * self.size)
        c.glaze((fringe * (1 - hair), (slice(None), slice(None))), (0.62, 0.40, 0.36), 0.45)  # hair throws a shadow
        self.spot((0, 6.95, 1.5), 1.0, 1.25, (1, 0.92, 0.88), look["glow"], c.light)
        for s in (1, -1):
            self.spot((0.43 * s, 7.04, 1.35), 0.55, 0.30, *look["blush"])
        self._nose()
        self._mouth()
        for glaze in look.get("glazes", ()):
            self.spot(*glaze)

    def _soften(self):
        """The light on a painted face has no edges."""
        c = self.canvas
        x, y, z = H.BASE[self.front].T
        skin = self.corners[self.front[(y > 6.33) & (y < 7.5) & (np.abs(x) < 0.66) & (z > 0.9)]]
        inside, where = c.form(cv2.convexHull(skin.astype("f4"))[:, 0], 1)
        face = np.zeros((*c.colour.shape[:2], 1), "f4")
        face[where] = inside[..., None]
        size = 0.30 * self.size
        far = cv2.GaussianBlur(c.colour * face, (0, 0), size) / np.maximum(cv2.GaussianBlur(face, (0, 0), size), 1e-3)[..., None]
        soft = cv2.GaussianBlur(cv2.erode(face, np.ones((int(0.12 * self.size),) * 2)), (0, 0), 0.08 * self.size)[..., None]
        c.colour += (np.minimum(far * self.look["tint"], 1) - c.colour) * soft * self.look["soft"]

    def _nose(self):
        c, much = self.canvas, self.look["nose"]
        dark = (0.74, 0.52, 0.47)
        c.glaze(self.line([(-0.10, 7.30, 1.42), (-0.13, 7.15, 1.42), (-0.15, 7.02, 1.42)], 0.20, 0.09), dark, 0.35 * much)
        c.light(self.line([(0.01, 7.16, 1.55), (0.005, 7.05, 1.61), (0.0, 6.95, 1.67)], 0.09, 0.05), (1, 0.96, 0.92), 0.22 * much)
        self.spot((-0.03, 6.815, 1.59), 0.17, 0.055, dark, 0.5)
        self.spot((0.01, 6.915, 1.675), 0.055, 0.05, (1, 0.97, 0.93), 0.40, c.light)
        for s in (1, -1):
            self.spot((0.085 * s, 6.805, 1.55), 0.040, 0.016, (0.40, 0.16, 0.14), 0.75)
            c.glaze(self.line([(0.155 * s, 6.88, 1.47), (0.165 * s, 6.84, 1.45), (0.14 * s, 6.805, 1.46)], 0.03, 0.03), dark,
                    0.45 * much)

    def _mouth(self):
        c, (colour, wide, full) = self.canvas, self.look["lips"]
        colour = np.array(colour)
        x = np.linspace(-1, 1, 41)
        middle = 6.604 + self.look["smile"] * x * x
        over = middle + 0.098 * full * np.clip(1 - np.abs(x) ** 1.7, 0, 1) - 0.024 * full * np.exp(-(x / 0.16) ** 2)
        under = middle - 0.100 * full * np.clip(1 - np.abs(x) ** 2.4, 0, 1)
        around = self.front[(np.abs(H.BASE[self.front, 1] - 6.6) < 0.22) & (np.abs(H.BASE[self.front, 0]) < 0.40) &
                            (H.BASE[self.front, 2] > 1.30)]
        terms = lambda x, y: np.stack([x ** 0, x, y - 6.6, x * x, x * (y - 6.6)], 1)  # a mouth is drawn with one swing
        bent = np.linalg.lstsq(terms(*H.BASE[around, :2].T), self.corners[around], rcond=None)[0]
        row = lambda y: terms(0.26 * wide * x, y) @ bent
        top, line, foot = row(over), row(middle), row(under)
        soft = 0.012 * self.size
        lit = np.clip(c.colour[tuple(np.clip(line[20][::-1] - (0.5 * self.size, 0), 0, None).astype(int))] / (0.95, 0.82, 0.76),
                      0, 1.05)
        c.cover(c.form(np.concatenate([top, line[::-1]]), soft), 0.86 * colour * lit, 0.92)
        c.cover(c.form(np.concatenate([line, foot[::-1]]), soft), colour * lit, 0.92)
        t = np.linspace(0, 1, 39)
        c.glaze(c.line(line[1:-1], self.size * 0.022 * (0.6 + 0.4 * np.cos(4 * np.pi * t)) * np.sin(np.pi * t), soft),
                (0.42, 0.15, 0.16), 0.75)
        glint = 0.45 * line + 0.55 * foot
        c.light(c.line(glint[13:29] + (0.02 * self.size, 0), self.size * 0.05 * np.sin(np.linspace(0.1, np.pi - 0.1, 16)),
                       2 * soft),
                (1, 0.90, 0.88), 0.55 * self.look["moist"])
        c.light(c.line(top[11:31] - (0, 0.012 * self.size), np.full(20, 0.014 * self.size), soft), (1, 0.92, 0.88), 0.3)
        self.spot((0, 6.46, 1.47), 0.16, 0.035, (0.82, 0.62, 0.56), 0.4)


def _bared(colour, hair):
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


def staged(picture, corners, land):
    """Light falls on head and shoulders; what is below them stands more and more in the shade of the land."""
    eyes, chest = (corners[np.argmin(np.linalg.norm(H.BASE - p, axis=1))][1] for p in ((0, 7.3, 1.5), (0, 4.6, 1.2)))
    below = smoothly(0.9, 2.6, (np.arange(len(picture)) - eyes) / (chest - eyes))[:, None, None]
    shade = 0.42 + 0.26 * np.asarray(land, "f4") / max(land)
    return picture * (1 - below + below * shade)


def face(picture, corners, hair, look, seed=3):
    """`picture`: colours, the upper row first; `corners`: where the body's corners lie in it; `hair`: how much of each pixel
    hangs before the face."""
    look, rng = {**FACE, **look}, np.random.default_rng(seed)
    lids = {s: corners[[np.argmin(np.linalg.norm(H.BASE - H.BASE[i] * (s, 1, 1), axis=1)) for i in H.LASHLINE]] for s in (1, -1)}
    left = unit(lids[1].mean(0) - lids[-1].mean(0))
    size = 1.3 * look["size"] * max(np.linalg.norm(e[-1] - e[0]) for e in lids.values())
    middle = (lids[1].mean(0) + lids[-1].mean(0)) / 2
    x, y = np.maximum((middle - (3.6 * size, 3 * size)).astype(int), 0)
    where = slice(y, y + int(7 * size)), slice(x, x + int(7.2 * size))
    before = picture[where].astype("f4")
    skin = _bared(before, hair[where])
    up = np.array([left[1], -left[0]]) * size

    hole = np.zeros(skin.shape[:2], np.uint8)
    for e in lids.values():
        way = e[-1] - e[0]
        cv2.ellipse(hole, (((e[0] + e[-1]) / 2 - 0.04 * up - (x, y)).tolist(), (1.32 * np.linalg.norm(way), 0.62 * size),
                           np.degrees(np.arctan2(way[1], way[0]))), 255, -1)
    lips = (np.abs(H.BASE[:, 1] - 6.605) < 0.13) & (np.abs(H.BASE[:, 0]) < 0.30) & (H.BASE[:, 2] > 1.36)
    cv2.fillConvexPoly(hole, cv2.convexHull((corners[lips] - (x, y)).astype(np.int32)), 255)
    soft = cv2.GaussianBlur(hole.astype("f4") / 255, (0, 0), 0.025 * size)[..., None]
    closed = skin + (_closed(skin, hole > 0) - skin) * soft

    zoom = max(1, int(np.ceil(200 / size)))  # it is drawn large
    enlarged = lambda a: cv2.resize(a, None, fx=zoom, fy=zoom, interpolation=cv2.INTER_CUBIC)
    canvas = Canvas(enlarged(closed))
    to = lambda p: (np.asarray(p) - (x, y)) * zoom + 0.5 * (zoom - 1)
    up, size = up * zoom, size * zoom
    Features(canvas, to(corners), up, look).draw(np.clip(enlarged(hair[where]), 0, 1))
    for e in lids.values():
        px, py = (to(e).mean(0) + 0.38 * up).astype(int)
        lit = canvas.colour[py - 5:py + 5, px - 5:px + 5].mean((0, 1)) / (0.92, 0.80, 0.74)
        eye = Eye(canvas, to(e[0]), to(e[-1]), up, look, np.clip(0.25 + 0.75 * lit, 0, 1.05))
        eye.draw(rng)
        eye.draw_brow(rng)
    drawn = cv2.resize(canvas.colour, skin.shape[1::-1], interpolation=cv2.INTER_AREA)
    out = picture.copy()
    out[where] = np.clip(before + (drawn - skin) * (1 - hair[where])[..., None], 0, 1)
    return out
