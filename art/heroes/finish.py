"""The last touches on heroes' photographs, painted where they are quicker than a lamp, a cut or a comb. All places are told as
they lie in the large photograph."""
import cv2
import numpy as np

import brush
import locks
from ways import smoothly, spline, unit


class Photograph(brush.Canvas):
    """A hero's, of any size: its places and widths are those of the large one."""

    def __init__(self, picture, corner, fine):
        super().__init__(picture[..., :3])
        self.dense, self.corner, self.fine = picture[..., 3].astype("f4"), np.asarray(corner, float), fine
        y, x = np.mgrid[:picture.shape[0], :picture.shape[1]].astype("f4")
        self.x, self.y = (x - self.corner[0]) / fine, (y - self.corner[1]) / fine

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

    def even(self, mask, size):
        """The colours that a mask leaves, without detail, also where it leaves none."""
        return self.soft(self.colour * mask[..., None], size) / np.maximum(self.soft(mask, size), 0.02)[..., None]

    def seen(self, x, y):
        """Colours and how dense they are, at other places."""
        full = np.dstack([self.colour * self.dense[..., None], self.dense])
        at = [(a * self.fine + c).astype("f4") for a, c in zip((x, y), self.corner)]
        return cv2.remap(full, *at, cv2.INTER_LINEAR, borderMode=cv2.BORDER_REPLICATE)

    def tones(self):
        """How bright each pixel is, how far from grey, how much it is like skin."""
        most = self.colour.max(2)
        return most, most - self.colour.min(2), self.colour[..., 0] - self.colour[..., 2]

    def creases(self, ways, dark, light, soft, much):
        """Folds of a sleeve, each dark beside a ridge that catches light."""
        for places, wide in ways:
            thick = wide * np.sin(np.pi * np.linspace(0.12, 0.98, 12))
            x, y = unit(np.subtract(places[-1], places[0]))
            below = np.add(places, 0.95 * wide * np.array((y, -x)) * (-1 if x > 0 else 1))
            self.glaze(self.stroke(places, thick, soft), dark, much)
            self.light(self.stroke(below, 0.7 * thick, 1.8), light, 0.2)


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
    photo.glaze(photo.stroke([(388, 612), (393, 650), (396, 690), (400, 736)], (3, 13, 17), 5), (0.28, 0.27, 0.50), 0.78)
    photo.light(photo.stroke([(352, 548), (305, 572), (262, 606)], (8, 20, 10), 8), (0.42, 0.47, 0.95), 0.30)
    photo.creases([([(372, 572), (322, 592), (262, 628)], 8), ([(378, 600), (330, 630), (276, 664)], 9),
                   ([(380, 628), (342, 664), (300, 696)], 7), ([(352, 556), (300, 570), (246, 604)], 6)],
                  (0.42, 0.38, 0.58), (0.50, 0.55, 1), 1.6, 0.78)
    photo.light(photo.stroke([(352, 552), (302, 574), (258, 602), (226, 634)], (10, 26, 24, 12), 8), (0.42, 0.48, 1), 0.46)
    photo.glaze(photo.stroke([(372, 592), (322, 616), (280, 642), (244, 676)], (8, 20, 22, 10), 6), (0.16, 0.15, 0.34), 0.85)


def _lining(photo):
    """What hangs open at the hand with the staff has folds and a hem of gold; behind it it is dark."""
    edge = [(219, 668), (238, 698), (253, 726), (273, 776), (286, 810), (304, 860), (322, 956)]
    photo.cover(photo.form([(283, 800), (304, 814), (326, 870), (348, 950), (322, 956), (303, 858)], 1.2), (0.06, 0.05, 0.27), 0.9)
    inside = photo.whole(photo.form([(213, 668), *edge, (283, 956), (262, 905), (236, 842), (205, 778)], 1.0))
    for way, wide, much in (([(222, 676), (240, 760), (272, 850), (297, 956)], (3, 9, 13), 0.75),
                            ([(212, 690), (221, 770), (250, 850), (284, 940)], (3, 8, 10), 0.6),
                            ([(234, 684), (262, 770), (290, 850), (314, 956)], (2, 7, 9), 0.6)):
        photo.glaze(photo.within(inside, photo.stroke(way, wide, 3)), (0.36, 0.33, 0.72), much)
        ridge = np.add(way, (7, -2))
        photo.light(photo.within(inside, photo.stroke(ridge, np.multiply(wide, 0.5), 2)), (0.62, 0.66, 1), 0.22)
    for shift, wide, gold in ((0, 3.4, (0.36, 0.26, 0.16)), (-0.5, 2.0, (0.68, 0.54, 0.36)), (-6, 0.6, (0.62, 0.52, 0.42))):
        photo.cover(photo.stroke(np.add(edge, (shift, 0)), (wide, wide), 0.4), gold)


def _collar(photo):
    """The mage's shirt closes below her lapels, and no pin sticks in them."""
    gap = photo.form([(572, 583), (577, 587), (601, 553), (598, 566), (585, 609), (564, 591), (569, 586)], 0.6)
    photo.cover(gap, (0.70, 0.67, 0.88))
    photo.glaze(photo.within(smoothly(574, 606, photo.y), gap), (0.55, 0.50, 0.74), 0.8)
    photo.cover(photo.stroke([(571, 585), (577, 594), (584, 604)], (1.6, 1.6), 0.4), (0.78, 0.62, 0.38), 0.9)
    photo.cover(photo.stroke([(594, 614.5), (601, 618), (609, 622.5)], (3.4, 3.4), 0.6), (0.80, 0.76, 0.86))


