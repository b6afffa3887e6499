# What ./run, ./test and the other commands at the root share. They source this file.

set -euo pipefail
root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd -P)
jobs=${JOBS:-$(nproc)}

install_packages() {
    local wanted missing
    wanted=$({ grep -v '^#' "$root/packages.txt"; printf '%s\n' ${more_packages:-}; } | sort)
    missing=$(comm -23 <(echo "$wanted") <(installed_of $wanted))
    [ -n "$missing" ] || return 0

    echo "Installing" $missing
    local sudo=
    [ "$(id -u)" = 0 ] || sudo=sudo
    # Another program may be installing something. `apt-get install` waits for that by itself, `apt-get update` does not.
    local trouble
    until trouble=$($sudo env LC_ALL=C apt-get update -qq 2>&1); do
        [[ $trouble == *"Could not get lock"* ]] || { echo "$trouble"; return 1; }
        sleep 2
    done
    $sudo env DEBIAN_FRONTEND=noninteractive apt-get -o DPkg::Lock::Timeout=300 install -qq -y --no-install-recommends $missing
}

installed_of() {
    dpkg-query -W -f '${db:Status-Status} ${Package}\n' "$@" 2>/dev/null | sed -n 's/^installed //p' | sort -u
}

# The same folder without spaces, brackets and the like in its name, over which build tools stumble: a link, if need be.
plain_root() {
    if [[ $root != *[^A-Za-z0-9/._+-]* ]]; then echo "$root"; return; fi
    local link=~/.cache/vask-folders/$(cksum <<<"$root" | cut -d' ' -f1)
    mkdir -p "${link%/*}"
    [ "$link" -ef "$root" ] || ln -sfn "$root" "$link"
    echo "$link"
}

# build KIND TARGET...: the kinds are release and sanitize, each with a folder of its own below build/.
build() {
    local kind=$1 folder=$root/build/$1 plain=$(plain_root)
    shift
    install_packages
    # What was built before the folder was moved or copied still names the old one.
    if [ ! -f "$folder/build.ninja" ] || ! grep -qFx "CMAKE_HOME_DIRECTORY:INTERNAL=$plain" "$folder/CMakeCache.txt"; then
        mkdir -p "$folder"
        cmake --fresh -S "$plain" -B "$plain/build/$kind" -G Ninja -DSANITIZE="$([ "$kind" = sanitize ] && echo ON || echo OFF)" \
            >"$folder/cmake.log" 2>&1 || { cat "$folder/cmake.log"; return 1; }
    fi
    if [ -t 1 ]; then
        flock "$folder/lock" ninja -C "$folder" -j "$jobs" "$@"      # one build at a time in a folder
    else
        flock "$folder/lock" ninja -C "$folder" -j "$jobs" --quiet "$@" | sed '/\/cmake\/compile /d'     # hides the long command lines, so that the compiler's message is seen
    fi
}

# build_content KIND: quick when no asset changed. Bad content leaves the last good one in place.
build_content() {
    "$root/build/$1/packer" "$root/assets" "$root/build/$1/content"
}

# build_with_content KIND TARGET...: both kinds have the content of the quick builder.
build_with_content() {
    if [ "$1" = release ]; then
        build "$@" packer
    else
        build release packer
        build "$@"
        ln -sfn ../release/content "$root/build/$1/content"
    fi
    build_content release
}

# await_turn FOLDER: waits until no other run writes there. Call it before the build, which replaces what the other run tests.
await_turn() {
    mkdir -p "${1%/*}"
    exec 9>"$1.lock"        # held until this run and all that it has started have ended
    flock --nonblock 9 || { echo "Another run writes to ${1#"$root/"}. This one begins when that has ended."; flock 9; }
}

# await_jobs MOST COMMAND...: waits until at most MOST jobs run. In a terminal, one line shows what the command prints.
await_jobs() {
    local most=$1
    shift
    while (($(jobs -rp | wc -l) > most)); do
        wait -n || true
        [ ! -t 1 ] || printf '\r\e[K%s ' "$("$@")"
    done
}

# Removes that line.
end_progress() { [ ! -t 1 ] || printf '\r\e[K'; }

# Under sudo and su the command goes on as the user who called it, because the sound, the saves and the build belong to that user.
caller=${SUDO_USER:-$(logname 2>/dev/null || echo "${LOGNAME:-}")}      # there is no logname in containers
if [ "$(id -u)" = 0 ] && [ "$caller" != root ] && [ "$(stat -c %U "$root")" = "$caller" ]; then
    install_packages
    [ ! -d "$root/build" ] || chown -R "$caller:" "$root/build"      # root may have built there
    XDG_RUNTIME_DIR=/run/user/$(id -u "$caller") exec /sbin/runuser -s "$BASH" -- "$caller" "$0" "$@"
fi
