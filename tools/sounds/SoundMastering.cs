namespace Tools.Sounds;

/// <summary>Finishes a sound after its notes were played: adds the echo of a room, removes rumble, and makes it as loud as all others.</summary>
static class SoundMastering
{
    /// <summary>How loud sounds and music are made, in decibels: the average level of the loudest fifth of a second. 0 is the highest possible level.</summary>
    public const float TargetSoundDecibels = -17, TargetMusicDecibels = -21;

    const float MaxPeak = 0.85f;

    /// <summary>The number of samples after which the echo in a room has faded away.</summary>
    const int EchoLength = 3 * SoundWave.SampleRate;

    /// <summary>After how many samples the walls reflect the sound, and the corners spread it.</summary>
    static readonly int[] wallDelays = [1423, 1777, 2137, 2539], cornerDelays = [229, 613];

    /// <summary>Passes all samples through a filter. If the sound is a loop, its end passes through the filter first, so that the echo of the end is heard at
    /// the beginning.</summary>
    static void ApplyFilter(float[] channel, bool isLoop, Func<float, float> filter)
    {
        if (isLoop)
            foreach (var sample in channel.AsSpan(Math.Max(0, channel.Length - EchoLength)))
                filter(sample);
        for (var at = 0; at < channel.Length; at++)
            channel[at] = filter(channel[at]);
    }

    /// <summary>Adds the echo of a room. The four walls reflect the sound to each other, and with each reflection it loses some of its high
    /// frequencies.</summary>
    public static void AddEcho(float[] channel, bool isLoop, float echoVolumeFactor, int extraEchoDelaySamples)
    {
        var corners = Array.ConvertAll(cornerDelays, delay => new DelayLine(delay + extraEchoDelaySamples));
        var walls = Array.ConvertAll(wallDelays, delay => new DelayLine(delay + extraEchoDelaySamples));
        var reflections = new float[walls.Length];
        var lowFrequencies = 0f;
        ApplyFilter(channel, isLoop, sample =>
        {
            // follows the sound so slowly that only low frequencies remain; they get no echo, because it would only boom
            lowFrequencies += (sample - lowFrequencies) * 0.04f;
            var scatteredSample = ScatterInCorners(sample - lowFrequencies, corners);
            return sample + ReflectBetweenWalls(scatteredSample, walls, reflections) * echoVolumeFactor;
        });
    }

    /// <summary>Spreads a sound over time, as the corners of a room do, so that the echo has no single sharp reflections. Each corner is an all-pass filter: it
    /// delays the sound, but keeps all frequencies equally loud.</summary>
    static float ScatterInCorners(float sample, DelayLine[] corners)
    {
        const float scatteredPart = 0.6f;
        foreach (var corner in corners)
        {
            var delayedSample = corner.OldestSample;
            var storedSample = sample + delayedSample * scatteredPart;
            corner.ReplaceOldestSample(storedSample);

            // the next corner gets what leaves this one
            sample = delayedSample - storedSample * scatteredPart;
        }

        return sample;
    }

    /// <summary>Sends a sample to all walls, and returns the sum of what they reflect at this moment.</summary>
    /// <param name="reflections">The last reflection of each wall. They are updated.</param>
    static float ReflectBetweenWalls(float sample, DelayLine[] walls, float[] reflections)
    {
        const float reflectedPart = 0.84f;

        // moves each reflection only a part of the way to its new value, which removes high frequencies
        var sum = 0f;
        for (var wall = 0; wall < walls.Length; wall++)
        {
            reflections[wall] += (walls[wall].OldestSample - reflections[wall]) * 0.45f;
            sum += reflections[wall];
        }

        // each wall gets the new sound, and a mixture of all reflections
        for (var wall = 0; wall < walls.Length; wall++)
        {
            var mixedReflections = reflections[wall] - sum * 0.5f;
            walls[wall].ReplaceOldestSample(sample * 0.5f + mixedReflections * reflectedPart);
        }

        return sum;
    }

    /// <summary>Removes frequencies that are too low to be heard.</summary>
    public static void RemoveRumble(float[] channel, bool isLoop)
    {
        var previousSample = 0f;
        var filteredSample = 0f;
        ApplyFilter(channel, isLoop, sample =>
        {
            // adds up the changes of the sound, and lets them fade, so that slow changes stay near 0
            filteredSample = 0.996f * (filteredSample + sample - previousSample);
            previousSample = sample;
            return filteredSample;
        });
    }

