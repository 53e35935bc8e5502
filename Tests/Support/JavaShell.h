/*
 * Starts a Java virtual machine in the test process and lets tests drive the game's shell through
 * JNI. The first call of JavaShell::instance() prepares the data folder and the environment
 * variables, then creates the machine and binds the native functions; later calls reuse all of it.
 * The fixtures register a shell object when they are built and remove it when they are destroyed,
 * failing the test if the JNI checks have printed anything. The machine, the registered object and
 * the collected output are shared by all tests of a process, so each fixture has to leave them as
 * the next one expects them.
 */
#pragma once

#include "Files.h"
#include "JavaBridge.h"
#include "JavaVm.h"
#include "ShellEvents.h"
#include "ShellNatives.h"

#include <gtest/gtest.h>

#include <chrono>
#include <cstdarg>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <functional>
#include <string>
#include <thread>
#include <vector>

// A Java virtual machine inside the test program, with the real shell and the recording one. It
// starts with the first test that asks for it; the shell's files go to a folder of this process.
class JavaShell
{
public:
    static JavaShell& instance()
    {
        // Built once, on first use. Nothing here destroys the machine, so it lasts until the
        // process ends.
        static JavaShell shell;
        return shell;
    }

    // A JNIEnv is valid only on its own thread: here the one that made the first call of
    // instance(). Other threads must not use it.
    JNIEnv* env() const { return m_env; }
    const std::filesystem::path& dataFolder() const { return m_dataFolder; }
    std::filesystem::path programFolder() const { return m_dataFolder / "bin"; }

    // The game talks to the class of the registered object: any class with the same methods.
    void registerClass(const char* name)
    {
        // The class needs a constructor without arguments, which is what "<init>" with "()V" asks
        // for.
        jclass type = m_env->FindClass(name);
        jobject object = m_env->NewObject(type, m_env->GetMethodID(type, "<init>", "()V"));
        Java_com_cv_vodariro_SysFunc_Register(m_env, object);
        // The test's thread wasn't entered from Java, so no return to Java frees its local
        // references; they are deleted by hand here and in the functions below.
        m_env->DeleteLocalRef(object);
        m_env->DeleteLocalRef(type);
    }
    void unregister()
    {
        if (gs_sysfunc)
            m_env->DeleteGlobalRef(gs_sysfunc);
        // Cleared so that a second call doesn't delete the same reference again.
        gs_sysfunc = nullptr;
    }

    // As on a phone on which the game was never started.
    void forgetStoredValues() const
    {
        for (const char* name : {"storage.properties", "device.properties"}) {
            const std::filesystem::path file = m_dataFolder / name;
            if (!exists(file))
                continue;
            // The new file lies beside the old one, so the rename stays within one file system and
            // replaces it in one step.
            const std::filesystem::path empty = file.string() + ".empty";
            // The stream is a temporary and closes at the end of this statement, so the text is in
            // the file before the rename. A line that starts with # is a comment in a properties
            // file, so no key is left.
            std::ofstream(empty) << "#\n";
            rename(empty, file); // the shell reads a new file again
        }
    }