def _brow(photo):
    """The mage's nose stands out before the cheek behind it, and no single hair lies on her forehead."""
    skin = smoothly(0.35, 0.5, photo.colour.min(2))
    far = photo.form([(569, 334), (588, 330), (594, 322), (596, 345), (590, 378), (580, 384), (574, 368), (577, 360), (570, 350)], 3)
    photo.glaze(photo.within(skin, far), (0.62, 0.50, 0.70), 0.55)  # the cheek behind her nose lies in its shadow
    photo.light(photo.within(skin, photo.stroke([(561, 326), (564, 344), (567, 359)], (2, 3, 4), 2)), (0.95, 0.82, 0.88), 0.25)
    for brow in ([(512, 316.5), (527, 315), (545, 317.5)], [(568, 311), (579, 304), (593, 299.5)]):
        photo.glaze(photo.stroke(brow, (1.2, 3.0, 2.0), 0.8), (0.42, 0.30, 0.34), 0.7)
    skin = photo.soft(smoothly(0.45, 0.62, photo.colour.max(2)), 0.7)[..., None]
    even = photo.even(skin[..., 0], 4)
    for place in ([(545, 266), (549, 262), (560, 267), (560, 280), (553, 285), (547, 284), (544, 278)],
                  [(526, 369), (535, 368), (537, 380), (536, 394), (530, 400), (525, 388)]):  # nor a fold beside her mouth
        photo.colour += (even - photo.colour) * photo.whole(photo.form(place, 1.5))[..., None]


def _looks(photo, white, *eyes):
    """Small as a lady's eyes are, dark irises with a spark on them tell where she looks. Of each: the line of its lashes, the
    part of that over the opening, where the opening ends below, where the iris is, and how large."""
    for lashes, over, below, at, large in eyes:
        lid = lashes[slice(*over)]
        within = photo.whole(photo.form(lid + below, 0.5))
        photo.cover((within, ...), white, 0.85)
        for size, colour in ((5.7, (0.07, 0.038, 0.034)), (5.0, (0.24, 0.125, 0.075))):
            photo.cover(photo.within(within, photo.oval(at, (large * size, large * size), 0.5)), colour)
        photo.light(photo.within(within, photo.oval(np.add(at, (0.4, 2.2)), (3.4, 1.4), 0.7)), (0.62, 0.32, 0.16), 0.5)
        photo.cover(photo.within(within, photo.oval(at, (2.3, 2.3), 0.6)), (0.02, 0.012, 0.012))
        photo.glaze(photo.within(within, photo.stroke(np.add(lid, (0, 1.6)), (3, 4, 3), 0.9)), (0.45, 0.38, 0.46), 0.5)
        photo.cover(photo.stroke(lashes, (0.5, 1.5, 2.0, 2.2, 2.0, 1.5, 0.4), 0.5), (0.045, 0.028, 0.040), 0.92)
        photo.cover(photo.oval(np.add(at, (-2.2, -2.0)), (1.0, 0.9), 0.35), (1, 0.98, 1))


def _lotus(photo):
    """The mage looks at hers, and her skin is warm under the moon."""
    skin = smoothly(0.40, 0.55, photo.colour[..., 0]) * smoothly(-0.20, -0.10, photo.tones()[2])
    face = photo.soft(skin * smoothly(1, 0.8, np.hypot((photo.x - 560) / 90, (photo.y - 365) / 150)), 1)
    photo.colour = np.clip(photo.colour * (1 + face[..., None] * (0.060, 0.025, -0.055)), 0, 1)
    cheek = photo.stroke([(504, 335), (509, 370), (524, 402), (540, 418)], (12, 20, 18, 8), 6)
    photo.glaze(photo.within(face, cheek), (0.66, 0.50, 0.62), 0.55)
    photo.cover(photo.oval((537.5, 335.2), (3.2, 2.2), 0.8), (0.79, 0.63, 0.73), 0.8)
    _looks(photo, (0.90, 0.86, 0.92),
           ([(510, 338.5), (514, 337), (520, 335), (526, 333.4), (532, 332.2), (537, 330.3), (540, 328.6)], (0, 5),
            [(534.5, 335.5), (531, 339), (526, 341.2), (520, 342.2), (515, 341)], (529.2, 339.3), 0.9),
           ([(565.5, 328.5), (568, 325.5), (573, 323), (579, 321.8), (585, 320.8), (590, 319.3), (594.5, 317)], (0, 5),
            [(586, 325.5), (582, 328.4), (576, 329.8), (570, 330)], (581.9, 327.3), 0.9))


def _foe(photo):
    """The swordmaid looks at who comes."""
    _looks(photo, (0.82, 0.74, 0.69),
           ([(545, 270), (549, 273.2), (555, 273.2), (562, 273.2), (569, 275), (575, 278.5), (578, 283)], (1, 7),
            [(572, 284.8), (566, 285), (560, 284.4), (554, 281.2), (551, 277.5)], (563, 279.6), 1),
           ([(608, 288.5), (611.5, 285), (618, 283.2), (625, 283.2), (631, 284.8), (637, 286.8), (643, 285.6)], (0, 6),
            [(638, 290.5), (633, 294.6), (626, 296.3), (620, 295), (614, 291.8)], (622.8, 290.4), 1))


