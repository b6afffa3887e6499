#include "flow/TestResources.cpp"       // every folder of tests is a program of its own
