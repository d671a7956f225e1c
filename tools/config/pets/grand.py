"""Companions of legend, large enough to be ridden: what they command shows from far away."""

from modelling import mix
from pets.anatomy import INK, Ball, Part, blush, eyes, legs, muzzle, smile, sparks

GOLD = "metal #ffcf4a"


def bolt(part, paint, place, size, turn):
    """Of lightning: two long strokes that pass each other."""
    flash = part.part("Bolt", place, turn)
    flash.add("cone 8", paint, (0.1 * size, 0.26 * size, 0), (0.34 * size, 0.76 * size, 0.14 * size), (0, 0, -16))
    flash.add("cone 8", paint, (-0.1 * size, -0.26 * size, 0), (0.34 * size, 0.76 * size, 0.14 * size), (0, 0, 164))


def saddle(body, place, size, cloth, trim=GOLD):
    """Who rides sits on it; a bag hangs on either side."""
    body.add("sphere 16", cloth, (place[0], place[1] - 0.07 * size, place[2]), (0.62 * size, 0.3 * size, 0.5 * size))
    body.add("hoop 0.15", trim, (place[0], place[1] - 0.09 * size, place[2]), (0.64 * size, 0.4 * size, 0.52 * size))
    body.part("Saddle", place)


def wolf():
    """Goes ahead of the thunder, and wears the cloud."""
    coat, dark, light, cloud, flash = "figure #4a5cae", "figure #2f3763", "figure #dbe4ff", "figure #f4f7ff", "glow #6ff0ff"
    pet = Part("Wolf")
    body = pet.part("Body", (0, 0.5, 0))
    trunk = Ball(body, coat, (0, 0.06, -0.06), (0.52, 0.5, 0.92))
    for up, ring, count, size in ((0.2, 0.3, 9, 0.27), (0.05, 0.25, 8, 0.27), (-0.1, 0.1, 3, 0.25)):
        body.around("sphere 10", cloud, count, ring, up, (size, size * 0.9, size), deep=0.72)
        for part in body.parts[-count:]:
            part["center"][2] = round(part["center"][2] + 0.2, 3)
    for side in (1, -1):
        place, turn = trunk.at(side * 104, 4, 0.015)
        bolt(body, flash, place, 0.3, (0, turn[1], side * 14))
    head = body.part("Head", (0, 0.28, 0.34))
    skull = Ball(head, coat, (0, 0.17, 0.08), (0.72, 0.58, 0.56))
    skull.stick_pair("sphere 16", "solid #dbe4ff", 40, -32, (0.3, 0.24, 0.08), 0, -0.02)
    for up, size in ((-14, 0.2), (-36, 0.18)):
        skull.grow_pair("cone 8", light, 80, up, (size, size * 1.15, 0.12), 0, -0.06)
    eyes(head, skull, "#4fe6ff", size=0.155, right=27, up=9, lid="solid #4a5cae", slant=-16)
    place, turn = skull.at(0, 48, 0.01)
    bolt(head, "glow #ffe45a", place, 0.17, (turn[0], 0, 8))
    head.add("capsule 1.5", light, (0, 0.04, 0.35), (0.2, 0.26, 0.15), (90, 0, 0))
    head.add("sphere 10", INK, (0, 0.09, 0.47), (0.1, 0.075, 0.07))
    jaw = head.part("Jaw", (0, 0.0, 0.22))
    jaw.add("capsule 1.5", light, (0, -0.02, 0.11), (0.17, 0.24, 0.08), (90, 0, 0))
    jaw.pair("cone 8", "solid #ffffff", (0.055, 0.035, 0.19), (0.035, 0.07, 0.035))
    ear = head.both("Ear", (0.23, 0.39, 0.02), (-10, 0, -18))
    ear.add("cone 8", coat, (0, 0.12, 0), (0.25, 0.38, 0.14))
    ear.add("cone 8", flash, (0, 0.09, 0.04), (0.13, 0.24, 0.08))
    tail = body.part("Tail", (0, 0.14, -0.44), (40, 0, 0))
    tail.add("egg 0.35", coat, (0, 0, -0.14), (0.22, 0.38, 0.22), (90, 0, 0))
    tip = tail.part("TailTip", (0, 0, -0.28), (16, 0, 0))
    for x, y, z, size in ((0, 0, -0.1, 0.4), (0.15, 0.03, -0.04, 0.27), (-0.15, -0.02, -0.06, 0.29), (0.03, 0.13, -0.2, 0.3),
                          (0, -0.08, -0.26, 0.26)):
        tip.add("sphere 10", cloud, (x, y, z), (size, size * 0.9, size))
    bolt(tip, "glow #ffe45a", (0, 0.0, -0.46), 0.36, (64, 0, 0))
    sparks(tip, (0, 0, -0.2), ["#7ff0ff", "#ffffff"], picture="Bolt", rate=3, size=(0.12, 0.24), spread=0.26, rise=0, life=(0.12, 0.25))
    legs(body, 0.5, (0.17, -0.04, 0.24), (0.17, 0, -0.3), 0.16, coat, dark, light)
    saddle(body, (0, 0.36, -0.12), 0.62, "figure #8a46b0")
    return pet