def _grip(photo):
    """Her hand on the staff is slim, with valleys between its knuckles; no thread lies across the lining beside it."""
    x, y = photo.x, photo.y
    thread = photo.whole(photo.form([(214, 708), (228, 708), (258, 716), (260, 734), (236, 732), (214, 722)], 0.8))[..., None]
    photo.colour += (photo.seen(x + 10, y + 25)[..., :3] - photo.colour) * thread
    hand = photo.whole(photo.form([(150, 653), (168, 637), (186, 634), (187, 721), (166, 711), (152, 691)], 2))
    for valley in ([(190, 661), (177, 663), (160, 669)], [(190, 686), (177, 684), (160, 681)],
                   [(187, 704), (176, 699), (162, 693)]):
        photo.glaze(photo.within(hand, photo.stroke(valley, (4, 5, 2), 1.6)), (0.60, 0.40, 0.52), 0.5)
    for ridge in ([(187, 651), (176, 655), (162, 663)], [(187, 674), (176, 674), (162, 675)],
                  [(187, 695), (176, 692), (162, 687)]):
        photo.light(photo.within(hand, photo.stroke(ridge, (3, 4, 2), 1.6)), (0.60, 0.45, 0.55), 0.18)
    near = smoothly(1, 0.55, np.hypot((x - 186) / 62, (y - 677) / 72))
    seen = photo.seen(x + near * 0.16 * np.minimum(x - 187, 0), y + near * 0.14 * (y - 677))
    photo.colour, photo.dense = seen[..., :3] / np.maximum(seen[..., 3:], 1e-3), seen[..., 3]
    near = smoothly(1, 0.25, np.hypot((x - 204) / 34, (y - 647) / 25))  # her first finger lies by the others
    seen = photo.seen(x, y - 8 * near)
    photo.colour, photo.dense = seen[..., :3] / np.maximum(seen[..., 3:], 1e-3), seen[..., 3]
    skin = smoothly(-0.14, -0.04, photo.tones()[2]) * smoothly(0.14, 0.28, photo.colour[..., 0])
    lit = photo.soft(skin, 0.8) * smoothly(1, 0.8, np.hypot((x - 186) / 48, (y - 677) / 54))
    photo.colour += (np.clip(photo.colour, 1e-4, 1) ** 0.72 * (1.02, 0.99, 1) - photo.colour) * lit[..., None]
    for gap, wide in (([(189, 666), (197, 665.5), (205, 664)], 8), ([(190, 684.5), (197, 684.5), (205, 683.5)], 6),
                      ([(190, 703), (197, 703), (204, 702)], 5)):  # and no staff is seen between them
        photo.cover(photo.stroke(gap, (wide, wide, 0.6 * wide), 0.9), (0.36, 0.23, 0.30))


def _satin(photo):
    """Silk has threads, and shines softer than lacquer."""
    blue = smoothly(0.10, 0.22, photo.colour[..., 2] - photo.colour[..., 0]) * smoothly(0.9, 1, photo.dense)
    silk = photo.soft(blue * smoothly(440, 480, photo.y) * ((photo.x < 780) | (photo.y > 690)), 0.8)  # but no lotus
    shine = smoothly(0.02, 0.16, (photo.colour - photo.soft(photo.colour, 9)).mean(2)) * smoothly(0.45, 0.8, photo.colour.max(2))
    photo.colour *= 1 - (0.30 * shine * silk)[..., None] * (1, 0.9, 0.45)
    threads = np.random.default_rng(3).normal(0, 1, silk.shape).astype("f4")
    threads = cv2.GaussianBlur(threads, (0, 0), sigmaX=0.5 * photo.fine, sigmaY=2.2 * photo.fine)
    photo.colour *= 1 + (0.022 / threads.std() * threads * silk)[..., None]


def _robe(photo):
    """The swordmaid's has broad folds instead of ribs between sleeve and front; its sleeves are lined with dark jade."""
    x, y = photo.x, photo.y
    left = lambda y: np.interp(y, (607, 657, 697, 737, 773, 805, 843, 887, 958), (459, 446, 442, 440, 433, 419, 402, 386, 368))
    right = lambda y: np.interp(y, (607, 687, 767, 867, 958), (516, 511, 500, 489, 483))
    across = (x - left(y)) / (right(y) - left(y))
    near = smoothly(-0.01, 0.04, across) * smoothly(1, 0.97, across) * smoothly(611, 637, y) * smoothly(892, 842, y)
    silk, steps = 0, np.arange(-39, 40, 3)
    weights = np.exp(-(steps / 17) ** 2 / 2)
    for step, weight in zip(steps, weights / weights.sum()):  # ribs run across: smoothed along the folds, they are gone
        at = np.clip(y + step, 611, 955)
        silk += weight * photo.seen(left(at) + across * (right(at) - left(at)), at)
    silk = photo.soft(silk, 1.5)
    dense = silk[..., 3]
    silk = silk[..., :3] / np.maximum(dense, 1e-3)[..., None] * (0.99 + 0.21 * np.sin(4.1 * np.pi * across + 0.6))[..., None]
    photo.colour += (silk - photo.colour) * near[..., None]
    photo.dense += (np.clip((dense - 0.3) / 0.45, 0, 1) - photo.dense) * near

    bright, _, warm = photo.tones()
    sleeves = (x > 140) & (x < 300) & (y > 690) | (x > 790) & (x < 960) & (y > 715)
    red, green = photo.colour[..., 0], photo.colour[..., 1]
    olive = smoothly(0.07, 0.03, green - red) * smoothly(0, 0.03, warm) * smoothly(1.15, 1.05, red / np.maximum(green, 0.02))
    jade = photo.colour.mean(2, keepdims=True) * (0.42, 1.30, 1.02)
    photo.colour += (jade - photo.colour) * photo.soft(olive * smoothly(0.46, 0.38, bright) * sleeves, 1)[..., None]


