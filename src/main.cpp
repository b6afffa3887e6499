#include <cstdio>

int main() {
    std::puts("Vask 0.1");
}
