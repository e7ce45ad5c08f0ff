"""Skin and what ladies paint on it."""
import bpy
import numpy as np

import forge
import human as H
from ways import smoothly, unit


def _material(name):
    m = bpy.data.materials.new(name)
    m.use_nodes = True
    return m, m.node_tree.nodes, m.node_tree.links, m.node_tree.nodes["Principled BSDF"]


def _felt(names):
    """Where targets move the skin, as a mask: they know lips, lids and cheeks."""
    d = [np.linalg.norm(H.target(n), axis=1) for n in names]
    return np.max([x / x.max() for x in d], axis=0)


def _both(name):
    return [name.replace("/", "/l-"), name.replace("/", "/r-")]


def _lips():
    """How far within the lips' edge a corner lies, in the base shape."""
    x, y, z = H.BASE.T
    s = np.abs(x) / 0.262
    over = 0.096 * np.clip(1 - s ** 1.7, 0, 1) - 0.020 * np.exp(-(s / 0.13) ** 2)
    under = 0.108 * np.clip(1 - s ** 2.4, 0, 1)
    inside = np.minimum(6.605 + over - y, y - 6.605 + under) / 0.03
    return np.where(z > 1.36, np.clip(0.5 + inside, 0, 1), 0)


def _under_armour():
    """Trunk and upper arms, where a shirt looks out."""
    x, y, z = H.BASE.T
    return smoothly(6.0, 5.85, y) * smoothly(3.2, 3.0, np.abs(x))


def shaved():
    """Where a man has shaved this morning."""
    x, y, z = H.BASE.T
    a = np.abs(x)
    high = 6.82 - 0.5 * np.clip(a - 0.22, 0, 0.3) + 0.9 * np.clip(a - 0.55, 0, 0.4)  # over the lip, below the cheek, to the ear
    return smoothly(0, 0.10, high - y) * smoothly(5.85, 6.10, y) * smoothly(-0.2, 0.2, z) * (1 - _lips())


def _under_jaw():
    """The neck, most where the jaw's shadow falls on it."""
    neck = [i for i, b in enumerate(H.BONES) if b["name"].startswith("neck")]
    return (H.PULL * np.isin(H.PULLED_BY, neck)).sum(1) * smoothly(5.55, 6.1, H.BASE[:, 1]) * smoothly(-0.3, 0.2, H.BASE[:, 2])


def _nails():
    """The upper side of each finger's end."""
    out = np.zeros(len(H.BASE))
    at = lambda bone, side, end="head": H.BASE[H.JOINTS[f"{bone}.{side}____{end}"]].mean(0)
    for side, turned in (("L", -1), ("R", 1)):
        radial = unit(at("finger2-1", side) - at("finger5-1", side))
        over = unit(np.cross(at("finger3-1", side) - at("wrist", side), radial)) * turned  # the hand's back
        for i in range(1, 6):
            a, b = (at(f"finger{i}-3", side, end) for end in ("head", "tail"))
            long, way = np.linalg.norm(b - a), unit(b - a)
            back = over if i > 1 else 0.5 * over + 0.8 * radial
            back = unit(back - way * (back @ way))
            d = H.BASE - a
            x, y, z = np.abs(d @ np.cross(way, back)), d @ back, d @ way / long
            out = np.maximum(out, smoothly(0.01, 0.05, y) * smoothly(0.42, 0.58, z) * smoothly(0.10, 0.075, x) *
                             (z < 1.6) * (y < 0.15))
    return out


MASKS = {
    "nails": _nails,
    "beard": shaved,
    "neck": _under_jaw,
    "shirt": _under_armour,
    "blush": _both("cheek/cheek-volume-inflate"),
}


def paint(body, used, makeup, **others):
    """`makeup`: colour and strength for each mask; `others` are masks of this person alone."""
    m, nodes, links, shader = _material("skin")
    sex, age = makeup["sex"], makeup.get("age", "young")
    image = nodes.new("ShaderNodeTexImage")
    image.image = bpy.data.images.load(
        H.DATA + f"skins/{age}_asian_{sex}/textures/{age}_lightskinned_{sex}_diffuse{3 if age == 'young' else 2}.png")
    colour = nodes.new("ShaderNodeMixRGB")  # its own colour, evened
    colour.inputs[0].default_value = makeup.get("even", 0.55)
    colour.inputs[2].default_value = (*makeup["tone"], 1)
    links.new(image.outputs["Color"], colour.inputs[1])
    last = colour.outputs[0]
    for name, targets in {**MASKS, **others}.items():
        if name not in makeup:
            continue
        tint, much, low, high = makeup[name]
        layer = body.data.attributes.new(name, "FLOAT", "POINT")
        layer.data.foreach_set("value", (targets() if callable(targets) else _felt(targets))[used].astype("f4"))
        a = nodes.new("ShaderNodeAttribute")
        a.attribute_name = name
        edge = nodes.new("ShaderNodeMapRange")
        edge.interpolation_type = "SMOOTHSTEP"
        edge.inputs[1].default_value, edge.inputs[2].default_value = low, high
        edge.inputs[4].default_value = much
        links.new(a.outputs["Fac"], edge.inputs[0])
        mix = nodes.new("ShaderNodeMixRGB")
        mix.inputs[2].default_value = (*tint, 1)
        links.new(edge.outputs[0], mix.inputs[0])
        links.new(last, mix.inputs[1])
        last = mix.outputs[0]
    crease = nodes.new("ShaderNodeAmbientOcclusion")  # skin that lies near skin is darker and redder
    crease.inputs["Distance"].default_value, crease.samples, crease.only_local = 0.010, 8, True
    depth = nodes.new("ShaderNodeMixRGB")
    depth.inputs[1].default_value, depth.inputs[2].default_value = (0.42, 0.16, 0.13, 1), (1, 1, 1, 1)
    links.new(crease.outputs["AO"], depth.inputs[0])
    shaded = nodes.new("ShaderNodeMixRGB")
    shaded.blend_type, shaded.inputs[0].default_value = "MULTIPLY", 1
    links.new(last, shaded.inputs[1])
    links.new(depth.outputs[0], shaded.inputs[2])
    last = shaded.outputs[0]
    links.new(last, shader.inputs["Base Color"])
    shader.inputs["Subsurface"].default_value = 1  # a mix would be noisy
    shader.inputs["Subsurface Radius"].default_value = (0.0036, 0.0013, 0.0007)
    links.new(last, shader.inputs["Subsurface Color"])
    shader.inputs["Specular"].default_value = 0.42
    body.data.materials.append(m)


def blossom(who):
    """Three red petals painted between her brows."""
    work, skin = forge.Work("blossom"), H.surface(who.rest)
    middle = (who.at_rest("eye.L") + who.at_rest("eye.R")) / 2
    for lean in (-1, 0, 1):
        petal = ((0.0004, 0.0245), (0.0026, 0.0285), (0.0036, 0.0335), (0.0030, 0.0370)) if lean else ((0, 0.0225), (0, 0.0415))
        way = H.onto(skin, middle + [(lean * x, 0, z) for x, z in petal], 0.0005) @ who.head[:3, :3].T + who.head[:3, 3]
        work.add(forge.horn(way, 0.0016, 0.25, who.head[:3, 1]), "rouge")
    return work.done()