def _morning(photo):
    """It lies on the swordmaid's face, her skin is even also in its shadow, and her hair stays black."""
    bright, tinted, warm = photo.tones()
    dull = smoothly(0.62, 0.45, bright) * smoothly(0.22, 0.14, tinted) * smoothly(430, 380, photo.y)
    dull *= (photo.x > 200) & (photo.x < 725)
    photo.colour *= 1 - (0.42 * photo.soft(dull, 1) * smoothly(0.05, 0.3, bright))[..., None] * (1, 1.05, 1.0)
    skin = smoothly(0.16, 0.30, bright) * smoothly(0.03, 0.09, warm) * smoothly(0.8, 1, photo.dense)
    skin *= smoothly(1.15, 0.95, np.hypot((photo.x - 584) / 85, (photo.y - 323) / 125))
    skin *= smoothly(2.3, 1.9, photo.colour[..., 0] / np.maximum(photo.colour[..., 1], 0.05))  # no lips
    skin = photo.soft(skin, 0.8)[..., None]
    even = photo.even(skin[..., 0], 4)
    for cheek in ([(612, 305), (647, 298), (650, 338), (627, 371), (602, 378), (602, 338)],
                  [(567, 318), (580, 315), (576, 345), (562, 343)],
                  [(586, 226), (612, 221), (634, 230), (650, 246), (648, 261), (567, 256)]):
        photo.colour += 0.8 * (even - photo.colour) * photo.whole(photo.form(cheek, 3))[..., None] * skin
    photo.colour += (np.clip(photo.colour, 1e-4, 1) ** 0.84 * (1.03, 0.985, 0.95) - photo.colour) * skin
    photo.cover(photo.oval((548, 384), (9, 9.5), 1.5), (0.014, 0.011, 0.010))  # a lock curled there in the dark
    photo.dense *= 1 - photo.whole(photo.form([(385, 192), (445, 170), (462, 175), (476, 201), (470, 206), (446, 219), (424, 229),
                                               (405, 232), (392, 225)], 1))  # two wisps stuck out of what the wind has


