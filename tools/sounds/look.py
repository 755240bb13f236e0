#!/usr/bin/python3
"""Draws sounds, to check by eye what can't be heard: waveform above, spectrogram below.

    look.py out/Sounds/coin*.ogg --to coins.png
"""
import argparse
import subprocess

import matplotlib
matplotlib.use('Agg')
import matplotlib.pyplot as plt
import numpy as np

RATE = 44100


def draw(file, wave, tones):
    decoded = subprocess.run(['sox', file, '-t', 'f32', '-'], stdout=subprocess.PIPE, check=True).stdout
    samples = np.frombuffer(decoded, '<f4').reshape(-1, 2)
    time = np.arange(len(samples)) / RATE
    wave.plot(time, samples[:, 0], color='#1DB3AA', lw=.4)
    wave.plot(time, samples[:, 1], color='#F0621C', lw=.4, alpha=.6)
    wave.set(xlim=(0, time[-1]), ylim=(-.6, .6), xticks=[], yticks=[])
    wave.set_title(file.split('/')[-1][:-4], fontsize=9, pad=2)
    size = 768 if len(samples) < .6 * RATE else 2048 if len(samples) < 8 * RATE else 8192
    padded = np.pad(samples.mean(1), (size // 2, size)) + np.random.normal(0, 1e-7, len(samples) + size // 2 + size)
    tones.specgram(padded, size, RATE, noverlap=size - max(32, len(samples) // 500), cmap='magma', vmin=-130, vmax=-40,
                   xextent=(0, (len(padded) - size) / RATE))
    tones.set(xlim=(0, time[-1]), ylim=(60, 16000), yscale='log')
    tones.set_yticks([100, 300, 1000, 3000, 6000], ['100', '300', '1k', '3k', '6k'])
    tones.tick_params(labelsize=6)
    tones.minorticks_off()


def main():
    options = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    options.add_argument('files', nargs='+')
    options.add_argument('--to', required=True)
    options = options.parse_args()
    columns = min(5, len(options.files))
    rows = -(-len(options.files) // columns)
    figure, axes = plt.subplots(rows * 2, columns, squeeze=False, layout='constrained',
                                gridspec_kw={'height_ratios': [1, 2.2] * rows},
                                figsize=(3.4 * columns if columns > 1 else 14, 2.9 * rows))
    for i, file in enumerate(options.files):
        draw(file, axes[i // columns * 2][i % columns], axes[i // columns * 2 + 1][i % columns])
    for i in range(len(options.files), rows * columns):
        axes[i // columns * 2][i % columns].axis('off')
        axes[i // columns * 2 + 1][i % columns].axis('off')
    figure.savefig(options.to, dpi=100)


if __name__ == '__main__':
    main()
