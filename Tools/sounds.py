#!/usr/bin/env python3
"""Makes all sounds of the game into Content/Sounds: soft and wooden, from struck bars, plucked strings and breath.

    apt-get install vorbis-tools
    Tools/sounds.py [NAME...]         only these, or all

Each entry of Sounds gives the samples, or a list with variants: Chop becomes Chop1, Chop2, Chop3. What a sound is to
the game, such as how loud it is, stands in the .json beside it, which is written only if it is missing.
"""
import array
import math
import os
import random
import subprocess
import sys
from collections import namedtuple

Rate = 22050
Folder = os.path.join(os.path.dirname(__file__), '../Content/Sounds')


# Sources. A sound is a list of numbers, at best between -1 and 1.

def silence(seconds):
    return [0.0] * int(seconds * Rate)


def noise(seconds):
    return [random.uniform(-1, 1) for _ in range(int(seconds * Rate))]


def tone(frequency, seconds, decay, glide=1.0, attack=0.002):
    """A sine that dies away by 60 dB in `decay` seconds, and glides to `glide` times its pitch."""
    sound, phase = [], 0.0
    count = int(seconds * Rate)
    for i in range(count):
        time = i / Rate
        phase += 2 * math.pi * frequency * glide ** (i / count) / Rate
        sound.append(math.sin(phase) * 10 ** (-3 * time / decay) * min(1, time / attack))
    return sound


def bar(frequency, decay=0.5, brightness=0.35):
    """A struck wooden bar, tuned as a marimba's: the second tone two octaves above."""
    sound = tone(frequency, decay, decay)
    add(sound, tone(frequency * 3.98, decay * 0.4, decay * 0.3), 0, brightness)
    add(sound, tone(frequency * 9.6, decay * 0.15, decay * 0.1), 0, brightness * 0.4)
    add(sound, shape(low(noise(0.02), 2500), 0.006), 0, 0.35)
    return fade(sound)


def block(frequency, decay=0.12, knock=0.5):
    """A hollow piece of wood: its tones are no chord."""
    sound = tone(frequency, decay * 1.5, decay, 0.96)
    add(sound, tone(frequency * 1.62, decay, decay * 0.6), 0, 0.5)
    add(sound, tone(frequency * 2.73, decay, decay * 0.35), 0, 0.28)
    add(sound, shape(low(noise(0.03), 1800), 0.01), 0, knock)
    return fade(sound)


def string(frequency, seconds=1.2, softness=0.5):
    """A plucked nylon string: a burst of noise that runs round and loses its edges."""
    length = Rate / frequency - 0.5
    whole = int(length)
    part = length - whole
    ring = low(noise((whole + 1) / Rate + 0.001), 3800 * (1.1 - softness))[:whole + 1]
    mean = sum(ring) / len(ring)
    sound = [value - mean for value in ring]
    while len(sound) < seconds * Rate:
        older, old, recent = sound[-whole - 2] if len(sound) > whole + 1 else 0.0, sound[-whole - 1], sound[-whole]
        sound.append(0.498 * ((older + old) * part + (old + recent) * (1 - part)))
    return fade(level(sound, 1))


# Changes.

def low(sound, frequency):
    """Takes away what is higher."""
    keep = math.exp(-2 * math.pi * frequency / Rate)
    first = second = 0.0
    out = []
    for value in sound:
        first = value + (first - value) * keep
        second = first + (second - first) * keep
        out.append(second)
    return out


def high(sound, frequency):
    return [value - lower for value, lower in zip(sound, low(sound, frequency))]


def shape(sound, decay, attack=0.001):
    return [value * 10 ** (-3 * i / Rate / decay / 3) * min(1, i / Rate / attack) for i, value in enumerate(sound)]


def swell(sound, power=1.0):
    """Comes and goes."""
    count = len(sound)
    return [value * math.sin(math.pi * i / count) ** power for i, value in enumerate(sound)]


def fade(sound, seconds=0.01):
    count = min(len(sound), int(seconds * Rate))
    for i in range(count):
        sound[-1 - i] *= i / count
    return sound


def level(sound, peak):
    loudest = max(map(abs, sound)) or 1
    return [value * peak / loudest for value in sound]


def add(sound, other, at=0.0, volume=1.0):
    start = int(at * Rate)
    sound.extend([0.0] * (start + len(other) - len(sound)))
    for i, value in enumerate(other, start):
        sound[i] += value * volume
    return sound


def together(*parts):
    """Parts are (seconds, volume, sound)."""
    sound = []
    for at, volume, part in parts:
        add(sound, part, at, volume)
    return sound


def loop(sound, overlap):
    """Blends the end into the start, so that it can go round without a seam."""
    count = int(overlap * Rate)
    body, tail = sound[:-count], sound[-count:]
    for i, value in enumerate(tail):
        part = i / count
        body[i] = body[i] * math.sqrt(part) + value * math.sqrt(1 - part)
    return body