    // What the checks of the JNI calls have found wrong since the last time.
    std::string takeComplaints() { return std::exchange(output(), {}); }

private:
    JavaShell()
    {
        // The link leads to the running program, so the archives are found beside it whatever the
        // current folder is.
        const std::filesystem::path folder =
            std::filesystem::read_symlink("/proc/self/exe").parent_path();
        for (const char* classes : {"vodariro.jar", "vodariro-tests.jar"})
            if (!exists(folder / classes)) {
                std::fprintf(stderr, "%s isn't there: build the whole project\n",
                             (folder / classes).c_str());
                std::exit(1);
            }
        // The temporary folder follows TMPDIR, which OwnFolder sets to a folder of this process
        // before the tests begin.
        m_dataFolder = std::filesystem::temp_directory_path() / "shell";
        // The environment is changed before the machine is created, so that Java code sees these
        // values from its start.
        setenv("VODARIRO_DATA", m_dataFolder.c_str(), 1);
        engine::Files::setWritablePath(m_dataFolder); // an earlier test may have asked for it
        // Tests put stand-ins for the desktop's programs here.
        const char* path = getenv("PATH");
        setenv("PATH", (programFolder().string() + ":" + (path ? path : "")).c_str(), 1);

        std::string classPath = "-Djava.class.path=" + (folder / "vodariro.jar").string() + ":" +
                                (folder / "vodariro-tests.jar").string();
        // The options are char arrays because JavaVMOption takes pointers to non-const text.
        char checks[] = "-Xcheck:jni";
        // With this option the machine hands its messages to the given function instead of
        // printing them. This is how the findings of -Xcheck:jni reach print() and then
        // takeComplaints().
        char output[] = "vfprintf";
        JavaVMOption options[] = {{classPath.data(), nullptr},
                                  {checks, nullptr},
                                  {output, reinterpret_cast<void*>(&JavaShell::print)}};
        // The last value tells the machine not to ignore unknown options: a misspelt one makes the
        // creation fail instead of being dropped silently.
        JavaVMInitArgs arguments{JNI_VERSION_1_6, std::size(options), options, JNI_FALSE};
        JavaVM* vm = nullptr;
        if (JNI_CreateJavaVM(&vm, reinterpret_cast<void**>(&m_env), &arguments) != JNI_OK)
            std::abort();
        // The engine gets the machine before the native functions are bound, so none of them can
        // be called from Java without it.
        engine::setJavaVm(vm);
        connectNatives();
    }

    static std::string& output()
    {
        // The text doesn't belong to the JavaShell object because the machine may already print
        // while the constructor is running.
        static std::string text;
        return text;
    }

    static jint print(FILE* stream, const char* format, va_list arguments)
    {
        char line[4096];
        // The result is the length of the whole message, as with vfprintf, even when the buffer
        // has cut it to 4095 characters.
        const int length = vsnprintf(line, sizeof line, format, arguments);
        std::fputs(line, stream);
        output() += line;
        return length;
    }

    // The game's library would be searched for them; here they are part of the program.
    void connectNatives()
    {
        const auto bind = [this](const char* className, std::vector<JNINativeMethod> natives) {
            jclass type = m_env->FindClass(className);
            // A name or signature that the Java class doesn't declare makes this fail, so a
            // mismatch ends the program at the start rather than at the first call.
            if (m_env->RegisterNatives(type, natives.data(), static_cast<jint>(natives.size())))
                std::abort();
            m_env->DeleteLocalRef(type);
        };
        const auto native = [](const char* name, const char* signature, auto* function) {
            return JNINativeMethod{const_cast<char*>(name), const_cast<char*>(signature),
                                   reinterpret_cast<void*>(function)};
        };
        // A signature lists the parameter types in brackets and then the result: "(II)V" takes two
        // ints and returns nothing. It has to match both the Java declaration and the C++
        // function; the cast in native() hides a mismatch with the latter from the compiler.
        bind("com/cv/vodariro/SysFunc",
             {native("Register", "()V", Java_com_cv_vodariro_SysFunc_Register),
              native("ButtonClickReturn", "(II)V", Java_com_cv_vodariro_SysFunc_ButtonClickReturn),
              native("onPayResult", "(Z)V", Java_com_cv_vodariro_SysFunc_onPayResult),
              native("sendHeartBeat", "()V", Java_com_cv_vodariro_SysFunc_sendHeartBeat),
              native("HttpReturn", "(Ljava/lang/String;II)V",
                     Java_com_cv_vodariro_SysFunc_HttpReturn),
              native("haveBytes", "(I)V", Java_com_cv_vodariro_SysFunc_haveBytes),
              native("BundleLoginData", "(ILjava/lang/String;[B)V",
                     Java_com_cv_vodariro_SysFunc_BundleLoginData),
              native("BundleRoomData",
                     "(Ljava/lang/String;ILjava/lang/String;IIIIIIILjava/lang/String;)V",
                     Java_com_cv_vodariro_SysFunc_BundleRoomData)});
        bind("com/cv/vodariro/MainLoop",
             {native("eventsWait", "()V", Java_com_cv_vodariro_MainLoop_eventsWait)});
        bind("com/cv/vodariro/Overlay",
             {native("showBox", "(ILjava/lang/String;Ljava/lang/String;Ljava/lang/String;)V",
                     Java_com_cv_vodariro_Overlay_showBox),
              native("showLoading", "(III)V", Java_com_cv_vodariro_Overlay_showLoading),
              native("hideLoading", "()V", Java_com_cv_vodariro_Overlay_hideLoading),
              native("quake", "(I)V", Java_com_cv_vodariro_Overlay_quake)});
    }

