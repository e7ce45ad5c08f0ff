"""The last touches on the three heroes' photographs, painted where they are quicker than a lamp, a cut or a comb: smooth locks,
folds, hands, and for both women a grown nose."""
import os

import cv2
import numpy as np

import brush
import locks
import retouch
from ways import smoothly, spline, unit

# Where the mouth lies in a hero's large photograph, and how far apart the eyes are. All places are told as they lie there.
LARGE = {"champion": ((586.3, 363.8), 68.1), "archmage": ((519.6, 386.9), 50.4), "swordmaid": ((646.8, 383.8), 47.6)}

# The warrior's face from near, and where his eyes, nose and mouth lie in it.
WARRIOR = os.path.join(os.path.dirname(os.path.abspath(__file__)), "photographs", "champion-near.webp")
HIS_FACE = brush.Frame([np.array([(406.7, 288.0)]), np.array([(316.3, 290.0)])], np.array((364.8, 369.7)),
                       np.array([(363.4, 399.9)]))


class Photograph(brush.Canvas):
    """A hero's, of any size: its places and widths are those of the large one."""

    def __init__(self, picture, frame, mouth, wide):
        super().__init__(picture[..., :3])
        self.dense, self.fine = picture[..., 3].astype("f4"), frame.wide / wide
        self.corner = frame.mouth - self.fine * np.array(mouth)
        y, x = np.mgrid[:picture.shape[0], :picture.shape[1]].astype("f4")
        self.x, self.y = (x - self.corner[0]) / self.fine, (y - self.corner[1]) / self.fine

    def picture(self):
        return np.dstack([np.clip(self.colour, 0, 1), self.dense])

    def here(self, places):
        return self.corner + self.fine * np.asarray(places, float)

    def form(self, corners, soft=0.7):
        return super().form(self.here(corners), soft * self.fine)

    def stroke(self, places, wide, soft):
        """`wide`: at its beginning, at its end, and at as many places between as are told."""
        t = np.linspace(0, 1, 40)
        return self.line(spline(places, 40), np.interp(t, np.linspace(0, 1, len(wide)), wide), soft)

    def oval(self, at, size, soft):
        turn = np.linspace(0, 2 * np.pi, 40)
        return self.form(np.stack([np.cos(turn), np.sin(turn)], 1) * size + at, soft)

    def whole(self, form):
        """The same for all pixels."""
        out = np.zeros(self.dense.shape, "f4")
        out[form[1]] = form[0]
        return out

    def within(self, mask, form):
        """What a mask leaves of a form."""
        return form[0] * np.broadcast_to(mask, self.dense.shape)[form[1]], form[1]

    def soft(self, a, size):
        return cv2.GaussianBlur(np.asarray(a, "f4"), (0, 0), size * self.fine)

    def seen(self, x, y):
        """Colours and how dense they are, at other places."""
        full = np.dstack([self.colour * self.dense[..., None], self.dense])
        at = [(a * self.fine + c).astype("f4") for a, c in zip((x, y), self.corner)]
        return cv2.remap(full, *at, cv2.INTER_LINEAR, borderMode=cv2.BORDER_REPLICATE)

    def tones(self):
        """How bright each pixel is, how far from grey, how much it is like skin."""
        most = self.colour.max(2)
        return most, most - self.colour.min(2), self.colour[..., 0] - self.colour[..., 2]

    def cut(self, corners, spared):
        """Air again."""
        self.dense *= 1 - self.whole(self.form(corners, 0.5)) * (1 - spared)

    def lining(self, corners, edge, colour, much=1):
        """Cloth below other cloth, whose `edge` throws a shadow on it."""
        form = self.within(much, self.form(corners, 0.5))
        away = np.min([np.hypot(self.x[form[1]] - x, self.y[form[1]] - y) for x, y in spline(edge, 60)], 0)
        shade = np.interp(away, (0, 3, 8, 16), (0.48, 0.69, 0.95, 1.08))
        self.cover(form, shade[..., None] * colour)

    def rimmed(self, part, colour, wide=2.4):
        """The land's light lies on the outer edge of that part, most where it looks up."""
        solid = self.dense > 0.5
        inner = cv2.distanceTransform(np.pad(solid, 1).astype("u1"), cv2.DIST_L2, 5)[1:-1, 1:-1] / self.fine
        above = np.clip(8 * np.gradient(self.soft(solid, 4), axis=0) * self.fine, -0.2, 0.5)
        rim = self.soft(solid * smoothly(wide + 1, 0.5 * wide, inner), 0.6) * (0.6 + above) * self.whole(self.form(part, 6))
        self.colour = (1 - (1 - self.colour) * (1 - rim[..., None] * np.array(colour))).astype("f4")

    def creases(self, ways, dark, light, soft, much):
        """Folds of a sleeve, each dark beside a ridge that catches light."""
        for places, wide in ways:
            thick = wide * np.sin(np.pi * np.linspace(0.12, 0.98, 12))
            x, y = unit(np.subtract(places[-1], places[0]))
            below = np.add(places, 0.95 * wide * np.array((y, -x)) * (-1 if x > 0 else 1))
            self.glaze(self.stroke(places, thick, soft), dark, much)
            self.light(self.stroke(below, 0.7 * thick, 1.8), light, 0.2)


