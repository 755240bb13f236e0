# Sourced by ./run and ./test: installs what is missing and builds.

packages=(clang-19 libclang-rt-19-dev mold ccache cmake ninja-build pkg-config
  libsdl2-dev libharfbuzz-dev libboost-json1.81-dev
  libboost-stacktrace1.81-dev libpugixml-dev libsqlite3-dev libcurl4-openssl-dev libcpp-httplib-dev libfmt-dev
  zlib1g-dev libssl-dev libstb-dev librecast-dev libgtest-dev libbenchmark-dev libegl-dev libgles-dev libgl1-mesa-dri
  fonts-comfortaa fonts-manrope fonts-noto-cjk librsvg2-bin)

install_missing() {
  local stamp=build/installed
  [ -e "$stamp" ] && [ "$(cat "$stamp")" = "${packages[*]}" ] && return
  local missing=()
  for package in "${packages[@]}"; do
    dpkg-query -W -f='${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || missing+=("$package")
  done
  if [ ${#missing[@]} -gt 0 ]; then
    echo "Installing with apt-get: ${missing[*]}"
    local as=()
    if [ "$(id -u)" != 0 ]; then
      command -v sudo >/dev/null || { echo "This needs root or sudo." >&2; exit 1; }
      as=(sudo)
    fi
    "${as[@]}" apt-get update -qq
    "${as[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}" >/dev/null
  fi
  mkdir -p build
  echo "${packages[*]}" >"$stamp"
}

# build PRESET TARGET…
build() {
  local preset=$1
  shift
  export CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime
  export CCACHE_DEPEND=1  # else each file that is not in the cache is preprocessed once more
  mkdir -p build
  if [ ! -e "build/$preset/build.ninja" ]; then
    echo "Building for the first time: this takes some minutes."
    cmake --preset "$preset" >"build/$preset.log" || { cat "build/$preset.log"; exit 1; }
  fi
  ninja -C "build/$preset" --quiet "$@"
}
