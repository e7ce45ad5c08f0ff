"""What happens to a photograph in the darkroom: grain goes, a brush goes over it, what shines lights the air around it."""
import os

import bpy
import cv2
import numpy as np

HAIR, SKIN, EYES = 1, 2, 3  # hair keeps its grain: it is what it is made of; skin has none; eyes stay sharp


def _shifted(a, dx, dy):
    return np.roll(np.roll(a, dy, 0), dx, 1)


def pixels(path, space="Non-Color"):
    image = bpy.data.images.load(path)
    image.colorspace_settings.name = space
    w, h = image.size
    a = np.empty(w * h * 4, "f4")
    image.pixels.foreach_get(a)
    bpy.data.images.remove(image)
    return a.reshape(h, w, 4)


def smooth(colour, guides, reach=3):
    """Grain is smoothed over what is one surface of one colour: `guides` hold colour and way of the surface, and how much
    a difference in each counts."""
    total = np.zeros(colour.shape[:2] + (1,), "f4")
    out = np.zeros_like(colour)
    calm = sum(_shifted(colour, x, y) for x in (-1, 0, 1) for y in (-1, 0, 1)) / 9
    for y in range(-reach, reach + 1):
        for x in range(-reach, reach + 1):
            far = ((_shifted(calm, x, y) - calm) ** 2).sum(2) * 80
            for guide, much in guides:
                far = far + ((_shifted(guide, x, y) - guide) ** 2).sum(2) * much
            w = np.exp(-far - (x * x + y * y) / (0.7 * reach * reach))[:, :, None]
            total += w
            out += w * _shifted(colour, x, y)
    return out / total


def brushed(picture, reach, sectors=8):
    """As a broad brush paints it: each spot takes the colour of whichever side of it is calmest."""
    picture = cv2.resize(picture, None, fx=2, fy=2, interpolation=cv2.INTER_CUBIC)
    r = round(2 * reach)
    y, x = np.mgrid[-r:r + 1, -r:r + 1].astype("f4")
    total = weight = 0
    for i in range(sectors):
        aside = np.angle(np.exp(1j * (np.arctan2(y, x) - 2 * np.pi * i / sectors)))
        side = np.exp(-(aside / (1.1 * np.pi / sectors)) ** 2 - (x * x + y * y) / (2 * (0.45 * r) ** 2))
        side[r, r] = 1
        side = (side / side.sum()).astype("f4")
        mean = cv2.filter2D(picture, -1, side)
        restless = np.sqrt(np.maximum(cv2.filter2D(picture * picture, -1, side) - mean * mean, 0).sum(2, keepdims=True))
        calm = (150 * restless + 1) ** -8
        total, weight = total + calm * mean, weight + calm
    return cv2.resize(total / weight, None, fx=0.5, fy=0.5, interpolation=cv2.INTER_AREA)


def blur(a, radius):
    """Three passes of a box are as good as a bell."""
    for _ in range(3):
        for axis in (0, 1):
            n = max(1, int(radius))
            padded = np.concatenate([np.repeat(a.take([0], axis), n + 1, axis), a, np.repeat(a.take([-1], axis), n, axis)],
                                    axis).cumsum(axis, dtype="f8")
            size = a.shape[axis]
            a = ((padded.take(range(2 * n + 1, 2 * n + 1 + size), axis) - padded.take(range(size), axis)) /
                 (2 * n + 1)).astype("f4")
    return a


def passes(folder):
    """Lets the renderer store what `develop` needs beside the picture."""
    scene = bpy.context.scene
    layer = scene.view_layers[0]
    layer.use_pass_normal = layer.use_pass_diffuse_color = layer.use_pass_emit = True
    layer.use_pass_object_index = True
    scene.use_nodes = True
    tree = scene.node_tree
    tree.nodes.clear()
    source = tree.nodes.new("CompositorNodeRLayers")
    shown = tree.nodes.new("CompositorNodeComposite")
    tree.links.new(source.outputs["Image"], shown.inputs["Image"])
    for name in ("Normal", "DiffCol", "Emit", "IndexOB"):
        file = tree.nodes.new("CompositorNodeOutputFile")
        file.base_path = folder
        file.format.file_format, file.format.color_depth = "OPEN_EXR", "16"
        file.file_slots[0].path = name
        tree.links.new(source.outputs[name], file.inputs[0])


