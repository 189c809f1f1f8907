using System.Buffers.Binary;

namespace Engine;

/// <summary>Reads and writes .qoa sound files ("Quite OK Audio"), which have a fifth of the size of uncompressed ones. Each sample is predicted from
/// the four before it, and only the error of this prediction is stored, in three bits.</summary>
public static class QoaSoundFile
{
    /// <summary>The first four bytes of each file: "qoaf".</summary>
    const uint Magic = 0x716f6166;

    /// <summary>A file consists of frames, and a frame of slices. Each slice has samples of one channel.</summary>
    const int SamplesInSlice = 20, SlicesInFrame = 256, SamplesInFrame = SamplesInSlice * SlicesInFrame;

    const int FileHeaderBytes = 8, FrameHeaderBytes = 8, PredictorBytes = 16, SliceBytes = 8;

    /// <summary>A slice begins with its scale. Then comes the prediction error of each sample.</summary>
    const int SliceBits = 64, ScaleBits = 4, ErrorBits = 3;

    /// <summary>The eight prediction errors that three bits can store. Each slice of 20 samples has its own scale, by which these values are
    /// multiplied.</summary>
    static readonly float[] errorSteps = [0.75f, -0.75f, 2.5f, -2.5f, 4.5f, -4.5f, 7, -7];

    /// <summary>For each whole number from -8 to 8, the index of the nearest value in <see cref="errorSteps"/>.</summary>
    static readonly byte[] nearestStepIndexes = [7, 7, 7, 5, 5, 3, 3, 1, 0, 0, 2, 2, 4, 4, 6, 6, 6];

    static readonly int[] errorScales = [.. Enumerable.Range(1, 16).Select(static number => (int)Math.Round(Math.Pow(number, 2.75)))];

    /// <summary>For each scale, the prediction errors that a slice can contain.</summary>
    static readonly int[][] scaledErrorSteps =
        [.. errorScales.Select(static scale => errorSteps.Select(step => (int)MathF.Round(scale * step, MidpointRounding.AwayFromZero)).ToArray())];

    static int ClampSample(int sample) => Math.Clamp(sample, short.MinValue, short.MaxValue);

    public static void SaveAsQoa(this SoundWave wave, string path)
    {
        using var file = File.Create(path);
        var fileHeader = (ulong)Magic << 32 | (uint)wave.SamplesPerChannel;
        WriteNumber(file, fileHeader);

        // each frame continues with the predictors of the frame before
        var predictors = new AudioSamplePredictor[wave.Channels];
        Array.Fill(predictors, AudioSamplePredictor.Initial);
        for (var firstSample = 0; firstSample < wave.SamplesPerChannel; firstSample += SamplesInFrame)
            WriteFrame(file, wave, firstSample, predictors);
    }

    static void WriteNumber(Stream file, ulong number)
    {
        Span<byte> bytes = stackalloc byte[sizeof(ulong)];
        BinaryPrimitives.WriteUInt64BigEndian(bytes, number);
        file.Write(bytes);
    }

    /// <summary>Writes up to 5120 samples of each channel: a header, the state of the predictors, and the slices.</summary>
    static void WriteFrame(Stream file, SoundWave wave, int firstSample, AudioSamplePredictor[] predictors)
    {
        var channels = wave.Channels;
        var sampleCount = Math.Min(SamplesInFrame, wave.SamplesPerChannel - firstSample);
        var sliceCount = (sampleCount + SamplesInSlice - 1) / SamplesInSlice;
        var frameBytes = FrameHeaderBytes + (PredictorBytes + SliceBytes * sliceCount) * channels;
        WriteNumber(file, CreateFrameHeader(channels, sampleCount, frameBytes));
        foreach (var predictor in predictors)
            predictor.WriteState(file);

        var frameEnd = firstSample + sampleCount;
        for (var sliceStart = firstSample; sliceStart < frameEnd; sliceStart += SamplesInSlice)
            for (var channel = 0; channel < channels; channel++)
            {
                var sliceEnd = Math.Min(sliceStart + SamplesInSlice, frameEnd);
                WriteNumber(file, PackSlice(wave, channel, sliceStart, sliceEnd, ref predictors[channel]));
            }
    }

    /// <summary>Returns the header of a frame: 8 bits for the channels, 24 for the sample rate, 16 for the samples of each channel, and 16 for the length of
    /// the frame.</summary>
    static ulong CreateFrameHeader(int channels, int sampleCount, int frameBytes) =>
        (ulong)channels << 56 | (ulong)SoundWave.SampleRate << 32 | (ulong)sampleCount << 16 | (uint)frameBytes;

