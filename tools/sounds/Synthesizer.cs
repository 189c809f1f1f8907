using System.Runtime.InteropServices;

namespace Tools.Sounds;

/// <summary>Plays notes into two channels of samples. In a loop, notes that ring on after the end continue at the beginning.</summary>
sealed class Synthesizer(int length, bool isLoop)
{
    const int PieceLength = 64;

    const float CentsPerOctave = 1200;

    /// <summary>Overtones end as soon as their volume falls below this value.</summary>
    const float InaudibleVolume = 1e-4f;

    /// <summary>A function that writes a piece of a note's samples. <paramref name="seconds"/> is the time from the beginning of the note to the start of
    /// this piece.</summary>
    delegate void SampleWriter(Span<float> piece, float seconds);

    public float[] LeftChannel { get; } = new float[length];
    public float[] RightChannel { get; } = new float[length];

    public void MixNoteIntoChannels(InstrumentNote note, Random random)
    {
        foreach (var overtone in note.Instrument.Overtones)
            if (overtone.IsNoise)
                AddOvertone(note, overtone, note.StereoPosition, CreateNoise(note, overtone.FrequencyRatio, random));
            else if (!IsTooHigh(note, overtone))
                AddTone(note, overtone, random);
    }

    /// <summary>Returns whether an overtone is so high that the samples can't represent it.</summary>
    static bool IsTooHigh(InstrumentNote note, Overtone overtone)
    {
        var highestFrequency = Math.Max(note.StartFrequency, note.EndFrequency) * overtone.FrequencyRatio;
        return highestFrequency > SoundWave.SampleRate * 0.4f;
    }

