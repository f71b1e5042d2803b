# Sourced by play, test and bench: installs what is missing, then configures and builds.

packages=(
  clang-16 libclang-rt-16-dev llvm-16 mold ccache cmake ninja-build pkg-config
  libsdl2-dev libsdl2-image-dev libsdl2-mixer-dev libgl1-mesa-dri libegl1
  libfreetype-dev libharfbuzz-dev libicu-dev
  fonts-inter fonts-material-design-icons-iconfont fonts-noto-color-emoji sound-theme-freedesktop
  ca-certificates libcurl4-openssl-dev libssl-dev libsimdjson-dev libpugixml-dev libsqlite3-dev libcpp-httplib-dev
  libgtest-dev libgmock-dev libbenchmark-dev
)

# A fresh clone, in whatever folder, then builds from what was compiled before.
export CCACHE_BASEDIR=$PWD CCACHE_NOHASHDIR=1

install_packages() {
  local missing=() package
  for package in "${packages[@]}"; do
    dpkg-query -W -f '${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || missing+=("$package")
  done
  [ ${#missing[@]} -eq 0 ] && return
  echo "Installing ${missing[*]}"
  local root=()
  [ "$(id -u)" -eq 0 ] || root=(sudo)
  "${root[@]}" apt-get update -qq
  "${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}" >/dev/null
}

# build PRESET [TARGET...]
build() {
  local preset=$1 log
  shift
  log=$(cmake --preset "$preset" 2>&1) || { echo "$log"; return 1; }
  cmake --build "build/$preset" ${1:+--target "$@"}
}
