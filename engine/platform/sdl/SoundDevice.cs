using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Engine.Platform;

/// <summary>The machine's sound device. It asks the mixer for the next samples whenever its buffer runs low. A thread of its own opens and closes it, because
/// both can block for as long as the system's sound service hangs.</summary>
public sealed unsafe class SoundDevice : IDisposable
{
    /// <summary>How long the game waits for the device when it ends.</summary>
    const int MaxSecondsToClose = 1;

    /// <summary>How often the game checks whether there is a device.</summary>
    static readonly TimeSpan CheckInterval = TimeSpan.FromSeconds(10);

    static AudioMixer? mixer;

    readonly ManualResetEventSlim isEnding = new();
    readonly Thread thread;
    SDL_AudioStream* stream;

    /// <summary>Plays a mixer's sound on the machine's sound device. If there is none, the game is silent.</summary>
    public SoundDevice(AudioMixer audioMixer)
    {
        mixer = audioMixer;
        if (OperatingSystem.IsLinux())
            ChangeLinuxSettings();
        thread = new Thread(PlayUntilEnd) { IsBackground = true, Name = "sound device" };
        thread.Start();
    }

    /// <summary>Changes the settings of SDL and of the sound library ALSA whose defaults don't suit the game.</summary>
    static void ChangeLinuxSettings()
    {
        // PipeWire is used through its PulseAudio interface. With SDL's own driver for PipeWire, the game stays silent after PipeWire has restarted.
        SDL_SetHint(SDL_HINT_AUDIO_DRIVER, "pulseaudio,alsa"u8);
        // a buffer with twice as many samples as usual, because the sound would otherwise have many gaps on a busy computer
        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, "2048"u8);

        IgnoreMessagesOfAlsa();
    }

    /// <summary>Without this, ALSA would write many lines to the console if there is no sound device.</summary>
    static void IgnoreMessagesOfAlsa()
    {
        if (!NativeLibrary.TryLoad("libasound.so.2", out var alsa) || !NativeLibrary.TryGetExport(alsa, "snd_lib_error_set_handler", out var function))
            return;

        var setMessageHandler = (delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<nint, int, nint, int, nint, void>, int>)function;
        setMessageHandler(&IgnoreMessage);
    }

    /// <summary>Keeps a sound device open until the game ends. If there is none, tries again and again to open one.</summary>
    void PlayUntilEnd()
    {
        var isFirstAttempt = true;
        while (!isEnding.IsSet)
        {
            mixer!.HasOutputDevice = TryOpenDevice();
            if (isFirstAttempt && !mixer.HasOutputDevice)
                Log.Warning("No sound device was found: the game is silent until there is one.");
            isFirstAttempt = false;

            WaitWhileDeviceWorks();
            mixer.HasOutputDevice = false;
            CloseDevice();

            // SDL can crash if this thread shuts down SDL's sound system while the main thread reads the window's events
            if (!isEnding.IsSet)
                SDL_RunOnMainThread(&ShutDownSoundSystem, 0, wait_complete: true);
        }

        // the main thread now waits for this one instead of reading events
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }

    /// <summary>Waits as long as the open device works, or until the game ends. Without a device, waits until it is time to look for one again.</summary>
    void WaitWhileDeviceWorks()
    {
        while (!isEnding.Wait(CheckInterval))
        {
            // SDL changes to another device by itself, but doesn't notice that the sound service has restarted
            var isDeviceUsable = mixer!.HasOutputDevice && HasDevice();
            if (!isDeviceUsable)
                return;
        }
    }

    /// <summary>Closes the device. This can take as long as the sound service hangs, so the main thread must not do it.</summary>
    void CloseDevice()
    {
        SDL_DestroyAudioStream(stream);
        stream = null;
    }

    /// <summary>Opens the default sound device. From then on, SDL calls <see cref="FillBuffer"/> whenever the device needs samples.</summary>
    bool TryOpenDevice()
    {
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
            return false;

        var format = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = SoundWave.SampleRate };
        stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, &FillBuffer, 0);
        return stream is not null && SDL_ResumeAudioStreamDevice(stream);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void ShutDownSoundSystem(nint data) => SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);

    static bool HasDevice()
    {
        using var devices = SDL_GetAudioPlaybackDevices();
        return devices is { Count: > 0 };
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void IgnoreMessage(nint file, int line, nint function, int error, nint format) { }

    /// <summary>Passes the next samples of the mixer to the sound device. SDL calls this on a thread of its own.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void FillBuffer(nint data, SDL_AudioStream* stream, int neededBytes, int allBytes)
    {
        const int ChunkBytes = 4096;
        var chunk = stackalloc byte[ChunkBytes];
        for (; neededBytes > 0; neededBytes -= ChunkBytes)
        {
            var size = Math.Min(ChunkBytes, neededBytes);
            mixer!.Mix(new Span<float>(chunk, size / sizeof(float)));
            SDL_PutAudioStreamData(stream, (nint)chunk, size);
        }
    }

    public void Dispose()
    {
        isEnding.Set();
        thread.Join(TimeSpan.FromSeconds(MaxSecondsToClose));
    }
}