def pitch(name):
    """The frequency of a note such as F#4."""
    return 440 * 2 ** (('C C#D D#E F F#G G#A A#B '.index(name[:-1].ljust(2)) / 2 - 9) / 12 + int(name[-1]) - 4)


# The sounds.

def cork(frequency):
    return together((0, 1, tone(frequency, 0.07, 0.09, 2.1)), (0, 0.25, shape(low(noise(0.02), 3000), 0.006)))


def grains(seconds, count, lowest, highest, decay):
    """Many tiny crunches, as of leaves or sand."""
    sound = silence(seconds)
    for _ in range(count):
        grain = shape(high(low(noise(0.02), highest), lowest), decay)
        add(sound, grain, random.triangular(0, seconds - 0.02, seconds * 0.25), random.uniform(0.2, 1))
    return fade(sound, 0.03)


def grass_step():
    return together((0, 0.5, shape(low(noise(0.1), 260), 0.035, 0.008)), (0.005, 0.5, grains(0.13, 26, 900, 4200, 0.006)))


def sand_step():
    return together((0, 0.8, shape(low(noise(0.14), 420), 0.045, 0.015)), (0.01, 0.32, grains(0.16, 60, 1500, 5200, 0.004)))


def wood_step():
    return together((0, 1, block(random.uniform(150, 180), 0.09, 0.9)), (0, 0.4, shape(low(noise(0.06), 500), 0.02)))


def stone_step():
    return together((0, 0.6, shape(low(noise(0.05), 900), 0.014)), (0, 0.35, tone(random.uniform(900, 1050), 0.04, 0.035)),
                    (0.018, 0.25, grains(0.05, 6, 1500, 5000, 0.004)))


def chop():
    return together((0, 1, block(random.uniform(205, 235), 0.14, 1.1)), (0, 0.7, shape(low(noise(0.08), 1500), 0.025)),
                    (0.03, 0.22, grains(0.12, 9, 800, 3500, 0.008)))


def pick():
    ring = random.uniform(1180, 1320)
    return together((0, 0.55, tone(ring, 0.18, 0.16)), (0, 0.3, tone(ring * 1.51, 0.12, 0.1)),
                    (0, 0.8, shape(low(noise(0.06), 1600), 0.016)), (0, 0.5, block(300, 0.06)),
                    (0.04, 0.25, grains(0.16, 10, 1000, 4500, 0.006)))


def craft():
    notes = [(at, 0.8, block(frequency, 0.12, 0.6)) for at, frequency in ((0, 330), (0.11, 392), (0.22, 494))]
    return together(*notes, (0.33, 0.7, bar(pitch('A5'), 0.5)))


def build():
    hits = [(at, volume, together((0, 1, block(190, 0.14, 1)), (0, 0.4, block(420, 0.08))))
            for at, volume in ((0, 0.7), (0.16, 0.8), (0.32, 1))]
    return together(*hits, (0.46, 0.55, bar(pitch('D5'), 0.7)), (0.54, 0.55, bar(pitch('A5'), 0.8)))


def melody(notes, gap, instrument=bar, decay=0.7):
    return together(*((i * gap, 0.8, instrument(pitch(note), decay)) for i, note in enumerate(notes.split())))


def splash():
    bubbles = [(random.uniform(0.08, 0.5), random.uniform(0.05, 0.2), tone(random.uniform(350, 900), 0.05, 0.06, 1.7))
               for _ in range(14)]
    return together((0, 1, shape(low(noise(0.7), 1400), 0.13, 0.02)), (0.05, 0.5, shape(high(low(noise(0.6), 4500), 1500), 0.1, 0.05)),
                    (0, 0.5, tone(160, 0.16, 0.16, 0.6)), *bubbles)


def waves():
    sound = silence(13)
    for start, length, brightness in ((0, 6.5, 900), (3.2, 6, 650), (6.6, 6.4, 1000)):
        wave = low(noise(length), brightness)
        foam = high(low(noise(length), 3800), 1400)
        add(sound, swell(wave, 2.2), start, 1)
        add(sound, swell(foam, 5), start + 0.7 if start + 0.7 + length < 13 else start, 0.16)
    return loop(together((0, 1, sound), (0, 0.22, low(noise(13), 320))), 1.5)


def wind():
    sound, first, second = [], 0.0, 0.0
    for i, value in enumerate(noise(11)):
        time = i / Rate
        frequency = 330 + 130 * math.sin(2 * math.pi * time / 10) + 70 * math.sin(2 * math.pi * time / 3.33)
        edge = 2 * math.sin(math.pi * frequency / Rate)    # a hollow that whistles softly
        second += edge * first
        first += edge * (value - second - 0.35 * first)
        sound.append(first * (0.65 + 0.35 * math.sin(2 * math.pi * time / 5)))
    return loop(low(sound, 1500), 1)


def card():
    return together((0, 0.6, swell(high(low(noise(0.16), 4200), 900), 1.6)), (0.13, 0.5, block(520, 0.07)),
                    (0.15, 0.6, bar(pitch('E5'), 0.7)), (0.21, 0.6, bar(pitch('B5'), 0.9)))


