using System.Buffers.Binary;

namespace Engine;

/// <summary>Reads and writes .qoa sound files ("Quite OK Audio"), which have a fifth of the size of uncompressed ones. Each sample is predicted from
/// the four before it, and only the error of this prediction is stored, in three bits.</summary>
public static class QoaSoundFile
{
    const uint Magic = 0x716f6166;
    const int SamplesInSlice = 20, SlicesInFrame = 256, SamplesInFrame = SamplesInSlice * SlicesInFrame;

    /// <summary>The eight prediction errors that three bits can store. Each slice of 20 samples has its own scale, by which these values are
    /// multiplied.</summary>
    static readonly float[] errorSteps = [0.75f, -0.75f, 2.5f, -2.5f, 4.5f, -4.5f, 7, -7];

    /// <summary>For each whole number from -8 to 8, the index of the nearest value in <see cref="errorSteps"/>.</summary>
    static readonly byte[] nearestStepIndexes = [7, 7, 7, 5, 5, 3, 3, 1, 0, 0, 2, 2, 4, 4, 6, 6, 6];

    static readonly int[] errorScales = [.. Enumerable.Range(1, 16).Select(static number => (int)Math.Round(Math.Pow(number, 2.75)))];

    static readonly int[][] scaledErrorSteps =
        [.. errorScales.Select(static scale => errorSteps.Select(step => (int)MathF.Round(scale * step, MidpointRounding.AwayFromZero)).ToArray())];

    static int ClampSample(int sample) => Math.Clamp(sample, short.MinValue, short.MaxValue);

    public static void SaveAsQoa(this SoundWave wave, string path)
    {
        using var file = File.Create(path);
        Span<byte> word = stackalloc byte[8];
        BinaryPrimitives.WriteUInt32BigEndian(word, Magic);
        BinaryPrimitives.WriteUInt32BigEndian(word[4..], (uint)wave.SamplesPerChannel);
        file.Write(word);
        var channels = wave.Channels;
        var guessers = new AudioSamplePredictor[channels];
        Array.Fill(guessers, AudioSamplePredictor.Initial);
        Span<byte> state = stackalloc byte[16];
        for (var start = 0; start < wave.SamplesPerChannel; start += SamplesInFrame)
        {
            var length = Math.Min(SamplesInFrame, wave.SamplesPerChannel - start);
            var slices = (length + SamplesInSlice - 1) / SamplesInSlice;
            var size = 8 + 16 * channels + 8 * slices * channels;
            BinaryPrimitives.WriteUInt64BigEndian(word, (ulong)channels << 56 | (ulong)SoundWave.SampleRate << 32 | (ulong)length << 16 | (uint)size);
            file.Write(word);
            foreach (var guesser in guessers)
            {
                guesser.WriteState(state);
                file.Write(state);
            }

            for (var slice = 0; slice < slices; slice++)
                for (var channel = 0; channel < channels; channel++)
                {
                    var from = start + slice * SamplesInSlice;
                    BinaryPrimitives.WriteUInt64BigEndian(word,
                        PackSlice(wave.Samples, channel, channels, from, Math.Min(SamplesInSlice, start + length - from), ref guessers[channel]));
                    file.Write(word);
                }
        }
    }

    /// <summary>Packs up to 20 samples into 64 bits. Tries all scales, and uses the one that changes the sound least.</summary>
    static ulong PackSlice(short[] samples, int channel, int channels, int from, int length, ref AudioSamplePredictor guesser)
    {
        var best = 0ul;
        var bestLoss = long.MaxValue;
        var bestGuesser = guesser;
        for (var scale = 0; scale < errorScales.Length; scale++)
        {
            var bits = (ulong)scale;
            var loss = 0L;
            var trial = guesser;
            for (var index = 0; index < length && loss < bestLoss; index++)
            {
                var sample = samples[(from + index) * channels + channel];
                var guess = trial.PredictedSample;
                var step = nearestStepIndexes[Math.Clamp((int)MathF.Round((float)(sample - guess) / errorScales[scale],
                    MidpointRounding.AwayFromZero), -8, 8) + 8];
                var heard = ClampSample(guess + scaledErrorSteps[scale][step]);
                loss += (long)(sample - heard) * (sample - heard);
                trial.UpdateWeights(heard, scaledErrorSteps[scale][step]);
                bits = bits << 3 | step;
            }

            if (loss < bestLoss)
            {
                best = bits << 3 * (SamplesInSlice - length);
                bestLoss = loss;
                bestGuesser = trial;
            }
        }

        guesser = bestGuesser;
        return best;
    }

