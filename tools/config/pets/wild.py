"""Companions from farther away: each carries its element on itself."""

from pets.anatomy import Ball, Part, blush, eyes, legs, muzzle, sparks

def fox():
    """Its tail never goes out."""
    coat, dark, cream = "figure #f2643c", "figure #4c2a3c", "figure #fff0dc"
    pet = Part("Fox")
    body = pet.part("Body", (0, 0.31, 0))
    Ball(body, coat, (0, 0.03, -0.02), (0.33, 0.32, 0.56))
    body.add("sphere 16", cream, (0, 0.02, 0.16), (0.28, 0.31, 0.26))
    for x, turn in ((-0.07, 14), (0.07, -14), (0, 0)):
        body.add("cone 8", cream, (x, -0.09, 0.22), (0.14, 0.2, 0.12), (196, 0, turn))
    head = body.part("Head", (0, 0.15, 0.21))
    skull = Ball(head, coat, (0, 0.16, 0.06), (0.56, 0.44, 0.45))
    skull.stick_pair("sphere 16", cream, 40, -34, (0.25, 0.18, 0.08), 0, -0.015)
    for up, size in ((-10, 0.17), (-30, 0.13)):
        skull.grow_pair("cone 8", cream, 72, up, (size, size, 0.1), 0, -0.04)
    eyes(head, skull, "#ffae2e", size=0.13, right=27, up=9, lid="solid #f2643c", slant=-14)
    head.add("cone 8", cream, (0, 0.09, 0.32), (0.2, 0.2, 0.15), (90, 0, 0))
    head.add("sphere 10", "solid #2e2233", (0, 0.1, 0.42), (0.07, 0.055, 0.05))
    head.part("Jaw", (0, 0.05, 0.2)).add("capsule 1.5", cream, (0, -0.01, 0.05), (0.12, 0.16, 0.05), (90, 0, 0))
    skull.stick("egg 0.9", "glow #ff9a2a", 0, 46, (0.11, 0.19, 0.04))
    skull.stick("egg 0.9", "glow #ffe06a", 0, 42, (0.06, 0.1, 0.04), 0, 0.01)
    ear = head.both("Ear", (0.18, 0.33, 0.03), (-6, 0, -20))
    ear.add("cone 8", coat, (0, 0.1, 0), (0.23, 0.3, 0.12))
    ear.add("cone 8", "glow #ffb03a", (0, 0.075, 0.035), (0.12, 0.18, 0.07))
    ear.add("cone 8", dark, (0, 0.2, 0), (0.1, 0.13, 0.075))
    tail = body.part("Tail", (0, 0.08, -0.26), (34, 0, 0))
    tail.add("egg 0.35", coat, (0, 0, -0.15), (0.24, 0.36, 0.24), (90, 0, 0))
    tip = tail.part("TailTip", (0, 0, -0.26), (26, 0, 0))
    tip.add("egg 0.35", "glow #ff8a2a", (0, 0.0, -0.1), (0.27, 0.34, 0.27), (-90, 0, 0))
    tip.add("egg 0.9", "glow #ffc23a", (0, 0.02, -0.19), (0.22, 0.36, 0.22), (-82, 0, 0))
    for x, turn in ((0.07, 26), (-0.07, -26)):
        tip.add("egg 0.9", "glow #ffc23a", (x, 0.03, -0.17), (0.12, 0.24, 0.12), (-74, turn, 0))
    tip.add("egg 0.9", "glow #fff0a0", (0, 0.03, -0.2), (0.12, 0.2, 0.24), (-82, 0, 0))
    sparks(tip, (0, 0.05, -0.24), ["#ffe27a", "#ff7a2a"])
    legs(body, 0.31, (0.1, -0.03, 0.16), (0.1, -0.01, -0.18), 0.095, coat, dark, dark)
    body.part("Saddle", (0, 0.2, -0.04))
    return pet