def _relief(colour, wide):
    """How much lighter or darker than the skin around it."""
    return np.log(np.maximum(colour, 0.02)) - np.log(np.maximum(cv2.GaussianBlur(colour, (0, 0), 0.55 * wide), 0.02))


def _his(form, picture, frame, broad=1):
    """What was read off his face, as it lies on hers."""
    high = lambda face: (face.eyes - face.nose) @ face.up / face.wide
    aside, up = (a / frame.wide for a in frame.away(picture, frame.nose))
    up = up * np.where(up > 0, high(HIS_FACE) / high(frame), 1)
    return HIS_FACE.drawn(form, HIS_FACE.nose, aside / broad * HIS_FACE.wide, up * HIS_FACE.wide)


def _face():
    return cv2.imread(WARRIOR)[..., ::-1].astype("f4") / 255


def _nose(picture, frame, much):
    """The form of a grown nose is taken from the warrior's; the colour stays her own."""
    form = _relief(_face(), HIS_FACE.wide).mean(2, keepdims=True)
    form = _his(np.where(form > 0, form * (0.19, 0.18, 0.17), form * (0.14, 0.25, 0.29)), picture, frame, 0.68)
    x, y = (a / frame.wide for a in frame.away(picture, frame.nose))
    eyes = (frame.eyes - frame.nose) @ frame.up / frame.wide
    near = smoothly(0.38, 0.20, np.abs(x) * np.interp(y, (0.1, eyes), (1, 1.35)))
    near *= smoothly(-0.24, -0.10, y) * smoothly(eyes + 0.05, eyes - 0.42, y)
    colour = picture[..., :3]
    formed = colour * np.exp(form - 0.5 * _relief(colour, frame.wide))
    return np.dstack([np.clip(colour + (formed - colour) * (much * near)[..., None], 0, 1), picture[..., 3]])


def shaded(picture, frame, much, tint):
    """A white face is a mask: light and shadow lie on it as on the warrior's, and skin takes the colour of the land's light."""
    colour = picture[..., :3]
    x, y = (a / frame.wide for a in frame.away(picture, frame.nose))
    skin = smoothly(0.03, 0.10, colour[..., 0] - colour[..., 2]) * smoothly(0.3, 0.45, colour[..., 0])
    skin = cv2.GaussianBlur(skin.astype("f4"), (0, 0), 0.02 * frame.wide)
    tone = lambda c, wide: np.log(np.maximum(cv2.GaussianBlur(c @ np.array((0.3, 0.55, 0.15), "f4"), (0, 0), 0.09 * wide), 0.03))
    cheek = np.hypot(x - 0.35, y - 0.25) < 0.1  # as light as it was
    his, own = _his(tone(_face(), HIS_FACE.wide), picture, frame, 1.02), tone(colour, frame.wide)
    deeper = np.clip(his - np.median(his[cheek]) - own + np.median(own[cheek]), -0.9, 0.06)
    near = skin * smoothly(1.12, 0.86, np.hypot(x / 0.98, (y - 0.18) / 1.15))
    colour = colour * np.exp(much * (deeper * near)[..., None] * np.array((0.8, 1.05, 1.2), "f4"))
    colour *= 1 - (skin * smoothly(3.2, 2.2, np.hypot(x, y + 0.8)))[..., None] * (1 - np.array(tint, "f4"))
    return np.dstack([np.clip(colour, 0, 1), picture[..., 3]])


# The mage's sleeve: above where the photographed one ends, however it falls, and where hers hangs to.
SEAM = [(250, 728), (262, 695), (280, 665), (305, 650), (335, 649), (365, 648), (385, 657), (395, 690), (403, 737)]
HEM = [(251, 734), (259, 752), (272, 780), (291, 806), (312, 816), (336, 808), (360, 786), (382, 759), (397, 737), (403, 726)]


def _sleeve(photo):
    """It hangs in one curve from armpit to wrist, with a line of gold; behind it lies its dark inside."""
    x, y = photo.x, photo.y
    seam, hem = (np.interp(x, *spline(way, 300).T) for way in (SEAM, HEM))
    within = (x > np.interp(y, (690, 720, 760, 800, 830, 870, 960), (250, 252, 265, 282, 291, 304, 322)))
    within = within & (x < np.interp(y, (690, 700, 720, 760, 800, 840, 870, 960), (390, 392, 399, 404, 407, 402, 391, 368)))
    down = np.clip((y - seam) / np.maximum(hem - seam, 1), 0, 1)
    across = (x - 330 + 14 * down) / (0.55 + 0.65 * down)  # folds fan out from above
    light = 0.30 + 0.10 * np.sin(across / 13.5 + 0.3) + 0.064 * np.sin(across / 7.6 + 2.1) - 0.22 * smoothly(0.88, 1, down)
    light += 0.26 * np.exp(-((down - 0.74) / 0.17) ** 2) * (1 - np.abs(x - 318) / 160)
    dyes = (0.035, 0.12, 0.25, 0.48), (0.030, 0.09, 0.22, 0.48), (0.20, 0.47, 0.74, 0.96)
    silk = np.stack([np.interp(light, (0, 0.35, 0.7, 1), dye) for dye in dyes], -1)
    above = photo.soft(photo.seen(x, seam - 5)[..., :3], 6)
    silk = above + (silk - above) * smoothly(0, 40, y - seam)[..., None]
    form = photo.soft(within & (y > seam - 2) & (y < hem), 0.8)
    photo.colour += (silk - photo.colour) * form[..., None]
    photo.creases([([(x0, np.interp(x0, *np.transpose(SEAM)) - 4), (x1, np.interp(x1, *np.transpose(HEM)) - 6)], 5.5)
                   for x0, x1 in ((300, 276), (313, 295), (326, 316), (339, 338), (357, 362), (376, 384))],
                  (0.34, 0.32, 0.55), (0.42, 0.47, 1), 1.1, 0.7)
    joined = photo.soft(within & (np.abs(y - seam) < 14), 2) * np.exp(-((y - seam) / 6) ** 2)
    photo.colour += (photo.soft(photo.colour, 3) - photo.colour) * (0.9 * joined)[..., None]
    inside = within * (y >= hem) * (0.30 + 0.55 * np.exp(-np.clip(y - hem, 0, None) / 26))
    photo.colour *= 1 - inside[..., None] * (1, 1, 0.8)
    for up, wide, gold in ((0, 3.6, (0.36, 0.26, 0.16)), (0.5, 2.4, (0.66, 0.52, 0.35)), (1.1, 0.6, (0.77, 0.67, 0.50)),
                           (7, 0.6, (0.60, 0.50, 0.38))):
        photo.cover(photo.within(within, photo.stroke(np.subtract(HEM, (0, up)), (wide, wide), 0.35)), gold)


