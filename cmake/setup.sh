#!/usr/bin/env bash
# Installs what the build needs from Debian's packages, once. Sourced by ./run and ./test.

packages=(
  clang-19 libclang-rt-19-dev lld-19 g++ cmake ninja-build ccache procps
  libasio-dev libcurl4-openssl-dev libssl-dev zlib1g-dev libzip-dev libsqlite3-dev
  nlohmann-json3-dev libpugixml-dev libgtest-dev libbenchmark-dev
  libsdl2-dev libsdl2-image-dev libsdl2-ttf-dev libsdl2-mixer-dev libvorbis-dev libdecor-0-plugin-1-cairo
  libfluidsynth-dev musescore-general-soundfont-small
  fonts-lato fonts-noto-core fonts-noto-cjk
)

# Shows the last line that it reads, on a terminal. A log file gets none.
show_last() {
  local line
  [ -t 1 ] || { cat >/dev/null; return; }
  while read -r line; do printf '\r\e[K\e[?7l%s\e[?7h' "$line"; done # cut off at the window's edge
  printf '\r\e[K'
}

# alone NAME TEXT: waits until no other ./run or ./test does the same in this folder. The functions that call it are
# shells of their own, with whose end the next one begins.
alone() {
  mkdir -p build
  exec {lock}>"build/$1.lock"
  flock -n "$lock" || { echo "Waiting for another $2 to end"; flock "$lock"; }
}

find_missing() {
  for name in "${packages[@]}"; do
    [ "$(dpkg-query -W -f '${db:Status-Status}' "$name" 2>/dev/null)" = installed ] || echo "$name"
  done
}

install_missing() (
  [ -n "$(find_missing)" ] || exit 0
  alone install installation
  missing=($(find_missing)) as_root=()
  [ ${#missing[@]} -gt 0 ] || exit 0
  if [ "$(id -u)" != 0 ]; then
    command -v sudo >/dev/null || { echo "These packages are missing; install them as root: ${missing[*]}" >&2; exit 1; }
    as_root=(sudo)
  fi
  echo "Installing from Debian's packages: ${missing[*]}"
  "${as_root[@]}" apt-get update -qq || true # a source that fails may not be needed
  "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends \
    -o DPkg::Lock::Timeout=600 -o APT::Status-Fd=1 "${missing[@]}" |
    sed -unE 's/^(dl|pm)status:.*:([0-9]+)\.[0-9]+:/\2% /p' | show_last ||
    { echo "They can't be installed; apt-get has said why." >&2; exit 1; }
)

# build PRESET [targets...]: quiet while all is well.
build() (
  preset=$1
  log=build/$preset.log
  shift
  alone "$preset" "build ($preset)"
  [ -f "build/$preset/build.ninja" ] || { echo "Configuring ($preset)"; cmake --preset "$preset" >"$log" 2>&1 || { cat "$log"; exit 1; }; }
  echo "Building ($preset)"
  ninja -C "build/$preset" "$@" 2>&1 | tee "$log" | show_last ||
    { grep -E -A5 'error|FAILED|undefined' "$log" | head -n 100; echo "The build failed; its whole log is $log" >&2; exit 1; }
)
