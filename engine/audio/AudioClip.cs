namespace Engine;

/// <summary>A sound that sources play. Its samples are read in the background when somebody is about to hear it.</summary>
public sealed class AudioClip(string name, float seconds, Func<Wave> read)
{
    readonly Lock reading = new();
    Task? loading;
    volatile Wave? wave;

    public AudioClip(string name, Wave wave) : this(name, (float)wave.Length / Wave.Rate, () => wave) => this.wave = wave;

    public string Name => name;

    public float Seconds => seconds;

    /// <summary>The samples, once they are there. Asking for them starts the reading.</summary>
    internal Wave? Wave
    {
        get
        {
            if (wave is null && loading is null)
                lock (reading)
                    loading ??= Task.Run(Read);
            return wave;
        }
    }

    void Read()
    {
        try
        {
            wave = read();
        }
        catch (Exception failure)
        {
            Log.Error($"The sound \"{name}\" can't be played: {failure.Message}");
            wave = new Wave([]);
        }
    }

    public override string ToString() => name;
}
