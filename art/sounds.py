"""Short effects and three calm loops, made from sines and filtered noise."""
import io
import wave

import numpy as np

RATE = 22050


def time(seconds):
    return np.arange(int(RATE * seconds)) / RATE


def glide(start, end, seconds, curve=1.0):
    """Phase of a tone that moves from one pitch to another."""
    t = time(seconds)
    pitch = start + (end - start) * (t / seconds) ** curve
    return 2 * np.pi * np.cumsum(pitch) / RATE


def fade(seconds, attack=0.005, decay=3.0):
    """Quick start, then a fall; nothing is left at the end."""
    t = time(seconds)
    return np.minimum(t / attack, 1) * np.exp(-decay * t / seconds) * np.minimum((seconds - t) / 0.02, 1)


def swell(seconds, peak=0.5):
    t = time(seconds) / seconds
    return np.where(t < peak, t / peak, (1 - t) / (1 - peak)) ** 1.5


def noise(seconds, low, high, seed=1):
    """Noise between two pitches; it joins its own beginning, so it can loop."""
    count = int(RATE * seconds)
    spectrum = np.fft.rfft(np.random.default_rng(seed).standard_normal(count))
    pitch = np.fft.rfftfreq(count, 1 / RATE)
    spectrum *= np.exp(-np.maximum(0, low - pitch) / (low * 0.25 + 1)) * np.exp(-np.maximum(0, pitch - high) / (high * 0.25))
    out = np.fft.irfft(spectrum, count)
    return out / np.abs(out).max()


def pluck(pitch, seconds=0.35, bright=0.5):
    """A small harp string."""
    t = time(seconds)
    tones = sum(bright ** i / (i + 1) * np.sin(2 * np.pi * pitch * (i + 1) * t) * np.exp(-t * (5 + 5 * i) / seconds * 0.6) for i in range(5))
    return tones * fade(seconds, 0.003, 3.5)


def bell(pitch, seconds=0.9):
    t = time(seconds)
    return sum(a * np.sin(2 * np.pi * pitch * r * t) * np.exp(-t * d) for r, a, d in ((1, 1, 3), (2.0, .5, 4.5), (2.76, .35, 6), (5.4, .16, 10))) * fade(seconds, 0.002, 1.5)


def mix(*layers):
    """(start, sound) pairs laid over one another."""
    length = max(int(at * RATE) + len(sound) for at, sound in layers)
    out = np.zeros(length)
    for at, sound in layers:
        start = int(at * RATE)
        out[start:start + len(sound)] += sound
    return out


def tune(pitches, step, instrument=pluck, seconds=0.4):
    return mix(*((i * step, instrument(p, seconds)) for i, p in enumerate(pitches)))


def thump(pitch, seconds, grit, seed):
    body = np.sin(glide(pitch, pitch * 0.4, seconds, 0.5)) * fade(seconds, 0.002, 5)
    return body + grit * noise(seconds, 300, 2600, seed) * fade(seconds, 0.001, 14)


def blow(body, wood, seed):
    """A thump with the crack that small loudspeakers can play: dry wood, or leather."""
    seconds = 0.025
    crack = noise(seconds, 1500, 4000, seed) * fade(seconds, 0.001, 3 if wood else 1.6)
    if wood:
        crack = 0.6 * crack + 0.5 * np.sin(glide(2300, 1900, seconds)) * fade(seconds, 0.001, 4)
    return mix((0, body), (0, crack * 0.75 * np.abs(body).max() / np.abs(crack).max()))


def swung(sound, seed):
    """After the short whistle of a leg that comes flying."""
    return mix((0, 0.35 * whoosh(0.08, 1400, 3600, seed, 0.7)), (0.04, sound))


def blast(seconds, deep, seed, bright=0.35):
    return np.sin(glide(deep * 2, deep * 0.5, seconds, 0.4)) * fade(seconds, 0.004, 4) + 0.9 * noise(seconds, 40, 900, seed) * fade(seconds, 0.004, 4.5) + \
        bright * noise(seconds, 900, 5000, seed + 1) * fade(seconds, 0.002, 12)


