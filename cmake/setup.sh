# Sourced by play, test, bench and the road scripts: installs what is missing, then configures and builds.
# Their environment:
#   BUILD=FOLDER      where to build, instead of build/
#   CORES=N           how many to use, instead of all
#   ONLY="PATH..."    work in a copy of the last commit, BUILD/copy, with just these folders and files laid over it:
#                     a half-written file elsewhere stops nobody
#   CHECKED=1         play in the checked build instead of the release build

packages=(
  clang-16 libclang-rt-16-dev llvm-16 mold ccache cmake ninja-build pkg-config
  libsdl2-dev libsdl2-image-dev libsdl2-mixer-dev libgl1-mesa-dri libegl1
  libfreetype-dev libharfbuzz-dev libicu-dev
  fonts-inter fonts-material-design-icons-iconfont fonts-noto-color-emoji sound-theme-freedesktop
  ca-certificates libcurl4-openssl-dev libssl-dev libsimdjson-dev libpugixml-dev libsqlite3-dev libcpp-httplib-dev
  libglm-dev libglu1-mesa-dev libabsl-dev libcairo2-dev libbox2d-dev libnotify-dev libvorbis-dev singularity-music
  libwebsockets-dev
  libgtest-dev libgmock-dev libbenchmark-dev clang-format valgrind
)

BUILD=${BUILD:-build}
export CORES=${CORES:-$(nproc)}
game_preset=release
[ -z "${CHECKED:-}" ] || game_preset=test

# A fresh clone, in whatever folder, then builds from what was compiled before.
export CCACHE_BASEDIR=$PWD CCACHE_NOHASHDIR=1
export CCACHE_SLOPPINESS=pch_defines,time_macros CCACHE_PCH_EXTSUM=1 CCACHE_DEPEND=1 CCACHE_MAXSIZE=20G
# Else the leak check now and then crashes on the thread-local storage of libraries that were loaded late.
export ASAN_OPTIONS=intercept_tls_get_addr=0${ASAN_OPTIONS:+:$ASAN_OPTIONS}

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

# Files that haven't changed keep their times, so the copy builds only what did.
refresh_copy() {
  local path tree folder
  mkdir -p "$BUILD/copy"
  folder=$(realpath "$BUILD")
  local -x GIT_INDEX_FILE=$folder/wanted.index
  git read-tree HEAD
  for path in $ONLY; do
    if [ -e "$path" ]; then git add --all -- "$path"; else git rm -rq --cached --ignore-unmatch -- "$path"; fi
  done
  tree=$(git write-tree)
  GIT_INDEX_FILE=$folder/copy.index git --work-tree="$folder/copy" read-tree --reset -u "$tree"
}

# prepare SCRIPT [ARGUMENT...]: with ONLY, the script starts again in the copy.
prepare() {
  if [ -n "${ONLY:-}" ]; then
    refresh_copy
    exec env -u ONLY -u BUILD "$BUILD/copy/$1" "${@:2}"
  fi
  install_packages
}

# build PRESET [TARGET...]
build() {
  local preset=$1 log
  shift
  if [ ! "$BUILD/$preset/build.ninja" -nt CMakePresets.json ]; then
    log=$(cmake --preset "$preset" -B "$BUILD/$preset" 2>&1) || { echo "$log"; return 1; }
  fi
  cmake --build "$BUILD/$preset" --parallel "$CORES" ${1:+--target "$@"}
}