def turtle():
    """Carries a piece of the sea, with all that lives in it."""
    skin, dark, cream, foam = "figure #57c7a8", "figure #2f9a8c", "figure #fff0c8", "figure #ffffff"
    pet = Part("Turtle")
    body = pet.part("Body", (0, 0.34, 0))
    body.add("sphere 16", cream, (0, 0.02, 0), (0.92, 0.42, 1.06))
    body.add("hoop 0.15", GOLD, (0, 0.09, 0), (1.02, 0.9, 1.18))
    shell = Ball(body, "figure #2b7de0", (0, 0.13, 0), (0.9, 0.66, 1.04))
    for i in range(7):
        place, turn = shell.at(360 / 7 * i, 34, -0.005)
        body.add("cylinder 6 0.8", "figure #63c4ff" if i % 2 else "figure #429fee", place, (0.31, 0.06, 0.31), (turn[0] + 90, turn[1], 0))
    body.around("sphere 10", foam, 11, 0.47, 0.17, (0.15, 0.12, 0.15), deep=1.15)
    body.part("Wave", (0, 0.3, -0.28)).add("pets/wave", "figure #ffffff", (0, 0.29, 0), (0.94, 0.72, 0.72))  # it never breaks
    coral(shell, 96, 30, 0.3, "figure #ff7a9a")
    coral(shell, -112, 34, 0.26, "figure #ffa25a")
    place, turn = shell.at(-50, 34, 0.04)
    body.add("star 5 0.5", "figure #ffb03a", place, (0.24, 0.24, 0.1), (turn[0], turn[1], 12))
    head = body.part("Head", (0, 0.1, 0.48))
    head.add("capsule 1.5", skin, (0, 0.03, 0.02), (0.26, 0.36, 0.26), (50, 0, 0))
    skull = Ball(head, skin, (0, 0.2, 0.18), (0.58, 0.5, 0.5))
    eyes(head, skull, "#38b6ff", size=0.15, right=34, up=6)
    place, _ = skull.at(0, -12)
    snout = Ball(head, skin, (0, place[1] - 0.01, place[2] - 0.05), (0.34, 0.24, 0.2))
    snout.stick_pair("sphere 10", "solid #1f6a64", 14, 30, (0.025, 0.03, 0.02))
    smile(snout, "solid #1f6a64", -8, 0.17)
    head.part("Jaw", (0, place[1] - 0.08, place[2] - 0.06)).add("sphere 10", dark, (0, 0, 0.01), (0.2, 0.08, 0.14))
    blush(skull, "solid #ff9a8a", 48, -16, 0.11)
    skull.stick("sphere 10", "solid #2f9a8c", 0, 76, (0.3, 0.26, 0.05), 0, -0.01)
    crown = head.part("Crown", (0, 0.45, 0.14), (-8, 0, 0))
    for x, high, lean in ((0, 0.2, 0), (0.1, 0.15, -16), (-0.1, 0.15, 16)):
        crown.add("cone 8", GOLD, (x, high * 0.4, 0), (0.09, high, 0.08), (0, 0, lean))
        crown.add("sphere 10", "glow #dffcff", (x * 1.25, high * 0.92, 0), (0.07, 0.07, 0.07))
    fin = head.both("Ear", (0.27, 0.28, 0.1), (0, 24, 0))
    for i, turn in enumerate((-40, -66, -92)):
        fin.add("egg 0.35", "figure #7fe0ff" if i % 2 else "figure #4ab4f0", (0.05, 0.05 - 0.05 * i, -0.02),
                (0.08, 0.22 - 0.03 * i, 0.05), (0, 0, turn))
    tail = body.part("Tail", (0, -0.02, -0.5), (-10, 0, 0))
    tail.add("egg 0.9", skin, (0, 0, -0.08), (0.16, 0.26, 0.12), (-90, 0, 0))
    tail.part("TailTip", (0, 0, -0.14))
    legs(body, 0.34, (0.34, -0.05, 0.28), (0.32, -0.05, -0.3), 0.19, skin, skin, dark, toes=cream, thighs=1)
    sparks(body, (0, 0.4, 0), ["#bff4ff", "#ffffff"], picture="Ring", rate=3, size=(0.06, 0.14), spread=0.5, rise=-0.4, life=(0.9, 1.6))
    body.part("Saddle", (0, 0.46, 0.06))
    return pet


