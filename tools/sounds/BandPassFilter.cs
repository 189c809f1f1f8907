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

    /// <summary>Returns the part of the next sample that lies in the band, between its high and its low frequencies.</summary>
    public float FilterSample(float sample)
    {
        var high = GetHighFrequencies(sample);

        // the middle frequencies follow the high ones, and the low frequencies follow the middle ones
        var middle = ChangeStateAndGetAverage(ref middleState, halfChange: frequencyFactor * high);
        ChangeStateAndGetAverage(ref lowState, halfChange: frequencyFactor * middle);
        return middle;
    }

    /// <summary>Returns what is left of a sample without its middle and low frequencies. This solves an equation, because these two depend on the high
    /// frequencies in turn.</summary>
    float GetHighFrequencies(float sample) =>
        (sample - (RelativeWidth + frequencyFactor) * middleState - lowState) * highFactor;

    /// <summary>Changes a state, and returns the average of its old and its new value.</summary>
    static float ChangeStateAndGetAverage(ref float state, float halfChange)
    {
        var average = halfChange + state;
        state = halfChange + average;
        return average;
    }
}