def _arm(photo):
    """Below the silk lies an arm: folds run from its shoulder to its wrist."""
    bright, tinted, _ = photo.tones()
    flower = (bright - tinted > 0.2) & (photo.x > 396) & (photo.x < 436) & (photo.y > 664) & (photo.y < 712)  # half of one
    photo.colour = brush.bared(photo.colour, np.clip(4 * photo.soft(flower, 1.5), 0, 1))
    photo.glaze(photo.stroke([(388, 612), (393, 650), (396, 690), (400, 736)], (3, 13, 17), 5), (0.28, 0.27, 0.50), 0.78)
    photo.light(photo.stroke([(352, 548), (305, 572), (262, 606)], (8, 20, 10), 8), (0.42, 0.47, 0.95), 0.30)
    photo.creases([([(372, 572), (322, 592), (262, 628)], 8), ([(378, 600), (330, 630), (276, 664)], 9),
                   ([(380, 628), (342, 664), (300, 696)], 7), ([(352, 556), (300, 570), (246, 604)], 6)],
                  (0.42, 0.38, 0.58), (0.50, 0.55, 1), 1.6, 0.78)


def _palm(photo):
    """The mage's open hand is skin again."""
    x, y = photo.x, photo.y
    hand = (x > 827.5 - 0.45 * (y - 687.6)) & (y > 648) & (y < 775) & (x < 960) & (photo.dense > 0.8)
    near = photo.soft(hand, 0.7) * (photo.dense > 0)
    light = photo.soft(photo.colour.min(2) * near, 1) / np.maximum(photo.soft(near, 1), 1e-3)
    least, most = np.percentile(light[near > 0.9], (4, 97))
    tones = (0.50, 0.80, 0.95), (0.32, 0.60, 0.80), (0.36, 0.60, 0.79)
    skin = np.stack([np.interp((light - least) / (most - least), (0, 0.45, 1), tone) for tone in tones], -1)
    inner = cv2.distanceTransform(hand.astype("u1"), cv2.DIST_L2, 5) / photo.fine
    skin *= (0.74 + 0.26 * smoothly(0, 9, inner))[..., None]
    above = np.clip(11 * photo.fine * np.gradient(photo.soft(near, 3), axis=0), 0, 0.75)  # there the lotus shines on it
    skin = 1 - (1 - skin) * (1 - above[..., None] * (0.45, 0.38, 0.95))
    photo.colour += (skin - photo.colour) * (0.9 * near * smoothly(775, 745, y))[..., None]


def _fingers(photo):
    """Two more of her open hand rise behind the first one, which they are like."""
    corners = ((884, 706), (892, 692), (897, 673), (901, 661), (908, 656.5), (915, 656.5), (914, 668), (911, 681), (907, 692),
               (904, 706))
    solid = smoothly(0.75, 0.95, photo.dense)  # the rest is light in the air
    finger = np.dstack([photo.colour, np.ones_like(solid)]) * (photo.whole(photo.form(corners, 0.4)) * solid)[..., None]
    for angle, (right, down), shade in ((0.38, (-13, 5), 0.92), (0.17, (-6, 1), 0.96)):
        x, y = photo.x - 896 - right, photo.y - 706 - down
        at = [(a * photo.fine + c).astype("f4") for a, c in zip(
            (896 + np.cos(angle) * x - np.sin(angle) * y, 706 + np.sin(angle) * x + np.cos(angle) * y), photo.corner)]
        drawn = cv2.remap(finger.astype("f4"), *at, cv2.INTER_LINEAR) * (1 - solid)[..., None]
        below = photo.dense * (1 - drawn[..., 3])
        photo.dense = drawn[..., 3] + below
        photo.colour = (shade * drawn[..., :3] + photo.colour * below[..., None]) / np.maximum(photo.dense, 1e-3)[..., None]