def gravel(count, start, step, seed):
    """Stones that fall, one after the other."""
    dice = np.random.default_rng(seed)
    for i in range(count):
        pitch = dice.uniform(1100, 2600)
        yield start + i * step + dice.uniform(0, step * 0.6), (noise(.04, 900, 4500, seed + i) + np.sin(glide(pitch, pitch * .7, .04))) * fade(.04, .001, 5) * dice.uniform(.25, .5)


def whoosh(seconds, low, high, seed, peak=0.4):
    return noise(seconds, low, high, seed) * swell(seconds, peak)


def shot(start, end, seconds, low, high, seed):
    return 0.7 * np.sin(glide(start, end, seconds, 0.6)) * fade(seconds, 0.01, 3.5) + 0.6 * whoosh(seconds, low, high, seed, 0.15)


def rising(start, end, seconds, wobble):
    t = time(seconds)
    shake = 0.75 + 0.25 * np.sin(2 * np.pi * (4 + wobble * t / seconds) * t)
    return (np.sin(glide(start, end, seconds, 1.6)) + 0.4 * np.sin(glide(start * 1.5, end * 1.5, seconds, 1.6))) * shake * swell(seconds, 0.85)


C, D, E, G, A = 523.25, 587.33, 659.25, 783.99, 880.0
EFFECTS = [   # in the order of their numbers; the second value is the loudness of the highest point
    (tune((G, C * 2), .07), .6),                                                                     # thing picked up
    (noise(.09, 90, 700, 3) * fade(.09, .004, 7), .5),                                               # step
    (blow(thump(170, .16, .5, 5), True, 71), .7), (swung(blow(thump(130, .18, .4, 6), True, 72), 73), .7),   # light punch, light kick
    (whoosh(.5, 300, 1800, 7), .5), (.6 * np.sin(glide(260, 520, .16)) * fade(.16, .01, 3) + .3 * whoosh(.16, 400, 2000, 8), .5),  # flight, jump
    (mix((0, whoosh(.14, 500, 3000, 9) * .5), (.05, pluck(C, .3)), (.11, pluck(G, .35))), .5),        # panel opens
    (mix((0, pluck(G, .22)), (.06, pluck(C, .3))), .5), (thump(620, .07, .25, 10), .55),              # closes, button
    (blow(thump(210, .2, .8, 11), False, 74), .85), (swung(blow(thump(150, .24, .7, 12), False, 75), 76), .85), (thump(820, .05, .2, 13), .45),    # hard punch, hard kick, row
    (mix((0, noise(.07, 900, 4200, 14) * fade(.07, .002, 6)), (.09, noise(.06, 900, 4200, 15) * fade(.06, .002, 6)), (.16, pluck(E, .25)), (.23, pluck(A, .35))), .55),  # bean eaten
    (np.sin(glide(380, 620, .09)) * fade(.09, .006, 3), .45),                                        # dialog
    (shot(700, 300, .35, 500, 2500, 16), .6), (shot(480, 900, .4, 200, 1200, 17), .6), (shot(300, 140, .45, 900, 5000, 18), .6),  # shots: plain, water, steam
    (blast(.6, 70, 19, 1.05), .85), (mix((0, blast(.8, 58, 21, .8)), *gravel(8, .2, .08, 77)), .85), (whoosh(.9, 200, 2400, 23, .3) + .4 * np.sin(glide(220, 440, .9)) * swell(.9, .3), .6),  # two explosions, wave of wind
    (tune((C, E, G, C * 2), .06), .55), (mix((0, bell(C * 3, .7)), (.03, bell(E * 3, .7)), (0, whoosh(.5, 2000, 7000, 25, .1) * .6)), .6),  # healed, flash
    (tune((C / 2, G / 2, C, E, G, C * 2), .13, bell, 1.0), .6), (sum(a * np.sin(2 * np.pi * p * time(2.2)) * np.exp(-time(2.2) * d) for p, a, d in ((98, 1, 1.4), (147, .6, 1.8), (233, .5, 2.4), (351, .3, 3.5), (527, .2, 5))) * fade(2.2, .01, .5), .75),  # back to life, gong
    (whoosh(.14, 800, 4200, 27), .4), (mix((0, blast(.9, 52, 29, .8)), (.25, blast(1.6, 40, 86, .9)), (.3, .3 * noise(1.5, 120, 1400, 88) * fade(1.5, .1, 2.5))), .95),   # light steps, great explosion
    ((np.sin(glide(1200, 900, .7)) + .5 * np.sign(np.sin(glide(300, 225, .7)))) * swell(.7, .15) * .6 + .3 * whoosh(.7, 1500, 6000, 31, .15), .6), (rising(180, 720, 1.4, 14), .55),  # beam, charge
    (thump(980, .05, .15, 33), .45), (mix((0, bell(G * 2, .5)), (.08, bell(C * 4, .6))), .5),          # album: row, card
    (mix((0, whoosh(.3, 600, 2200, 35, .8) * .5), (.3, blast(.3, 120, 37) * .7), *((.36 + i * .047, noise(.03, 2500, 8000, 40 + i) * fade(.03, .001, 5) * .5) for i in range(9))), .7),  # firework
    (rising(140, 560, 1.5, 18), .55), (shot(160, 90, 1.1, 300, 3800, 51) + .4 * whoosh(1.1, 60, 500, 53, .1), .75),  # ray: gathers, leaves
    (shot(900, 240, .4, 700, 4200, 55), .55), (shot(520, 110, .7, 300, 3600, 57), .75),                # missiles: one, the last
    (rising(90, 360, 1.8, 10), .6), (mix((0, .55 * noise(.32, 500, 3200, 89) * np.linspace(0, 1, len(time(.32))) ** 2.5), (.32, blast(1.2, 50, 59, 1))), .95), (rising(240, 880, 1.2, 20), .55), (rising(320, 640, .9, 26), .55),  # sphere: gathers, bursts; two charges
]


