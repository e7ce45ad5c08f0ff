"""The painter's hand on a photograph: strokes, forms, and a finger that moves what is wet."""
import cv2
import numpy as np

import human as H
from ways import smoothly, unit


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


class Frame:
    """Where a face's parts lie: to the person's left, up, and how far apart the eyes are."""

    def __init__(self, corners):
        """`corners`: where the body's lie in the picture."""
        eyes = [corners[[np.argmin(np.linalg.norm(H.BASE - H.BASE[i] * (s, 1, 1), axis=1)) for i in H.LASHLINE]].mean(0)
                for s in (1, -1)]
        self.mouth, self.wide = corners[list(H.MOUTH)].mean(0), np.linalg.norm(eyes[0] - eyes[1])
        self.left = (eyes[0] - eyes[1]) / self.wide
        self.up = np.array([self.left[1], -self.left[0]])
        self.eyes = (np.array(eyes) - self.mouth) @ np.stack([self.left, self.up], 1) / self.wide

    def moved(self, picture, moves, eyes=(1, 1)):
        """Parts of it under a finger, told from the mouth in shares of the eyes' distance: where, how broad, which way, and how
        much of that stays firm. `eyes`: how much broader and higher they get."""
        y, x = np.mgrid[:picture.shape[0], :picture.shape[1]].astype("f4")
        from_mouth = np.stack([x, y], -1) - self.mouth
        p = np.stack([from_mouth @ self.left, from_mouth @ self.up], -1) / self.wide
        for at, wide, way, *firm in reversed(moves):
            at, way = np.array(at), np.array(way)
            near = smoothly(1, firm[0] if firm else 0, np.linalg.norm((p - at - way / 2) / wide, axis=-1))
            p = p - way * near[..., None]
        for eye in self.eyes:
            near = smoothly(1, 0.35, np.linalg.norm((p - eye) / (0.42, 0.34), axis=-1))
            p = p - (p - eye) * (1 - 1 / np.array(eyes)) * near[..., None]
        full = np.concatenate([picture[..., :3] * picture[..., 3:], picture[..., 3:]], -1)
        at = self.mouth + self.wide * (p @ np.stack([self.left, self.up]))
        out = np.clip(cv2.remap(full.astype("f4"), *np.moveaxis(at.astype("f4"), -1, 0), cv2.INTER_CUBIC), 0, 1)
        out[..., :3] /= np.maximum(out[..., 3:], 1e-3)
        return np.clip(out, 0, 1)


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
