namespace Tools.Sounds;

/// <summary>Removes all frequencies from a sound except for a band around a centre.</summary>
sealed class BandPassFilter(float widthOctaves)
{
    float frequencyFactor, highFactor;
    float middleState, lowState;

    /// <summary>The width of the band, as a fraction of its centre frequency.</summary>
    public float RelativeWidth { get; } = MathF.Pow(2, widthOctaves / 2) - MathF.Pow(2, -widthOctaves / 2);

    /// <summary>Moves the centre of the band to this frequency.</summary>
    public void SetFrequency(float frequency)
    {
        frequencyFactor = MathF.Tan(MathF.PI * Math.Min(frequency / SoundWave.SampleRate, 0.4f));
        highFactor = 1 / (1 + frequencyFactor * (RelativeWidth + frequencyFactor));
    }

    /// <summary>Returns the part of the next sample that lies in the band. This is one step of a state-variable filter, which splits the sample into high,
    /// middle and low frequencies.</summary>
    public float FilterSample(float sample)
    {
        var high = (sample - (RelativeWidth + frequencyFactor) * middleState - lowState) * highFactor;
        var middleChange = frequencyFactor * high;
        var middle = middleChange + middleState;
        var lowChange = frequencyFactor * middle;
        var low = lowChange + lowState;

        middleState = middleChange + middle;
        lowState = lowChange + low;
        return middle;
    }
}