def _serene(photo):
    """The swordmaid's brows are calm, no shadow smudges her nose, and her hair falls behind her ear instead of ending there."""
    bright, _, warm = photo.tones()
    skin = photo.soft(smoothly(0.50, 0.66, bright) * smoothly(0.08, 0.14, warm), 0.8)[..., None]
    even = photo.even(skin[..., 0], 5)
    for brow, calm in (([(549, 252.5), (560, 255.5), (571, 259.5), (582, 265.5)],
                        [(547.5, 258), (556, 256.6), (566, 258.2), (574, 261), (580.5, 264.2)]),
                       ([(603, 269.5), (615, 268), (630, 268), (641, 267.5), (651, 271)],
                        [(604, 271.4), (614, 269.2), (627, 267.2), (639, 267.4), (650, 270.6)])):
        gone = photo.whole(photo.stroke(brow, (7, 9, 9, 8), 1.3))[..., None]
        photo.colour += (even - photo.colour) * gone
        photo.cover(photo.stroke(calm, (1.2, 3.0, 3.4, 2.8, 0.7), 0.9), (0.13, 0.075, 0.060), 0.80)
    for smudge in (photo.oval((597, 316), (6, 9), 3), photo.oval((588, 326), (5, 3), 1.6)):
        photo.colour += (even - photo.colour) * (0.8 * photo.whole(smudge))[..., None]
    photo.light(photo.stroke([(593, 276), (587, 293), (578, 311)], (2, 4, 5), 1.8), (1, 0.86, 0.74), 0.30)  # along her nose
    photo.glaze(photo.stroke([(600, 281), (596, 298), (592, 314)], (3, 6, 7), 3), (0.70, 0.50, 0.43), 0.28)
    for nostril in ((575.5, 323.8), (588, 326.6)):
        photo.glaze(photo.oval(nostril, (2.8, 1.2), 0.8), (0.55, 0.30, 0.26), 0.5)
    contour = photo.within(skin[..., 0], photo.stroke([(657, 296), (651, 328), (640, 358)], (16, 24, 12), 6))
    photo.glaze(contour, (0.66, 0.47, 0.38), 0.6)  # and her cheek is slim
    lit = skin[..., 0] * smoothly(1, 0.7, np.hypot((photo.x - 578) / 62, (photo.y - 312) / 84))
    photo.colour += (np.clip(photo.colour, 1e-4, 1) ** 0.76 * (1.03, 0.985, 0.965) - photo.colour) * lit[..., None]
    below = photo.y - np.interp(photo.x, (560, 583, 600, 615, 630, 641, 650), (368, 381, 385, 383.5, 376, 363, 346))  # her jaw
    shade = smoothly(-0.5, 3, below) * np.exp(-np.clip(below, 0, None) / 17) * smoothly(566, 584, photo.x) * smoothly(656, 642, photo.x)
    photo.colour *= 1 + 0.60 * (photo.soft(shade * (warm > 0.1), 0.6))[..., None] * (np.array((0.56, 0.38, 0.32)) - 1)
    photo.light(photo.stroke([(600, 381), (615, 379), (629, 372), (639, 359)], (2, 4, 4, 2), 1.8), (1, 0.82, 0.68), 0.20)
    for cheek in ((553, 318), (622, 326)):
        photo.glaze(photo.within(skin[..., 0], photo.oval(cheek, (11, 9), 6)), (1, 0.80, 0.78), 0.55)
    lips = photo.stroke([(572, 350.5), (580, 352.5), (590, 351.5)], (0.8, 2.4, 0.8), 0.9)
    photo.light(lips, (1, 0.85, 0.80), 0.45)
    for way, wide, much in (([(572, 398), (598, 404), (634, 392)], (8, 26, 16), 0.55),  # below her jaw, and over her collarbones
                            ([(556, 446), (574, 458), (596, 468)], (2, 7, 3), 0.35),
                            ([(622, 470), (644, 464), (668, 452)], (3, 7, 2), 0.35)):
        photo.glaze(photo.within(warm > 0.1, photo.stroke(way, wide, 0.3 * max(wide))), (0.60, 0.40, 0.33), much)
    kept = photo.soft((photo.y > 440) | (photo.y < 319 + 0.15 * (photo.x - 700)), 1.2)
    falls = [(708, 300), (708, 322), (706, 350), (702, 384), (699, 414), (697, 442)]
    locks.painted(photo, [(falls, (9, 11, 11, 9, 6, 3), 260, 0.35)], (0.045, 0.034, 0.030), (0.16, 0.12, 0.08), (0, 0, 0), (0.15, 0.35), kept)
    away = [(717, 205), (719, 222), (723, 245), (726, 270), (727, 300), (724, 322), (760, 330), (760, 212)]
    photo.dense *= 1 - photo.whole(photo.form(away, 1.8))  # no short hairs stand off there, but some long ones
    beside = [(710, 308), (717, 330), (715, 370), (708, 440)]
    locks.painted(photo, [(beside, (2, 5, 8, 8), 26, 0.3)], (0.050, 0.038, 0.032), (0.20, 0.14, 0.09), (0, 0, 0), (0.4, 0.6),
                  photo.soft(photo.y > 440, 1))


def _poise(photo):
    """The swordmaid's neck is short, and her head a little smaller and more upright than it was taken."""
    x, y = photo.x, photo.y - 8 * smoothly(440, 384, photo.y)
    right = x - np.interp(photo.y, (164, 188), (704, 752))
    held = smoothly(446, 388, photo.y) * smoothly(196, 245, x) * smoothly(20, 0, right)  # no sword bends with it
    aside, up = (x - 607) / 0.955, (y - 412) / 0.955
    turn = np.radians(5)
    x = x + held * (607 + aside * np.cos(turn) - up * np.sin(turn) - x)
    y = y + held * (412 + aside * np.sin(turn) + up * np.cos(turn) - y)
    seen = photo.seen(x, y)
    photo.colour, photo.dense = seen[..., :3] / np.maximum(seen[..., 3:], 1e-3), seen[..., 3]
    photo.dense *= 1 - photo.whole(photo.form([(690, 100), (722.5, 100), (722.5, 168), (716, 174), (690, 174)], 0.7))  # nor shows twice


def _swords(photo):
    """The steel of those that fly behind her stands out from the sky; an even glow would be an outline."""
    ways = [(730, 156), (789, 22)], [(789, 237), (906, 82)], [(804, 337), (1005, 180)]
    near, around = (np.max([photo.whole(photo.stroke(way, (wide, wide), soft)) for way in ways], 0)
                    for wide, soft in ((40, 3), (110, 12)))
    steel = near * smoothly(0.6, 0.9, photo.dense)
    photo.colour **= (1 + 0.45 * steel)[..., None]
    photo.dense *= 1 - 0.5 * around * smoothly(0.7, 0.4, photo.dense)