def otter():
    """Floats on its back all morning, and keeps the hat."""
    coat, dark, cream = "figure #9a6444", "figure #6d4433", "figure #ffe9c8"
    pet = Part("Otter")
    body = pet.part("Body", (0, 0.25, 0))
    Ball(body, coat, (0, 0.03, -0.04), (0.38, 0.34, 0.66))
    body.add("sphere 16", cream, (0, -0.01, 0.12), (0.31, 0.3, 0.36))
    body.add("hoop 0.15", "figure #3fa4e8", (0, 0.13, 0.18), (0.34, 0.34, 0.32), (-60, 0, 0))
    body.add("roundBox 0.3", "figure #3fa4e8", (0.09, -0.01, 0.31), (0.1, 0.2, 0.04), (-14, 10, 12))
    body.add("roundBox 0.3", "figure #ffffff", (0.105, -0.085, 0.332), (0.105, 0.04, 0.045), (-14, 10, 12))
    head = body.part("Head", (0, 0.14, 0.22))
    skull = Ball(head, coat, (0, 0.15, 0.06), (0.56, 0.43, 0.45))
    skull.stick_pair("sphere 16", cream, 26, -38, (0.3, 0.2, 0.1), 0, -0.025)
    eyes(head, skull, "#46c8e0", size=0.13, right=30, up=11)
    muzzle(head, skull, cream, "solid #4a2c34", size=0.26, nose_size=0.095, up=-19)
    blush(skull, "solid #f5a08a", 48, -12)
    for up in (-8, -22):
        skull.stick_pair("capsule 1.5", dark, 64, up, (0.012, 0.15, 0.02), 80 + up, 0.01)
    ear = head.both("Ear", (0.22, 0.28, 0.02), (0, 0, -34))
    ear.add("sphere 10", coat, (0, 0.02, 0), (0.12, 0.12, 0.07))
    ear.add("sphere 10", "solid #e89a84", (0, 0.02, 0.025), (0.065, 0.065, 0.04))
    lily(head, (0.02, 0.37, 0.04), 0.48)
    tail = body.part("Tail", (0, 0.02, -0.3), (10, 0, 0))
    tail.add("capsule 1.5", coat, (0, 0, -0.12), (0.2, 0.32, 0.13), (90, 0, 0))
    tip = tail.part("TailTip", (0, 0, -0.22), (-10, 0, 0))
    tip.add("capsule 1.5", dark, (0, 0, -0.08), (0.16, 0.26, 0.08), (90, 0, 0))
    legs(body, 0.25, (0.13, -0.03, 0.15), (0.13, -0.01, -0.2), 0.1, coat, dark, dark)
    body.part("Saddle", (0, 0.2, -0.04))
    return pet


def duck():
    """Whoever carved it gave it wheels, and a key in its back."""
    paint, shade, beak, wood = "figure #ffd35a", "figure #f4b23a", "figure #ff8a2e", "figure #b98252"
    pet = Part("Duck")
    body = pet.part("Body", (0, 0.27, 0))  # the cart; what stands on it rocks
    body.add("roundBox 0.3", wood, (0, -0.1, 0), (0.31, 0.1, 0.64))
    body.add("roundBox 0.3", "figure #4aa8e0", (0, -0.07, 0), (0.26, 0.09, 0.56))
    for end, ahead in (("Front", 0.2), ("Back", -0.2)):
        wheel = body.both(f"{end}Wheel", (0.19, -0.155, ahead))
        wheel.add("cylinder 20", "figure #e2504a", (0, 0, 0), (0.23, 0.07, 0.23), (0, 0, 90))
        wheel.add("star 5 0.5", "solid #fff1c8", (0.034, 0, 0), (0.17, 0.17, 0.02), (0, 90, 0))
        wheel.add("sphere 10", "solid #ffcf4a", (0.045, 0, 0), (0.04, 0.06, 0.06))
    toy = body.part("Toy", (0, -0.03, 0))
    trunk = Ball(toy, paint, (0, 0.14, -0.02), (0.36, 0.3, 0.5))
    trunk.stick("sphere 16", "solid #ffe9a8", 0, -18, (0.24, 0.2, 0.08), 0, -0.02)
    head = toy.part("Head", (0, 0.23, 0.14))
    skull = Ball(head, paint, (0, 0.17, 0.04), (0.52, 0.46, 0.45))
    eyes(head, skull, "#5cc4fb", size=0.13, right=31, up=8)
    place, _ = skull.at(0, -14)
    head.add("egg 0.6", beak, (0, place[1] + 0.025, place[2] + 0.075), (0.3, 0.24, 0.085), (-98, 0, 0))
    jaw = head.part("Jaw", (0, place[1] - 0.02, place[2] - 0.02))
    jaw.add("egg 0.6", "figure #f2702a", (0, -0.012, 0.075), (0.24, 0.19, 0.06), (-84, 0, 0))
    blush(skull, "solid #ff9a5a", 50, -14)
    for turn, lean in ((-26, 20), (0, -6), (26, 12)):
        head.add("egg 0.35", shade, (turn * 0.0016, 0.43, -0.02), (0.07, 0.17, 0.05), (-24 - lean, 0, -turn))
    wing = toy.both("Wing", (0.165, 0.19, 0.06), (0, 5, 0))
    for down, long in ((0, 0.3), (-0.055, 0.25), (-0.1, 0.19)):
        wing.add("egg 0.35", shade if down else "figure #ffc348", (0.012 + down * 0.1, down, -0.1 - down * 0.3), (0.06, long, 0.11),
                 (-100, 0, 0))
    tail = toy.part("Tail", (0, 0.2, -0.24), (38, 0, 0))
    tail.add("egg 0.35", shade, (0, 0, -0.05), (0.17, 0.22, 0.08), (-90, 0, 0))
    key = toy.part("Key", (0, 0.25, -0.12), (52, 0, 0))
    key.add("capsule 1.5", "metal #ffcf4a", (0, 0, -0.07), (0.045, 0.2, 0.045), (90, 0, 0))
    key.pair("hoop 0.3", "metal #ffcf4a", (0.065, 0, -0.18), (0.14, 0.14, 0.14), (90, 0, 0))
    return pet


