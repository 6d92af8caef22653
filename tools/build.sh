# Shared by ./play, ./test and ./bench: installs what is missing, makes the content and compiles.

cd -P .    # a link to this folder must not look like another one
unset CXXFLAGS CFLAGS LDFLAGS    # CMake would keep them for good

# As many as there are processors, but no more than one for each free GB, since a compiler takes nearly as much.
usual_jobs() {
    awk -v jobs="$(nproc)" '/^MemAvailable:/ && $2 < jobs * 1e6 { jobs = int($2 / 1e6) } END { print jobs ? jobs : 1 }' \
        /proc/meminfo
}
jobs=${JOBS:-$(usual_jobs)}

# The usual one of Debian 12 is too old, and later systems don't have this one.
clang=
[[ $(cat /etc/debian_version 2> /dev/null) != 12* ]] || clang=-16

packages="clang$clang clang-format$clang libclang-rt$clang-dev llvm$clang lld$clang ccache cmake ninja-build pkg-config
    python3 python3-numpy
    libsdl2-dev libx11-dev libsdl2-image-dev libpng-dev libfreetype-dev libvorbis-dev libcurl4-openssl-dev ca-certificates
    libssl-dev zlib1g-dev libbz2-dev liblua5.4-dev libsqlite3-dev libmicrohttpd-dev libgif-dev
    libgtest-dev libgmock-dev libbenchmark-dev nlohmann-json3-dev
    librsvg2-bin fonts-nanum fonts-dejavu-core sox openssl"

# Prints what another user has made in these folders so that this one can't write it.
find_locked() { find "$@" ! -user "$EUID" ! -writable -print -quit 2> /dev/null || true; }

# The folder for what is made once for all work trees. Where it can't be written, this one has its own.
shared_cache() {
    local git=
    [ ! -e .git ] || git=$(git rev-parse --path-format=absolute --git-common-dir 2> /dev/null) || git=
    if [ "$git" ] && mkdir -p "$git/cache" 2> /dev/null && [ -w "$git/cache" ] &&
        [ -z "$(find_locked "$git/cache" -maxdepth 2)" ]; then
        echo "$git/cache"
    else
        echo "$PWD/build/cache"
    fi
}

# Whether this user can build in the given folder. Otherwise it says who can.
can_build() {
    local locked=build
    [ -e build ] || locked=.
    [ ! -w $locked ] || locked=$(find_locked build/{packages,makers,content} "$1")
    [ "$locked" ] || return 0
    locked=$(realpath "$locked")
    echo "Nothing can be built here: $locked can't be written, and belongs to $(stat -c %U "$locked")." >&2
    [ ! -O . ] || [ -O "$locked" ] || echo "This makes it yours: sudo chown -R $EUID '$PWD'" >&2
    return 1
}

# What was last found complete is kept, so that the usual start asks nobody until this machine's packages change.
wanted_packages() { echo "$packages" && stat -c '%i %Y' /var/lib/dpkg/status; }

install_missing() {
    [ ! -f build/packages ] || [ "$(wanted_packages)" != "$(< build/packages)" ] || return 0
    local missing as_root=
    missing=$(comm -23 <(printf '%s\n' $packages | sort) \
        <(dpkg-query -W -f '${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p' | sort -u))
    if [ -n "$missing" ]; then
        echo "Installing" $missing
        [ "$(id -u)" = 0 ] || as_root=sudo
        $as_root apt-get -qq update || true    # somebody else's source may be gone
        # -qq says yes to everything, also to the end of a package that is in the way.
        $as_root env DEBIAN_FRONTEND=noninteractive \
            apt-get -qq install --no-install-recommends --no-remove $missing > /dev/null \
            || { echo "These packages are needed and could not be installed:" $missing >&2; exit 1; }
    fi
    mkdir -p build
    wanted_packages > build/packages
}

# Pictures, sounds, texts and tables, made from what people write in content/. Both configurations use the same ones.
make_content() { tools/content "$(shared_cache)/content"; }

# Files that are compiled together: up to 14 of one floor in a line, after the group's name. Files of the same name serve
# the same purpose in sibling folders, and would often give the same names to what is theirs. A group is named after its
# floor, since the compiler cache knows what it has by the names of files. SystemKey.cpp stays alone, since X11's macros would
# change what follows it. See CMakeLists.txt.
list_groups() {
    find src localserver tests -name '*.cpp' ! -name main.cpp ! -name StartOptions.cpp ! -name SystemKey.cpp | LC_ALL=C sort | awk -F/ '{
        floor = $1 (NF > 2 ? "_" $2 : "")
        if (floor != last) groups = size = 0
        if (size % 14 == 0 || $NF in names) {
            printf "%sgroup_%s_%d", (NR > 1 ? "\n" : ""), floor, ++groups
            size = 0
            delete names
        }
        printf " %s", $0
        names[$NF]
        last = floor
        ++size
    } END { print "" }'
}

