"""The last hour on a lady's finished picture, as a retoucher spends it: cheeks and chin are slimmer, the nose has a bridge and
wings, and her side away from the lamp lies in a soft shadow."""
import cv2
import numpy as np

import brush
from ways import smoothly, spline

# Places and ways are told from the mouth, outwards from the middle of the face and up, in shares of the eyes' distance.
# `cheek`, `jaw`: how far the nearer one moves in; `far`: the other cheek; `chin`: its nearer and farther side; `tip`: how much
# longer it is; `eyes`, `wings`: how much larger; `apart`: the eyes' inner corners; `nose`: how much shorter; `fore`: how much
# lower hair begins; `lower`: eyes and brows; `smile`: how far its corners rise, `level`: how far those of the eyes sink; `head`:
# how much narrower it is, with its hair; `throat`: how much farther the neck reaches below the chin.
# `shade`: colour of shadows, `dark`, `ridge`: how deep they are beside the face's middle and beside the nose; `shine`: light on
# hair. `oval`: the way of the jaw, from the nearer side; `aside`, `under`: what the side in the shadow and the neck below the chin
# keep of the light; `neck`, `foot`: its sides and where it ends; `tint` of all her skin.
LOOK = dict(cheek=0.12, jaw=0.08, far=0.04, chin=(0.12, 0.06), tip=0.05, eyes=1.10, apart=0.03, wings=1.14, nose=0.04, fore=0.0,
            lower=0.0, smile=0.0, level=0.0, head=0.04, throat=0.0, lips=(1.04, 0.94),
            shade=(0.62, 0.42, 0.38), dark=0.22, ridge=0.22, shine=(0.5, 0.5, 0.5),
            oval=((-1.02, 0.85), (-0.95, 0.50), (-0.82, 0.16), (-0.64, -0.14), (-0.42, -0.37), (-0.16, -0.53), (0.06, -0.57),
                  (0.24, -0.52), (0.42, -0.35), (0.62, -0.05), (0.85, 0.40)),
            aside=(0.80, 0.62, 0.56), under=(0.66, 0.51, 0.47), neck=(-1.25, 0.55), foot=-1.0, tint=(1, 1, 1))


class Hand:
    """Moves parts of a picture under a finger."""

    def __init__(self, frame, side):
        self.frame, self.side, self.moves = frame, np.array((side, 1)), []

    def push(self, at, wide, way, firm=0.0):
        at, way = np.array(at) * self.side, np.array(way) * self.side
        self.moves.append(lambda p: p - way * smoothly(1, firm, np.linalg.norm((p - at - way / 2) / wide, axis=-1))[..., None])

    def grow(self, at, wide, much, firm=0.45):
        at = np.array(at) * self.side
        self.moves.append(lambda p: at + (p - at) / (
            1 + (np.array(much) - 1) * smoothly(1, firm, np.linalg.norm((p - at) / wide, axis=-1))[..., None]))

    def narrow(self, much):
        """The whole head; the neck stays."""
        def move(p):
            k = 1 - much * smoothly(-1.1, -0.35, p[..., 1]) * smoothly(3.4, 2.0, np.abs(p[..., 0]))
            return np.stack([p[..., 0] / k, p[..., 1]], -1)
        self.moves.append(move)

    def lower(self, eyes, much):
        """Eyes and brows, towards the mouth."""
        def move(p):
            near = smoothly(0.1 * eyes, 0.9 * eyes, p[..., 1]) * smoothly(eyes + 1.4, eyes + 0.4, p[..., 1])
            return p + (0, much) * (near * smoothly(2.2, 1.3, np.abs(p[..., 0])))[..., None]
        self.moves.append(move)

    def done(self, picture):
        frame = self.frame
        p = np.stack(frame.away(picture, frame.mouth), -1) / frame.wide
        for move in reversed(self.moves):
            p = move(p)
        full = np.concatenate([picture[..., :3] * picture[..., 3:], picture[..., 3:]], -1)
        out = np.clip(frame.drawn(full, frame.mouth, *np.moveaxis(p * frame.wide, -1, 0)), 0, 1)
        out[..., :3] /= np.maximum(out[..., 3:], 1e-3)
        return np.clip(out, 0, 1)


