using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine.Platform;

/// <summary>The machine's sound device. It asks the mixer for the next samples whenever its buffer runs low. A thread of its own opens and closes it, because
/// both can block for as long as the system's sound service hangs.</summary>
public sealed unsafe class SoundDevice : IDisposable
{
    const int BufferLength = 1024;

    /// <summary>How long the game waits for the device when it ends.</summary>
    const int MaxSecondsToClose = 1;

    static AudioMixer? mixer;

    readonly ManualResetEventSlim isEnding = new();
    readonly Thread thread;

    /// <summary>Plays a mixer's sound on the machine's sound device. If there is none, the game is silent.</summary>
    public SoundDevice(AudioMixer audioMixer)
    {
        mixer = audioMixer;
        Raylib.SetTraceLogLevel(TraceLogLevel.None);
        SilenceSystemMessages();
        thread = new Thread(PlayUntilEnd) { IsBackground = true, Name = "sound device" };
        thread.Start();
    }

    void PlayUntilEnd()
    {
        Raylib.InitAudioDevice();
        if (!Raylib.IsAudioDeviceReady())
        {
            Log.Warning("No sound device was found: the game is silent.");
            return;
        }
        mixer!.HasOutputDevice = true;
        Raylib.SetAudioStreamBufferSizeDefault(BufferLength);
        var stream = Raylib.LoadAudioStream(SoundWave.SampleRate, 32, 2);
        Raylib.SetAudioStreamCallback(stream, &FillBuffer);
        Raylib.PlayAudioStream(stream);
        isEnding.Wait();
        mixer.HasOutputDevice = false;
        Raylib.UnloadAudioStream(stream);
        Raylib.CloseAudioDevice();
    }

    /// <summary>Silences Linux's sound library, which otherwise writes twenty lines to the console if there is no sound device.</summary>
    static void SilenceSystemMessages()
    {
        if (!OperatingSystem.IsLinux() || !NativeLibrary.TryLoad("libasound.so.2", out var library))
            return;
        if (NativeLibrary.TryGetExport(library, "snd_lib_error_set_handler", out var setHandler))
            ((delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<nint, int, nint, int, nint, void>, int>)setHandler)(&IgnoreMessage);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void IgnoreMessage(nint file, int line, nint function, int error, nint format) { }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void FillBuffer(void* buffer, uint samplesPerChannel) => mixer?.Mix(new Span<float>(buffer, (int)samplesPerChannel * 2));

    public void Dispose()
    {
        isEnding.Set();
        thread.Join(TimeSpan.FromSeconds(MaxSecondsToClose));
    }
}
