#include "../core/TestResources.cpp"
