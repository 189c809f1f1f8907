namespace Tools.Sounds;

/// <summary>Plays notes into two channels of samples. In a loop, notes that ring on after the end continue at the beginning.</summary>
sealed class Synthesizer(int length, bool isLoop)
{
    const int PieceLength = 64;

    /// <summary>A function that writes a piece of a note's samples. <paramref name="seconds"/> is the time from the beginning of the note to the start of
    /// this piece.</summary>
    delegate void SampleWriter(Span<float> piece, float seconds);

    public float[] LeftChannel { get; } = new float[length];
    public float[] RightChannel { get; } = new float[length];

    public void MixNoteIntoChannels(InstrumentNote note, Random random)
    {
        var instrument = note.Instrument;
        foreach (var overtone in instrument.Overtones)
            if (overtone.IsNoise)
                AddOvertone(note, overtone, note.StereoPosition, CreateNoise(note, overtone.FrequencyRatio, random));
            else if (Math.Max(note.StartFrequency, note.EndFrequency) * overtone.FrequencyRatio > SoundWave.SampleRate * 0.4f)
                continue;
            else if (instrument.ChorusDetuneCents == 0)
                AddOvertone(note, overtone, note.StereoPosition, CreateTone(note, overtone.FrequencyRatio, random));
            else
                foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                    AddOvertone(note, overtone with { Volume = overtone.Volume * 0.7f }, note.StereoPosition + side * 0.5f,
                        CreateTone(note, overtone.FrequencyRatio * MathF.Pow(2, side * instrument.ChorusDetuneCents / 2400), random));
    }

    static float GetFrequency(InstrumentNote note, float seconds) =>
        note.StartFrequency == note.EndFrequency ? note.StartFrequency
        : note.StartFrequency * MathF.Pow(note.EndFrequency / note.StartFrequency, Math.Min(seconds / note.Seconds, 1));

    static SampleWriter CreateTone(InstrumentNote note, float ratio, Random random)
    {
        var sway = MathF.Pow(2, note.Instrument.VibratoDepthCents / 1200) - 1;
        var angle = random.NextSingle() * MathF.Tau;
        return (piece, seconds) =>
        {
            var frequency = GetFrequency(note, seconds) * ratio * (1 + sway * MathF.Sin(seconds * 32) * Math.Min(seconds * 3, 1));
            var turn = frequency * MathF.Tau / SoundWave.SampleRate;
            var angles = Vector.CreateSequence(angle, turn);
            var sin = Vector.Sin(angles);
            var cos = Vector.Cos(angles);
            var (turnSin, turnCos) = MathF.SinCos(turn * Vector<float>.Count);
            for (var at = 0; at < piece.Length; at += Vector<float>.Count)
            {
                sin.CopyTo(piece[at..]);
                (sin, cos) = (sin * turnCos + cos * turnSin, cos * turnCos - sin * turnSin);
            }

            angle = (angle + piece.Length * turn) % MathF.Tau;
        };
    }

    /// <summary>Returns a function that writes noise, limited to a band of frequencies around the note.</summary>
    static SampleWriter CreateNoise(InstrumentNote note, float ratio, Random random)
    {
        var damping = MathF.Pow(2, note.Instrument.NoiseOctaves / 2) - MathF.Pow(2, -note.Instrument.NoiseOctaves / 2);
        var low = 0f;
        var band = 0f;
        return (piece, seconds) =>
        {
            var frequency = GetFrequency(note, seconds) * ratio;
            var warp = MathF.Tan(MathF.PI * Math.Min(frequency / SoundWave.SampleRate, 0.4f));

            // low frequencies make up only a small part of the noise, so a band of them is made louder
            var gain = MathF.Sqrt(damping * 2000 / frequency);
            var open = 1 / (1 + warp * (damping + warp));
            foreach (ref var sample in piece)
            {
                var high = (random.NextSingle() * 2 - 1 - (damping + warp) * band - low) * open;
                var middle = warp * high + band;
                band = warp * high + middle;
                var bottom = warp * middle + low;
                low = warp * middle + bottom;
                sample = middle * gain;
            }
        };
    }

    /// <summary>Adds an overtone of a note to both channels. Its volume rises at the beginning, decays, and fades out at the end.</summary>
    void AddOvertone(InstrumentNote note, Overtone overtone, float side, SampleWriter make)
    {
        var attack = Samples(note.AttackSeconds ?? note.Instrument.AttackSeconds);
        var release = Samples(note.Instrument.ReleaseSeconds);
        var held = Math.Max((int)(note.Seconds * SoundWave.SampleRate), attack);
        var fall = overtone.DecaySeconds > 0
            ? MathF.Exp(-6.9f / (overtone.DecaySeconds * note.Instrument.GetRingFactor(note.StartFrequency) * SoundWave.SampleRate)) : 1;
        var left = MathF.Sqrt(Math.Clamp(1 - side, 0, 2) / 2);
        var right = MathF.Sqrt(Math.Clamp(1 + side, 0, 2) / 2);
        var level = overtone.Volume * note.Volume;
        var start = (int)(note.StartSeconds * SoundWave.SampleRate);
        Span<float> piece = stackalloc float[PieceLength], fades = stackalloc float[PieceLength];
        for (var at = 0; at < PieceLength; at++)
            fades[at] = MathF.Pow(fall, at);
        for (var from = 0; from < held + release && level > 1e-4f; from += PieceLength)
        {
            make(piece, (float)from / SoundWave.SampleRate);
            if (from < attack || from + PieceLength > held)
                for (var at = 0; at < PieceLength; at++)
                    piece[at] *= Envelope(from + at);
            for (var at = 0; at < PieceLength; at += Vector<float>.Count)
                (new Vector<float>(piece[at..]) * new Vector<float>(fades[at..]) * level).CopyTo(piece[at..]);
            AddOvertone(piece, LeftChannel, start + from, left);
            AddOvertone(piece, RightChannel, start + from, right);
            level *= fades[^1] * fall;
        }

        static int Samples(float seconds) => Math.Max(1, (int)(seconds * SoundWave.SampleRate));

        float Envelope(int at) => SmoothStep((float)at / attack) * SmoothStep((float)(held + release - at) / release);
    }

    static float SmoothStep(float fraction) => fraction <= 0 ? 0 : fraction >= 1 ? 1 : fraction * fraction * (3 - 2 * fraction);

    void AddOvertone(ReadOnlySpan<float> piece, float[] channel, int start, float volume)
    {
        if (start + piece.Length <= length)
            for (var at = 0; at < piece.Length; at += Vector<float>.Count)
                (new Vector<float>(channel, start + at) + new Vector<float>(piece[at..]) * volume).CopyTo(channel, start + at);
        else
            for (var at = 0; at < piece.Length; at++)
                if (isLoop || start + at < length)
                    channel[(start + at) % length] += piece[at] * volume;
    }
}