def develop(path, folder, near, land):
    name = lambda p: os.path.join(folder, f"{p}{bpy.context.scene.frame_current:04d}.exr")
    picture = pixels(path)
    alpha = picture[:, :, 3:]
    colour = picture[:, :, :3] * alpha
    kind = pixels(name("IndexOB"))[:, :, :1]
    strands, bare, eyes = (blur((np.abs(kind - k) < 0.5).astype("f4"), 1) for k in (HAIR, SKIN, EYES))
    normal = pixels(name("Normal"))[:, :, :3]
    guides = [(normal, 6), (pixels(name("DiffCol"))[:, :, :3], 30),
              (np.repeat(alpha, 3, 2), 8)]
    grain, colour = colour, smooth(colour, guides)
    colour += strands * 0.55 * (grain - colour)
    colour += bare * (smooth(colour, guides, 4) - colour)
    thick = np.clip(2 * blur(strands, 3) - 0.8, 0, 1)  # not where single hairs cross a face
    colour *= 1 - 0.6 * thick * np.clip(5 * colour.mean(2, keepdims=True) - 0.5, 0, 1)  # black, whatever shines on it
    colour += bare * 0.28 * (colour - colour.mean(2, keepdims=True))  # blood under the skin
    # the land's light runs along whatever turns away from the viewer, most where it looks up
    rim = np.clip(1 + normal[:, :, 1:2], 0, 1) ** 3 * np.clip(0.6 + 0.6 * normal[:, :, 2:], 0, 1) * (1 - 0.85 * strands)
    colour = alpha - (alpha - np.minimum(colour, alpha)) * (1 - 0.55 * blur(rim * alpha, 1) * np.array(land, "f4"))
    unit = picture.shape[0] / 960
    painted = brushed(np.concatenate([colour, alpha], 2), 3 * (1 if near else unit))
    fine = np.minimum(1, eyes + 0.65 * bare)  # faces are painted with the finest brush
    painted += fine * (np.concatenate([colour, alpha], 2) - painted)
    colour, alpha = painted[:, :, :3], np.clip(painted[:, :, 3:], 0, 1)
    glow = np.minimum(pixels(name("Emit"))[:, :, :3], 6)
    air = 0.30 * blur(glow, 7 * unit) + 0.40 * blur(glow, 22 * unit) + 0.35 * blur(glow, 60 * unit)
    air = 1 - np.exp(-0.9 * air)
    most = air.max(2, keepdims=True)
    colour = 1 - (1 - np.clip(colour, 0, 1)) * (1 - air)
    all_ = alpha + (1 - alpha) * most
    colour = colour / np.maximum(all_, 1e-4)
    if not near:  # he stands in the mist of his land, and nothing ends at the picture's edge
        h, w = alpha.shape[:2]
        rise = np.clip((np.arange(h) / h - 0.005) / 0.08, 0, 1)[:, None, None]  # rows begin below
        side = np.clip(np.minimum(np.arange(w), w - 1 - np.arange(w)) / (0.05 * w), 0, 1)[None, :, None]
        top = np.clip((h - 1 - np.arange(h)) / (0.02 * h), 0, 1)[:, None, None]
        all_ = all_ * (rise * rise * (3 - 2 * rise)) * (side * side * (3 - 2 * side)) * top
    out = np.concatenate([colour, all_], 2)
    image = bpy.data.images.new("done", picture.shape[1], picture.shape[0], alpha=True)
    image.colorspace_settings.name = "Non-Color"
    image.pixels.foreach_set(np.clip(out, 0, 1).astype("f4").ravel())
    image.filepath_raw, image.file_format = path, "PNG"
    image.save()