def _armour(photo):
    """The warrior's: sleeves have folds, and steel is not lost in the dark."""
    photo.creases([([(958, 640), (936, 655), (905, 664)], 7), ([(966, 690), (948, 697), (930, 700)], 6),
                   ([(92, 660), (112, 690), (132, 712)], 7), ([(84, 722), (106, 734), (126, 740)], 6),
                   ([(98, 782), (120, 778), (140, 768)], 6), ([(140, 622), (146, 655), (156, 690)], 7)],
                  (0.45, 0.26, 0.22), (1, 0.55, 0.38), 2.6, 0.55)
    for k in (1, 2, 3):  # scales through which those below them had come: each is like the one at its left
        whole = photo.seen(photo.x + 33.5 * k, photo.y + 3.1 * k)[..., :3]
        place = np.array([(523, 759), (556, 760), (556, 785), (523, 785)]) - (33.5 * k, 3.1 * k)
        photo.colour += (whole - photo.colour) * photo.whole(photo.form(place, 0.6))[..., None]
    strap = photo.whole(photo.form([(471, 683.5), (526, 681.5), (526, 694.5), (471, 696.5)], 0.6))[..., None]  # and one lay over it
    photo.colour += (photo.seen(photo.x - 54.4, photo.y + 1.9)[..., :3] - photo.colour) * strap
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
    locks.painted(photo, [  # combed back from a soft hairline, with the sun on it
        ([(581, 209), (577, 190), (570, 167)], (38, 33, 22), 170, 0.42),
        ([(549, 217), (551, 192), (559, 168)], (6, 9, 8), 60, 0.42),
        ([(613, 216), (608, 190), (585, 167)], (6, 9, 8), 60, 0.42)],
                  (0.035, 0.026, 0.024), (0.34, 0.21, 0.12), (0, 0, 0), (0.15, 0.35), gold)
    locks.painted(photo, [([(581, 203), (581, 209), (580, 216)], (36, 37, 37), 90, 0.9)],
                  (0.10, 0.06, 0.045), (0, 0, 0), (0, 0, 0), (0.3, 0.75), gold)
    for spark in ((547, 279.5), (616, 278.5)):
        photo.glaze(photo.within(smoothly(0.55, 0.8, photo.colour.min(2)), photo.oval(spark, (4, 4), 0.8)), (0.86, 0.62, 0.46), 0.8)
    grain = np.random.default_rng(2).normal(0, 1, skin.shape)
    grain = photo.soft(grain, 0.7) - photo.soft(grain, 1.8)  # pores
    photo.colour *= 1 + (0.015 / grain.std() * grain * skin)[..., None]


def _planes(photo):
    """The warrior's hair throws a shadow on his forehead and ends in single strands; cheekbones stand out of his face."""
    skin = smoothly(0.30, 0.45, photo.colour[..., 0])
    line = [(541, 240), (548, 222), (562, 211), (582, 207), (604, 210), (618, 220), (626, 238)]
    photo.glaze(photo.within(skin, photo.stroke(line, (16, 22, 24, 22, 16), 6)), (0.42, 0.27, 0.22), 0.75)
    locks.painted(photo, [([(582, 200), (581, 212), (579, 225)], (40, 44, 46), 70, 0.5)],
                  (0.06, 0.04, 0.035), (0.20, 0.12, 0.07), (0, 0, 0), (0.2, 0.9), 0 * photo.x)
    for hollow, much in (([(517, 330), (536, 342), (548, 366), (537, 392), (520, 372)], 0.16),
                         ([(646, 322), (633, 342), (622, 368), (630, 392), (644, 366)], 0.08)):
        photo.glaze(photo.within(skin, photo.form(hollow, 7)), (0.56, 0.37, 0.29), much)
    for bone in ([(530, 318), (543, 326), (556, 330)], [(640, 312), (628, 322), (616, 328)]):
        photo.light(photo.within(skin, photo.stroke(bone, (5, 9, 4), 5)), (1, 0.73, 0.5), 0.16)


def _full(photo):
    """Cheeks are young: between its pores the warrior's skin has no furrow from nose or cheek to jaw."""
    bright, _, warm = photo.tones()
    skin = photo.soft(smoothly(0.28, 0.42, bright) * smoothly(0.08, 0.16, warm), 0.6)[..., None]
    for place, size in (([(606, 330), (622, 318), (640, 308), (644, 340), (634, 372), (620, 392), (608, 386), (612, 360)], 9),
                        ([(524, 312), (546, 326), (558, 345), (558, 366), (566, 392), (550, 394), (532, 366)], 9),
                        ([(606, 222), (622, 226), (632, 248), (624, 258), (606, 252)], 7)):
        even = photo.even(skin[..., 0], size)
        pores = 0.7 * (photo.colour - photo.soft(photo.colour, 1.1))
        photo.colour += (1.04 * even + pores - photo.colour) * (0.8 * skin * photo.whole(photo.form(place, 4))[..., None])


def _dome(photo):
    """Sun lies in a band across the warrior's combed hair: without it hair is a cap."""
    bright, tinted, _ = photo.tones()
    gold = photo.soft((tinted > 0.3) & (bright > 0.35), 0.5)
    locks.painted(photo, [([(529, 246), (533, 208), (560, 170)], (5, 11, 7), 60, 0.55),
                          ([(545, 226), (549, 194), (566, 168)], (8, 11, 7), 60, 0.52),
                          ([(626, 216), (622, 194), (594, 169)], (8, 12, 7), 70, 0.50),
                          ([(644, 236), (643, 204), (600, 170)], (5, 11, 7), 70, 0.48)],
                  (0.050, 0.034, 0.028), (0.42, 0.25, 0.13), (0, 0, 0), (0.3, 0.3), gold)
    locks.painted(photo, [([(655, 297), (648, 240), (618, 203)], (3, 8, 6), 110, 0.5)],  # over the skin at his temple
                  (0.050, 0.034, 0.028), (0.30, 0.18, 0.10), (0, 0, 0), (0.2, 0.5), 0 * photo.x)


