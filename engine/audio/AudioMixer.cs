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

    readonly Dictionary<string, float> channelDecibels = [];

    /// <summary>Protects the fields below it, because the sound device mixes on its own thread.</summary>
    readonly Lock mixLock = new();
    readonly List<ClipPlayback> playbacks = [];

    /// <summary>For each channel, the factor by which its samples are multiplied.</summary>
    readonly Dictionary<string, float> channelFactors = [];

    /// <summary>The samples of finished sounds that are kept in memory. The oldest ones come first.</summary>
    readonly List<SoundWave> recentWaves = [];
    int recentSampleCount;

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
        lock (mixLock)
            channelFactors[channel] = MathF.Pow(10, volumeInDecibels / 20);
    }

    /// <summary>Starts to mix a playback, if there is a sound device. If too many sounds play, the one with the highest stop priority fades out.</summary>
    internal void Add(ClipPlayback playback)
    {
        if (!HasOutputDevice)
            return;

        playback.IsInMixer = true;
        lock (mixLock)
        {
            playbacks.Add(playback);
            if (playbacks.Count <= MaxPlayingSounds)
                return;

            var nextToStop = playbacks.Where(static other => !other.HasEnded).MaxBy(static other => other.Source.StopPriority);
            nextToStop?.FadeOut();
        }
    }

    /// <summary>Keeps the samples of a finished sound in memory, because it may soon play again. Long sounds take too much memory and are not kept.</summary>
    void KeepRecentWave(SoundWave wave)
    {
        if (wave.Samples.Length > MaxRecentSamples / 8)
            return;

        // moves the wave to the end of the list if it is already there
        var wasKept = recentWaves.Remove(wave);
        recentWaves.Add(wave);
        if (!wasKept)
            recentSampleCount += wave.Samples.Length;

        while (recentSampleCount > MaxRecentSamples)
        {
            recentSampleCount -= recentWaves[0].Samples.Length;
            recentWaves.RemoveAt(0);
        }
    }

    /// <summary>Fills a buffer with the next samples, left and right alternating, each from -1 to 1. Any thread may call this.</summary>
    public void Mix(Span<float> buffer)
    {
        buffer.Clear();
        lock (mixLock)
        {
            // a clip that starts several times at once is as loud as a single one
            foreach (var playback in playbacks)
                playback.SplitVolumeAmongSameClip(playbacks);

            var masterFactor = channelFactors.GetValueOrDefault(MasterChannel, 1);
            // begins with the last one, because finished playbacks are removed from the list
            for (var index = playbacks.Count - 1; index >= 0; index--)
            {
                var playback = playbacks[index];
                var isStillPlaying = playback.Mix(buffer, GetVolumeFactor(playback.Source, masterFactor));
                if (!isStillPlaying)
                    RemoveFinished(index);
            }
        }

        foreach (ref var sample in buffer)
            sample = CompressIfLoud(sample);
    }

    /// <summary>Returns the factor that converts samples of a source's clip to the volume of its mixer channel, with a range from -1 to 1.</summary>
    float GetVolumeFactor(AudioSource source, float masterFactor)
    {
        var factor = source.MixerChannel is { } channel ? channelFactors.GetValueOrDefault(channel, 1) : 1;
        if (!source.IgnoresMasterVolume)
            factor *= masterFactor;
        return factor / -short.MinValue;
    }

    void RemoveFinished(int index)
    {
        var playback = playbacks[index];
        playbacks.RemoveAt(index);
        if (playback.RemoveAndReturnWave() is { } wave)
            KeepRecentWave(wave);
    }

    /// <summary>Reduces the part of a sample above <see cref="CompressionThreshold"/>, so that the result stays between -1 and 1.</summary>
    static float CompressIfLoud(float sample)
    {
        var volume = MathF.Abs(sample);
        if (volume <= CompressionThreshold)
            return sample;

        const float RangeAboveThreshold = 1 - CompressionThreshold;
        var excess = (volume - CompressionThreshold) / RangeAboveThreshold;
        return MathF.CopySign(CompressionThreshold + RangeAboveThreshold * MathF.Tanh(excess), sample);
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
