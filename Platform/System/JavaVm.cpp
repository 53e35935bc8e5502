/*
 * Keeps one plain pointer that stays null until setJavaVm runs.
 */
#include "JavaVm.h"

namespace {

JavaVM_* theVm = nullptr;

} // namespace

namespace engine {

JavaVM_* javaVm()
{
    return theVm;
}

void setJavaVm(JavaVM_* vm)
{
    theVm = vm;
}

} // namespace engine