class _Paint:
    """Thin colour on skin alone."""

    def __init__(self, frame, picture):
        self.frame, self.canvas = frame, brush.Canvas(picture[..., :3])
        c = self.canvas.colour
        self.skin = smoothly(0.03, 0.10, c[..., 0] - c[..., 2]) * smoothly(0.22, 0.38, c[..., 0])

    def area(self, places, soft):
        return self.canvas.form(self.frame.place(self.frame.mouth, places), soft * self.frame.wide)

    def line(self, places, wide, soft):
        way = spline(self.frame.place(self.frame.mouth, places), 24)
        wide = np.interp(np.linspace(0, 1, 24), np.linspace(0, 1, len(wide)), wide)
        return self.canvas.line(way, wide * self.frame.wide, soft * self.frame.wide)

    def spot(self, at, size, soft):
        return self.frame.oval(self.canvas, self.frame.place(self.frame.mouth, at), size, soft)

    def dark(self, form, colour, much):
        a, where = form
        self.canvas.glaze((a * self.skin[where], where), colour, much)

    def light(self, form, colour, much):
        a, where = form
        self.canvas.light((a * self.skin[where], where), colour, much)


def lit(picture, at, size, colour, much):
    """What shines beside her lights what is near it. `at`, `size`: shares of the picture's height."""
    y, x = np.mgrid[:picture.shape[0], :picture.shape[1]].astype("f4") / picture.shape[0]
    near = smoothly(1, 0.15, np.hypot(x - at[0], y - at[1]) / size) * picture[..., 3]
    grey = picture[..., :3].mean(2)
    light = (much * near * (0.35 + 0.65 * np.clip(2 * grey, 0, 1)))[..., None] * np.array(colour, "f4")
    return np.concatenate([1 - (1 - picture[..., :3]) * (1 - light), picture[..., 3:]], -1)


def _combed(picture, frame, colour):
    """Light runs along her hair, where single strands catch it."""
    c = picture[..., :3]
    bright = c.max(2)
    aside, up = (a / frame.wide for a in frame.away(picture, frame.mouth))
    hair = (smoothly(0.36, 0.16, bright) * smoothly(0.14, 0.05, bright - c.min(2)) * picture[..., 3] *
            smoothly(2.9, 2.2, np.hypot(aside, (up - 0.9) / 1.25)))
    strands = np.clip(bright - cv2.GaussianBlur(bright, (0, 0), 0.06 * frame.wide), 0, 1) * cv2.GaussianBlur(hair, (0, 0), 1.2)
    light = (2.2 * strands + 0.55 * bright * hair)[..., None] * np.array(colour, "f4")
    return np.concatenate([np.clip(c + light, 0, 1), picture[..., 3:]], -1)


def _lips(colour, x, y, wide):
    """They are redder than the skin around them."""
    red = 1 - colour[..., 1] / np.maximum(colour[..., 0], 0.05)
    place = np.hypot(x / 0.41, (y + 0.01) / 0.24)
    least, most = np.median(red[(place > 1.2) & (place < 1.5) & (y > 0)]), np.median(red[np.hypot(x, y + 0.10) < 0.07])
    lips = smoothly(least + 0.30 * (most - least), least + 0.60 * (most - least), red) * smoothly(1.02, 0.88, place)
    return np.clip(1.6 * cv2.GaussianBlur(lips, (0, 0), 0.02 * wide), 0, 1)


