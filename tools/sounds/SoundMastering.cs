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

    /// <summary>Adds the echo of a room.</summary>
    public static void AddEcho(float[] channel, bool isLoop, float echoVolumeFactor, int extraEchoDelaySamples)
    {
        var room = new EchoRoom(extraEchoDelaySamples);
        var lowPassFilter = new LowPassFilter(speed: 0.04f);
        ApplyFilter(channel, isLoop, sample =>
        {
            // low frequencies get no echo, because it would only boom
            var lowFrequencies = lowPassFilter.FilterSample(sample);
            var echo = room.GetEcho(sample - lowFrequencies);
            return sample + echo * echoVolumeFactor;
        });
    }

    /// <summary>Removes frequencies that are too low to be heard.</summary>
    public static void RemoveRumble(float[] channel, bool isLoop)
    {
        var previousSample = 0f;
        var filteredSample = 0f;
        ApplyFilter(channel, isLoop, sample =>
        {
            // follows each change of the sound
            var changedSample = filteredSample + sample - previousSample;

            // but always returns a little towards 0, so that slow changes disappear
            filteredSample = changedSample * 0.996f;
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

    /// <summary>A room whose corners and walls reflect each sound again and again, until it has faded away.</summary>
    sealed class EchoRoom(int extraDelaySamples)
    {
        readonly DelayLine[] corners = Array.ConvertAll(cornerDelays, delay => new DelayLine(delay + extraDelaySamples));
        readonly Wall[] walls = Array.ConvertAll(wallDelays, delay => new Wall(delay + extraDelaySamples));

        /// <summary>Sends the next sample of a sound into the room, and returns the echo that is heard at this moment.</summary>
        public float GetEcho(float sample) => ReflectBetweenWalls(ScatterInCorners(sample));

        /// <summary>Spreads a sound over time with an all-pass filter for each corner, so that the echo has no single sharp reflections.</summary>
        float ScatterInCorners(float sample)
        {
            const float scatteredPart = 0.6f;
            foreach (var corner in corners)
            {
                // the corner stores the new sound together with a part of the old one
                var oldSample = corner.OldestSample;
                var storedSample = sample + oldSample * scatteredPart;
                corner.ReplaceOldestSample(storedSample);

                // the next corner gets what leaves this one
                sample = oldSample - storedSample * scatteredPart;
            }

            return sample;
        }

        /// <summary>Sends a sample to all walls, and returns the sum of what they reflect at this moment.</summary>
        float ReflectBetweenWalls(float sample)
        {
            const float reflectedPart = 0.84f;

            var sum = 0f;
            foreach (var wall in walls)
                sum += wall.ReflectNextSample();

            // the reflections reach the other walls, too; this mixture of all four has the same energy as before
            foreach (var wall in walls)
            {
                var mixedReflections = wall.Reflection - sum * 0.5f;
                wall.SendSample(sample * 0.5f + mixedReflections * reflectedPart);
            }

            return sum;
        }
    }

    /// <summary>A wall of the room. Each sound that is sent to it comes back after a while, with softer high frequencies.</summary>
    sealed class Wall(int delay)
    {
        readonly DelayLine sentSamples = new(delay);
        readonly LowPassFilter surface = new(speed: 0.45f);

        /// <summary>The sample that the wall has reflected last.</summary>
        public float Reflection { get; private set; }

        public void SendSample(float sample) => sentSamples.ReplaceOldestSample(sample);

        public float ReflectNextSample()
        {
            Reflection = surface.FilterSample(sentSamples.OldestSample);
            return Reflection;
        }
    }

    /// <summary>Follows a sound so slowly that its fast changes, the high frequencies, become softer.</summary>
    /// <param name="speed">Which part of the way to each new sample the result moves. The lower it is, the fewer frequencies remain.</param>
    sealed class LowPassFilter(float speed)
    {
        float filteredSample;

        public float FilterSample(float sample)
        {
            filteredSample += (sample - filteredSample) * speed;
            return filteredSample;
        }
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
