namespace Engine;

/// <summary>The samples of a sound, one after another for each channel in turn.</summary>
public sealed record Wave(short[] Samples, int Channels = 1)
{
    /// <summary>Samples a second, of every sound and of what is heard.</summary>
    public const int Rate = 44100;

    /// <summary>Moments that the samples cover.</summary>
    public int Length => Samples.Length / Channels;
}
