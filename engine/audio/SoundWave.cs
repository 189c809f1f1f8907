namespace Engine;

/// <summary>The samples of a sound. With two channels, left and right alternate.</summary>
public sealed record SoundWave(short[] Samples, int Channels = 1)
{
    /// <summary>Samples per second, the same for all sounds and for the output.</summary>
    public const int SampleRate = 44100;

    /// <summary>The number of samples in each channel.</summary>
    public int SamplesPerChannel => Samples.Length / Channels;
}