def _scabbard(photo):
    """One sees the warrior's fingers around it."""
    bright, _, warm = photo.tones()
    hand = smoothly(0.10, 0.22, bright) * smoothly(0.05, 0.12, warm)
    hand *= smoothly(1, 0.6, np.hypot((photo.x - 762) / 52, (photo.y - 838) / 56))
    hand = photo.soft(hand * (photo.colour[..., 1] > 0.28 * photo.colour[..., 0]), 1)
    photo.colour += (np.clip(photo.colour, 1e-4, 1) ** 0.62 - photo.colour) * hand[..., None]


def _fringe(photo):
    """Two locks fall beside the warrior's forehead, or his hair would end there like a cap, and one before his ear."""
    skin = smoothly(0.30, 0.45, photo.colour[..., 0])
    for bag in ([(532, 292), (548, 297), (566, 293)], [(604, 292), (620, 296), (637, 290)]):
        photo.light(photo.within(skin, photo.stroke(bag, (3, 6, 3), 2.5)), (1, 0.66, 0.44), 0.20)
    beside = ([(575, 194), (560, 208), (546, 232), (538, 262), (533, 290)],
              [(588, 194), (606, 207), (622, 228), (632, 254), (638, 284)])
    for lock in beside:
        photo.glaze(photo.within(skin, photo.stroke(np.add(lock, (-3, 4)), (6, 8, 7, 5, 2), 3)), (0.50, 0.33, 0.27), 0.55)
    locks.painted(photo, [*((lock, (4, 6, 5, 4, 2), 64, 0.35) for lock in beside),
                          ([(648, 262), (655, 292), (655, 318), (651, 345), (652, 372), (658, 398)], (5, 7, 6, 5, 4, 2), 90, 0.4)],
                  (0.050, 0.034, 0.028), (0.40, 0.24, 0.13), (0, 0, 0), (0.1, 0.5), 0 * photo.x)


def _awake(photo):
    """Nothing is swollen below the warrior's eyes."""
    skin = photo.soft(smoothly(0.30, 0.42, photo.colour[..., 0]) * smoothly(0.10, 0.16, photo.tones()[2]), 0.6)[..., None]
    bare = skin * smoothly(0.55, 0.75, photo.colour[..., 0])[..., None]
    even = photo.even(bare[..., 0], 6)
    pores = 0.7 * (photo.colour - photo.soft(photo.colour, 1.0))
    for bag in ([(531, 289), (546, 293), (562, 291), (572, 287), (570, 300), (555, 309), (536, 303)],
                [(602, 288), (614, 292), (629, 291), (641, 286), (640, 300), (622, 308), (605, 301)]):
        photo.colour += (even + pores - photo.colour) * (0.75 * skin * photo.whole(photo.form(bag, 2.2))[..., None])


def _sunset(photo):
    """It lies along the warrior's hair."""
    hair = smoothly(0.42, 0.25, photo.colour[..., 0]) * smoothly(0.5, 0.95, photo.dense)
    strands = 0.55 + 0.9 * smoothly(0.02, 0.14, photo.colour.max(2))
    for way, wide, much in (([(604, 171), (632, 183), (652, 208), (662, 240), (665, 275), (660, 312)], (3, 4, 4, 4, 3, 2), 0.50),
                            ([(560, 178), (580, 183), (604, 180)], (5, 10, 5), 0.14),
                            ([(520, 105), (490, 113), (460, 137), (430, 172), (395, 212), (350, 242), (290, 262)],
                             (3, 9, 12, 13, 13, 12, 6), 0.30)):
        photo.light(photo.within(hair * strands, photo.stroke(way, wide, 2)), (1, 0.56, 0.26), much)


SHAPED = {  # last of all: one corner of his mouth knows who wins, and his chin is short; a lady's face is, too
    "champion": [((0.40, 0.02), (0.30, 0.22), (0.015, 0.055)), ((-0.40, 0.02), (0.28, 0.20), (0, 0.015)),
                 ((0, -0.78), (0.9, 0.55), (0, 0.05))],
    "archmage": [((0.05, -0.30), (1.1, 0.80), (0, 0.07), 0.45), ((-0.95, -0.15), (0.50, 0.75), (0.08, 0.02), 0.2)],
    "swordmaid": [((1.02, -0.10), (0.55, 0.85), (-0.09, 0.03), 0.2), ((0, -0.30), (1.1, 0.80), (0, 0.09), 0.45),
                  ((0.62, -0.50), (0.46, 0.48), (-0.11, 0.03)), ((-0.60, -0.48), (0.42, 0.46), (0.05, 0.03)),
                  ((0.30, 0.02), (0.20, 0.16), (0, 0.03)), ((-0.30, 0.02), (0.20, 0.16), (0, 0.03))]}
MOVED = [((0.01, 2.39), (1.05, 0.55), (0, -0.13), 0.25),  # his hair begins lower, and his sleeves are less wide
         ((6.04, -4.41), (1.15, 1.84), (-0.53, 0.07)), ((-8.05, -4.98), (1.29, 1.84), (0.50, 0.02)),
         ((4.98, -2.99), (0.88, 0.88), (-0.12, -0.09))]
FACE = [_champion, _full, _planes, _dome, _fringe, _sunset, _awake]  # the warrior's
TOUCHES = {"champion": [_armour, _scabbard, *FACE], "archmage": [_lining, _sleeve, _arm, _collar, _brow, _lotus, _grip, _satin],
           "swordmaid": [_robe, _morning, _serene, _foe, _swords, _poise]}
