#pragma once

#include <jni.h>

#include <string>

// The shell's SysFunc object, a global reference; null until the shell has registered itself.
// Every method is looked up on the class of this object.
extern jobject gs_sysfunc;

// A static method of the shell, good for one call.
struct ShellMethod
{
    JNIEnv* env = nullptr;
    jclass type = nullptr; // a local reference
    jmethodID id = nullptr;
};

// The calling thread's environment. Threads without one are not attached: calls into the shell
// belong on the engine's main thread.
bool getEnv(JNIEnv*& env);
// The class name is that of the registered object, whatever is passed.
bool getGlobalStaticMethodInfo(ShellMethod& method, const char* className, const char* name,
                               const char* signature);

// A Java exception stays pending and ends the process at the next call. True when there was one.
bool clearException(JNIEnv* env);

// Java texts by way of bytes in a named charset. The virtual machine's own text functions use a
// private form of UTF-8 that breaks every character above U+FFFF, such as an emoji in a nick name.
jstring str2jstring(JNIEnv* env, const char* text, const char* charset);
std::string NDKStringConvert(JNIEnv* env, jstring text, const char* charset);
std::string jstring2string(jstring text);

// The servers say "GB2312" and mean its superset: the virtual machine's charset of that name
// loses characters that players' names hold.
constexpr const char* kServerCharset = "GB18030";
constexpr const char* kOwnCharset = "UTF-8";

// From the servers' charset to ours, from any other to the servers'.
std::string ConverString(const char* text, const char* sourceCharset);
