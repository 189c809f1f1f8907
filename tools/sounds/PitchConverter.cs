namespace Tools.Sounds;

/// <summary>Converts the names of notes (C4, F#5, Bb3) and chords (Dm7) to frequencies and tones.</summary>
static class PitchConverter
{
    /// <summary>The names of the notes. The position of each is its distance from C in semitones.</summary>
    const string Letters = "C D EF G A B";

    /// <summary>The third, fifth, seventh and ninth of each kind of chord, in semitones above its root.</summary>
    static readonly Dictionary<string, int[]> chords = new()
    {
        [""] = [4, 7, 12, 14],
        ["m"] = [3, 7, 12, 14],
        ["6"] = [4, 7, 9, 14],
        ["m6"] = [3, 7, 9, 14],
        ["7"] = [4, 7, 10, 14],
        ["m7"] = [3, 7, 10, 14],
        ["maj7"] = [4, 7, 11, 14],
        ["sus"] = [5, 7, 10, 14],
    };

    /// <summary>Parses a frequency in hertz, or a note with its octave, such as "F#5".</summary>
    public static bool TryParseNoteOrFrequency(string text, out float frequency)
    {
        if (float.TryParse(text, CultureInfo.InvariantCulture, out frequency))
            return true;

        var hasOctave = text.Length >= 2 && char.IsDigit(text[^1]);
        if (!hasOctave || !TryReadTone(text[..^1], out var tone, out var rest) || rest.Length > 0)
            return false;

        // key 0 is the C of the octave -1
        var octave = text[^1] - '0';
        frequency = GetNoteFrequency(12 * (octave + 1) + tone);
        return true;
    }

    /// <summary>Returns the frequency of a key. Keys are counted in semitones; 69 is the A at 440 Hz.</summary>
    public static float GetNoteFrequency(int midiNote) => 440 * MathF.Pow(2, (midiNote - 69) / 12f);

    public static int GetMidiNote(float frequency) => (int)MathF.Round(69 + 12 * MathF.Log2(frequency / 440));

    /// <summary>Returns the tones 1, 3, 5, 7 and 9 of a chord, in semitones above C; null if the text is no chord.</summary>
    public static int[]? FindChordSemitonesAboveC(string chordName) =>
        TryReadTone(chordName, out var root, out var kind) && chords.TryGetValue(kind, out var tones)
            ? [root, .. tones.Select(tone => root + tone)]
            : null;

    /// <summary>Reads the tone at the beginning of a text, in semitones above C. Returns the text behind it, too.</summary>
    static bool TryReadTone(string text, out int tone, out string rest)
    {
        tone = 0;
        rest = "";
        var beginsWithNote = text.Length > 0 && text[0] is >= 'A' and <= 'G';
        if (!beginsWithNote)
            return false;

        // a sharp raises the note by a semitone, and a flat lowers it
        var isSharp = text.Length > 1 && text[1] == '#';
        var isFlat = text.Length > 1 && text[1] == 'b';
        tone = Letters.IndexOf(text[0]) + (isSharp ? 1 : 0) - (isFlat ? 1 : 0);
        rest = isSharp || isFlat ? text[2..] : text[1..];
        return true;
    }
}