    /// <summary>Returns the average level of the loudest fifth of a second, in decibels. Low frequencies count less and high ones more, as for the human
    /// ear.</summary>
    public static float GetLoudnessDecibels(ReadOnlySpan<float> left, ReadOnlySpan<float> right)
    {
        const int windowLength = SoundWave.SampleRate / 5;
        var leftFilter = new LoudnessWeightingFilter();
        var rightFilter = new LoudnessWeightingFilter();
        var energies = new double[left.Length];
        var windowEnergy = 0.0;
        var highestEnergy = 0.0;
        for (var index = 0; index < left.Length; index++)
        {
            var leftSample = leftFilter.FilterSample(left[index]);
            var rightSample = rightFilter.FilterSample(right[index]);
            energies[index] = (leftSample * leftSample + rightSample * rightSample) / 2;

            // moves the window by one sample
            var energyBeforeWindow = index >= windowLength ? energies[index - windowLength] : 0;
            windowEnergy += energies[index] - energyBeforeWindow;
            highestEnergy = Math.Max(highestEnergy, windowEnergy);
        }

        const float silence = 1e-12f; // a little above 0, which has no logarithm
        return 10 * MathF.Log10((float)(highestEnergy / windowLength) + silence);
    }

    /// <summary>Converts the two channels to a sound with the right loudness. A sound that isn't a loop ends where it becomes silent.</summary>
    public static SoundWave CreateWave(float[] left, float[] right, bool isMusic, bool isStereo, bool isLoop, float decibelsAboveNormalLoudness)
    {
        const int fadeLength = SoundWave.SampleRate / 100;
        var normalDecibels = isMusic ? TargetMusicDecibels : TargetSoundDecibels;
        var gain = GetGain(left, right, targetDecibels: normalDecibels + decibelsAboveNormalLoudness);
        var length = isLoop ? left.Length : GetLengthWithoutSilence(left, right, gain);
        var channelCount = isStereo ? 2 : 1;
        var samples = new short[length * channelCount];
        for (var index = 0; index < length; index++)
        {
            var fade = isLoop ? 1 : Math.Min(1, (float)(length - 1 - index) / fadeLength);
            if (isStereo)
            {
                samples[index * 2] = ConvertSample(left[index] * fade);
                samples[index * 2 + 1] = ConvertSample(right[index] * fade);
            }
            else
                samples[index] = ConvertSample((left[index] + right[index]) / 2 * fade);
        }

        return new SoundWave(samples, channelCount);

        short ConvertSample(float sample) => (short)MathF.Round(sample * gain * short.MaxValue);
    }

    /// <summary>Returns the factor that gives a sound the wanted loudness. It is lower if the loudest sample would become too loud.</summary>
    static float GetGain(float[] left, float[] right, float targetDecibels)
    {
        var gain = MathF.Pow(10, (targetDecibels - GetLoudnessDecibels(left, right)) / 20);
        var peak = Math.Max(left.Max(MathF.Abs), right.Max(MathF.Abs));
        return Math.Min(gain, MaxPeak / Math.Max(peak, 1e-6f));
    }

    static int GetLengthWithoutSilence(float[] left, float[] right, float gain)
    {
        const float silence = 1e-3f;
        var length = left.Length;
        while (length > 1 && MathF.Abs(left[length - 1] * gain) < silence && MathF.Abs(right[length - 1] * gain) < silence)
            length--;
        return length;
    }

    /// <summary>Stores samples and returns them after a certain number of further samples.</summary>
    sealed class DelayLine(int length)
    {
        readonly float[] samples = new float[length];
        int position;

        public float OldestSample => samples[position];

        public void ReplaceOldestSample(float sample)
        {
            samples[position] = sample;
            position = position + 1 == samples.Length ? 0 : position + 1;
        }
    }

    struct LoudnessWeightingFilter
    {
        float deep, dull;

        public float FilterSample(float sample)
        {
            deep += (sample - deep) * 0.012f;
            dull += (sample - dull) * 0.2f;
            return sample - deep + 0.6f * (sample - dull);
        }
    }
}
