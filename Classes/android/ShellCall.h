/*
 * Turns C++ calls into static calls of the shell's Java classes. Each argument goes through the
 * toJava overload for its type into an array of jvalue, and an object that comes back is copied
 * out by the fromJava overload for the result type. A frame of local references spans the call, so
 * no Java reference made in it may be kept afterwards. A pending exception is cleared before a
 * result is used.
 */
#pragma once

#include "JavaBridge.h"

#include <cstdint>
#include <string>
#include <type_traits>
#include <vector>

// Frees every local reference of one call. The game's frame loop never returns to Java, which
// would do it otherwise.
class LocalReferences
{
public:
    explicit LocalReferences(JNIEnv* env) : m_env(env) { m_env->PushLocalFrame(kUsualCount); }
    ~LocalReferences() { m_env->PopLocalFrame(nullptr); }
    LocalReferences(const LocalReferences&) = delete;
    LocalReferences& operator=(const LocalReferences&) = delete;

private:
    static constexpr jint kUsualCount = 16;
    JNIEnv* m_env;
};

using Bytes = std::vector<int8_t>;

// The C++ type alone picks the jvalue member, and nothing here compares it with the signature:
// bool needs Z, int16_t S, int32_t I, a text String and Bytes [B.
inline jvalue toJava(JNIEnv*, bool value)
{
    return {.z = static_cast<jboolean>(value)};
}
inline jvalue toJava(JNIEnv*, int16_t value)
{
    return {.s = value};
}
inline jvalue toJava(JNIEnv*, int32_t value)
{
    return {.i = value};
}
inline jvalue toJava(JNIEnv* env, const char* text)
{
    return {.l = str2jstring(env, text, kOwnCharset)};
}
inline jvalue toJava(JNIEnv* env, const Bytes& bytes)
{
    const auto length = static_cast<jsize>(bytes.size());
    jbyteArray array = env->NewByteArray(length);
    // A failed allocation leaves a null array and a pending exception; the copy is then skipped
    // and the Java method receives null.
    if (!clearException(env))
        env->SetByteArrayRegion(array, 0, length, bytes.data());
    return {.l = array};
}

inline void fromJava(JNIEnv* env, jobject object, std::string& text)
{
    text = NDKStringConvert(env, static_cast<jstring>(object), kOwnCharset);
}
inline void fromJava(JNIEnv* env, jobject object, std::vector<int32_t>& numbers)
{
    auto array = static_cast<jintArray>(object);
    numbers.resize(static_cast<std::size_t>(env->GetArrayLength(array)));
    env->GetIntArrayRegion(array, 0, static_cast<jsize>(numbers.size()), numbers.data());
}
inline void fromJava(JNIEnv* env, jobject object, Bytes& bytes)
{
    auto array = static_cast<jbyteArray>(object);
    bytes.resize(static_cast<std::size_t>(env->GetArrayLength(array)));
    env->GetByteArrayRegion(array, 0, static_cast<jsize>(bytes.size()), bytes.data());
}

// Calls a static method of the shell. The result is 0, false or empty when the shell is missing,
// lacks the method, answers null or throws.
template <class Result = void, class... Arguments>
Result callShell(const char* name, const char* signature, const Arguments&... arguments)
{
    JNIEnv* env = nullptr;
    if (!gs_sysfunc || !getEnv(env))
        return Result();
    // Opened before the lookup, so that the class reference in method is freed along with the
    // arguments.
    const LocalReferences references(env);
    ShellMethod method;
    if (!getGlobalStaticMethodInfo(method, "com/cv/vodariro/SysFunc", name, signature))
        return Result();
    // The extra empty element keeps the array from having size zero when there are no arguments.
    // Java reads as many values as the signature names, so it is ignored.
    const jvalue values[] = {toJava(env, arguments)..., jvalue()};
    if constexpr (std::is_void_v<Result>) {
        env->CallStaticVoidMethodA(method.type, method.id, values);
        clearException(env);
    } else if constexpr (std::is_same_v<Result, int32_t>) {
        const jint result = env->CallStaticIntMethodA(method.type, method.id, values);
        return clearException(env) ? 0 : result;
    } else if constexpr (std::is_same_v<Result, bool>) {
        const jboolean result = env->CallStaticBooleanMethodA(method.type, method.id, values);
        return !clearException(env) && result;
    } else {
        jobject object = env->CallStaticObjectMethodA(method.type, method.id, values);
        Result result;
        if (!clearException(env) && object)
            fromJava(env, object, result);
        return result;
    }
}

// The same for the shell's other classes, without a result.
template <class... Arguments>
void callJava(const char* className, const char* name, const char* signature,
              const Arguments&... arguments)
{
    JNIEnv* env = nullptr;
    if (!getEnv(env))
        return;
    const LocalReferences references(env);
    jclass type = env->FindClass(className);
    // A class that isn't found leaves an exception pending, which must be cleared before the next
    // JNI call; the lookup is then skipped and id stays null.
    jmethodID id = clearException(env) ? nullptr : env->GetStaticMethodID(type, name, signature);
    if (clearException(env) || !id)
        return;
    const jvalue values[] = {toJava(env, arguments)..., jvalue()};
    env->CallStaticVoidMethodA(type, id, values);
    clearException(env);
}
