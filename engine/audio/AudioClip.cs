namespace Engine;

/// <summary>A sound that sources play. Its samples are read in the background when somebody is about to hear it; whoever plays it keeps them.</summary>
public sealed class AudioClip(string name, float seconds, Func<Wave> read)
{
    readonly Lock reading = new();
    readonly WeakReference<Wave> known = new(null!);
    Task<Wave>? loading;

    public AudioClip(string name, Wave wave) : this(name, (float)wave.Length / Wave.Rate, () => wave) => known.SetTarget(wave);

    public string Name => name;

    public float Seconds => seconds;

    /// <summary>The samples, once they are there. Asking for them starts the reading.</summary>
    internal Wave? Wave
    {
        get
        {
            lock (reading)
            {
                if (known.TryGetTarget(out var wave))
                    return wave;
                loading ??= Task.Run(Read);
                if (!loading.IsCompleted)
                    return null;
                known.SetTarget(wave = loading.Result);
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