def closed(pitch, seconds):
    """The nearest pitch that fits a whole number of times into a loop."""
    return round(pitch * seconds) / seconds


def airship(seconds=8.0):
    """A slow screw in the wind and a few notes above it."""
    t = time(seconds)
    turning = 0.6 + 0.4 * np.sin(2 * np.pi * closed(5, seconds) * t)
    hum = sum(a * np.sin(2 * np.pi * closed(p, seconds) * t) for p, a in ((65.4, 1), (98, .6), (130.8, .35)))
    notes = np.zeros(len(t))
    for i, pitch in enumerate((C / 2, G / 2, A / 2, E / 2, G / 2, D / 2, E / 2, C / 2)):
        sound = pluck(pitch, 1.6, .35)
        notes[(int(i * RATE) + np.arange(len(sound))) % len(t)] += sound   # what rings on goes into the next round
    return 0.3 * hum * turning + 0.35 * noise(seconds, 80, 600, 61) * turning + 0.8 * notes


def rain(seconds=7.0):
    out = 0.8 * noise(seconds, 900, 6500, 63) + 0.35 * noise(seconds, 120, 700, 65)
    dice = np.random.default_rng(67)
    for _ in range(90):
        drop = np.sin(glide(dice.uniform(900, 2200), dice.uniform(500, 900), .03)) * fade(.03, .002, 5) * dice.uniform(.15, .5)
        out[(dice.integers(len(out)) + np.arange(len(drop))) % len(out)] += drop
    return out


def gathering(seconds=5.0):
    """Strength comes back: a chord that breathes."""
    t = time(seconds)
    out = np.zeros(len(t))
    for i, pitch in enumerate((130.8, 196, 261.6, 329.6, 392)):
        breath = 0.65 + 0.35 * np.sin(2 * np.pi * closed(0.4 + 0.2 * i, seconds) * t + i)
        out += breath / (i + 1.5) * (np.sin(2 * np.pi * closed(pitch, seconds) * t) + .5 * np.sin(2 * np.pi * closed(pitch * 1.004, seconds) * t))
    return out + 0.1 * noise(seconds, 500, 2500, 69)


LOOPS = [(airship(), .6), (rain(), .45), (gathering(), .5)]


def file(sound, peak):
    samples = (sound / np.abs(sound).max() * peak * 32767).astype("<i2")
    out = io.BytesIO()
    with wave.open(out, "wb") as target:
        target.setnchannels(1)
        target.setsampwidth(2)
        target.setframerate(RATE)
        target.writeframes(samples.tobytes())
    return out.getvalue()


def make(out):
    for folder, sounds in (("sound", EFFECTS), ("music", LOOPS)):
        for number, (sound, peak) in enumerate(sounds):
            out.file(f"/{folder}/{number}.wav", file(sound, peak))