def _archmage(photo):
    """Collarbones, smooth hair, and a robe below the robe."""
    for bone, much in (([(470, 464), (490, 471), (513, 478)], 0.42), ([(527, 477), (542, 469), (561, 458)], 0.34)):
        photo.glaze(photo.stroke(bone, (2, 5, 3.5), 2.5), (0.66, 0.46, 0.42), much)
        photo.light(photo.stroke(np.subtract(bone, (0, 5)), (1.5, 4, 2.5), 2.5), (1, 0.92, 0.88), 0.22)

    bright, tinted, warm = photo.tones()
    jewels = ((tinted > 0.2) | (bright > 0.55)) & (photo.y < 257)
    hanging = [photo.whole(photo.stroke(way, wide, 0.5)) for way, wide in (
        ([(413, 236), (410, 259), (403, 276)], (2.5, 5, 7)), ([(419, 236), (417, 256), (413, 272)], (2.5, 5, 7)),
        ([(425, 236), (424, 258)], (3, 7)), ([(400, 282), (396, 294), (395, 313)], (3, 12, 4)))]
    jewels = np.max([jewels, *hanging], 0)
    face = (warm > 0.10) & (bright > 0.35) & (photo.y < 424) & (photo.x > 462) & (photo.x < 560)
    jewels, face = photo.soft(jewels, 0.5), photo.soft(face, 0.5)
    photo.cut([(447, 250), (437, 261), (421, 280), (410, 300), (402, 320), (397, 338), (390, 360), (380, 384), (366, 410),
               (342, 436), (330, 444), (345, 262)], jewels)
    photo.cut([(552, 245), (565, 256), (577, 270), (586, 290), (592, 312), (595, 335), (597, 360), (595, 400), (592, 418),
               (640, 423), (640, 245)], jewels)
    ways = [
        ([(512, 250), (476, 250), (440, 278), (419, 325), (410, 380), (398, 440), (360, 520)],
         (3, 9, 17, 20, 20, 17, 5), 900, 0.30),
        ([(514, 254), (486, 262), (460, 300), (443, 350), (434, 405), (422, 470), (384, 560)],
         (2, 5, 9, 13, 13, 9, 2), 620, 0.34),
        ([(518, 250), (547, 254), (572, 286), (583, 332), (583, 390), (575, 445), (546, 552)],
         (3, 6, 10, 12, 11, 7, 0.8), 680, 0.30),
        ([(518, 254), (542, 264), (563, 300), (571, 345), (571, 395), (565, 450), (541, 534)],
         (2, 4, 5, 6, 5, 3, 0.6), 260, 0.34),
        ([(500, 252), (444, 266), (405, 318), (392, 388), (366, 470), (318, 540)],  # some are loose
         (2, 10, 19, 23, 27, 34), 34, 0.30),
        ([(524, 252), (566, 268), (590, 320), (594, 385), (586, 450), (578, 520)], (2, 7, 10, 13, 15, 18), 16, 0.30)]
    kept = np.maximum(jewels, face)
    for places, spread, *_ in ways:  # what lies below them is as dark
        photo.glaze(photo.within(1 - kept, photo.stroke(places[:-2], 2 * np.array(spread[:-2]), 2)), (0.34, 0.34, 0.40))
    locks.painted(photo, ways, (0.032, 0.034, 0.054), (0.38, 0.45, 0.72), (0.26, 0.32, 0.56), (0.04, 0.50), kept)
    photo.lining([(566, 571), (580, 567), (592, 558), (602, 543), (608, 526), (611, 512), (609, 530), (604, 545), (597, 564),
                  (587, 584), (578, 596), (562, 586), (542, 572), (556, 572)],
                 [(611, 512), (609, 530), (604, 545), (597, 564), (587, 584), (578, 596), (562, 586)], (0.80, 0.79, 0.91))
    for eye in ((491, 335), (548, 333)):  # a calm look from below darkened lids, without large sparks
        lid = photo.stroke([np.add(eye, (-14, -3)), np.add(eye, (-1, -9)), np.add(eye, (13, -4))], (2, 6, 3), 1.8)
        photo.glaze(lid, (0.40, 0.30, 0.36), 0.6)
        white = smoothly(0.75, 0.92, photo.colour.min(2))
        photo.glaze(photo.within(white, photo.oval(eye, (6, 6), 1)), (0.45, 0.38, 0.36), 0.7)
    photo.rimmed([(380, 180), (680, 180), (760, 480), (760, 640), (560, 420), (330, 480)], (0.50, 0.60, 1.0))


