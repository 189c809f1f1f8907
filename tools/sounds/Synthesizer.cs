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

    /// <summary>Returns a function that writes a sine wave, with the instrument's vibrato.</summary>
    static SampleWriter CreateTone(InstrumentNote note, float frequencyRatio, Random random)
    {
        const float vibratoSpeed = 32; // in radians per second, which is about five times a second
        var vibratoDepth = MathF.Pow(2, note.Instrument.VibratoDepthCents / CentsPerOctave) - 1;
        var angle = random.NextSingle() * MathF.Tau;
        return (piece, seconds) =>
        {
            // the vibrato reaches its full strength after a third of a second
            var vibratoStrength = Math.Min(seconds * 3, 1);
            var vibrato = 1 + vibratoDepth * MathF.Sin(seconds * vibratoSpeed) * vibratoStrength;
            var frequency = GetFrequency(note, seconds) * frequencyRatio * vibrato;
            var angleStep = frequency * MathF.Tau / SoundWave.SampleRate;
            WriteSineWave(piece, angle, angleStep);
            angle = (angle + piece.Length * angleStep) % MathF.Tau;
        };
    }

    /// <summary>Writes a sine wave with a constant frequency. Calculates the sine only for the first samples, and rotates these values for all others, because
    /// this is faster.</summary>
    static void WriteSineWave(Span<float> piece, float startAngle, float angleStep)
    {
        var angles = Vector.CreateSequence(startAngle, angleStep);
        var sin = Vector.Sin(angles);
        var cos = Vector.Cos(angles);

        var rotationAngle = angleStep * Vector<float>.Count;
        var (rotationSin, rotationCos) = MathF.SinCos(rotationAngle);
        for (var index = 0; index < piece.Length; index += Vector<float>.Count)
        {
            sin.CopyTo(piece[index..]);
            (sin, cos) = (sin * rotationCos + cos * rotationSin, cos * rotationCos - sin * rotationSin);
        }
    }

    /// <summary>Returns a function that writes noise, limited to a band of frequencies around the note.</summary>
    static SampleWriter CreateNoise(InstrumentNote note, float frequencyRatio, Random random)
    {
        var filter = new BandPassFilter(note.Instrument.NoiseOctaves);
        return (piece, seconds) =>
        {
            var frequency = GetFrequency(note, seconds) * frequencyRatio;
            filter.SetFrequency(frequency);

            // low frequencies make up only a small part of the noise, so a band of them is made louder
            const float referenceFrequency = 2000;
            var volume = MathF.Sqrt(filter.RelativeWidth * referenceFrequency / frequency);
            foreach (ref var sample in piece)
                sample = filter.FilterSample(random.NextSingle() * 2 - 1) * volume;
        };
    }

    /// <summary>Adds an overtone of a note to both channels. Its volume rises at the beginning, decays, and fades out at the end.</summary>
    void AddOvertone(InstrumentNote note, Overtone overtone, float stereoPosition, SampleWriter writeSamples)
    {
        // all lengths are numbers of samples
        var attackLength = GetSampleCount(note.AttackSeconds ?? note.Instrument.AttackSeconds);
        var releaseLength = GetSampleCount(note.Instrument.ReleaseSeconds);
        var heldLength = Math.Max((int)(note.Seconds * SoundWave.SampleRate), attackLength);
        var start = (int)(note.StartSeconds * SoundWave.SampleRate);
        var leftVolume = MathF.Sqrt(Math.Clamp(1 - stereoPosition, 0, 2) / 2);
        var rightVolume = MathF.Sqrt(Math.Clamp(1 + stereoPosition, 0, 2) / 2);

        var decayPerSample = GetDecayPerSample(note, overtone);
        Span<float> piece = stackalloc float[PieceLength], decay = stackalloc float[PieceLength];
        for (var index = 0; index < PieceLength; index++)
            decay[index] = MathF.Pow(decayPerSample, index);

        var volume = overtone.Volume * note.Volume;
        for (var position = 0; position < heldLength + releaseLength && volume > InaudibleVolume; position += PieceLength)
        {
            writeSamples(piece, (float)position / SoundWave.SampleRate);
            ApplyAttackAndRelease(piece, position, attackLength, heldLength, releaseLength);
            ApplyDecay(piece, decay, volume);
            AddToChannel(piece, LeftChannel, start + position, leftVolume);
            AddToChannel(piece, RightChannel, start + position, rightVolume);

            // the volume at the start of the next piece
            volume *= decay[^1] * decayPerSample;
        }
    }

    static int GetSampleCount(float seconds) => Math.Max(1, (int)(seconds * SoundWave.SampleRate));

    /// <summary>Returns the factor by which the volume of an overtone falls with each sample; 1 if it lasts as long as the note.</summary>
    static float GetDecayPerSample(InstrumentNote note, Overtone overtone)
    {
        if (overtone.DecaySeconds <= 0)
            return 1;

        // after its decay time, an overtone has a thousandth of its volume: e to the power of -6.9
        var decaySeconds = overtone.DecaySeconds * note.Instrument.GetRingFactor(note.StartFrequency);
        return MathF.Exp(-6.9f / (decaySeconds * SoundWave.SampleRate));
    }

    /// <summary>Lets the volume rise at the beginning of a note, and fade out after its end.</summary>
    /// <param name="position">The number of the piece's first sample, counted from the start of the note.</param>
    static void ApplyAttackAndRelease(Span<float> piece, int position, int attackLength, int heldLength, int releaseLength)
    {
        var hasFullVolume = position >= attackLength && position + PieceLength <= heldLength;
        if (hasFullVolume)
            return;

        for (var index = 0; index < PieceLength; index++)
        {
            var samplesFromStart = position + index;
            var samplesToEnd = heldLength + releaseLength - samplesFromStart;
            var attackVolume = SmoothStep((float)samplesFromStart / attackLength);
            var releaseVolume = SmoothStep((float)samplesToEnd / releaseLength);
            piece[index] *= attackVolume * releaseVolume;
        }
    }

    /// <summary>Multiplies the samples with the volume, which falls within the piece.</summary>
    /// <param name="decay">The part of the volume that is left at each sample.</param>
    static void ApplyDecay(Span<float> piece, ReadOnlySpan<float> decay, float volume)
    {
        for (var index = 0; index < PieceLength; index += Vector<float>.Count)
            (new Vector<float>(piece[index..]) * new Vector<float>(decay[index..]) * volume).CopyTo(piece[index..]);
    }

    /// <summary>Returns a value that rises smoothly from 0 to 1.</summary>
    static float SmoothStep(float fraction)
    {
        if (fraction <= 0)
            return 0;
        return fraction >= 1 ? 1 : fraction * fraction * (3 - 2 * fraction);
    }

    /// <summary>Adds samples to a channel. In a loop, samples behind the end are added at the beginning; otherwise they are left out.</summary>
    void AddToChannel(ReadOnlySpan<float> piece, float[] channel, int start, float volume)
    {
        var fitsIntoChannel = start + piece.Length <= length;
        if (fitsIntoChannel)
        {
            // adds several samples at once, which is faster
            for (var index = 0; index < piece.Length; index += Vector<float>.Count)
                (new Vector<float>(channel, start + index) + new Vector<float>(piece[index..]) * volume).CopyTo(channel, start + index);
            return;
        }

        for (var index = 0; index < piece.Length; index++)
            if (isLoop || start + index < length)
                channel[(start + index) % length] += piece[index] * volume;
    }
}
