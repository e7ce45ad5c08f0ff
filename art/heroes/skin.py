"""Skin, eyes, brows and what ladies paint on them."""
import os
import tempfile

import bpy
import numpy as np
from PIL import Image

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


def _parting():
    """Where the lips meet."""
    x, y, z = H.BASE.T
    return np.where(z > 1.36, np.exp(-((y - 6.604 - 0.1 * x * x) / 0.008) ** 2) * smoothly(0.27, 0.22, np.abs(x)), 0)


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


def _lids():
    """The upper lids: most at the lashes, less and less up to the fold, further at the outer corner."""
    edge = forge.curve(H.BASE[list(H.LASHLINE)], 60)
    d = H.BASE[:, None] - edge
    d[..., 0] = np.abs(H.BASE[:, :1]) - edge[:, 0]
    away = np.linalg.norm(d, axis=2)
    i = away.argmin(1)
    above = d[np.arange(len(d)), i, 1]
    return smoothly(0.11 + 0.07 * i / 59, 0.0, away.min(1)) * smoothly(-0.012, 0.0, above)


MASKS = {
    "nails": _nails,
    "beard": shaved,
    "neck": _under_jaw,
    "lips": _lips,
    "parting": _parting,
    "shirt": _under_armour,
    "blush": _both("cheek/cheek-volume-inflate"),
    "lids": _lids,
}


def _living(nodes, links, shader, colour, much):
    """Skin has pores that break its shine, and blood under it that is nowhere the same."""
    where = nodes.new("ShaderNodeTexCoord")

    def noise(scale, detail):
        n = nodes.new("ShaderNodeTexNoise")
        n.inputs["Scale"].default_value, n.inputs["Detail"].default_value = scale, detail
        links.new(where.outputs["Object"], n.inputs["Vector"])
        return n.outputs["Fac"]

    bump = nodes.new("ShaderNodeBump")
    bump.inputs["Strength"].default_value, bump.inputs["Distance"].default_value = much, 0.0012
    links.new(noise(520, 4), bump.inputs["Height"])
    links.new(bump.outputs[0], shader.inputs["Normal"])
    blood = nodes.new("ShaderNodeMapRange")
    blood.interpolation_type = "SMOOTHSTEP"
    blood.inputs[1].default_value, blood.inputs[2].default_value, blood.inputs[4].default_value = 0.40, 0.72, 0.9 * much
    links.new(noise(75, 6), blood.inputs[0])
    flush = nodes.new("ShaderNodeMixRGB")
    flush.blend_type = "MULTIPLY"
    flush.inputs[2].default_value = (0.92, 0.66, 0.60, 1)
    links.new(blood.outputs[0], flush.inputs[0])
    links.new(colour, flush.inputs[1])
    return flush.outputs[0]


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
    if "pores" in makeup:
        last = _living(nodes, links, shader, last, makeup["pores"])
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
        if name == "lips":  # moist
            gloss = nodes.new("ShaderNodeMapRange")
            gloss.inputs[3].default_value, gloss.inputs[4].default_value = 0.48, 0.34
            links.new(edge.outputs[0], gloss.inputs[0])
            links.new(gloss.outputs[0], shader.inputs["Roughness"])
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


def textured(thing, path, tint=None, rough=0.5, shine=0.25):
    m, nodes, links, shader = _material(thing.name)
    image = nodes.new("ShaderNodeTexImage")
    image.image = bpy.data.images.load(os.path.join(H.DATA, path))
    if tint:
        shader.inputs["Base Color"].default_value = (*tint, 1)
    else:
        links.new(image.outputs["Color"], shader.inputs["Base Color"])
    links.new(image.outputs["Alpha"], shader.inputs["Alpha"])
    shader.inputs["Roughness"].default_value, shader.inputs["Specular"].default_value = rough, shine
    thing.data.materials.append(m)
    return thing