    /// <summary>Reads a sound file. Throws an exception that names the file if it is missing or damaged.</summary>
    public static SoundWave Load(string path)
    {
        var bytes = File.ReadAllBytes(path);
        try
        {
            return Decode(bytes);
        }
        catch (Exception failure) when (failure is ArgumentOutOfRangeException or IndexOutOfRangeException or InvalidDataException)
        {
            throw new InvalidDataException($"{Path.GetFileName(path)} is no sound file", failure);
        }
    }

    static SoundWave Decode(ReadOnlySpan<byte> file)
    {
        if (file.Length < 16 || BinaryPrimitives.ReadUInt32BigEndian(file) != Magic || file[8] is not (1 or 2)
            || BinaryPrimitives.ReadUInt32BigEndian(file[8..]) << 8 >> 8 != SoundWave.SampleRate)
            throw new InvalidDataException("unknown form");
        int channels = file[8];
        var total = (int)BinaryPrimitives.ReadUInt32BigEndian(file[4..]);

        // rejects a damaged file that claims to have more samples than can be stored in its length
        if (total < 0 || total > file.Length / 8 * SamplesInSlice)
            throw new InvalidDataException("cut short");
        var samples = new short[total * channels];
        Span<AudioSamplePredictor> guessers = stackalloc AudioSamplePredictor[2];
        for (var (at, start) = (8, 0); start < total;)
        {
            var length = BinaryPrimitives.ReadUInt16BigEndian(file[(at + 4)..]);
            if (length is 0 or > SamplesInFrame || start + length > total)
                throw new InvalidDataException("damaged");
            at += 8;
            for (var channel = 0; channel < channels; channel++, at += 16)
                guessers[channel] = AudioSamplePredictor.ReadState(file[at..]);
            for (var from = 0; from < length; from += SamplesInSlice)
                for (var channel = 0; channel < channels; channel++, at += 8)
                {
                    var bits = BinaryPrimitives.ReadUInt64BigEndian(file[at..]);
                    var scale = scaledErrorSteps[bits >> 60];
                    bits <<= 4;
                    for (var index = from; index < Math.Min(from + SamplesInSlice, length); index++, bits <<= 3)
                    {
                        var difference = scale[bits >> 61];
                        var heard = ClampSample(guessers[channel].PredictedSample + difference);
                        guessers[channel].UpdateWeights(heard, difference);
                        samples[(start + index) * channels + channel] = (short)heard;
                    }
                }

            start += length;
        }

        return new SoundWave(samples, channels);
    }

    /// <summary>Predicts the next sample of a channel from the four before it. After each prediction, it adjusts the weights of these four by the
    /// error.</summary>
    struct AudioSamplePredictor
    {
        int h0, h1, h2, h3, w0, w1, w2, w3;

        public static AudioSamplePredictor Initial => new() { w2 = -(1 << 13), w3 = 1 << 14 };

        public readonly int PredictedSample => (h0 * w0 + h1 * w1 + h2 * w2 + h3 * w3) >> 13;

        public void UpdateWeights(int sample, int error)
        {
            var step = error >> 4;
            w0 += h0 < 0 ? -step : step;
            w1 += h1 < 0 ? -step : step;
            w2 += h2 < 0 ? -step : step;
            w3 += h3 < 0 ? -step : step;
            h0 = h1;
            h1 = h2;
            h2 = h3;
            h3 = sample;
        }

        public readonly void WriteState(Span<byte> target)
        {
            ReadOnlySpan<int> all = [h0, h1, h2, h3, w0, w1, w2, w3];
            for (var index = 0; index < all.Length; index++)
                BinaryPrimitives.WriteInt16BigEndian(target[(2 * index)..], (short)all[index]);
        }

        public static AudioSamplePredictor ReadState(ReadOnlySpan<byte> source)
        {
            Span<int> all = stackalloc int[8];
            for (var index = 0; index < all.Length; index++)
                all[index] = BinaryPrimitives.ReadInt16BigEndian(source[(2 * index)..]);
            return new() { h0 = all[0], h1 = all[1], h2 = all[2], h3 = all[3], w0 = all[4], w1 = all[5], w2 = all[6], w3 = all[7] };
        }
    }
}
