namespace Engine;

/// <summary>A sound for an <see cref="AudioSource"/>. Its samples are read in the background when they are
/// first needed, and freed when nothing plays them any more.</summary>
public sealed class AudioClip(string name, float seconds, Func<Wave> read)
{
    readonly Lock loadLock = new();
    readonly WeakReference<Wave> cachedWave = new(null!);
    Task<Wave>? loading;

    public AudioClip(string name, Wave wave) : this(name, (float)wave.SamplesPerChannel / Wave.SampleRate, () => wave) => cachedWave.SetTarget(wave);

    public string Name => name;

    public float Seconds => seconds;

    /// <summary>The samples; null until they are loaded. Reading this property starts the loading.</summary>
    internal Wave? Wave
    {
        get
        {
            lock (loadLock)
            {
                if (cachedWave.TryGetTarget(out var wave))
                    return wave;
                loading ??= Task.Run(Read);
                if (!loading.IsCompleted)
                    return null;
                cachedWave.SetTarget(wave = loading.Result);
                loading = null;
                return wave;
            }
        }
    }

    Wave Read()
    {
        try
        {
            return read();
        }
        catch (Exception failure)
        {
            Log.Error($"The sound \"{name}\" can't be played: {failure.Message}");
            return new Wave([]);
        }
    }

    public override string ToString() => name;
}