def _collar(photo):
    """The swordmaid's: green lining where skin showed below it, and beside her neck, where its ends stuck out, a shoulder."""
    gap = [(698, 446), (707, 467), (707, 491), (697, 521), (680, 541), (661, 551), (656, 551), (665, 575), (680, 563),
           (700, 538), (713, 508), (717, 481), (713, 461), (705, 443)]
    bright, _, warm = photo.tones()
    photo.lining(gap, gap[7:], (0.115, 0.30, 0.235), smoothly(0.2, 0.3, bright))
    strands = smoothly(0.34, 0.22, bright)
    photo.cut([(669, 408), (666, 414), (663, 421), (656, 429), (648, 433), (664, 434), (688, 435), (696, 437), (703, 434),
               (703, 408)], strands)
    form = photo.whole(photo.form([(664, 405), (662, 413), (664, 420), (669, 426), (677, 431), (688, 435), (688, 438),
                                   (650, 438), (645, 430), (655, 412)], 0.35))
    near = np.clip(15 * photo.soft(form, 5), 0, 1) * smoothly(404, 414, photo.y) * smoothly(694, 686, photo.x)
    known = (near < 0.1) & (photo.dense > 0.97) & (warm > 0.06) & (bright > 0.45) & (photo.x > 600) & (photo.x < 697)
    air = photo.dense < 0.9
    photo.dense = np.maximum(photo.dense, form)
    skin = photo.soft(brush.bared(photo.colour, 1 - known), 2.5)
    skin *= (0.72 + 0.28 * smoothly(0.55, 0.98, photo.soft(photo.dense, 2)))[..., None]
    photo.colour += (skin - photo.colour) * np.where(air, near > 0, near * (1 - strands))[..., None]


def _robe(photo):
    """The swordmaid's has broad folds instead of ribs between sleeve and front; its sleeves are lined with dark jade."""
    x, y = photo.x, photo.y
    left = lambda y: np.interp(y, (600, 650, 690, 730, 766, 798, 836, 880, 958), (471, 457, 453, 451, 444, 430, 413, 397, 379))
    right = lambda y: np.interp(y, (600, 680, 760, 860, 958), (526, 521, 510, 499, 493))
    across = (x - left(y)) / (right(y) - left(y))
    near = smoothly(-0.01, 0.04, across) * smoothly(1, 0.97, across) * smoothly(604, 630, y)
    silk, steps = 0, np.arange(-39, 40, 3)
    weights = np.exp(-(steps / 17) ** 2 / 2)
    for step, weight in zip(steps, weights / weights.sum()):  # ribs run across: smoothed along the folds, they are gone
        at = np.clip(y + step, 604, 955)
        silk += weight * photo.seen(left(at) + across * (right(at) - left(at)), at)
    silk = photo.soft(silk, 1.5)
    dense = silk[..., 3]
    silk = silk[..., :3] / np.maximum(dense, 1e-3)[..., None] * (0.99 + 0.21 * np.sin(4.1 * np.pi * across + 0.6))[..., None]
    photo.colour += (silk - photo.colour) * near[..., None]
    photo.dense += (np.clip((dense - 0.3) / 0.45, 0, 1) - photo.dense) * near

    # what hangs from the sword arm ends at one hem, without lobes like fingers
    hem = [(427, 722), (412, 750), (397, 779), (383, 809), (369, 840), (354, 876)]
    sewn = photo.soft((photo.colour.min(2) > 0.56) | (photo.colour[..., 0] - photo.colour[..., 2] > 0.20), 1)
    solid = photo.dense * (photo.colour[..., 1] > photo.colour[..., 0])
    broad = photo.soft(photo.colour * solid[..., None], 6) / np.maximum(photo.soft(solid, 6), 1e-3)[..., None]
    cloth = photo.whole(photo.form([*hem, (322, 876), (336, 830), (352, 780), (372, 738)], 1.5))
    photo.colour += (broad - photo.colour) * (0.85 * cloth * (1 - sewn * (photo.dense > 0.9)))[..., None]
    photo.dense = np.maximum(photo.dense, cloth)
    photo.cut([*hem, (392, 884), (424, 812), (440, 742)], 0)
    photo.creases([([(372, 742), (362, 790), (344, 850)], 6), ([(392, 752), (378, 796), (360, 846)], 5)],
                  (0.42, 0.58, 0.50), (0.50, 0.80, 0.66), 1.8, 0.5)

    bright, _, warm = photo.tones()
    sleeves = (x > 140) & (x < 300) & (y > 690) | (x > 790) & (x < 960) & (y > 715)
    olive = smoothly(0.07, 0.03, photo.colour[..., 1] - photo.colour[..., 0]) * smoothly(0, 0.03, warm)
    jade = photo.colour.mean(2, keepdims=True) * (0.42, 1.30, 1.02)
    photo.colour += (jade - photo.colour) * photo.soft(olive * smoothly(0.46, 0.38, bright) * sleeves, 1)[..., None]


def _swords(photo):
    """Those that fly around her burn with jade light, and their steel stands out from the sky."""
    ways = ([(372, 8), (446, 185)], [(815, 8), (722, 212)], [(186, 92), (368, 278)], [(1000, 92), (788, 300)],
            [(1000, 312), (826, 396)])
    near = np.max([photo.whole(photo.stroke(way, (56, 56), 3)) for way in ways], 0)
    steel = near * smoothly(0.6, 0.9, photo.dense)
    photo.colour **= (1 + 0.45 * steel)[..., None]
    shine = np.clip(0.35 * photo.soft(steel, 5) + 0.65 * photo.soft(steel, 16), 0, 0.45) * (1 - 0.75 * steel)
    for point, hilt in map(np.array, ways):  # each leaves a trail
        back = unit(hilt - point)
        for long, wide, much in ((84, 12, 0.20), (46, 7, 0.30)):
            trail = photo.stroke([hilt - 6 * back, hilt + 0.5 * long * back, hilt + long * back], (wide, 0.6 * wide, 0.5), 3)
            shine = np.maximum(shine, shine * 0.5 + much * photo.whole(trail) * (1 - smoothly(0.3, 0.8, photo.dense)))
    dense = photo.dense + (1 - photo.dense) * shine
    lit = 1 - (1 - photo.colour * photo.dense[..., None]) * (1 - shine[..., None] * np.array((0.22, 0.95, 0.70)))
    photo.colour, photo.dense = np.clip(lit / np.maximum(dense, 1e-3)[..., None], 0, 1).astype("f4"), dense