def coral(ball, right, up, size, paint):
    place, turn = ball.at(right, up, -0.02)
    branch = ball.part.part("Coral", place, (turn[0] + 62, turn[1], 0))
    branch.add("capsule 1.5", paint, (0, size * 0.4, 0), (size * 0.22, size, size * 0.22))
    branch.add("capsule 1.5", paint, (size * 0.2, size * 0.62, 0), (size * 0.18, size * 0.56, size * 0.18), (0, 0, -42))
    branch.add("capsule 1.5", paint, (-size * 0.18, size * 0.46, 0), (size * 0.17, size * 0.5, size * 0.17), (0, 0, 46))


def lion():
    """Where it lies down, it is noon."""
    coat, light, ember, white = "figure #ffc247", "figure #fff0c4", "figure #ff8a2e", "figure #fff8ea"
    pet = Part("Lion")
    body = pet.part("Body", (0, 0.54, 0))
    Ball(body, coat, (0, 0.06, -0.08), (0.58, 0.56, 0.98))
    body.add("sphere 16", light, (0, -0.02, 0.2), (0.48, 0.5, 0.46))
    head = body.part("Head", (0, 0.3, 0.4))
    skull = Ball(head, coat, (0, 0.19, 0.14), (0.74, 0.62, 0.56))
    mane = head.part("Mane", (0, 0.17, 0.04))
    mane.add("sphere 16", "figure #e8602a", (0, -0.04, -0.16), (0.88, 0.86, 0.6))
    mane.rays("egg 0.9", "figure #e8602a", 11, 0.5, (0, 0, -0.14), (0.3, 0.44, 0.24))
    mane.rays("egg 0.9", ember, 11, 0.45, (0, 0, 0.0), (0.27, 0.38, 0.2), 16)
    mane.rays("egg 0.9", "glow #ffd03a", 11, 0.39, (0, 0, 0.09), (0.17, 0.24, 0.14))
    eyes(head, skull, "#ff7a1a", size=0.155, right=27, up=6, lid="solid #ffc247", slant=-14)
    muzzle(head, skull, white, "solid #7a3a2e", size=0.34, nose_size=0.13, up=-14)
    blush(skull, "solid #ff9a5a", 47, -14, 0.11)
    skull.stick("sphere 10", "metal #ffcf4a", 0, 46, (0.19, 0.19, 0.05), 0, 0.0)
    skull.stick("sphere 10", "glow #fff6b0", 0, 46, (0.12, 0.12, 0.05), 0, 0.02)
    ear = head.both("Ear", (0.26, 0.42, 0.1), (0, 0, -34))
    ear.add("sphere 10", coat, (0, 0.04, 0), (0.2, 0.2, 0.11))
    ear.add("sphere 10", "solid #ff9a6a", (0, 0.035, 0.035), (0.11, 0.11, 0.06))
    sun = head.part("Sun", (0, 0.26, -0.24), (-8, 0, 0))
    sun.others["Spinning"] = {"speed": [0, 0, 24]}
    sun.add("hoop 0.06", GOLD, (0, 0, 0), (1.26, 1.26, 1.26), (90, 0, 0))
    sun.rays("cone 8", "glow #ffe06a", 12, 0.74, (0, 0, 0), (0.15, 0.26, 0.07))
    tail = body.part("Tail", (0, 0.16, -0.54), (40, 0, 0))
    tail.add("capsule 1.5", coat, (0, 0, -0.2), (0.1, 0.46, 0.1), (90, 0, 0))
    tip = tail.part("TailTip", (0, 0, -0.4), (20, 0, 0))
    tip.add("egg 0.35", ember, (0, 0, -0.1), (0.26, 0.36, 0.26), (-90, 0, 0))
    tip.add("egg 0.9", "glow #ffd03a", (0, 0.02, -0.2), (0.2, 0.36, 0.2), (-84, 0, 0))
    sparks(tip, (0, 0, -0.2), ["#fff2a0", "#ff9a2a"], rate=7, spread=0.12)
    legs(body, 0.54, (0.19, -0.05, 0.24), (0.19, 0, -0.32), 0.19, coat, coat, white, toes="solid #7a3a2e")
    for name in ("Fore", "Hind"):
        shin = next(part for part in body.children if part.name == f"Right{name}leg").children[0]
        shin.add("cylinder 10 0.8", GOLD, (0, -0.11, 0), (0.24, 0.09, 0.24))
    saddle(body, (0, 0.4, -0.12), 0.72, "figure #d8433a")
    return pet