    /// <summary>Packs up to 20 samples into 64 bits. Tries all scales, and uses the one that changes the sound least.</summary>
    static ulong PackSlice(SoundWave wave, int channel, int start, int end, ref AudioSamplePredictor predictor)
    {
        var bestBits = 0ul;
        var leastLoss = long.MaxValue;
        var bestPredictor = predictor;
        for (var scale = 0; scale < errorScales.Length; scale++)
        {
            var trialPredictor = predictor;
            var bits = PackWithScale(wave, channel, start, end, scale, ref trialPredictor, maxLoss: leastLoss, out var loss);
            if (loss < leastLoss)
            {
                bestBits = bits;
                leastLoss = loss;
                bestPredictor = trialPredictor;
            }
        }

        predictor = bestPredictor;
        return bestBits;
    }

    /// <summary>Packs up to 20 samples into 64 bits: the scale in the first 4 bits, and then 3 bits for each sample.</summary>
    /// <param name="loss">The sum of the squared differences between the original and the packed samples.</param>
    /// <param name="maxLoss">When the loss reaches this value, the result isn't needed, and the method returns early.</param>
    static ulong PackWithScale(
        SoundWave wave, int channel, int start, int end, int scale, ref AudioSamplePredictor predictor, long maxLoss, out long loss)
    {
        var bits = (ulong)scale;
        loss = 0;
        for (var index = start; index < end && loss < maxLoss; index++)
        {
            var sample = wave.Samples[index * wave.Channels + channel];
            var predictedSample = predictor.PredictedSample;
            var scaledError = (int)MathF.Round((float)(sample - predictedSample) / errorScales[scale], MidpointRounding.AwayFromZero);
            var step = nearestStepIndexes[Math.Clamp(scaledError, -8, 8) + 8];
            bits = bits << ErrorBits | step;

            // continues with the sample that a reader of the file will get
            var storedError = scaledErrorSteps[scale][step];
            var packedSample = ClampSample(predictedSample + storedError);
            predictor.Update(packedSample, storedError);
            var difference = (long)(sample - packedSample);
            loss += difference * difference;
        }

        // the last slice of a sound can have fewer samples
        var missingSamples = SamplesInSlice - (end - start);
        return bits << ErrorBits * missingSamples;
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
        var (channels, samplesPerChannel) = ReadHeaders(file);
        var samples = new short[samplesPerChannel * channels];
        var unreadBytes = file[FileHeaderBytes..];
        var missingSamples = samples.AsSpan();
        while (!missingSamples.IsEmpty)
        {
            // also removes the frame from the unread bytes
            var decodedSamples = DecodeFrame(ref unreadBytes, missingSamples, channels);
            missingSamples = missingSamples[decodedSamples..];
        }

        return new SoundWave(samples, channels);
    }

    /// <summary>Reads the headers of the file and of its first frame. Throws an exception if the file is damaged or has another format.</summary>
    static (int Channels, int SamplesPerChannel) ReadHeaders(ReadOnlySpan<byte> file)
    {
        if (file.Length < FileHeaderBytes + FrameHeaderBytes || BinaryPrimitives.ReadUInt32BigEndian(file) != Magic)
            throw new InvalidDataException("unknown form");

        // a frame begins with one byte for the channels and three for the sample rate
        var firstFrame = file[FileHeaderBytes..];
        int channels = firstFrame[0];
        var sampleRate = BinaryPrimitives.ReadUInt32BigEndian(firstFrame) & 0xFFFFFF;
        if (channels is not (1 or 2) || sampleRate != SoundWave.SampleRate)
            throw new InvalidDataException("unknown form");

        // rejects a damaged file that claims to have more samples than can be stored in its length
        var samplesPerChannel = (int)BinaryPrimitives.ReadUInt32BigEndian(file[sizeof(uint)..]);
        var maxSamples = file.Length / SliceBytes * SamplesInSlice;
        if (samplesPerChannel < 0 || samplesPerChannel > maxSamples)
            throw new InvalidDataException("cut short");

        return (channels, samplesPerChannel);
    }

