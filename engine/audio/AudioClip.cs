namespace Engine;

/// <summary>A sound for an <see cref="AudioSource"/>. Its samples are read in the background when they are first needed. They can be
/// freed after the sound has ended.</summary>
public sealed class AudioClip(string name, float seconds, Func<SoundWave> read)
{
    readonly Lock loadLock = new();
    readonly WeakReference<SoundWave> cachedWave = new(null!);
    Task<SoundWave>? loading;

    public AudioClip(string name, SoundWave wave) : this(name, (float)wave.SamplesPerChannel / SoundWave.SampleRate, () => wave) => cachedWave.SetTarget(wave);

    public string Name => name;

    public float Seconds => seconds;

    /// <summary>The samples; null until they are loaded. Reading this property starts the loading.</summary>
    internal SoundWave? Wave
    {
        get
        {
            lock (loadLock)
            {
                if (cachedWave.TryGetTarget(out var wave))
                    return wave;

                loading ??= Task.Run(ReadOrUseSilence);
                if (!loading.IsCompleted)
                    return null;

                wave = loading.Result;
                cachedWave.SetTarget(wave);
                loading = null;
                return wave;
            }
        }
    }

    /// <summary>Reads the samples. If that fails, logs the error and returns a sound without samples.</summary>
    SoundWave ReadOrUseSilence()
    {
        try
        {
            return read();
        }
        catch (Exception failure)
        {
            Log.Error($"The sound \"{name}\" can't be played: {failure.Message}");
            return new SoundWave([]);
        }
    }

    public override string ToString() => name;
}