def lily(part, place, size):
    """The leaf is a hat, and the flower on it is what makes it one for Sundays."""
    hat = part.part("Lily", place, (-6, 0, 5))
    hat.add("sphere 16", "figure #4fae5c", (0, -0.015, 0), (size, 0.07, size * 0.94))
    hat.add("sphere 16", "solid #7fd873", (0, 0.0, 0), (size * 0.8, 0.06, size * 0.75))
    for count, far, up, wide, lean, paint in ((7, 0.17, 0.06, 0.13, 48, "figure #ff8fc0"), (5, 0.09, 0.09, 0.12, 22, "figure #ffc2dc")):
        hat.around("egg 0.35", paint, count, far * size, up, (wide * size * 2, size * 0.42, size * 0.12), lean=lean)
    hat.add("sphere 10", "glow #ffd84a", (0, 0.09, 0), (size * 0.2, size * 0.2, size * 0.2))


def bear():
    """Slept for so long that a wood began to grow on it."""
    coat, dark, cream, moss = "figure #8a6248", "figure #5f4236", "figure #f2dcb8", "figure #86b84a"
    pet = Part("Bear")
    body = pet.part("Body", (0, 0.4, 0))
    trunk = Ball(body, coat, (0, 0.06, -0.04), (0.66, 0.6, 0.86))
    body.add("sphere 16", cream, (0, 0.02, 0.19), (0.48, 0.48, 0.42))
    for right, up, size in ((180, 66, 0.5), (120, 50, 0.36), (-120, 50, 0.4), (60, 62, 0.3), (-50, 64, 0.34), (180, 28, 0.36),
                            (90, 26, 0.24), (-95, 24, 0.28)):
        trunk.stick("sphere 16", moss, right, up, (size, size * 0.9, 0.13), 0, -0.015)
    for right, up, size in ((150, 62, 0.2), (-128, 46, 0.16), (178, 34, 0.13)):
        toadstool(trunk, right, up, size)
    for right, up, paint in ((70, 40, "#fff3a0"), (-70, 42, "#ffffff"), (-160, 74, "#ffd0e6"), (105, 66, "#ffffff")):
        trunk.stick("sphere 10", f"solid {paint}", right, up, (0.055, 0.055, 0.05), 0, 0.055)
    head = body.part("Head", (0, 0.24, 0.32))
    skull = Ball(head, coat, (0, 0.17, 0.08), (0.76, 0.62, 0.6))
    eyes(head, skull, "#a8d84a", size=0.155, right=28, up=11)
    muzzle(head, skull, cream, "solid #3a2a2e", size=0.36, nose_size=0.13, up=-18)
    blush(skull, "solid #e88a6a", 46, -12, 0.13)
    skull.stick("sphere 16", moss, 0, 84, (0.46, 0.42, 0.14), 0, -0.02)
    skull.stick("sphere 10", moss, -24, 58, (0.22, 0.2, 0.1), 0, -0.015)
    ear = head.both("Ear", (0.3, 0.41, 0.02), (0, 0, -30))
    ear.add("sphere 16", coat, (0, 0.04, 0), (0.22, 0.22, 0.12))
    ear.add("sphere 10", cream, (0, 0.035, 0.035), (0.12, 0.12, 0.07))
    sprout = head.part("Sprout", (0.02, 0.5, 0.08), (0, 20, 6))
    sprout.add("capsule 1.5", "figure #5f9a3a", (0, 0.07, 0), (0.045, 0.2, 0.045))
    sprout.pair("egg 0.35", "figure #a4e04e", (0.1, 0.2, 0), (0.13, 0.25, 0.045), (0, 0, -58))
    tail = body.part("Tail", (0, 0.12, -0.44))
    tail.part("TailTip").add("sphere 10", dark, (0, 0, -0.03), (0.18, 0.18, 0.17))
    legs(body, 0.4, (0.2, -0.06, 0.22), (0.2, -0.04, -0.25), 0.21, coat, coat, dark, toes=cream, thighs=1.1)
    body.part("Saddle", (0, 0.38, -0.08))
    return pet