# Ninja's progress as one line that counts on a terminal, and as a line now and then elsewhere. Errors pass through.
show_progress() {
    local line next=0 counting=
    while IFS= read -r line; do
        case $line in
            *"Re-checking globbed directories"* | *"Re-running CMake"* | "-- "* | "env CCACHE_"* | "") ;;
            "ninja: Entering directory"* | "ninja: no work to do." | "ninja: build stopped"*) ;;
            "Compiling "*)
                line=${line%%]*}]
                if [ -t 1 ]; then
                    printf '\r%s' "$line"
                    counting=yes
                elif [ "$SECONDS" -ge "$next" ]; then
                    echo "$line"
                    next=$((SECONDS + 15))
                fi ;;
            *)
                echo "${counting:+$'\n'}$line"
                counting= ;;
        esac
    done
    [ -z "$counting" ] || echo
}

run_ninja() {
    local colours=0
    [ ! -t 1 ] || colours=1
    CLICOLOR_FORCE=$colours NINJA_STATUS='Compiling [%f of %t] ' ninja -j "$jobs" -C "$@" 2>&1 | show_progress
}

configure() { cmake -S . -B "$@" > "$1/configure.log" 2>&1 || { cat "$1/configure.log" >&2; exit 1; }; }

# Files that give a name twice don't compile together. Their groups go, and they are compiled one by one.
drop_failed_groups() {
    local folder=$1 group files
    while read -r group files; do
        ! compgen -G "$folder/CMakeFiles/*/$group.cpp.o" > /dev/null || echo "$group $files"
    done < "$folder/groups" > "$folder/groups.left"
    touch -r "$folder/groups" "$folder/groups.left"
    mv "$folder/groups.left" "$folder/groups"
    configure "$folder"
}

# Changes with the compiler and each header that tools/precompile has compiled, as by an update of the system.
date_headers() {
    {
        { command -v "clang++$clang"; cat "$(shared_cache)"/headers/*/parts; } | sort -u |
            xargs -d '\n' stat -Lc '%s %Y' | cksum
    } 2> /dev/null || true
}

# Whether most files have to be compiled: nothing is there yet, or a rebase or a header has touched them.
is_outdated() {
    local folder=$1 target=$2 commit
    [ -f "$folder/build.ninja" ] || return 0
    # Its compiled headers may have gone elsewhere, or be of an older system.
    commit="$(git rev-parse HEAD 2> /dev/null || true) $(shared_cache) $(date_headers)"
    if [ "$commit" != "$(cat "$folder/commit" 2> /dev/null)" ]; then
        configure "$folder"
        echo "$commit" > "$folder/commit"    # only now, since a build may be stopped while it configures
    fi
    # A dry run ends at the step that configures, so it gets a list without that.
    sed '/^build build\.ninja[ :]/,/^$/d' "$folder/build.ninja" > "$folder/steps.ninja"
    [ "$(ninja -n -C "$folder" -f steps.ninja "$target" | grep -c 'Building CXX')" -gt 150 ]
}

# The paths of the folder for which it was made are all over a build. This one may have been moved since, or be a copy.
# And the system may have become a later one, which has another compiler.
forget_other_place() {
    local home
    home=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$1/CMakeCache.txt" 2> /dev/null) || return 0
    [ "$home" -ef . ] && grep -q "^CMAKE_CXX_COMPILER:.*clang++$clang$" "$1/CMakeCache.txt" || rm -rf "$1"
}

# After a power cut the newest files are empty, or a program full of zeros, and Ninja takes them for done. Without all
# that CMake has written nothing can be built any more, so it begins anew. So it does where the program was emptied:
# whatever lies beside it is as new, and of an object half may be left.
forget_emptied() {
    local written=(-name build.ninja -o -name rules.ninja -o -name '*.cmake' -o -name 'group_*.cpp')
    [ -z "$(find "$1" -empty \( "${written[@]}" \) 2> /dev/null)" ] || rm -rf "$1"
    [ -d "$1" ] || return 0
    find "$1" -name '*.o' -empty -delete
    local start=
    [ ! -e "$1/game" ] || IFS= read -r -d '' start < "$1/game" || true    # up to the first zero
    [ ! -e "$1/game" ] || [ "$start" ] || rm -rf "$1"
}

# build FOLDER TARGET [CMAKE OPTION...]
# Where nothing can be built, a program that is there will do.
build() {
    local folder=build/$1 target=$2
    shift 2
    trap 'exit 130' INT    # what was stopped hasn't failed
    can_build "$folder" || { [ -x "$folder/$target" ] && return || exit 1; }
    forget_other_place "$folder"
    forget_emptied "$folder"
    install_missing
    ln -sf "$(command -v "llvm-symbolizer$clang")" build/llvm-symbolizer    # for the sanitisers' reports
    make_content &
    local content=$!

    if is_outdated "$folder" "$target"; then
        mkdir -p "$folder"
        list_groups > "$folder/groups"
        configure "$folder" -G Ninja -DCMAKE_CXX_COMPILER=clang++$clang "$@"
        if ! run_ninja "$folder" -k 0 "$target"; then
            echo "Compiling what failed one by one"
            drop_failed_groups "$folder"
        fi
    fi
    run_ninja "$folder" -k 12 "$target"    # the errors of several files at once
    wait $content
}
