namespace Tools.Sounds;

/// <summary>Plays notes into two channels of samples. In a loop, notes that ring on after the end continue at the beginning.</summary>
sealed class Synthesizer(int length, bool isLoop)
{
    const int PieceLength = 64;

    /// <summary>A function that writes the next samples of a note, which start this many seconds after its beginning.</summary>
    delegate void SampleWriter(Span<float> piece, float seconds);

    public float[] Left { get; } = new float[length];
    public float[] Right { get; } = new float[length];

    public void Play(Note note, Random random)
    {
        var instrument = note.Instrument;
        foreach (var overtone in instrument.Overtones)
            if (overtone.IsAir)
                Add(note, overtone, note.Side, Air(note, overtone.Ratio, random));
            else if (Math.Max(note.From, note.To) * overtone.Ratio > Wave.Rate * 0.4f)
                continue;
            else if (instrument.Chorus == 0)
                Add(note, overtone, note.Side, Tone(note, overtone.Ratio, random));
            else
                foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                    Add(note, overtone with { Volume = overtone.Volume * 0.7f }, note.Side + side * 0.5f,
                        Tone(note, overtone.Ratio * MathF.Pow(2, side * instrument.Chorus / 2400), random));
    }

    static float FrequencyAt(Note note, float seconds) =>
        note.From == note.To ? note.From : note.From * MathF.Pow(note.To / note.From, Math.Min(seconds / note.Seconds, 1));

    static SampleWriter Tone(Note note, float ratio, Random random)
    {
        var sway = MathF.Pow(2, note.Instrument.Vibrato / 1200) - 1;
        var angle = random.NextSingle() * MathF.Tau;
        return (piece, seconds) =>
        {
            var frequency = FrequencyAt(note, seconds) * ratio * (1 + sway * MathF.Sin(seconds * 32) * Math.Min(seconds * 3, 1));
            var turn = frequency * MathF.Tau / Wave.Rate;
            var angles = Vector.CreateSequence(angle, turn);
            var (sin, cos) = (Vector.Sin(angles), Vector.Cos(angles));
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
    static SampleWriter Air(Note note, float ratio, Random random)
    {
        var damping = MathF.Pow(2, note.Instrument.Air / 2) - MathF.Pow(2, -note.Instrument.Air / 2);
        var (low, band) = (0f, 0f);
        return (piece, seconds) =>
        {
            var frequency = FrequencyAt(note, seconds) * ratio;
            var warp = MathF.Tan(MathF.PI * Math.Min(frequency / Wave.Rate, 0.4f));
            // a band of low frequencies contains little of the noise, so it is made louder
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
    void Add(Note note, Overtone overtone, float side, SampleWriter make)
    {
        var (attack, release) = (Samples(note.Attack ?? note.Instrument.Attack), Samples(note.Instrument.Release));
        var held = Math.Max((int)(note.Seconds * Wave.Rate), attack);
        var fall = overtone.Decay > 0 ? MathF.Exp(-6.9f / (overtone.Decay * note.Instrument.GetRingFactor(note.From) * Wave.Rate)) : 1;
        var (left, right) = (MathF.Sqrt(Math.Clamp(1 - side, 0, 2) / 2), MathF.Sqrt(Math.Clamp(1 + side, 0, 2) / 2));
        var level = overtone.Volume * note.Volume;
        var start = (int)(note.At * Wave.Rate);
        Span<float> piece = stackalloc float[PieceLength], fades = stackalloc float[PieceLength];
        for (var at = 0; at < PieceLength; at++)
            fades[at] = MathF.Pow(fall, at);
        for (var from = 0; from < held + release && level > 1e-4f; from += PieceLength)
        {
            make(piece, (float)from / Wave.Rate);
            if (from < attack || from + PieceLength > held)
                for (var at = 0; at < PieceLength; at++)
                    piece[at] *= Envelope(from + at);
            for (var at = 0; at < PieceLength; at += Vector<float>.Count)
                (new Vector<float>(piece[at..]) * new Vector<float>(fades[at..]) * level).CopyTo(piece[at..]);
            Add(piece, Left, start + from, left);
            Add(piece, Right, start + from, right);
            level *= fades[^1] * fall;
        }

        static int Samples(float seconds) => Math.Max(1, (int)(seconds * Wave.Rate));

        float Envelope(int at) => Smooth((float)at / attack) * Smooth((float)(held + release - at) / release);
    }

    static float Smooth(float fraction) => fraction <= 0 ? 0 : fraction >= 1 ? 1 : fraction * fraction * (3 - 2 * fraction);

    void Add(ReadOnlySpan<float> piece, float[] channel, int start, float volume)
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