    JNIEnv* m_env = nullptr;
    std::filesystem::path m_dataFolder;
};

// Tests against the shell that players use.
class WithRealShell : public testing::Test
{
protected:
    WithRealShell()
    {
        // The files are emptied before the shell object is made, so it can't pick up values that
        // an earlier test has stored.
        shell().forgetStoredValues();
        shell().registerClass("com/cv/vodariro/SysFunc");
    }
    ~WithRealShell() override
    {
        // Taking the complaints also empties them, so each test answers only for its own.
        EXPECT_EQ("", shell().takeComplaints());
        shell().unregister();
    }

    static JavaShell& shell() { return JavaShell::instance(); }

    // Plays frames until the condition holds; false when it doesn't come true in time.
    static bool framesUntil(const std::function<bool()>& condition,
                            std::chrono::milliseconds limit = std::chrono::seconds(10))
    {
        const auto end = std::chrono::steady_clock::now() + limit;
        // The condition is tested before the clock: one that already holds returns without
        // handling any event, and one that comes true during the last round still counts.
        while (!condition()) {
            if (std::chrono::steady_clock::now() > end)
                return false;
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            drainShellEvents();
        }
        return true;
    }
    static void playFrames(std::chrono::milliseconds time)
    {
        // The condition never holds, so this always runs for the whole time; the false result
        // means nothing here.
        framesUntil([] { return false; }, time);
    }
};

// Tests against the shell that writes down what it is asked and answers what the test says.
class WithRecordingShell : public testing::Test
{
protected:
    WithRecordingShell() { shell().registerClass("com/cv/vodariro/RecordingShell"); }
    ~WithRecordingShell() override
    {
        // The answers are set through a static method and so aren't tied to the registered object;
        // each is taken back so that the next test doesn't get it.
        for (const std::string& method : m_answered)
            setAnswer(method, nullptr);
        // Reads the remaining calls and throws them away, so the next test starts with an empty
        // record.
        calls();
        EXPECT_EQ("", shell().takeComplaints());
        shell().unregister();
    }

    static JavaShell& shell() { return JavaShell::instance(); }

    // As in "SaveIntData(key, 5)", one a line; each is told once.
    static std::string calls()
    {
        JNIEnv* env = shell().env();
        jclass type = env->FindClass("com/cv/vodariro/RecordingShell");
        jmethodID method = env->GetStaticMethodID(type, "takeCalls", "()Ljava/lang/String;");
        auto text = static_cast<jstring>(env->CallStaticObjectMethod(type, method));
        // A pending exception has to be cleared before other JNI functions may be used.
        clearException(env);
        std::string result = jstring2string(text);
        env->DeleteLocalRef(text);
        env->DeleteLocalRef(type);
        return result;
    }

    void answer(const std::string& method, const char* value)
    {
        // Remembered so that the destructor can take the answer back.
        m_answered.push_back(method);
        setAnswer(method, value);
    }

private:
    static void setAnswer(const std::string& method, const char* value)
    {
        JNIEnv* env = shell().env();
        jclass type = env->FindClass("com/cv/vodariro/RecordingShell");
        jmethodID set =
            env->GetStaticMethodID(type, "setAnswer", "(Ljava/lang/String;Ljava/lang/String;)V");
        jstring name = str2jstring(env, method.c_str(), kOwnCharset);
        jstring text = str2jstring(env, value, kOwnCharset);
        env->CallStaticVoidMethod(type, set, name, text);
        clearException(env);
        env->DeleteLocalRef(text);
        env->DeleteLocalRef(name);
        env->DeleteLocalRef(type);
    }

    std::vector<std::string> m_answered;
};
