using Engine;

namespace Tools.Sounds;

/// <summary>What happens to a sound after it was played: echo, room, and the loudness that all sounds share.</summary>
static class Finishing
{
    /// <summary>Mean level of the loudest moment, in decibels below the full range.</summary>
    public const float SoundLevel = -20, MusicLevel = -27;

    const float HighestPeak = 0.85f;

    static readonly int[] walls = [1423, 1777, 2137, 2539];

    /// <summary>Lets go round a loop twice, so that its start already holds what comes from its end.</summary>
    static void Run(float[] channel, bool isLoop, Func<float, float> change)
    {
        if (isLoop)
            foreach (var sample in channel)
                change(sample);
        for (var at = 0; at < channel.Length; at++)
            channel[at] = change(channel[at]);
    }

    public static void AddEcho(float[] channel, bool isLoop, float seconds, float share)
    {
        var past = new float[(int)(seconds * Wave.Rate)];
        var (at, soft) = (0, 0f);
        Run(channel, isLoop, sample =>
        {
            soft += (past[at] - soft) * 0.4f;
            past[at] = sample + soft * share;
            at = at + 1 == past.Length ? 0 : at + 1;
            return sample + soft * share;
        });
    }

    /// <summary>Four walls throw the sound to each other, and take a little of its brightness each time.</summary>
    public static void AddRoom(float[] channel, bool isLoop, float share, int widen)
    {
        var lines = Array.ConvertAll(walls, wall => new float[wall + widen]);
        var places = new int[lines.Length];
        var soft = new float[lines.Length];
        Run(channel, isLoop, sample =>
        {
            var sum = 0f;
            for (var wall = 0; wall < lines.Length; wall++)
                sum += soft[wall] += (lines[wall][places[wall]] - soft[wall]) * 0.45f;
            for (var wall = 0; wall < lines.Length; wall++)
            {
                lines[wall][places[wall]] = sample * 0.5f + (soft[wall] - sum * 0.5f) * 0.84f;
                if (++places[wall] == lines[wall].Length)
                    places[wall] = 0;
            }
            return sample + sum * share;
        });
    }

    /// <summary>Takes away what is too deep to be heard.</summary>
    public static void RemoveRumble(float[] channel, bool isLoop)
    {
        var (before, high) = (0f, 0f);
        Run(channel, isLoop, sample =>
        {
            high = 0.996f * (high + sample - before);
            before = sample;
            return high;
        });
    }

    /// <summary>The mean level of the loudest fifth of a second, deep sounds counting less, as they do for ears.</summary>
    public static float Loudness(ReadOnlySpan<float> left, ReadOnlySpan<float> right)
    {
        const int Window = Wave.Rate / 5;
        var (loudest, sum) = (0.0, 0.0);
        var squares = new double[left.Length];
        var (low, lowRight) = (0f, 0f);
        for (var at = 0; at < left.Length; at++)
        {
            low += (left[at] - low) * 0.03f;
            lowRight += (right[at] - lowRight) * 0.03f;
            var (a, b) = (left[at] - low * 0.8f, right[at] - lowRight * 0.8f);
            squares[at] = (a * a + b * b) / 2;
            sum += squares[at] - (at >= Window ? squares[at - Window] : 0);
            loudest = Math.Max(loudest, sum);
        }
        return 10 * MathF.Log10((float)(loudest / Window) + 1e-12f);
    }

    public static Wave ToWave(float[] left, float[] right, bool isMusic, bool isLoop, float loudness)
    {
        var gain = MathF.Pow(10, ((isMusic ? MusicLevel : SoundLevel) + loudness - Loudness(left, right)) / 20);
        var peak = Math.Max(left.Max(MathF.Abs), right.Max(MathF.Abs));
        gain = Math.Min(gain, HighestPeak / Math.Max(peak, 1e-6f));
        var length = left.Length;
        if (!isLoop)
            while (length > 1 && MathF.Abs(left[length - 1] * gain) < 3e-4f && MathF.Abs(right[length - 1] * gain) < 3e-4f)
                length--;
        const int Fade = Wave.Rate / 100;
        var channels = isMusic ? 2 : 1;
        var samples = new short[length * channels];
        for (var at = 0; at < length; at++)
        {
            var fade = isLoop ? 1 : Math.Min(1, (float)(length - 1 - at) / Fade);
            if (isMusic)
                (samples[at * 2], samples[at * 2 + 1]) = (Round(left[at] * fade), Round(right[at] * fade));
            else
                samples[at] = Round((left[at] + right[at]) / 2 * fade);
        }
        return new Wave(samples, channels);

        short Round(float sample) => (short)MathF.Round(sample * gain * short.MaxValue);
    }
}