def _jawed(picture, frame, side, look):
    """Her chin is as light as her cheeks, and its shadow lies below it: there the neck runs softly from dark to light."""
    colour = picture[..., :3].copy()
    x, y = (a / frame.wide for a in frame.away(picture, frame.mouth))
    own = x * side  # from the nearer side to the farther one
    skin = smoothly(0.03, 0.07, colour[..., 0] - colour[..., 2]) * smoothly(0.10, 0.20, colour[..., 0])
    skin = skin * smoothly(0.5, 0.9, picture[..., 3])
    cloth = smoothly(0.15, 0.11, 1 - colour[..., 2] / np.maximum(colour[..., 0], 0.05))  # white silk in a warm shadow
    tone = np.median(colour[(np.hypot(x - 0.28, y - 0.32) < 0.14) & (skin > 0.5)], 0)

    way = np.array(look["oval"]) * (side, 1)
    face = np.zeros(colour.shape[:2], np.uint8)
    line = frame.place(frame.mouth, [*spline(way, 80), (way[-1][0], 2.5), (way[0][0], 2.5)])
    cv2.fillPoly(face, [np.round(line * 16).astype(np.int32)], 255, cv2.LINE_AA, 4)
    inside = cv2.GaussianBlur(face.astype("f4") / 255, (0, 0), 0.022 * frame.wide)
    deep = lambda form: cv2.distanceTransform(form.astype("u1"), cv2.DIST_L2, 5)[..., None] / frame.wide
    toned = lambda much, shade: 1 - much * (1 - np.array(shade, "f4"))

    chin = tone * toned(smoothly(0.05, -0.95, x)[..., None], look["aside"]) * toned(smoothly(0.20, 0, deep(face > 127)),
                                                                                    (0.89, 0.84, 0.83))
    under = smoothly(1, 0, np.hypot((own - 0.02) / 0.20, (y + 0.26) / 0.07))  # the lower lip's shadow
    chin = chin * toned(under[..., None], (0.86, 0.74, 0.72))
    beside = smoothly(0.12, -0.06, y) * smoothly(0.62, 0.50, own) + smoothly(-0.37, -0.60, own) * smoothly(0.80, 0.15, y)
    beside = np.clip(beside, 0, 1) * (1 - _lips(colour, x, y, frame.wide))
    grey = lambda c: c @ np.array((0.3, 0.55, 0.15), "f4")  # shadows go, blood under the skin stays
    lifted = colour * np.clip(grey(chin) / np.maximum(grey(colour), 0.05), 0.92, 2)[..., None]
    colour += (0.42 * lifted + 0.58 * chin - colour) * (0.85 * inside * beside * skin)[..., None]

    left, right = look["neck"]
    below = (skin * (1 - cloth) > 0.5) & (face <= 127) & (own > left - 0.2) & (own < right + 0.2) & ((own > -1.0) & (y < 0.3) | (y < -0.05))
    parts = cv2.connectedComponents(cv2.morphologyEx(below.astype("u1"), cv2.MORPH_OPEN, np.ones((5, 5))), connectivity=4)[1]
    chosen = parts[(np.hypot(own + 0.25, y + 0.75) < 0.15) & (parts > 0)]  # hair and silk may be as bright as skin
    below = parts == (np.bincount(chosen).argmax() if len(chosen) else -1)
    neck = tone * toned(smoothly(0.55, 0, deep(face <= 127)), look["under"]) * (0.98, 0.93, 0.91)
    neck = neck * toned(smoothly(0.26, 0, deep(below | (face > 127))), (0.66, 0.55, 0.53))  # and into the shadow of her hair
    near = cv2.GaussianBlur(below.astype("f4"), (0, 0), 0.02 * frame.wide) * np.clip(1.3 * skin, 0, 1)
    near *= smoothly(left - 0.2, left, own) * smoothly(right + 0.2, right - 0.1, own)
    colour += (neck - colour) * (0.9 * (1 - inside) * near * smoothly(look["foot"] - 0.3, look["foot"], y))[..., None]
    skin = smoothly(0.03, 0.07, colour[..., 0] - colour[..., 2]) * smoothly(0.25, 0.45, colour[..., 0])
    warm = (skin * smoothly(2.6, 1.9, np.hypot(x, y - 0.4)))[..., None] * (1 - np.array(look["tint"], "f4"))
    return np.concatenate([np.clip(colour * (1 - warm), 0, 1), picture[..., 3:]], -1)