    /// <summary>Reads a frame into the first elements of <paramref name="samples"/>, and returns how many these are. Removes the frame from the unread
    /// bytes.</summary>
    static int DecodeFrame(ref ReadOnlySpan<byte> unreadBytes, Span<short> samples, int channels)
    {
        // in the frame's header, this number follows after the four bytes for the channels and the sample rate
        int samplesPerChannel = BinaryPrimitives.ReadUInt16BigEndian(unreadBytes[4..]);
        if (samplesPerChannel is 0 or > SamplesInFrame || samplesPerChannel * channels > samples.Length)
            throw new InvalidDataException("damaged");
        unreadBytes = unreadBytes[FrameHeaderBytes..];

        Span<AudioSamplePredictor> predictors = stackalloc AudioSamplePredictor[channels];
        foreach (ref var predictor in predictors)
        {
            predictor = AudioSamplePredictor.ReadState(unreadBytes);
            unreadBytes = unreadBytes[PredictorBytes..];
        }

        for (var sliceStart = 0; sliceStart < samplesPerChannel; sliceStart += SamplesInSlice)
            for (var channel = 0; channel < channels; channel++)
            {
                var slice = BinaryPrimitives.ReadUInt64BigEndian(unreadBytes);
                unreadBytes = unreadBytes[SliceBytes..];
                var sliceEnd = Math.Min(sliceStart + SamplesInSlice, samplesPerChannel);
                for (var index = sliceStart; index < sliceEnd; index++)
                    samples[index * channels + channel] = UnpackSample(slice, indexInSlice: index - sliceStart, ref predictors[channel]);
            }

        return samplesPerChannel * channels;
    }

    /// <summary>Returns a sample of a slice. The samples must be read in their order, because each is predicted from those before it.</summary>
    static short UnpackSample(ulong slice, int indexInSlice, ref AudioSamplePredictor predictor)
    {
        var scale = slice >> (SliceBits - ScaleBits);

        // moves the sample's bits to the start of the slice, and then to the end, which removes all others
        var firstBit = ScaleBits + ErrorBits * indexInSlice;
        var errorStep = slice << firstBit >> (SliceBits - ErrorBits);

        var storedError = scaledErrorSteps[scale][errorStep];
        var sample = ClampSample(predictor.PredictedSample + storedError);
        predictor.Update(sample, storedError);
        return (short)sample;
    }

    /// <summary>Predicts the next sample of a channel from the four before it. After each prediction, it adjusts the weights of these four by the
    /// error.</summary>
    struct AudioSamplePredictor
    {
        /// <summary>The last four samples, the oldest first, and the weight of each.</summary>
        int sample0, sample1, sample2, sample3, weight0, weight1, weight2, weight3;

        /// <summary>The predictor at the start of a sound. It expects that the last change from one sample to the next continues.</summary>
        public static AudioSamplePredictor Initial => new() { weight2 = -(1 << 13), weight3 = 1 << 14 };

        public readonly int PredictedSample => (sample0 * weight0 + sample1 * weight1 + sample2 * weight2 + sample3 * weight3) >> 13;

        /// <summary>Adds the next sample, and adjusts the weights by the error of its prediction.</summary>
        public void Update(int sample, int error)
        {
            // each weight moves by a sixteenth of the error, in the direction that would have made the prediction better
            var change = error >> 4;
            weight0 += sample0 < 0 ? -change : change;
            weight1 += sample1 < 0 ? -change : change;
            weight2 += sample2 < 0 ? -change : change;
            weight3 += sample3 < 0 ? -change : change;

            sample0 = sample1;
            sample1 = sample2;
            sample2 = sample3;
            sample3 = sample;
        }

        public readonly void WriteState(Stream file)
        {
            ReadOnlySpan<int> state = [sample0, sample1, sample2, sample3, weight0, weight1, weight2, weight3];
            Span<byte> bytes = stackalloc byte[PredictorBytes];
            for (var index = 0; index < state.Length; index++)
                BinaryPrimitives.WriteInt16BigEndian(bytes[(2 * index)..], (short)state[index]);
            file.Write(bytes);
        }

        public static AudioSamplePredictor ReadState(ReadOnlySpan<byte> source)
        {
            return new()
            {
                sample0 = ReadNumber(source, 0),
                sample1 = ReadNumber(source, 1),
                sample2 = ReadNumber(source, 2),
                sample3 = ReadNumber(source, 3),
                weight0 = ReadNumber(source, 4),
                weight1 = ReadNumber(source, 5),
                weight2 = ReadNumber(source, 6),
                weight3 = ReadNumber(source, 7),
            };

            static int ReadNumber(ReadOnlySpan<byte> source, int index) => BinaryPrimitives.ReadInt16BigEndian(source[(2 * index)..]);
        }
    }
}
