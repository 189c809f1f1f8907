using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine.Platform;

/// <summary>The machine's sound device. It asks the mixer for the next samples whenever its buffer runs low.</summary>
public sealed unsafe class SoundDevice : IDisposable
{
    const int BufferLength = 1024;

    static AudioMixer? mixer;

    readonly AudioStream stream;

    SoundDevice()
    {
        Raylib.SetAudioStreamBufferSizeDefault(BufferLength);
        stream = Raylib.LoadAudioStream(SoundWave.SampleRate, 32, 2);
        Raylib.SetAudioStreamCallback(stream, &FillBuffer);
        Raylib.PlayAudioStream(stream);
    }

    /// <summary>Plays a mixer's sound on the machine's sound device. Returns null and logs a warning if there is none.</summary>
    public static SoundDevice? TryOpen(AudioMixer audioMixer)
    {
        Raylib.SetTraceLogLevel(TraceLogLevel.None);
        SilenceSystemMessages();
        Raylib.InitAudioDevice();
        if (!Raylib.IsAudioDeviceReady())
        {
            Log.Warning("No sound device was found: the game is silent.");
            return null;
        }
        mixer = audioMixer;
        audioMixer.HasOutputDevice = true;
        return new SoundDevice();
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
        mixer!.HasOutputDevice = false;
        Raylib.UnloadAudioStream(stream);
        Raylib.CloseAudioDevice();
        mixer = null;
    }
}