def touched(picture, frame, look):
    """`picture`: colours and how dense they are, the upper row first; `frame`: where her face lies in it."""
    look = {**LOOK, **look}
    told = lambda place: np.array([(place - frame.mouth) @ frame.left, (place - frame.mouth) @ frame.up]) / frame.wide
    eyes, nose = told(frame.eyes), told(frame.nose)
    side = 1 if nose[0] >= eyes[0] else -1  # she turns her head to her left, or to her right
    own = np.array((side, 1))
    hand = Hand(frame, side)
    hand.push((-1.22, 0.75), (0.62, 1.15), (look["cheek"], 0), 0.2)
    hand.push((-0.92, 0.10), (0.60, 0.62), (look["jaw"], 0))
    hand.push((0.78, 0.20), (0.45, 0.70), (-look["far"], 0))
    hand.push((-0.42, -0.46), (0.42, 0.30), (look["chin"][0], 0))
    hand.push((0.46, -0.40), (0.40, 0.32), (-look["chin"][1], 0))
    hand.push((0.03, -0.56), (0.50, 0.34), (0, -look["tip"]))
    for eye in frame.cheeks:
        at = told(eye) * own
        out = np.sign(at[0])
        hand.grow(at, (0.5, 0.4), look["eyes"])
        hand.push((at[0] - 0.25 * out, at[1]), (0.28, 0.25), (out * look["apart"], 0))
        hand.push((at[0] + 0.28 * out, at[1] + 0.02), (0.30, 0.30), (0, -look["level"]))
    hand.grow(nose * own, (0.34, 0.30), (look["wings"], 1))
    hand.push(nose * own, (0.45, 0.34), (0, look["nose"]), 0.2)
    hand.grow((0, 0), (0.55, 0.30), look["lips"])
    for out in (-1, 1):
        hand.push((0.36 * out, 0.02), (0.22, 0.17), (0, look["smile"]))
    hand.push((-0.05, eyes[1] + 1.45), (1.5, 0.75), (0, -look["fore"]), 0.2)
    hand.push((0.14, -0.95), (0.55, 0.45), (look["throat"], 0))
    hand.lower(eyes[1], look["lower"])
    hand.narrow(look["head"])
    picture = _combed(hand.done(picture), frame, look["shine"])

    paint, shade, ridge = _Paint(frame, picture), look["shade"], look["ridge"]  # the lamp stands to her left
    (ex, ey), (nx, ny) = eyes, nose + (0, look["nose"])
    paint.dark(paint.area([(-2.2, ey + 1.6), (ex - 0.48, ey + 1.3), (ex - 0.44, ey + 0.55), (ex - 0.20, ey + 0.30),
                           (ex - 0.09, ey - 0.05), (nx - 0.10, ny + 0.25), (nx - 0.17, ny - 0.04), (-0.20, 0.20), (-0.28, 0),
                           (-0.26, -0.25), (-0.22, -0.72), (-1.2, -1.0), (-2.2, 0)], 0.20), shade, look["dark"])
    paint.light(paint.spot((ex - 0.50, ey - 0.42), (0.19, 0.14), 0.12), (1, 0.88, 0.80), 0.9 * look["dark"])
    paint.dark(paint.line([(ex - 0.17, ey + 0.16), (ex - 0.115, ey - 0.06), (nx - 0.11, ny + 0.30)], (0.05, 0.08, 0.03), 0.04),
               shade, 1.2 * ridge)
    paint.dark(paint.line([(ex + 0.16, ey + 0.14), (ex + 0.12, ey - 0.08), (nx + 0.10, ny + 0.32)], (0.03, 0.04, 0.01), 0.035),
               shade, 0.45 * ridge)
    paint.light(paint.line([(ex + 0.01, ey), (ex + 0.01, ey - 0.25), (nx + 0.01, ny + 0.16)], (0.03, 0.05, 0.04), 0.03),
                (1, 0.94, 0.88), 0.30 * ridge)
    paint.light(paint.spot((nx + 0.015, ny + 0.055), (0.050, 0.042), 0.03), (1, 0.95, 0.90), 0.7 * ridge)
    for out, much in ((-1, 0.45), (1, 0.36)):
        wing = [(nx + out * x, ny + y) for x, y in ((0.10, -0.030), (0.165, -0.015), (0.185, 0.035), (0.155, 0.085))]
        paint.dark(paint.line(wing, (0.018, 0.028, 0.026, 0.01), 0.016), (0.62, 0.34, 0.30), much)
    return _jawed(np.concatenate([paint.canvas.colour, picture[..., 3:]], -1), frame, side, look)