RAINBOW = ("#ff6f9c", "#ff9f5a", "#ffe05a", "#6fe69a", "#5ad0ff", "#a98aff")


def drake():
    """Light fell into the right egg."""
    coat, belly, pearl = "figure #f3eeff", "figure #ffe3f4", "figure #c9b8ff"
    pet = Part("Drake")
    body = pet.part("Body", (0, 0.52, 0))
    trunk = Ball(body, coat, (0, 0.05, -0.06), (0.56, 0.56, 0.94))
    body.add("sphere 16", pearl, (0, 0.1, -0.12), (0.5, 0.53, 0.84))
    chest = Ball(body, belly, (0, -0.04, 0.16), (0.46, 0.48, 0.5), "sphere 16")
    for i, up in enumerate((34, 14, -6, -26, -46)):
        chest.stick("sphere 10", f"solid {mix(RAINBOW[i], '#ffffff', 0.35)}", 0, up, (0.3 - 0.03 * abs(i - 1), 0.13, 0.05), 0, -0.005)
    for i, up in enumerate((52, 74)):
        crystal(body, trunk.at(0, up, 0.05)[0], 0.24, -34, RAINBOW[i + 1])
    for i, up in enumerate((66, 40, 18)):
        crystal(body, trunk.at(180, up, 0.05)[0], 0.24 - 0.03 * i, -52 - 14 * i, RAINBOW[i + 3])
    head = body.part("Head", (0, 0.32, 0.4))
    head.add("capsule 1.5", coat, (0, 0.0, -0.08), (0.32, 0.5, 0.34), (34, 0, 0))
    skull = Ball(head, coat, (0, 0.24, 0.1), (0.68, 0.56, 0.56))
    eyes(head, skull, "#ff5ac8", size=0.17, right=30, up=6)
    place, _ = skull.at(0, -18)
    snout = Ball(head, coat, (0, place[1] + 0.02, place[2] - 0.06), (0.36, 0.24, 0.26))
    snout.stick_pair("sphere 10", "solid #b58ad8", 16, 34, (0.03, 0.025, 0.02))
    smile(snout, "solid #a070c0", -6, 0.17)
    head.part("Jaw", (0, place[1] - 0.06, place[2] - 0.08)).add("sphere 10", belly, (0, 0, 0.03), (0.22, 0.09, 0.16))
    blush(skull, "solid #ffa0cc", 50, -14, 0.12)
    horn = head.both("Ear", (0.17, 0.46, 0.02), (-34, 0, -20))
    horn.add("cylinder 6 0", "glow #7fe6ff", (0, 0.19, 0), (0.13, 0.44, 0.13))
    horn.add("cylinder 6 0.8", GOLD, (0, 0.0, 0), (0.19, 0.09, 0.19))
    for i, (up, paint) in enumerate(((58, RAINBOW[0]), (88, RAINBOW[1]))):
        crystal(head, skull.at(0, up, 0.04)[0], 0.2, -20 - 20 * i, paint)
    for i, up in enumerate((-2, -24)):
        skull.grow_pair("cone 8", pearl, 82, up, (0.14, 0.22 - 0.05 * i, 0.07), 0, -0.03)
    tail = body.part("Tail", (0, 0.06, -0.48), (24, 0, 0))
    tail.add("capsule 1.5", coat, (0, 0, -0.2), (0.26, 0.54, 0.26), (90, 0, 0))
    crystal(tail, (0, 0.15, -0.2), 0.17, -60, RAINBOW[5])
    tip = tail.part("TailTip", (0, 0, -0.42), (18, 0, 0))
    tip.add("capsule 1.5", pearl, (0, 0, -0.1), (0.17, 0.4, 0.17), (90, 0, 0))
    for x, long, turn, paint in ((0, 0.36, 0, RAINBOW[4]), (0.09, 0.27, 34, RAINBOW[0]), (-0.09, 0.27, -34, RAINBOW[2])):
        tip.add("cylinder 6 0", f"glow {paint}", (x, 0, -0.34 + abs(x)), (0.13, long, 0.1), (-90, -turn, 0))
    sparks(tip, (0, 0, -0.3), RAINBOW, rate=8, spread=0.16, rise=0.2)
    wings = body.part("Wings", (0, 0.24, 0.02))
    wings.others["ClipPlayer"] = {"clip": "pets/wings"}
    wing = wings.both("Wing", (0.16, 0, 0), (-32, -8, 30))
    wing.add("capsule 1.5", pearl, (0.34, 0.05, 0.05), (0.12, 0.78, 0.12), (0, 0, -80))
    for i, (out, long, turn) in enumerate(((0.76, 0.62, 76), (0.72, 0.72, 58), (0.6, 0.74, 42), (0.45, 0.7, 26), (0.28, 0.6, 10))):
        wing.add("egg 0.35", f"glow {RAINBOW[i]}" if i % 2 else f"figure {RAINBOW[i]}", (out, -0.01 * i, -0.16 - 0.03 * min(i, 3)),
                 (0.24, long, 0.05), (-90, -turn, 0))
    wing.add("cylinder 6 0", "glow #7fe6ff", (0.7, 0.17, 0.08), (0.09, 0.24, 0.09), (0, 0, -30))
    halo = head.part("Halo", (0, 0.84, 0.0), (-14, 0, 0))
    halo.others["Spinning"] = {"speed": [0, 40, 0]}
    for i, paint in enumerate(RAINBOW):
        angle = 60 * i
        gem = halo.part(f"Gem{i + 1}", (0, 0, 0), (0, angle, 0))
        gem.add("cylinder 4 0", f"glow {paint}", (0, 0.055, 0.34), (0.09, 0.13, 0.09))
        gem.add("cylinder 4 0", f"glow {paint}", (0, -0.045, 0.34), (0.09, 0.09, 0.09), (180, 0, 0))
    legs(body, 0.52, (0.19, -0.05, 0.22), (0.19, 0, -0.3), 0.18, coat, coat, pearl, toes="solid #ffffff")
    body.part("Saddle", (0, 0.34, -0.14))
    return pet


def crystal(part, place, size, lean, paint):
    part.add("cylinder 6 0", f"glow {paint}", place, (size * 0.5, size, size * 0.5), (lean, 0, 0))
