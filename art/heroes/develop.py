"""What happens to a photograph in the darkroom: grain goes, edges take the land's light, what shines lights the air around it."""
import os

import bpy
import numpy as np

import grain
from ways import smoothly

HAIR, SUNNY = 1, 2  # the index of hair, on whose edges no light runs, and of skin on whose edges lies the sun


def pixels(path, space="Non-Color"):
    image = bpy.data.images.load(path)
    image.colorspace_settings.name = space
    w, h = image.size
    a = np.empty(w * h * 4, "f4")
    image.pixels.foreach_get(a)
    bpy.data.images.remove(image)
    return a.reshape(h, w, 4)


def keep(picture, path):
    image = bpy.data.images.new("done", *picture.shape[1::-1], alpha=True)
    image.colorspace_settings.name = "Non-Color"
    image.pixels.foreach_set(np.clip(picture, 0, 1).astype("f4").ravel())
    image.filepath_raw, image.file_format = path, "PNG"
    image.save()
    bpy.data.images.remove(image)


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


def printed(colour, alpha, unit):
    """A print is crisp, and what turns away from the light is darker than what looks into it."""
    soft = lambda much: blur(colour * alpha, much * unit) / (blur(alpha, much * unit) + 1e-3)
    grey = colour.mean(2, keepdims=True)
    shape = 0.35 * (soft(1) - soft(20)) * np.clip(4 * grey * (1 - grey), 0, 1)
    return np.clip(colour + np.minimum(shape, 0.4 * shape) + 0.6 * (colour - soft(1)), 0, 1)


def develop(path, folder, near, land, fine, paint, sun=None):
    """`fine`: how many times larger than it is kept the picture was taken; `paint` draws on it."""
    name = lambda p: os.path.join(folder, f"{p}{bpy.context.scene.frame_current:04d}.exr")
    picture = pixels(path)
    alpha = picture[:, :, 3:]
    colour = picture[:, :, :3] * alpha
    index = pixels(name("IndexOB"))[:, :, :1]
    strands, sunny = (blur((np.abs(index - i) < 0.5).astype("f4"), 2) for i in (HAIR, SUNNY))
    strands = np.clip(4 * strands, 0, 1)  # few of them are enough
    dull = 1 - 0.85 * strands
    normal = pixels(name("Normal"))[:, :, :3]
    upright = lambda a: np.ascontiguousarray(a[::-1])
    shown = upright(pixels(name("DiffCol"))[:, :, :3]), upright(normal)
    clean = lambda a: grain.removed(upright(a), *shown)[::-1]
    colour, alpha = clean(colour), clean(np.repeat(alpha, 3, 2))[:, :, :1]
    # the land's light runs along whatever turns away from the viewer, most where it looks up
    rim = np.clip(1 + normal[:, :, 1:2], 0, 1) ** 3 * np.clip(0.6 + 0.6 * normal[:, :, 2:], 0, 1) * dull
    colour = alpha - (alpha - np.minimum(colour, alpha)) * (1 - 0.55 * blur(rim * alpha, 1) * np.array(land, "f4"))
    if sun:  # it stands behind his left shoulder, and draws a thin line along cheek and jaw
        turned = smoothly(0.25, 0.75, normal[:, :, :1]) * sunny * (1 - strands)
        line = smoothly(-0.50, -0.10, normal[:, :, 1:2]) * turned
        colour *= 1 - 0.25 * blur(smoothly(-0.90, -0.50, normal[:, :, 1:2]) * turned, 2) * np.array((0.6, 1, 1.1), "f4")
        colour = alpha - (alpha - np.minimum(colour, alpha)) * (1 - blur(line * alpha, 1) * np.array(sun, "f4"))
    # through gauze one sees the air, but nothing that moves behind it
    denser = (np.clip(1.8 * alpha, 0, 1) - alpha) * (1 - strands) * np.clip(4 * blur(alpha, 4) - 2, 0, 1)
    colour, alpha = colour + denser * 0.5 * np.array(land, "f4"), alpha + denser
    unit = picture.shape[0] / 960
    colour = paint(upright(printed(colour / np.maximum(alpha, 1e-3), alpha, unit)))[::-1]
    if not near:  # light falls on face and breast: below them colours are deeper, and stand out from the mist
        low = np.clip(1.1 - np.arange(len(colour)) / len(colour) / 0.45, 0, 1)[:, None, None]
        colour = np.clip(colour, 0, 1) ** (1 + 0.6 * low * low)
    colour = colour * alpha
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
    out = np.concatenate([colour * all_, all_], 2)
    h, w = (n // fine for n in all_.shape[:2])
    out = out.reshape(h, fine, w, fine, 4).mean((1, 3))
    out[:, :, :3] /= np.maximum(out[:, :, 3:], 1e-4)
    keep(out, path)
