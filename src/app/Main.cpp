#include <cstdio>

int main() {
    std::puts("Maple Grove");
    return 0;
}
