# Shared by `play` and `check`, which source it: brings what the game is built with, then builds it.

packages=(
  cmake ninja-build g++ pkg-config
  libsdl2-dev libepoxy-dev libegl1 libgl1-mesa-dri
  libdbus-1-dev libbullet-dev libopenal-dev libvorbis-dev libfreetype-dev libstb-dev
  lld libpugixml-dev libcurl4-openssl-dev libssl-dev libzip-dev libgtest-dev
  libenet-dev libminiupnpc-dev
)

install_missing() {
  # Elsewhere than on Debian and its relatives, CMake names what it cannot find.
  command -v dpkg-query apt-get > /dev/null || return 0
  local installed missing=() package sudo=()
  installed=$(dpkg-query --show --showformat '${Package} ${db:Status-Status}\n' "${packages[@]}" 2> /dev/null || true)
  for package in "${packages[@]}"; do
    grep -qx "$package installed" <<< "$installed" || missing+=("$package")
  done
  ((${#missing[@]})) || return 0

  echo "Installing what the game is built with: ${missing[*]}"
  if ((EUID != 0)); then sudo=(sudo); fi
  "${sudo[@]}" apt-get update -q
  "${sudo[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -q -y --no-install-recommends "${missing[@]}"
}

# build play|check [TARGET...]
build() {
  local folder=build
  if [[ $1 == check ]]; then
    folder=build-check
    packages+=(clang-19 libclang-rt-19-dev)
  fi
  install_missing
  # Joined sources are quickest from nothing. `cmake --preset play` parts them for whoever changes the game.
  if [[ ! -f $folder/build.ninja ]]; then cmake --preset "$1" -DJOIN_SOURCES=ON; fi
  cmake --build --preset "$1" ${2:+--target "${@:2}"}
}
