// This program counts as that of the platform does.
#include "platform/AllocationCount.cpp"
