#include "../flow/TestResources.cpp"