def liner(who, wide=0.0008, wing=0.001):
    """A painted line along the upper lids, that ends in a small wing."""
    work = forge.Work("liner")
    for side, eye in ((1, "eye.L"), (-1, "eye.R")):
        edge = who.v[[np.argmin(np.linalg.norm(H.BASE - H.BASE[i] * (side, 1, 1), axis=1)) for i in H.LASHLINE]]
        centre = who.joint(eye)
        edge = edge + 0.0004 * unit(edge - centre)
        edge = np.concatenate([edge, [edge[-1] + wing * unit(edge[-1] - edge[-3]) + (0, 0.25 * wing, 0.2 * wing)]])
        way = forge.curve(edge, 40)
        t = np.linspace(0, 1, 40)
        work.add(forge.tube(way, wide * smoothly(0.0, 0.6, t) * smoothly(1.02, 0.8, t) + 1e-5, 8), "ink")
    return work.done()


def blossom(who):
    """Three red petals painted between her brows."""
    work, skin = forge.Work("blossom"), H.surface(who.rest)
    middle = (who.at_rest("eye.L") + who.at_rest("eye.R")) / 2
    for lean in (-1, 0, 1):
        petal = ((0.0004, 0.0245), (0.0026, 0.0285), (0.0036, 0.0335), (0.0030, 0.0370)) if lean else ((0, 0.0225), (0, 0.0415))
        way = H.onto(skin, middle + [(lean * x, 0, z) for x, z in petal], 0.0005) @ who.head[:3, :3].T + who.head[:3, 3]
        work.add(forge.horn(way, 0.0016, 0.25, who.head[:3, 1]), "rouge")
    return work.done()


def marks(who, lines):
    """What a blade or a finger with paint left: places beside his left eye (x to his left) and above it, how wide, of what."""
    work, skin = forge.Work("marks"), H.surface(who.rest)
    rng = np.random.default_rng(4)
    for line, wide, stuff in lines:
        way = np.insert(forge.curve(np.array(line, float), 60), 1, 0, 1)
        strokes = [(way, wide)]
        if stuff == "warpaint":  # many hairs of a brush that runs dry
            ends = 60 * (0.12 * rng.random(16) ** 2 + 0.03), 60 - 27 * rng.random(16) ** 2
            strokes = [(way[int(a):int(b)] + (0, 0, wide * z), 0.16 * wide) for a, b, z in zip(*ends, np.linspace(-1, 1, 16))]
        for p, r in strokes:
            p = H.onto(skin, who.at_rest("eye.L") + p[::4], 0.0001) @ who.head[:3, :3].T + who.head[:3, 3]
            work.add(forge.horn(p, r, 0.0004 / r, who.head[:3, 1], n=50, blunt=0.3), stuff)
    return [work.done()]


def iris(path, colour=(0.36, 0.20, 0.11), white=1.0):
    """The eyes' picture with an iris as painters see it: dark at its rim and under the lid, light flows in from below; `white`:
    how bright what surrounds it is."""
    eyes = Image.open(H.DATA + path).convert("RGBA").resize((1024, 1024), Image.LANCZOS)
    a = np.array(eyes, float) / 255
    a[..., :3] *= np.power(white, (0.8, 1.0, 1.1))
    y, x = np.mgrid[:1024, :1024] / 1024
    rng = np.random.default_rng(7)
    rays = np.convolve(rng.normal(0, 1, 2048), np.ones(7) / 7, "same")
    for cx, cy in ((0.7055, 0.2975), (0.2900, 0.7095)):
        r = np.hypot(x - cx, y - cy) / 0.1146
        fibre = rays[((np.arctan2(y - cy, x - cx) / 2 / np.pi + 0.5) * 2047).astype(int)]
        light = 0.55 + 0.75 * smoothly(-0.5, 0.9, (y - cy) / 0.1146) + 0.22 * fibre
        light *= smoothly(1.02, 0.80, r) * (1 + 0.5 * smoothly(0.62, 0.40, r)) * smoothly(0.33, 0.42, r)
        drawn = np.clip(light[..., None] * colour, 0.012, 1)
        a[..., :3] += smoothly(1.05, 0.97, r)[..., None] * (drawn - a[..., :3])
    out = os.path.join(tempfile.mkdtemp(), "eyes.png")
    Image.fromarray((np.clip(a, 0, 1) * 255).astype("u1")).save(out)
    return out
