#pragma once

struct JavaVM_;

namespace engine {

// The virtual machine that loaded the library; null in tools and tests that run without one.
JavaVM_* javaVm();
void setJavaVm(JavaVM_* vm);

} // namespace engine
