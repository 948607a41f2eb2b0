"""Recorded instruments, played from lists of notes, and what an ear would measure. Used by music.py and sounds.py.

    apt-get install fluidsynth fluid-soundfont-gm vorbis-tools python3-numpy
"""
import os
import struct
import subprocess
import tempfile
from collections import namedtuple

import numpy

Rate = 44100
Font = '/usr/share/sounds/sf2/FluidR3_GM.sf2'
Folder = os.path.join(os.path.dirname(__file__), '../Content/Sounds')

# Number in the font, and bank if it is not the first.
Instruments = {
    'celesta': 8, 'glockenspiel': 9, 'music box': 10, 'vibraphone': 11, 'marimba': 12, 'xylophone': 13, 'dulcimer': 15,
    'accordion': 21, 'guitar': 24, 'ukulele': (24, 8), 'mandolin': (25, 16), 'bass': 32, 'cello': 42, 'pizzicato': 45,
    'harp': 46, 'strings': 49, 'horn': 60, 'oboe': 68, 'bassoon': 70, 'clarinet': 71, 'flute': 73, 'recorder': 74,
    'ocarina': 79, 'kalimba': 108, 'steel drum': 114, 'woodblock': 115,
}
# Keys of the drum kit.
Drums = {'rim': 37, 'snare': 38, 'tambourine': 54, 'high bongo': 60, 'low bongo': 61, 'slap': 62, 'high conga': 63,
         'low conga': 64, 'cabasa': 69, 'shaker': 82, 'maracas': 70, 'claves': 75, 'high block': 76, 'low block': 77,
         'triangle': 81, 'bell': 83}

Note = namedtuple('Note', 'at length key strength')                 # seconds, seconds, 60 is middle C, 0 to 1
Player = namedtuple('Player', 'instrument notes volume pan room')   # the last three from 0 to 1


def play(players, seconds, room=0.6):
    """What is heard of them, as an array of left and right."""
    events = [(seconds, 3, b'\xb0\x40\x00')]    # keeps the tape running until the end
    free = [channel for channel in range(16) if channel != 9]
    for player in players:
        isDrum = player.instrument == 'drums'
        channel = 9 if isDrum else free.pop(0)
        number, bank = 0, 0
        if not isDrum:
            entry = Instruments[player.instrument]
            number, bank = entry if isinstance(entry, tuple) else (entry, 0)
        for controller, value in ((0, bank), (7, player.volume * 127), (10, player.pan * 127), (91, player.room * 127)):
            events.append((0, 0, bytes((0xb0 | channel, controller, round(value)))))
        events.append((0, 1, bytes((0xc0 | channel, number))))
        struck = {}    # a string or bar that is struck again no longer obeys the first release
        for note in sorted(player.notes, reverse=True):
            note = note._replace(length=min(note.length, struck.get(note.key, note.at + 99) - note.at))
            struck[note.key] = note.at
            strength = max(1, min(127, round(note.strength * 127)))
            events.append((note.at, 3, bytes((0x90 | channel, note.key, strength))))
            events.append((note.at + note.length, 2, bytes((0x80 | channel, note.key, 0))))

    track, now = b'\x00\xff\x51\x03' + (1000000).to_bytes(3, 'big'), 0    # a tick is a millisecond
    for at, _, message in sorted(events):
        wait, now = round(at * 1000) - now, round(at * 1000)
        track += bytes(wait >> shift & 127 | (128 if shift else 0) for shift in (21, 14, 7, 0)) + message
    track += b'\x00\xff\x2f\x00'
    with tempfile.TemporaryDirectory() as folder:
        with open(f'{folder}/notes.mid', 'wb') as file:
            file.write(b'MThd' + struct.pack('>IHHH', 6, 0, 1, 1000) + b'MTrk' + struct.pack('>I', len(track)) + track)
        subprocess.run(['fluidsynth', '-niq', '-g', '0.5', '-r', str(Rate), '-F', f'{folder}/sound.raw', '-T', 'raw',
                        '-O', 'float', '-o', 'synth.reverb.active=1', '-o', f'synth.reverb.room-size={room}',
                        '-o', 'synth.reverb.damp=0.4', '-o', 'synth.reverb.width=0.8', '-o', 'synth.reverb.level=0.7',
                        '-o', 'synth.chorus.active=0', Font, f'{folder}/notes.mid'],
                       check=True, stdout=subprocess.DEVNULL, stderr=subprocess.DEVNULL)
        sound = numpy.fromfile(f'{folder}/sound.raw', dtype='<f4').reshape(-1, 2).astype(float)
    missing = max(0, int(seconds * Rate) - len(sound))
    return numpy.pad(sound, ((0, missing), (0, 0)))[:int(seconds * Rate)]


def weighed(sound, rate=Rate):
    """As the ear hears it: less of the depths, more of the heights (ITU-R BS.1770)."""
    size = 1 << len(sound).bit_length()    # other sizes take much longer
    wave = numpy.exp(-2j * numpy.pi * numpy.fft.rfftfreq(size, 1 / rate) / 48000)
    heights = (1.53512 - 2.69170 * wave + 1.19839 * wave ** 2) / (1 - 1.69066 * wave + 0.73248 * wave ** 2)
    depths = (1 - wave) ** 2 / (1 - 1.99005 * wave + 0.99007 * wave ** 2)
    response = (heights * depths).reshape(-1, *[1] * (sound.ndim - 1))
    return numpy.fft.irfft(numpy.fft.rfft(sound, size, axis=0) * response, size, axis=0)[:len(sound)]


def loudness(sound, rate=Rate, window=0.4):
    """Of each window, in decibels."""
    power = weighed(sound, rate) ** 2
    power = power if power.ndim == 1 else power.sum(1)
    size = int(window * rate)
    power = numpy.pad(power, (0, max(0, size - len(power))))
    sums = numpy.concatenate(([0], numpy.cumsum(power)))
    return 10 * numpy.log10((sums[size::size // 4] - sums[:-size:size // 4]) / size + 1e-12) - 0.7


def soft(sound, knee=0.6):
    """Rounds off the few highest peaks."""
    over = numpy.maximum(abs(sound) - knee, 0)
    return numpy.sign(sound) * (numpy.minimum(abs(sound), knee) + (0.9 - knee) * numpy.tanh(over / (0.9 - knee)))


def save(name, sound, rate=Rate, quality=0):
    samples = numpy.round(numpy.clip(sound, -1, 1) * 32767).astype('<i2')
    channels = 1 if sound.ndim == 1 else 2
    subprocess.run(['oggenc', '--quiet', '--raw', '--raw-rate', str(rate), '--raw-chan', str(channels), '--quality',
                    str(quality), '--serial', '1', '--output', f'{Folder}/{name}.ogg', '-'],
                   input=samples.tobytes(), check=True)
    if not os.path.exists(f'{Folder}/{name}.json'):
        with open(f'{Folder}/{name}.json', 'w', encoding='utf-8') as file:
            file.write('{ "AudioClip": {} }\n')
