namespace Tools.Sounds;

/// <summary>Finishes a sound after its notes were played: adds the echo of a room, removes rumble, and makes it as loud as all others.</summary>
static class SoundMastering
{
    /// <summary>How loud sounds and music are made, in decibels: the average level of the loudest fifth of a second. 0 is the highest possible level.</summary>
    public const float TargetSoundDecibels = -17, TargetMusicDecibels = -21;

    const float MaxPeak = 0.85f;

    /// <summary>The number of samples after which the echo in a room has faded away.</summary>
    const int EchoLength = 3 * SoundWave.SampleRate;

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
        var lines = Array.ConvertAll(wallDelays, wall => new float[wall + extraEchoDelaySamples]);
        var places = new int[lines.Length];
        var scattered = Array.ConvertAll(cornerDelays, corner => new float[corner + extraEchoDelaySamples]);
        var scatteredPlaces = new int[scattered.Length];
        var soft = new float[lines.Length];
        var deep = 0f;
        ApplyFilter(channel, isLoop, sample =>
        {
            // low frequencies get no echo, because their echo would only boom
            deep += (sample - deep) * 0.04f;
            var sum = 0f;
            var sent = sample - deep;
            for (var corner = 0; corner < scattered.Length; corner++)
            {
                var line = scattered[corner];
                var place = scatteredPlaces[corner];
                var past = line[place];
                line[place] = sent + past * 0.6f;
                sent = past - line[place] * 0.6f;
                scatteredPlaces[corner] = place + 1 == line.Length ? 0 : place + 1;
            }

            for (var wall = 0; wall < lines.Length; wall++)
                sum += soft[wall] += (lines[wall][places[wall]] - soft[wall]) * 0.45f;
            for (var wall = 0; wall < lines.Length; wall++)
            {
                lines[wall][places[wall]] = sent * 0.5f + (soft[wall] - sum * 0.5f) * 0.84f;
                if (++places[wall] == lines[wall].Length)
                    places[wall] = 0;
            }

            return sample + sum * echoVolumeFactor;
        });
    }

    /// <summary>Removes frequencies that are too low to be heard.</summary>
    public static void RemoveRumble(float[] channel, bool isLoop)
    {
        var before = 0f;
        var high = 0f;
        ApplyFilter(channel, isLoop, sample =>
        {
            high = 0.996f * (high + sample - before);
            before = sample;
            return high;
        });
    }

    /// <summary>Returns the average level of the loudest fifth of a second, in decibels. Low frequencies
    /// count less and high ones more, as for the human ear.</summary>
    public static float GetLoudnessDecibels(ReadOnlySpan<float> left, ReadOnlySpan<float> right)
    {
        const int Window = SoundWave.SampleRate / 5;
        var loudest = 0.0;
        var sum = 0.0;
        var squares = new double[left.Length];
        var ear = new LoudnessWeightingFilter();
        var otherEar = new LoudnessWeightingFilter();
        for (var at = 0; at < left.Length; at++)
        {
            var a = ear.FilterSample(left[at]);
            var b = otherEar.FilterSample(right[at]);
            squares[at] = (a * a + b * b) / 2;
            sum += squares[at] - (at >= Window ? squares[at - Window] : 0);
            loudest = Math.Max(loudest, sum);
        }

        return 10 * MathF.Log10((float)(loudest / Window) + 1e-12f);
    }

    public static SoundWave CreateWave(float[] left, float[] right, bool isMusic, bool isStereo, bool isLoop, float decibelsAboveNormalLoudness)
    {
        var gain = MathF.Pow(10, ((isMusic ? TargetMusicDecibels : TargetSoundDecibels) + decibelsAboveNormalLoudness - GetLoudnessDecibels(left, right)) / 20);
        var peak = Math.Max(left.Max(MathF.Abs), right.Max(MathF.Abs));
        gain = Math.Min(gain, MaxPeak / Math.Max(peak, 1e-6f));
        var length = left.Length;
        if (!isLoop)
            while (length > 1 && MathF.Abs(left[length - 1] * gain) < 1e-3f && MathF.Abs(right[length - 1] * gain) < 1e-3f)
                length--;
        const int Fade = SoundWave.SampleRate / 100;
        var channels = isStereo ? 2 : 1;
        var samples = new short[length * channels];
        for (var at = 0; at < length; at++)
        {
            var fade = isLoop ? 1 : Math.Min(1, (float)(length - 1 - at) / Fade);
            if (isStereo)
                (samples[at * 2], samples[at * 2 + 1]) = (Round(left[at] * fade), Round(right[at] * fade));
            else
                samples[at] = Round((left[at] + right[at]) / 2 * fade);
        }

        return new SoundWave(samples, channels);

        short Round(float sample) => (short)MathF.Round(sample * gain * short.MaxValue);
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