Chords = {'D': 'D3 A3 D4 F#4', 'Bm': 'B2 F#3 B3 D4', 'G': 'G2 D3 B3 D4', 'A': 'A2 E3 A3 C#4', 'Em': 'E3 B3 E4 G4',
          'F#m': 'F#2 C#3 A3 C#4'}
Song = (    # chord, and the melody in eighths
    ('D', 'F#5 - A5 - B5 - - A5'), ('Bm', 'F#5 - - E5 D5 - - -'), ('G', 'B4 - D5 - E5 - - D5'), ('A', 'E5 - - - - - - -'),
    ('D', 'F#5 - A5 - B5 - - D6'), ('F#m', 'A5 - - F#5 A5 - - -'), ('G', 'B4 - D5 - E5 F#5 - E5'), ('A', 'E5 - - - A4 - - -'),
    ('G', 'G5 - F#5 - D5 - - B4'), ('D', 'D5 - - - F#5 - A5 -'), ('Em', 'G5 - F#5 - E5 - - D5'), ('A', 'E5 - - A5 - - - -'),
    ('G', 'B5 - A5 - G5 - - D5'), ('Bm', 'F#5 - - E5 D5 - - -'), ('G', 'B4 - D5 - E5 - D5 -'), ('D', 'D5 - - - - - - -'))
Eighth = 60 / 88 / 2


def music():
    length = int(len(Song) * 8 * Eighth * Rate)
    sound = [0.0] * length

    def play(note, at, volume):
        at = int((at + random.uniform(0, 0.012)) * Rate)    # people are never quite together
        for i, value in enumerate(note):
            sound[(at + i) % length] += value * volume       # what rings on at the end is heard at the start

    for number, (chord, line) in enumerate(Song):
        start = number * 8 * Eighth
        root, fifth, octave, third = Chords[chord].split()
        for i, name in enumerate((root, fifth, third, fifth, octave, fifth, third, fifth)):
            play(string(pitch(name), 1.6, 0.75), start + i * Eighth, 0.2 if i % 4 else 0.27)
        play(tone(pitch(root), 1.8, 2.2, 1, 0.02), start, 0.2)
        play(tone(pitch(root), 1.2, 1.6, 1, 0.02), start + 5 * Eighth, 0.12)
        for i, name in enumerate(line.split()):
            if name != '-':
                play(bar(pitch(name), 1.1, 0.2), start + i * Eighth, 0.3 if i % 4 == 0 else 0.23)
        for i in (2, 6):
            play(shape(high(low(noise(0.08), 5000), 2200), 0.02, 0.01), start + i * Eighth, 0.05)
    return sound


Sound = namedtuple('Sound', 'make peak variants', defaults=(0.8, 1))
Sounds = {
    'StepGrass': Sound(grass_step, 0.35, 4), 'StepSand': Sound(sand_step, 0.35, 4),
    'StepWood': Sound(wood_step, 0.4, 4), 'StepStone': Sound(stone_step, 0.35, 4),
    'Button': Sound(lambda: block(440, 0.07), 0.5),
    'Knock': Sound(lambda: block(random.uniform(270, 330), 0.1), 0.6, 3),
    'Cork': Sound(lambda: cork(random.uniform(380, 460)), 0.6, 3),
    'Pluck': Sound(lambda: string(pitch('D4'), 1.1), 0.6),
    'Chop': Sound(chop, 0.8, 3), 'Pick': Sound(pick, 0.7, 3), 'Craft': Sound(craft), 'Build': Sound(build),
    'Coin': Sound(lambda: melody('B5 E6', 0.07, decay=0.5), 0.6),
    'Splash': Sound(splash), 'Card': Sound(card),
    'Success': Sound(lambda: melody('D5 F#5 A5 D6', 0.1, decay=0.9)),
    'Waves': Sound(waves, 0.5), 'Wind': Sound(wind, 0.4), 'Music': Sound(music, 0.8),
}


def save(name, sound, peak):
    samples = array.array('h', (round(value * 32767) for value in level(sound, peak)))
    if sys.byteorder == 'big':
        samples.byteswap()
    path = f'{Folder}/{name}.ogg'
    subprocess.run(['oggenc', '--quiet', '--raw', '--raw-rate', str(Rate), '--raw-chan', '1', '--quality', '3',
                    '--serial', '1', '--output', path, '-'], input=samples.tobytes(), check=True)
    if not os.path.exists(f'{Folder}/{name}.json'):
        with open(f'{Folder}/{name}.json', 'w', encoding='utf-8') as file:
            file.write('{ "AudioClip": {} }\n')


os.makedirs(Folder, exist_ok=True)
for name in sys.argv[1:] or Sounds:
    sound = Sounds[name]
    for number in range(1, sound.variants + 1):
        random.seed(f'{name}{number}')    # the same every time
        save(name + (str(number) if sound.variants > 1 else ''), sound.make(), sound.peak)
