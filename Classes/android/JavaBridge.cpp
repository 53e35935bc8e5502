/*
 * Carries calls and texts between C++ and Java. It needs the VM from JNI_OnLoad and the shell
 * object from Register; without the shell, method lookups fail quietly and texts are converted by
 * convertCharset instead. Texts cross as byte arrays with a named charset, and Java's String does
 * the conversion. Java exceptions are cleared here and become a null, an empty text or false.
 */
#include "JavaBridge.h"

#include "Charset.h"
#include "JavaVm.h"
#include "Log.h"
#include "ShellNatives.h"

#include <cstring>

jobject gs_sysfunc = nullptr;

namespace {

// java.lang.String never goes away, so its methods are looked up once.
struct JavaString
{
    explicit JavaString(JNIEnv* env)
    {
        jclass local = env->FindClass("java/lang/String");
        // FindClass gives a local reference that ends with the current native call, while this
        // object stays for the whole process.
        type = static_cast<jclass>(env->NewGlobalRef(local));
        env->DeleteLocalRef(local);
        fromBytes = env->GetMethodID(type, "<init>", "([BLjava/lang/String;)V");
        getBytes = env->GetMethodID(type, "getBytes", "(Ljava/lang/String;)[B");
    }

    // The environment of the first caller serves only for the lookup and isn't stored, because it
    // belongs to one thread.
    static const JavaString& of(JNIEnv* env)
    {
        static const JavaString methods(env);
        return methods;
    }

    jclass type;
    jmethodID fromBytes;
    jmethodID getBytes;
};

} // namespace

// Sets env only when the result is true. GetEnv succeeds just on a thread that is already attached
// to the VM, so any other thread gets false.
bool getEnv(JNIEnv*& env)
{
    JavaVM* vm = engine::javaVm();
    void* found = nullptr;
    if (!vm || vm->GetEnv(&found, JNI_VERSION_1_4) != JNI_OK) {
        engine::log("Failed to get the environment using GetEnv()");
        return false;
    }
    if (vm->AttachCurrentThread(&found, nullptr) < 0) {
        engine::log("Failed to get the environment using AttachCurrentThread");
        return false;
    }
    env = static_cast<JNIEnv*>(found);
    return true;
}

// Tells whether the last call threw. While an exception is pending most JNI functions must not be
// called, so this has to come right after a call that can throw.
bool clearException(JNIEnv* env)
{
    if (!env->ExceptionCheck())
        return false;
    env->ExceptionClear();
    return true;
}

bool getGlobalStaticMethodInfo(ShellMethod& method, const char* /*className*/, const char* name,
                               const char* signature)
{
    // Before the shell has registered, and in tools that have none, calls are silently nothing.
    JNIEnv* env = nullptr;
    if (!gs_sysfunc || !getEnv(env))
        return false;
    // The class is taken from the shell object, so the class name passed in plays no part.
    jclass type = env->GetObjectClass(gs_sysfunc);
    jmethodID id = env->GetStaticMethodID(type, name, signature);
    // The exception is cleared first; testing the id first would leave it pending. On success the
    // class reference goes out with the method and isn't released here.
    if (clearException(env) || !id) {
        engine::logf("Failed to find static method id of %s", name);
        env->DeleteLocalRef(type);
        return false;
    }
    method = {env, type, id};
    return true;
}

jstring str2jstring(JNIEnv* env, const char* text, const char* charset)
{
    if (!text)
        return nullptr;
    const JavaString& string = JavaString::of(env);
    const auto length = static_cast<jsize>(std::strlen(text));
    // NewStringUTF takes only Java's own form of UTF-8, so text in another charset has to go
    // through bytes.
    jbyteArray bytes = env->NewByteArray(length);
    if (clearException(env) || !bytes)
        return nullptr;
    env->SetByteArrayRegion(bytes, 0, length, reinterpret_cast<const jbyte*>(text));
    jstring charsetName = env->NewStringUTF(charset);
    jobject result = env->NewObject(string.type, string.fromBytes, bytes, charsetName);
    // Java throws here when it doesn't know the charset; the caller then gets null.
    if (clearException(env))
        result = nullptr;
    // Local references are otherwise freed only on the return to Java, and one call of GameView's
    // run lasts for many frames.
    env->DeleteLocalRef(charsetName);
    env->DeleteLocalRef(bytes);
    return static_cast<jstring>(result);
}

std::string NDKStringConvert(JNIEnv* env, jstring text, const char* charset)
{
    if (!text)
        return {};
    jstring charsetName = env->NewStringUTF(charset);
    auto bytes = static_cast<jbyteArray>(
        env->CallObjectMethod(text, JavaString::of(env).getBytes, charsetName));
    const bool failed = clearException(env);
    env->DeleteLocalRef(charsetName);
    if (failed || !bytes)
        return {};
    // The length counts bytes in the target charset, which can be more than the characters of the
    // text.
    std::string result(static_cast<std::size_t>(env->GetArrayLength(bytes)), '\0');
    env->GetByteArrayRegion(bytes, 0, static_cast<jsize>(result.size()),
                            reinterpret_cast<jbyte*>(result.data()));
    env->DeleteLocalRef(bytes);
    return result;
}

std::string jstring2string(jstring text)
{
    JNIEnv* env = nullptr;
    return text && getEnv(env) ? NDKStringConvert(env, text, kOwnCharset) : std::string();
}

std::string ConverString(const char* text, const char* sourceCharset)
{
    if (!text)
        return {};
    // The target follows from the source: server text becomes our own charset, and everything else
    // becomes the server's.
    const char* target =
        std::strcmp(sourceCharset, kServerCharset) == 0 ? kOwnCharset : kServerCharset;
    JNIEnv* env = nullptr;
    if (!gs_sysfunc || !getEnv(env))
        return convertCharset(text, sourceCharset, target);
    jstring decoded = str2jstring(env, text, sourceCharset);
    std::string result = NDKStringConvert(env, decoded, target);
    env->DeleteLocalRef(decoded);
    return result;
}

void Java_com_cv_vodariro_SysFunc_Register(JNIEnv* env, jobject shell)
{
    engine::log("set gs_sysfunc");
    if (gs_sysfunc)
        env->DeleteGlobalRef(gs_sysfunc);
    // The reference passed in ends with this call, so a global one is kept. The one of an earlier
    // shell is released first, or it would never be freed.
    gs_sysfunc = env->NewGlobalRef(shell);
}
