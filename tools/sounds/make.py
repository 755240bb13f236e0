#!/usr/bin/python3
"""Renders the sounds as Ogg Vorbis and prints what can be measured.

    make.py --to out                all sounds
    make.py --to out coin star      only those whose names begin like this
    make.py --to out my.py          the recipes of another file
"""
import argparse
import importlib.util
import subprocess
import sys
from multiprocessing import Pool
from pathlib import Path

sys.dont_write_bytecode = True
import numpy as np

import synth
from synth import RATE, RECIPES, Sound

HERE = Path(__file__).parent
PEAK = -1.5                                    # decibels; encoding may add a little
KEYS = {'music-home': 'Music/MetaMusic', 'music-painting': 'Music/CoreMusic'}      # what the game asks for; else Sounds/NAME


def db(value):
    return 20 * np.log10(np.maximum(value, 1e-9))


def loudness(samples, window=.2):
    """LUFS. Music: of the whole. Effects: of the loudest fifth of a second, about as long as the ear needs to judge."""
    def weight(f):                             # the two filters of ITU-R BS.1770
        z = np.exp(-2j * np.pi * f / 48000)
        shelf = np.polyval((1.19839281, -2.69169619, 1.53512486), z) / np.polyval((.73248077, -1.69065929, 1), z)
        return shelf * (1 - z) ** 2 / np.polyval((.99007225, -1.99004745, 1), z)
    power = (Sound(samples).filter(weight).samples ** 2).sum(0)
    if window is None:
        size = int(.4 * RATE)
        total = np.concatenate([[0], np.cumsum(power)])
        blocks = (total[size:] - total[:-size])[::size // 4] / size
        return -.691 + 10 * np.log10(blocks[blocks > blocks.mean() / 10].mean())       # pauses don't count
    size = int(window * RATE)
    total = np.concatenate([np.zeros(size), np.cumsum(power), np.full(size, power.sum())])
    return -.691 + 10 * np.log10((total[size:] - total[:-size]).max() / size)


def true_peak(samples):
    """Between the samples too."""
    size = samples.shape[1]
    return db(np.abs(np.fft.irfft(np.fft.rfft(samples), size * 4) * 4).max())


def strongest(samples):
    """The note that stands out, if one does."""
    size = max(2 * RATE, samples.shape[1])
    power = (np.abs(np.fft.rfft(samples, size)) ** 2).sum(0)
    f = np.fft.rfftfreq(size, 1 / RATE)
    top = f[power.argmax()]
    if power[abs(f / top - 1) < .04].sum() < .3 * power.sum():
        return ''
    half_tones = round(12 * np.log2(top / 440)) + 57
    return 'C C# D D# E F F# G G# A Bb B'.split()[half_tones % 12] + str(half_tones // 12)


def tidy(sound):
    """Cuts silence away and closes both ends without a click."""
    if sound.loops:
        return sound
    volume = np.abs(sound.samples).max(0)
    loud = np.flatnonzero(volume > volume.max() * .0025)
    result = Sound(sound.samples[:, loud[0]:loud[-1]])
    return result.fade(.0005, min(.3, result.seconds * .3)).at(.004)       # what is encoded needs a moment of silence first


def sox(*command, data=None):
    return subprocess.run(['sox', '-D', '-V1', *command], input=data, stdout=subprocess.PIPE, check=True).stdout


def render(job):
    name, folder = job
    level, recipe, numbers = RECIPES[name]
    synth.seed(name)
    sound = tidy(recipe(*numbers))
    music = sound.seconds > 20
    window = None if music else .2
    sound *= 10 ** ((level - loudness(sound.samples, window)) / 20)
    sound *= 10 ** (min(0, PEAK - true_peak(sound.samples)) / 20)
    file = folder / f"{KEYS.get(name, ('Scenes/' if name[0].isupper() else 'Sounds/') + name)}.ogg"
    file.parent.mkdir(parents=True, exist_ok=True)
    sox('-t', 'f32', '-r', str(RATE), '-c', '2', '-', '-C', '4', '--comment', '', str(file),
        data=sound.samples.T.astype('<f4').tobytes())

    heard = np.frombuffer(sox(str(file), '-t', 'f32', '-'), '<f4').reshape(-1, 2).T
    peak, loud = true_peak(heard), loudness(heard, window)
    power = (np.abs(np.fft.rfft(heard)) ** 2).sum(0)
    shrill = 10 * np.log10(power[int(len(power) * 6000 * 2 / RATE):].sum() / power.sum() + 1e-9)
    phone = loudness(Sound(heard, sound.loops).high(350).samples, window) - loud
    note = strongest(heard)
    if sound.loops:
        bends = np.abs(np.diff(np.concatenate([heard, heard[:, :2]], 1), 2)).max(0)
        click = bends[-2:].max() > np.percentile(bends, 99)
    else:
        click = np.abs(heard[:, [0, -1]]).max() > .003
    faults = ', '.join(text for text, wrong in {
        'wrong length': heard.shape != sound.samples.shape,
        'peak too high': peak > -1,
        f'{loud - level:+.1f} from its level': abs(loud - level) > 1,
        'shrill': shrill > -22,
        'lost on a phone': phone < -7,
        'not a note of the scale': not music and note and note[:-1] not in synth.STEPS,
        'click': click,
        'off centre': np.abs(heard.mean(1)).max() > .002}.items() if wrong)
    return music, name, loud, peak, heard.shape[1] / RATE, file.stat().st_size / 1000, shrill, phone, note, faults


def main():
    options = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    options.add_argument('what', nargs='*')
    options.add_argument('--to', type=Path, required=True)
    options = options.parse_args()
    files = [Path(what) for what in options.what if what.endswith('.py')]
    for file in files or (HERE / 'music.py', HERE / 'effects.py', HERE / 'scenes.py'):
        spec = importlib.util.spec_from_file_location(file.stem, file)
        spec.loader.exec_module(importlib.util.module_from_spec(spec))
    starts = tuple(what for what in options.what if not what.endswith('.py'))
    names = [name for name in RECIPES if name.startswith(starts or '')]

    print(f'{"":20}  LUFS   peak  seconds     kB  >6kHz  phone  note')
    sizes = {True: 0, False: 0}
    with Pool() as pool:
        for music, name, *numbers, faults in pool.imap(render, [(name, options.to) for name in names]):
            print('{:20} {:5.1f} {:6.1f} {:8.2f} {:6.1f} {:6.0f} {:6.1f}  {:4}  {}'.format(name, *numbers, faults))
            sizes[music] += numbers[3]
    print(f'{len(names)} sounds, effects {sizes[False]:.0f} kB, music {sizes[True]:.0f} kB')


if __name__ == '__main__':
    main()
