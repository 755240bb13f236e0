#!/usr/bin/env bash
# From the start of the process to the first drawn frame, beside a bare window with one cleared frame.
#   bench/start.sh [build folder]
set -eu
cd "$(dirname "$0")/.."
build=${1:-build/play}
export SDL_VIDEODRIVER=${SDL_VIDEODRIVER:-offscreen}
for what in bare first; do
  best=999999
  for _ in 1 2 3 4 5 6 7 8 9 10; do
    from=$(date +%s%N)
    "$build/start_time" $what >/dev/null 2>&1
    took=$((($(date +%s%N) - from) / 1000))
    [ $took -lt $best ] && best=$took
  done
  echo "$what: $((best / 1000)).$(printf %03d $((best % 1000))) ms"
done