def toadstool(ball, right, up, size):
    ball.grow("capsule 1.5", "figure #fff0d8", right, up, (size * 0.45, size * 0.9, size * 0.45), 0, -0.02)
    place, turn = ball.at(right, up, size * 0.85)
    ball.part.add("sphere 16", "figure #e8503e", place, (size * 1.15, size * 0.7, size * 1.15), (turn[0] + 90, turn[1], 0))
    for side, ahead in ((0.3, 0.2), (-0.32, 0.1), (0.02, -0.36)):
        ball.part.add("sphere 10", "solid #ffffff", (place[0] + side * size, place[1] + size * 0.2, place[2] + ahead * size),
                      (size * 0.22,) * 3)


def owl():
    """Brings the evening, and keeps the stars that fall off it."""
    coat, light, deep, gold = "figure #6a5ac0", "figure #b9a8f0", "figure #41357f", "metal #ffd257"
    pet = Part("Owl")
    body = pet.part("Body", (0, 0.72, 0))
    trunk = Ball(body, coat, (0, 0, 0), (0.5, 0.56, 0.48))
    body.add("sphere 16", light, (0, -0.04, 0.08), (0.4, 0.44, 0.36))
    for row, (up, count) in enumerate(((4, 3), (-14, 4), (-32, 3))):
        for i in range(count):
            trunk.stick("sphere 10", "solid #8f7fdc", (i - (count - 1) / 2) * 17, up - 6, (0.075, 0.05, 0.03), 0, 0.02 - row * 0.002)
    head = body.part("Head", (0, 0.2, 0.03))
    skull = Ball(head, coat, (0, 0.16, 0.02), (0.62, 0.5, 0.5))
    skull.stick_pair("sphere 16", "solid #d9ccff", 25, -1, (0.3, 0.33, 0.06), 0, -0.012)
    eyes(head, skull, "#ffc52e", size=0.19, right=25, up=0, tall=1.15)
    head.part("Jaw", (0, 0.08, 0.25)).add("cone 8", gold, (0, 0, 0.02), (0.09, 0.13, 0.1), (160, 0, 0))
    ear = head.both("Ear", (0.2, 0.34, 0.04), (-6, 0, -40))
    ear.add("cone 8", deep, (0, 0.09, 0), (0.17, 0.32, 0.1))
    ear.add("cone 8", light, (0, 0.06, 0.03), (0.09, 0.2, 0.06))
    head.add("horn 200 0.3 0", "glow #ffe48a", (0, 0.4, 0.2), (0.24, 0.19, 0.07), (-34, 0, 172))
    wing = body.both("Wing", (0.21, 0.08, -0.02), (-38, 0, 16))
    wing.add("capsule 1.5", deep, (0.2, 0.02, 0.03), (0.1, 0.44, 0.1), (0, 0, 84))
    for i, (out, long, turn) in enumerate(((0.4, 0.42, 66), (0.35, 0.46, 46), (0.27, 0.44, 26), (0.17, 0.38, 8))):
        wing.add("egg 0.35", (coat, light)[i % 2], (out, -0.005 * i, -0.1), (0.17, long, 0.05), (-90, -turn, 0))
    for x, z in ((0.46, -0.08), (0.32, -0.16), (0.2, -0.1)):
        wing.add("star 4 0.6", "glow #fff2b0", (x, 0.035, z), (0.08, 0.08, 0.05), (90, 0, 0))
    tail = body.part("Tail", (0, -0.16, -0.16), (-20, 0, 0))
    for x in (-24, 0, 24):
        tail.add("egg 0.35", deep if x else coat, (x * 0.002, 0, -0.12), (0.13, 0.3, 0.05), (-90, -x, 0))
    claw = body.both("Claw", (0.1, -0.26, 0.04), (20, 0, 0))
    for turn in (-26, 0, 26):
        claw.add("capsule 1.5", gold, (turn * 0.0012, -0.03, 0.035), (0.045, 0.11, 0.045), (60, turn, 0))
    sparks(body, (0, -0.1, -0.1), ["#fff2b0", "#b9a8ff"], rate=3)
    body.part("Saddle", (0, 0.2, -0.04))
    return pet