def _sheen(photo):
    """The sun lies on her flying hair where it bends."""
    way = spline([(590, 178), (540, 165), (490, 205), (430, 290), (350, 345), (240, 350)], 120)
    near, where = photo.line(way, np.full(120, 135), 4)
    away = np.stack([np.hypot(photo.x[where] - x, photo.y[where] - y) for x, y in way])
    along, away = away.argmin(0) / 119, away.min(0)
    bright = photo.colour.max(2)
    strands = np.clip(bright - photo.soft(bright, 2.2), -0.02, 0.2)[where] + 0.02
    hair = near * smoothly(0.45, 0.30, bright[where]) * (photo.dense[where] > 0.3)
    bends = np.exp(-((along - 0.20 - 0.0008 * away) / 0.075) ** 2) + 0.75 * np.exp(-((along - 0.55) / 0.09) ** 2)
    photo.colour[where] += (hair * bends * (3.9 * strands + 0.08))[..., None] * (0.62, 0.43, 0.27)


def _complexion(photo):
    """The swordmaid's: no red around her eyes, no shadow at her temple."""
    colour = photo.colour
    face = smoothly(1.1, 0.85, np.hypot((photo.x - 645) / 62, (photo.y - 350) / 78)) * smoothly(0.05, 0.12, photo.tones()[2])
    face *= smoothly(0.9, 1.5, np.hypot((photo.x - 647) / 25, (photo.y - 385) / 12))  # her lips stay
    face = photo.soft(face * smoothly(0.45, 0.6, colour.max(2)), 1.2)
    red = colour[..., 0] - colour[..., 1]
    more = np.clip(photo.soft(red, 1) - np.median(red[face > 0.9]) - 0.01, 0, 1) * face
    photo.colour = colour + (more[..., None] * (0, 0.65, 0.60)).astype("f4")
    skin = np.median(colour[np.hypot(photo.x - 640, photo.y - 360) < 8], 0)
    photo.cover(photo.within(face, photo.oval((602, 352), (9, 15), 5)), skin * (0.96, 0.92, 0.90), 0.8)