# where their mouths lie and how far apart their eyes are; what is touched from near
FACES = {"champion": ((586.3, 363.8), 68.1, FACE), "archmage": ((552.7, 390.0), 52.3, [_brow, _lotus]),
         "swordmaid": ((583.5, 346.9), 58.8, [_morning, _serene, _foe])}
EYES = {"champion": (1.04, 1.14), "archmage": (1.32, 1.44), "swordmaid": (1.31, 1.38)}  # how much broader and higher they get


def fresh(picture, frame):
    """A young woman's cheeks: no fold runs from her nose to her mouth, and no hard shadow lies beside it."""
    photo = Photograph(picture, (0, 0), frame.wide / 60)
    bright, _, warm = photo.tones()
    skin = smoothly(0.25, 0.42, bright) * smoothly(0.04, 0.10, warm) * smoothly(0.8, 1, photo.dense)
    lips = smoothly(1.75, 2.05, photo.colour[..., 0] / np.maximum(photo.colour[..., 1], 0.05))
    skin = photo.soft(skin * (1 - photo.soft(lips, 1)), 0.6)[..., None]
    bare = skin * smoothly(0.45, 0.75, bright)[..., None]  # what no shadow lies on
    even = photo.even(bare[..., 0], 7)
    for side in (-1, 1):
        cheek = np.array([(0.34, 0.50), (0.50, 0.62), (0.74, 0.50), (0.78, 0.10), (0.62, -0.28), (0.40, -0.26), (0.44, 0.02),
                          (0.38, 0.22)])
        places = frame.mouth + frame.wide * (cheek * (side, 1)) @ np.stack([frame.left, frame.up])
        photo.colour += (1.02 * even - photo.colour) * (0.85 * skin * photo.whole(photo.form(places / photo.fine, 3))[..., None])
    return photo.picture()


def covered(picture, frame):
    """No scalp is seen above her ear, where hair is bound up from both sides."""
    photo = Photograph(picture, (0, 0), frame.wide / 60)
    bright, _, _ = photo.tones()
    gap = np.array([(-2.07, 1.20), (-2.06, 1.50), (-1.98, 1.72), (-1.85, 1.72), (-1.82, 1.20), (-1.90, 1.155), (-1.99, 1.17)])
    places = frame.mouth + frame.wide * gap @ np.stack([frame.left, frame.up])
    gap = photo.whole(photo.form(places / photo.fine, 0.8)) * photo.soft(bright > 0.3, 0.7)
    hair = smoothly(0.30, 0.18, bright) * smoothly(0.8, 1, photo.dense)
    even = photo.even(hair, 5)
    photo.colour += (even - photo.colour) * gap[..., None]
    return photo.picture()


def bearded(picture, frame, colour, shine, long=0):
    """Two combed locks above a man's mouth, and one that falls `long` below it: few single hairs would look torn."""
    photo = Photograph(picture, frame.mouth, frame.wide / 60)
    ways = [([(2.5 * side, -11), (11 * side, -12.5), (21 * side, -7), (28 * side, 3), (31 * side, 17)], (1.5, 3, 2.8, 1.8, 0.8), 90,
             0.35) for side in (-1, 1)]
    if long:
        ways += [([(0, 10), (0, 20), (-1, 0.35 * long + 14), (-2, 0.7 * long + 10), (1, long)], (4, 7, 8, 6, 3), 200, 0.45),
                 ([(0, 12), (0, 22), (-1, 0.35 * long + 12), (-2, 0.6 * long + 8), (0, 0.8 * long)], (6, 10, 11, 8, 4), 90, 0.45)]
    locks.painted(photo, ways, colour, shine, (0, 0, 0), (0.2, 0.75), 0 * photo.x)
    return photo.picture()


YOUNG = [((0.05, -0.30), (1.1, 0.80), (0, 0.07), 0.45), ((0.66, -0.42), (0.45, 0.50), (-0.06, 0.02)),
         ((-0.66, -0.42), (0.45, 0.50), (0.06, 0.02))]  # other ladies': short, with a slim jaw


def finished(name, near, picture, corners, hero):
    """`picture`: colours and how dense they are, the upper row first; `corners`: where the body's lie in it."""
    corner, fine, touches, frame = np.zeros(2), len(picture) / 960, TOUCHES.get(name, ()), brush.Frame(corners)
    if near:
        mouth, wide, touches = FACES.get(name, (frame.mouth, frame.wide, ()))
        fine = frame.wide / wide
        corner = frame.mouth - fine * np.array(mouth)
    if name == "champion":
        picture = frame.moved(picture, MOVED)
    photo = Photograph(picture, corner, fine)
    for touch in touches:
        touch(photo)
    picture = photo.picture()
    if "combed" in hero:
        return bearded(picture, frame, **hero["combed"])
    young = near and not touches and hero.get("old", 0) < 0.5
    if young:
        picture = fresh(picture, frame)
    if young and hero["hair"] in ("buns", "rings"):
        picture = covered(picture, frame)
    eyes = np.array(EYES.get(name, (1.10, 1.16)))
    if near and name in EYES:  # from near they need not be so large to be seen
        eyes = 1 + 0.45 * (eyes - 1)
    return frame.moved(picture, SHAPED.get(name, YOUNG if young else []), eyes)
