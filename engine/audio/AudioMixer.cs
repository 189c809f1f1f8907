namespace Engine;

/// <summary>Brings together what all sources play, through volumes that are named and given in decibels.</summary>
public sealed class AudioMixer
{
    /// <summary>Sounds that are heard at the same time.</summary>
    public const int MostVoices = 32;

    /// <summary>Everything goes through the volume of this name, unless its source ignores it.</summary>
    public const string Master = "MasterVolume";

    /// <summary>Above this share of the full range, loud moments are rounded off instead of cut.</summary>
    const float Knee = 0.8f;

    /// <summary>Of sounds that are over: eight megabytes.</summary>
    const int MostSamplesKept = 4 << 20;

    readonly Lock mixing = new();
    readonly List<Wave> lately = [];
    int samplesKept;
    readonly List<Voice> voices = [];
    readonly Dictionary<string, float> decibels = [];
    readonly Dictionary<string, float> factors = [];

    /// <summary>Whether a device takes the sound; if not, sources go on with the game's steps, unheard.</summary>
    public bool IsHeard { get; set; }

    public float GetVolume(string name) => decibels.GetValueOrDefault(name);

    /// <summary>Sets a volume; 0 dB is the sound as it is.</summary>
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
        if (!IsHeard)
            return;
        lock (mixing)
        {
            voices.Add(voice);
            if (voices.Count > MostVoices)
                voices.Where(static one => !one.IsOver).MaxBy(static one => one.Source.Priority)?.End();
        }
    }

    /// <summary>What was heard lately may be heard again soon, but long pieces take too much.</summary>
    void Keep(Wave? heard)
    {
        if (heard is null || heard.Samples.Length > MostSamplesKept / 8)
            return;
        if (!lately.Remove(heard))
            samplesKept += heard.Samples.Length;
        lately.Add(heard);
        for (; samplesKept > MostSamplesKept; lately.RemoveAt(0))
            samplesKept -= lately[0].Samples.Length;
    }

    /// <summary>Fills a piece with the next samples, left and right in turn, each from -1 to 1. Any thread may call.</summary>
    public void Mix(Span<float> piece)
    {
        piece.Clear();
        lock (mixing)
        {
            var master = factors.GetValueOrDefault(Master, 1);
            foreach (var voice in voices)
                voice.ShareWith(voices);
            for (var index = voices.Count - 1; index >= 0; index--)
            {
                var voice = voices[index];
                var channel = voice.Source.Channel is { } name ? factors.GetValueOrDefault(name, 1) : 1;
                if (voice.Mix(piece, channel * (voice.Source.IgnoresMaster ? 1 : master) / -short.MinValue))
                    continue;
                voices.RemoveAt(index);
                Keep(voice.TakeWave());
            }
        }
        foreach (ref var sample in piece)
            if (MathF.Abs(sample) > Knee)
                sample = MathF.CopySign(Knee + (1 - Knee) * MathF.Tanh((MathF.Abs(sample) - Knee) / (1 - Knee)), sample);
    }
}

public static class WorldAudio
{
    extension(World world)
    {
        /// <summary>What this world lets its players hear.</summary>
        public AudioMixer Audio => world.Slot<AudioMixer>();
    }
}