def _swordmaid(photo):
    """Collar and shoulder, and smooth hair."""
    _complexion(photo)
    _collar(photo)
    skin = np.median(photo.colour[np.hypot(photo.x - 640, photo.y - 452) < 10], 0)
    for bone in ((609, 444), (673, 443)):  # dark spots
        photo.cover(photo.within(smoothly(0.05, 0.12, photo.tones()[2]), photo.oval(bone, (15, 8), 4)), skin, 0.85)
    photo.glaze(photo.stroke([(612, 408), (628, 419), (645, 421), (662, 413), (674, 400)], (6, 14, 17, 14, 5), 3.5),
                (0.60, 0.42, 0.35), 0.75)  # below her chin
    bright, tinted, warm = photo.tones()
    solid = photo.dense > 0.6
    face = photo.soft((warm > 0.13) & (bright > 0.38) & (photo.y > 334) & (photo.x < 572) & solid, 0.6)
    green = (tinted > 0.14) & (photo.colour[..., 1] > photo.colour[..., 0] - 0.02) & (bright > 0.35)
    jewels = smoothly(0.15, 0.45, photo.soft((green | (bright > 0.75)) & solid, 0.8))
    photo.cut([(562, 240), (556, 250), (550, 285), (552, 318), (558, 336), (567, 350), (573, 385), (575, 417),
               (552, 404), (500, 400), (500, 316), (528, 316), (528, 283), (540, 283), (540, 240)], np.maximum(jewels, face))
    photo.cut([(660, 208), (687, 227), (707, 252), (718, 290), (717, 318), (713, 338), (712, 372), (711, 418), (713, 426),
               (722, 427), (730, 430), (740, 433), (749, 437), (754, 453), (762, 453), (770, 438), (770, 208)],
              np.maximum(jewels, face))
    skin = photo.soft((warm > 0.1) & (bright > 0.4) & solid, 0.6)
    for gap in ([(583, 384), (596, 388), (600, 404), (599, 424), (583, 426)],  # thin kinked strands beside her neck
                [(699, 345), (705, 352), (705, 438), (694, 438), (676, 427), (662, 412), (664, 402), (682, 380)]):
        photo.cut(gap, np.maximum(jewels, skin))
    photo.cut([(686, 404), (703, 404), (703, 437), (684, 436)], skin)
    sunlit = photo.stroke([(702, 322), (699, 347), (688, 374), (672, 396), (657, 411)], (2, 5, 5, 4, 2), 1.8)
    photo.light(photo.within(photo.soft(photo.tones()[2] > 0.12, 0.6), sunlit), (1, 0.68, 0.34), 0.5)
    locks.painted(photo, [
        ([(570, 350), (561, 312), (561, 270), (581, 237), (610, 215)], (1.5, 6, 8, 8, 4), 520, 0.42),
        ([(582, 330), (569, 292), (575, 252), (594, 226), (612, 214)], (4, 8, 9, 6, 3), 330, 0.42),
        ([(600, 286), (597, 258), (607, 234), (620, 214)], (4, 8, 8, 3), 240, 0.45),
        ([(707, 344), (712, 304), (705, 266), (683, 237), (646, 215)], (1.5, 6, 8, 8, 4), 520, 0.42),
        ([(703, 316), (705, 284), (693, 250), (666, 227), (644, 214)], (4, 8, 9, 7, 3), 330, 0.42),
        ([(640, 258), (637, 238), (632, 215)], (16, 13, 7), 300, 0.5),
        ([(676, 270), (668, 244), (645, 216)], (9, 9, 4), 220, 0.5),
        ([(640, 254), (612, 272), (593, 308), (584, 352), (579, 400), (572, 446), (569, 486)],
         (3, 6, 7, 5, 3, 2, 0.6), 300, 0.30),
        ([(645, 254), (672, 268), (697, 300), (707, 345), (708, 396), (702, 446), (697, 482)],
         (3, 6, 6, 4, 2.5, 1.6, 0.5), 280, 0.30),
        ([(700, 322), (701, 352), (696, 392), (687, 434)], (2, 7, 13, 8), 300, 0.30),  # at her nape
        ([(588, 336), (591, 368), (594, 400), (597, 432)], (2, 5, 8, 5), 140, 0.30),
        ([(584, 330), (577, 380), (572, 440), (566, 500)], (3, 7, 11, 15), 14, 0.30),  # some are loose
        ([(706, 340), (711, 390), (712, 440), (716, 496)], (3, 6, 9, 12), 12, 0.30)],
                  (0.038, 0.031, 0.029), (0.44, 0.32, 0.21), (0.36, 0.25, 0.15), (0.10, 0.22),
                  jewels * ((photo.y < 236) | (photo.x < 563)))
    shade = photo.soft(photo.tones()[2] > 0.1, 1)
    for lock in ([(643, 262), (622, 282), (606, 316), (600, 356)], [(646, 262), (668, 282), (684, 316), (690, 354)]):
        photo.glaze(photo.within(shade, photo.stroke(lock, (6, 18, 16, 6), 5)), (0.76, 0.60, 0.52), 0.5)
    locks.painted(photo, [  # parted, it frames her face as far as the cheekbones
        ([(643, 253), (618, 268), (597, 304), (588, 344), (592, 380)], (2, 6, 6, 4, 2), 100, 0.30),
        ([(643, 254), (623, 272), (606, 300), (598, 326)], (2, 5, 5, 3), 46, 0.30),
        ([(643, 255), (631, 274), (620, 300), (616, 322)], (1.5, 4, 4, 2), 16, 0.30),
        ([(645, 253), (670, 268), (693, 304), (702, 342), (698, 378)], (2, 6, 6, 4, 2), 100, 0.30),
        ([(645, 254), (665, 272), (683, 300), (692, 326)], (2, 5, 5, 3), 46, 0.30),
        ([(645, 255), (657, 274), (669, 300), (674, 320)], (1.5, 4, 4, 2), 16, 0.30)],
                  (0.045, 0.036, 0.033), (0.34, 0.25, 0.16), (0.10, 0.07, 0.05), (0, 0.40), 0 * bright)
    photo.rimmed([(540, 190), (740, 190), (760, 400), (880, 520), (880, 640), (420, 640), (500, 430)], (1.0, 0.72, 0.36))


def _armour(photo):
    """The warrior's: sleeves have folds, and steel is not lost in the dark."""
    photo.creases([([(958, 640), (936, 655), (905, 664)], 7), ([(966, 690), (948, 697), (930, 700)], 6),
                   ([(92, 660), (112, 690), (132, 712)], 7), ([(84, 722), (106, 734), (126, 740)], 6),
                   ([(98, 782), (120, 778), (140, 768)], 6), ([(140, 622), (146, 655), (156, 690)], 7)],
                  (0.45, 0.26, 0.22), (1, 0.55, 0.38), 2.6, 0.55)
    steel = smoothly(640, 760, photo.y) * smoothly(335, 370, photo.x) * smoothly(715, 680, photo.x)
    steel = (steel * smoothly(0.02, 0.10, photo.colour.max(2)))[..., None]
    photo.colour = np.clip(photo.colour, 1e-4, 1) ** (1 - 0.22 * steel) * (1 + steel * (0.11, 0.10, 0.08))


