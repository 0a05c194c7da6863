# What ./play, ./test and .ci/run share. Source it.
root=$(dirname "$(dirname "$(readlink -f "${BASH_SOURCE[0]}")")")

# install_missing [PACKAGE...]: of these and the ones that every build needs. Rights are asked for only when one lacks.
install_missing() {
    local missing sudo=
    missing=$(dpkg-query -W -f '${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p' \
        | grep -vxFf - <(cat "$root/cmake/packages.txt"; printf '%s\n' "$@") | grep .) || return 0
    [ "$(id -u)" = 0 ] || sudo=sudo
    echo "Installing" $missing
    $sudo apt-get update -q
    $sudo env DEBIAN_FRONTEND=noninteractive apt-get install -q -y --no-install-recommends $missing
}

# build PRESET [TARGET...]
build() {
    local preset=$1
    shift
    [ -f "$root/build/$preset/build.ninja" ] || (cd "$root" && cmake --preset "$preset")
    cmake --build "$root/build/$preset" -- "$@"
}

# run_tests PRESET [CTEST OPTION...]: prints "N passed, N failed" last. Programs with test cases report them one by one;
# those that skip themselves, for want of a display or of content, have not passed.
run_tests() {
    local build=$root/build/$1 results=$root/build/$1/results passed=0 failed=0 name status report total bad skipped
    shift
    rm -rf "$results"
    mkdir -p "$results"
    GTEST_OUTPUT=xml:$results/ ctest --test-dir "$build" --output-on-failure --no-tests=error -j "$(nproc)" \
        --output-junit "$results/all.junit" "$@" || true # the results tell
    while read -r name status; do
        report=$results/${name}_tests.xml
        total=1 bad=0 skipped=0
        if [ -f "$report" ]; then
            read -r total bad < <(sed -n 's/.*<testsuites tests="\([0-9]*\)" failures="\([0-9]*\)".*/\1 \2/p' "$report") || true
            skipped=$(grep -c '<skipped ' "$report") || true
        fi
        # A program may also fail as a whole: by a crash, or by a leak after its last test.
        [ "$status" = run ] || [ "$bad" -gt 0 ] || bad=1
        passed=$((passed + total - bad - skipped)) failed=$((failed + bad))
    done < <(sed -n 's/.*<testcase name="\([^"]*\)".* status="\([^"]*\)".*/\1 \2/p' "$results/all.junit")
    echo "$passed passed, $failed failed"
    [ "$failed" = 0 ] && [ "$passed" -gt 0 ]
}
