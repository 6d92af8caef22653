# Shared by ./play and ./test: installs what is missing and builds into build/play or build/test.

packages="clang-16 libclang-rt-16-dev llvm-16 mold ccache cmake ninja-build pkg-config
    libsdl2-dev libsdl2-image-dev libsdl2-ttf-dev libvorbis-dev libcurl4-openssl-dev libssl-dev zlib1g-dev
    libbz2-dev liblua5.4-dev libsqlite3-dev rapidjson-dev libgif-dev libgtest-dev libgmock-dev libbenchmark-dev
    librsvg2-bin fonts-nanum sox"

# The list that was last found complete is kept, so that the usual start asks nobody.
install_missing() {
    [ "$packages" != "$(cat build/packages 2>/dev/null)" ] || return 0
    local missing
    missing=$(comm -23 <(printf '%s\n' $packages | sort) \
        <(dpkg-query -W -f '${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p' | sort -u))
    if [ -n "$missing" ]; then
        echo "Installing" $missing
        local as_root=
        [ "$(id -u)" = 0 ] || as_root=sudo
        { $as_root apt-get -qq update && $as_root env DEBIAN_FRONTEND=noninteractive \
            apt-get -qq install --no-install-recommends $missing > /dev/null; } < /dev/null \
            || { echo "These packages are needed and could not be installed:" $missing >&2; exit 1; }
    fi
    mkdir -p build
    echo "$packages" > build/packages
}

# build FOLDER TARGET [CMAKE OPTION...]
build() {
    local folder=build/$1 target=$2
    shift 2
    if [ ! -f "$folder/build.ninja" ]; then
        install_missing
        cmake -S . -B "$folder" -G Ninja -DCMAKE_CXX_COMPILER=clang++-16 "$@" > "$folder.log" \
            || { cat "$folder.log" >&2; exit 1; }
    fi
    ninja -C "$folder" --quiet -j "${JOBS:-$(nproc)}" "$target"
}