    /// <summary>Adds a tone. If the instrument has a chorus, adds two softer tones instead, one more on the left and one more on the right, with slightly
    /// different pitches.</summary>
    void AddTone(InstrumentNote note, Overtone overtone, Random random)
    {
        var detuneCents = note.Instrument.ChorusDetuneCents;
        if (detuneCents == 0)
        {
            AddOvertone(note, overtone, note.StereoPosition, CreateTone(note, overtone.FrequencyRatio, random));
            return;
        }

        // the left tone is lower than the note by half of the difference in pitch, and the right one is higher
        var softerOvertone = overtone with { Volume = overtone.Volume * 0.7f };
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            var octaves = side * detuneCents / (2 * CentsPerOctave);
            var frequencyRatio = overtone.FrequencyRatio * MathF.Pow(2, octaves);
            AddOvertone(note, softerOvertone, note.StereoPosition + side * 0.5f, CreateTone(note, frequencyRatio, random));
        }
    }

    /// <summary>Returns the note's frequency at a time after its start. It can slide from one frequency to another.</summary>
    static float GetFrequency(InstrumentNote note, float seconds)
    {
        if (note.StartFrequency == note.EndFrequency)
            return note.StartFrequency;

        var progress = Math.Min(seconds / note.Seconds, 1);
        return note.StartFrequency * MathF.Pow(note.EndFrequency / note.StartFrequency, progress);
    }

    /// <summary>Returns a function that writes a sine wave, with the instrument's vibrato. Each call continues the wave of the previous call.</summary>
    static SampleWriter CreateTone(InstrumentNote note, float frequencyRatio, Random random)
    {
        var vibratoDepth = MathF.Pow(2, note.Instrument.VibratoDepthCents / CentsPerOctave) - 1;
        var angle = random.NextSingle() * MathF.Tau;
        return (piece, seconds) =>
        {
            var frequency = GetFrequency(note, seconds) * frequencyRatio * GetVibratoFactor(vibratoDepth, seconds);
            var anglePerSample = frequency * MathF.Tau / SoundWave.SampleRate;
            WriteSineWave(piece, angle, anglePerSample);

            // the next piece begins at this angle
            angle = (angle + piece.Length * anglePerSample) % MathF.Tau;
        };
    }

    /// <summary>Returns the factor by which the vibrato raises or lowers the frequency at a time after the start of a note.</summary>
    static float GetVibratoFactor(float depth, float seconds)
    {
        const float speed = 32; // in radians per second, which is about five times a second

        // the vibrato reaches its full strength after a third of a second
        var strength = Math.Min(seconds * 3, 1);
        return 1 + depth * MathF.Sin(seconds * speed) * strength;
    }

    /// <summary>Writes a sine wave with a constant frequency.</summary>
    static void WriteSineWave(Span<float> piece, float startAngle, float anglePerSample)
    {
        // calculates sines only for the first samples; these fill one vector
        var angles = Vector.CreateSequence(startAngle, anglePerSample);
        var sin = Vector.Sin(angles);
        var cos = Vector.Cos(angles);

        // from each vector to the next, all angles grow by this angle
        var anglePerVector = anglePerSample * Vector<float>.Count;
        var (addedSin, addedCos) = MathF.SinCos(anglePerVector);
        foreach (ref var samples in SplitIntoVectors(piece))
        {
            samples = sin;
            (sin, cos) = AddAngle(sin, cos, addedSin, addedCos);
        }
    }

    /// <summary>Returns the sine and cosine of the sum of two angles. This is faster than to calculate a new sine.</summary>
    static (Vector<float> Sin, Vector<float> Cos) AddAngle(Vector<float> sin, Vector<float> cos, float addedSin, float addedCos) =>
        (sin * addedCos + cos * addedSin, cos * addedCos - sin * addedSin);

    /// <summary>Returns the samples as vectors, because the processor calculates with all samples of a vector at once. The length of a piece is a multiple of
    /// the length of a vector.</summary>
    static Span<Vector<float>> SplitIntoVectors(Span<float> samples) => MemoryMarshal.Cast<float, Vector<float>>(samples);

    /// <summary>Returns a function that writes noise, limited to a band of frequencies around the note.</summary>
    static SampleWriter CreateNoise(InstrumentNote note, float frequencyRatio, Random random)
    {
        var filter = new BandPassFilter(note.Instrument.NoiseOctaves);
        return (piece, seconds) =>
        {
            var frequency = GetFrequency(note, seconds) * frequencyRatio;
            filter.SetFrequency(frequency);
            var volume = GetNoiseVolume(filter.RelativeWidth, frequency);
            foreach (ref var sample in piece)
            {
                var noise = random.NextSingle() * 2 - 1;
                sample = filter.FilterSample(noise) * volume;
            }
        };
    }

    /// <summary>Returns the factor that makes noise equally loud for all bands. Without it, a band is louder the higher and the narrower it is.</summary>
    static float GetNoiseVolume(float relativeWidth, float frequency)
    {
        const float frequencyWithoutChange = 2000;
        return MathF.Sqrt(relativeWidth * frequencyWithoutChange / frequency);
    }

    /// <summary>Adds an overtone of a note to both channels. Its volume rises at the beginning, decays, and fades out at the end.</summary>
    void AddOvertone(InstrumentNote note, Overtone overtone, float stereoPosition, SampleWriter writeSamples)
    {
        var envelope = new VolumeEnvelope(note);
        var start = (int)(note.StartSeconds * SoundWave.SampleRate);
        var (leftVolume, rightVolume) = GetChannelVolumes(stereoPosition);

        Span<float> piece = stackalloc float[PieceLength], decay = stackalloc float[PieceLength];
        var decayPerPiece = CalculateDecay(decay, GetDecayPerSample(note, overtone));
        var volume = overtone.Volume * note.Volume;
        for (var position = 0; position < envelope.Length && volume > InaudibleVolume; position += PieceLength)
        {
            writeSamples(piece, (float)position / SoundWave.SampleRate);
            envelope.ApplyTo(piece, position);
            ApplyDecay(piece, decay, volume);
            AddToChannel(piece, LeftChannel, start + position, leftVolume);
            AddToChannel(piece, RightChannel, start + position, rightVolume);
            volume *= decayPerPiece;
        }
    }

    /// <summary>Returns how loud a sound is in both channels.</summary>
    /// <param name="stereoPosition">From -1, where the right channel is silent, to 1, where the left one is.</param>
    static (float Left, float Right) GetChannelVolumes(float stereoPosition)
    {
        var left = MathF.Sqrt(Math.Clamp(1 - stereoPosition, 0, 2) / 2);
        var right = MathF.Sqrt(Math.Clamp(1 + stereoPosition, 0, 2) / 2);
        return (left, right);
    }

    /// <summary>Returns the factor by which the volume of an overtone falls with each sample; 1 if it lasts as long as the note.</summary>
    static float GetDecayPerSample(InstrumentNote note, Overtone overtone)
    {
        if (overtone.DecaySeconds <= 0)
            return 1;

        // after its decay time, an overtone has a thousandth of its volume: e to the power of -6.9
        var decaySeconds = overtone.DecaySeconds * note.Instrument.GetRingFactor(note.StartFrequency);
        return MathF.Exp(-6.9f / (decaySeconds * SoundWave.SampleRate));
    }

    /// <summary>Calculates which part of the volume is left at each sample of a piece. Returns the part that is left at the start of the next piece.</summary>
    static float CalculateDecay(Span<float> decay, float decayPerSample)
    {
        for (var index = 0; index < decay.Length; index++)
            decay[index] = MathF.Pow(decayPerSample, index);
        return decay[^1] * decayPerSample;
    }

    /// <summary>Multiplies the samples with the volume, which falls within the piece.</summary>
    /// <param name="decay">The part of the volume that is left at each sample.</param>
    static void ApplyDecay(Span<float> piece, Span<float> decay, float volume)
    {
        var pieceVectors = SplitIntoVectors(piece);
        var decayVectors = SplitIntoVectors(decay);
        for (var index = 0; index < pieceVectors.Length; index++)
            pieceVectors[index] = pieceVectors[index] * decayVectors[index] * volume;
    }

    /// <summary>Adds samples to a channel. In a loop, samples behind the end are added at the beginning; otherwise they are left out.</summary>
    void AddToChannel(Span<float> piece, float[] channel, int start, float volume)
    {
        var fitsIntoChannel = start + piece.Length <= length;
        if (fitsIntoChannel)
        {
            var pieceVectors = SplitIntoVectors(piece);
            var channelVectors = SplitIntoVectors(channel.AsSpan(start, piece.Length));
            for (var index = 0; index < pieceVectors.Length; index++)
                channelVectors[index] += pieceVectors[index] * volume;
            return;
        }

        for (var index = 0; index < piece.Length; index++)
            if (isLoop || start + index < length)
                channel[(start + index) % length] += piece[index] * volume;
    }

    /// <summary>The volume of a note over time: it rises during the attack, and fades out during the release, after the note was held. All lengths are numbers
    /// of samples.</summary>
    readonly struct VolumeEnvelope
    {
        readonly int attackLength, heldLength, releaseLength;

        public VolumeEnvelope(InstrumentNote note)
        {
            attackLength = GetSampleCount(note.AttackSeconds ?? note.Instrument.AttackSeconds);
            releaseLength = GetSampleCount(note.Instrument.ReleaseSeconds);
            heldLength = Math.Max((int)(note.Seconds * SoundWave.SampleRate), attackLength);
        }

        public int Length => heldLength + releaseLength;

        static int GetSampleCount(float seconds) => Math.Max(1, (int)(seconds * SoundWave.SampleRate));

        /// <summary>Multiplies the samples of a piece with the volume.</summary>
        /// <param name="position">The number of the piece's first sample, counted from the start of the note.</param>
        public void ApplyTo(Span<float> piece, int position)
        {
            var hasFullVolume = position >= attackLength && position + piece.Length <= heldLength;
            if (hasFullVolume)
                return;

            for (var index = 0; index < piece.Length; index++)
            {
                var samplesFromStart = position + index;
                var samplesToEnd = Length - samplesFromStart;
                var attackVolume = SmoothStep((float)samplesFromStart / attackLength);
                var releaseVolume = SmoothStep((float)samplesToEnd / releaseLength);
                piece[index] *= attackVolume * releaseVolume;
            }
        }

        /// <summary>Returns a value that rises smoothly from 0 to 1.</summary>
        static float SmoothStep(float fraction)
        {
            if (fraction <= 0)
                return 0;
            return fraction >= 1 ? 1 : fraction * fraction * (3 - 2 * fraction);
        }
    }
}