def _champion(photo):
    """His face is lighter, with cheekbones and pores, and hair fills his crown."""
    bright, tinted, warm = photo.tones()
    skin = smoothly(0.22, 0.36, bright) * smoothly(0.05, 0.12, warm)
    skin *= smoothly(1.25, 0.9, np.hypot((photo.x - 585) / 85, (photo.y - 313) / 119))
    photo.colour *= 1 + (skin * (0.07 + 0.09 * smoothly(549, 610, photo.x)))[..., None] * (0.9, 1.25, 1.5)
    white = smoothly(0.20, 0.34, bright - tinted) * smoothly(0.30, 0.16, tinted)
    for eye in ((619, 279), (551, 280)):
        photo.light(photo.within(smoothly(0.14, 0.32, bright), photo.oval(eye, (20, 9), 4)), (1, 0.80, 0.66), 0.13)
        photo.light(photo.within(white, photo.oval(eye, (18, 6), 1.4)), (0.9, 0.85, 0.8), 0.22)
    for cheek, much in (([(517, 328), (537, 342), (549, 363), (539, 375), (522, 358)], 0.22),
                        ([(644, 325), (631, 338), (622, 360), (629, 371), (643, 356)], 0.16)):
        photo.glaze(photo.within(smoothly(0.3, 0.45, bright), photo.form(cheek, 6.8)), (0.55, 0.36, 0.28), much)
    photo.glaze(photo.oval((587, 379), (11, 2.4), 2.7), (0.60, 0.42, 0.34), 0.35)  # below his lip
    gold = photo.soft((tinted > 0.3) & (bright > 0.35), 0.5)
    hollow = photo.form([(539, 166), (540, 155), (552, 147), (567, 145), (582, 147), (593, 156), (594, 166)], 1)  # of his crown
    photo.cover(photo.within(1 - gold, hollow), (0.11, 0.07, 0.05))
    locks.painted(photo, [([(567, 166), (567, 155), (567, 143)], (28, 27, 22), 150, 0.4)],
                  (0.13, 0.08, 0.06), (0.06, 0.04, 0.03), (0, 0, 0), (0, 0.3), gold)
    grain = np.random.default_rng(2).normal(0, 1, skin.shape)
    grain = photo.soft(grain, 0.7) - photo.soft(grain, 1.8)  # pores
    photo.colour *= 1 + (0.015 / grain.std() * grain * skin)[..., None]


# What a finger moves, told as in `retouch`, and what is painted then; but for `HEADS` on the large photograph alone.
TOUCHES = {
    "champion": ([((0.01, 2.39), (1.05, 0.55), (0, -0.13), 0.25),  # hair begins lower, and sleeves are less wide
                  ((6.04, -4.41), (1.15, 1.84), (-0.53, 0.07)), ((-8.05, -4.98), (1.29, 1.84), (0.50, 0.02)),
                  ((4.98, -2.99), (0.88, 0.88), (-0.12, -0.09))], [_armour, _champion]),
    "archmage": ([((-0.4, 4.2), (3.2, 2.2), (0, -0.28), 0.65)],  # the crown sits in her hair, not on it
                 [_sleeve, _palm, _fingers, _arm, _archmage]),
    "swordmaid": ([((1.85, 1.15), (0.62, 1.0), (-0.20, 0), 0.15),  # her hair lies closer to her head
                   ((-2.25, 1.0), (0.66, 1.0), (0.22, 0), 0.15),
                   ((-1.12, -0.75), (0.45, 0.45), (0.14, 0), 0.1)],  # and her neck is slender
                  [_robe, _sheen, _swordmaid, _swords]),
}
HEADS = _champion, _archmage, _swordmaid
GROWN = {"archmage": 1, "swordmaid": 0.7}  # how much of the warrior's nose they get


def finished(name, near, picture, frame):
    """`picture`: colours and how dense they are, the upper row first; `frame`: where the face lies in it."""
    moves, touches = TOUCHES[name]
    hand = retouch.Hand(frame, 1)
    for move in moves:
        hand.push(*move)
    photo = Photograph(hand.done(picture), frame, *LARGE[name])
    for touch in touches:
        if not near or touch in HEADS:
            touch(photo)
    return _nose(photo.picture(), frame, GROWN[name]) if name in GROWN else photo.picture()


# Locks that fall over a veil: the picture's left one, then the right one.
LOCKS = {"archmage": ([(470, 315), (468, 355), (467, 383), (463, 429), (458, 466), (450, 540)],
                      [(558, 315), (563, 356), (565, 402), (566, 444), (560, 475), (549, 520), (545, 540)])}


def dressed(name, picture, frame, last):
    """What is worn over all that was painted: a veil behind her locks, or what throws a shadow on her. `last`: its own picture,
    of any size."""
    photo = Photograph(picture, frame, *LARGE.get(name, ((0, 0), 50)))
    last = np.dstack([last[..., :3] * last[..., 3:], last[..., 3]])
    last = cv2.resize(last, picture.shape[1::-1], interpolation=cv2.INTER_AREA)
    if name in LOCKS:
        left, right = (np.interp(photo.y, *np.transpose(way)[::-1]) for way in LOCKS[name])
        last *= (smoothly(-1, 1.5, photo.x - left) * smoothly(1, -1.5, photo.x - right))[..., None]
    else:
        low = np.roll(photo.soft(last[..., 3], 4), int(7 * photo.fine), 0)[..., None]
        photo.colour *= 1 - low * (0.38, 0.52, 0.54)
    if name == "swordmaid":  # the serpent vanishes in the shadow of her hair
        end = photo.form([(575, 372), (594, 378), (602, 402), (594, 400), (577, 388)], 3.5)
        last[..., :3] *= 1 - np.clip(1.5 * photo.whole(end), 0, 0.88)[..., None]
    below = photo.dense[..., None] * (1 - last[..., 3:])
    dense = last[..., 3:] + below
    return np.dstack([np.clip((last[..., :3] + photo.colour * below) / np.maximum(dense, 1e-3), 0, 1), dense])
