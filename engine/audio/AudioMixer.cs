namespace Engine;

/// <summary>Mixes the sounds of all audio sources into one output. Each channel of the mixer has a name and a volume in decibels.</summary>
public sealed class AudioMixer
{
    /// <summary>How many sounds can play at the same time.</summary>
    public const int MaxPlayingSounds = 32;

    /// <summary>The name of the mixer channel for the master volume. This volume applies to all sources, except those with
    /// <see cref="AudioSource.IgnoresMasterVolume"/>.</summary>
    public const string MasterChannel = "MasterVolume";

    /// <summary>Samples louder than this fraction of the full range are compressed smoothly, so that they aren't clipped.</summary>
    const float CompressionThreshold = 0.8f;

    /// <summary>How many samples of finished sounds stay in memory, in case the sounds play again. They take eight megabytes.</summary>
    const int MaxRecentSamples = 4 << 20;

    readonly Lock mixing = new();
    readonly List<SoundWave> recentWaves = [];
    int recentSampleCount;
    readonly List<ClipPlayback> voices = [];
    readonly Dictionary<string, float> channelDecibels = [];
    readonly Dictionary<string, float> channelFactors = [];

    /// <summary>True if a sound device plays the output. Without one, audio sources make no sound, but still end after the length of their clip. The device
    /// may appear while sounds play.</summary>
    public bool HasOutputDevice { get; set; }

    public float GetChannelDecibels(string channel) => channelDecibels.GetValueOrDefault(channel);

    /// <summary>Sets the volume of a channel in decibels. 0 leaves the sound unchanged.</summary>
    public void SetChannelDecibels(string channel, float volumeInDecibels)
    {
        if (channelDecibels.TryGetValue(channel, out var previous) && previous == volumeInDecibels)
            return;

        channelDecibels[channel] = volumeInDecibels;
        lock (mixing)
            channelFactors[channel] = MathF.Pow(10, volumeInDecibels / 20);
    }

    internal void Add(ClipPlayback voice)
    {
        if (!HasOutputDevice)
            return;

        voice.IsInMixer = true;
        lock (mixing)
        {
            voices.Add(voice);
            if (voices.Count > MaxPlayingSounds)
                voices.Where(static one => !one.HasEnded).MaxBy(static one => one.Source.StopPriority)?.FadeOut();
        }
    }

    /// <summary>Keeps the samples of a finished sound in memory, because it may soon play again. Long sounds take too much memory and are not kept.</summary>
    void KeepRecent(SoundWave? wave)
    {
        if (wave is null || wave.Samples.Length > MaxRecentSamples / 8)
            return;

        if (!recentWaves.Remove(wave))
            recentSampleCount += wave.Samples.Length;
        recentWaves.Add(wave);
        for (; recentSampleCount > MaxRecentSamples; recentWaves.RemoveAt(0))
            recentSampleCount -= recentWaves[0].Samples.Length;
    }

    /// <summary>Fills a buffer with the next samples, left and right alternating, each from -1 to 1. Any thread may call this.</summary>
    public void Mix(Span<float> buffer)
    {
        buffer.Clear();
        lock (mixing)
        {
            var master = channelFactors.GetValueOrDefault(MasterChannel, 1);
            foreach (var voice in voices)
                voice.SplitVolumeAmongSameClip(voices);
            for (var index = voices.Count - 1; index >= 0; index--)
            {
                var voice = voices[index];
                var channelFactor = voice.Source.MixerChannel is { } name ? channelFactors.GetValueOrDefault(name, 1) : 1;
                if (voice.Mix(buffer, channelFactor * (voice.Source.IgnoresMasterVolume ? 1 : master) / -short.MinValue))
                    continue;
                voices.RemoveAt(index);
                KeepRecent(voice.RemoveAndReturnWave());
            }
        }

        foreach (ref var sample in buffer)
            if (MathF.Abs(sample) > CompressionThreshold)
                sample = MathF.CopySign(CompressionThreshold
                    + (1 - CompressionThreshold) * MathF.Tanh((MathF.Abs(sample) - CompressionThreshold) / (1 - CompressionThreshold)), sample);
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
