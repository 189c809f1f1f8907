namespace Engine;

/// <summary>The mixer that joins the sounds of all sources. Its volumes have names and are given in decibels.</summary>
public sealed class AudioMixer
{
    /// <summary>How many sounds can play at the same time.</summary>
    public const int MaxVoices = 32;

    /// <summary>The name of the master volume. It applies to every source that doesn't ignore it.</summary>
    public const string MasterVolume = "MasterVolume";

    /// <summary>Samples above this share of the full range are compressed smoothly instead of clipped.</summary>
    const float Knee = 0.8f;

    /// <summary>How many samples of finished sounds stay in memory. They take eight megabytes.</summary>
    const int MaxSamplesKept = 4 << 20;

    readonly Lock mixing = new();
    readonly List<Wave> recentWaves = [];
    int samplesKept;
    readonly List<Voice> voices = [];
    readonly Dictionary<string, float> decibels = [];
    readonly Dictionary<string, float> factors = [];

    /// <summary>True if a device plays the mixed sound. Otherwise sources only count the time, in silence.</summary>
    public bool HasOutput { get; set; }

    public float GetVolume(string name) => decibels.GetValueOrDefault(name);

    /// <summary>Sets a named volume in decibels; 0 leaves the sound unchanged.</summary>
    public void SetVolume(string name, float value)
    {
        if (decibels.TryGetValue(name, out var present) && present == value)
            return;
        decibels[name] = value;
        lock (mixing)
            factors[name] = MathF.Pow(10, value / 20);
    }

    internal void Add(Voice voice)
    {
        if (!HasOutput)
            return;
        lock (mixing)
        {
            voices.Add(voice);
            if (voices.Count > MaxVoices)
                voices.Where(static one => !one.IsOver).MaxBy(static one => one.Source.Priority)?.End();
        }
    }

    /// <summary>Keeps the samples of a finished sound in memory, because it may soon play again. Long sounds take too much memory and are not kept.</summary>
    void KeepRecent(Wave? wave)
    {
        if (wave is null || wave.Samples.Length > MaxSamplesKept / 8)
            return;
        if (!recentWaves.Remove(wave))
            samplesKept += wave.Samples.Length;
        recentWaves.Add(wave);
        for (; samplesKept > MaxSamplesKept; recentWaves.RemoveAt(0))
            samplesKept -= recentWaves[0].Samples.Length;
    }

    /// <summary>Fills a buffer with the next samples, left and right alternating, each from -1 to 1. Any thread may call this.</summary>
    public void Mix(Span<float> piece)
    {
        piece.Clear();
        lock (mixing)
        {
            var master = factors.GetValueOrDefault(MasterVolume, 1);
            foreach (var voice in voices)
                voice.ShareVolumeWith(voices);
            for (var index = voices.Count - 1; index >= 0; index--)
            {
                var voice = voices[index];
                var channel = voice.Source.Channel is { } name ? factors.GetValueOrDefault(name, 1) : 1;
                if (voice.Mix(piece, channel * (voice.Source.IgnoresMaster ? 1 : master) / -short.MinValue))
                    continue;
                voices.RemoveAt(index);
                KeepRecent(voice.TakeWave());
            }
        }
        foreach (ref var sample in piece)
            if (MathF.Abs(sample) > Knee)
                sample = MathF.CopySign(Knee + (1 - Knee) * MathF.Tanh((MathF.Abs(sample) - Knee) / (1 - Knee)), sample);
    }
}

public static class WorldAudioExtensions
{
    extension(World world)
    {
        /// <summary>The mixer for all sounds of this world.</summary>
        public AudioMixer Audio => world.GetSingleton<AudioMixer>();
    }
}
