namespace Tools.Sounds;

/// <summary>Parses the recipes of sounds. content/sounds/README.md describes how they are written.</summary>
sealed class SoundRecipeParser
{
    const int BeatsInBar = 4, EighthsInBar = 8;

    /// <summary>The frequency of the note C5, in hertz.</summary>
    const float DefaultReferenceFrequency = 523;

    static readonly HashSet<string> settingNames =
        ["at", "every", "for", "vol", "side", "attack", "above", "bars", "times", "release", "chorus", "vibrato", "air", "pitch", "damped"];

    readonly Dictionary<string, Instrument> instruments = [];
    readonly List<SoundRecipe> recipes = [];
    readonly List<int[]> chords = [];
    Instrument? instrument;
    SoundRecipe? recipe;
    float tempo, swing;

    float BeatSeconds => 60 / tempo;

    public static List<SoundRecipe> ParseFiles(IEnumerable<string> paths)
    {
        // the instruments come first, because the other files use them
        var orderedPaths = paths.OrderByDescending(IsInstrumentFile).ThenBy(static path => path, StringComparer.Ordinal);
        var parser = new SoundRecipeParser();
        foreach (var path in orderedPaths)
            parser.ParseFile(path);
        return parser.recipes;
    }

    static bool IsInstrumentFile(string path) => Path.GetFileName(path) == "instruments.sounds";

    /// <summary>Reads a file with recipes. If a line is wrong, the exception contains the number of the line.</summary>
    void ParseFile(string path)
    {
        foreach (var (index, line) in File.ReadLines(path).Index())
            try
            {
                var lineWithoutComment = line.Split("# ")[0].TrimEnd();
                ReadLine(lineWithoutComment);
            }
            catch (Exception failure) when (failure is FormatException or ArgumentException or IndexOutOfRangeException or KeyNotFoundException)
            {
                throw new FormatException($"{Path.GetFileName(path)}({index + 1}): {failure.Message}", failure);
            }
    }

    /// <summary>Reads one line. A line without an indentation begins an instrument, a sound or a piece of music, and indented lines belong to it.</summary>
    void ReadLine(string line)
    {
        var words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (words.Length == 0 || words[0] == "#")
            return;

        var isIndented = line[0] == ' ';
        if (!isIndented)
        {
            BeginInstrumentOrSound(words);
            return;
        }

        var belongsToInstrument = recipe is null;
        if (belongsToInstrument)
            instrument!.Overtones.Add(ParseOvertone(words));
        else if (!TryReadSetting(words))
            AddNotes(words);
    }

    /// <summary>Parses an overtone of an instrument: the frequency ratio, the volume, and the seconds that it rings. "~" before the ratio stands for
    /// noise.</summary>
    static Overtone ParseOvertone(string[] words)
    {
        var isNoise = words[0][0] == '~';
        var frequencyRatio = ParseNumber(words[0].TrimStart('~'));
        var volume = ParseNumber(words[1]);
        var decaySeconds = words.Length > 2 ? ParseNumber(words[2]) : 0;
        return new(frequencyRatio, volume, decaySeconds, isNoise);
    }

    /// <summary>Begins an instrument, a sound or a piece of music. The settings of the last one no longer apply.</summary>
    void BeginInstrumentOrSound(string[] words)
    {
        recipe = null;
        instrument = null;
        chords.Clear();
        tempo = 0;
        swing = 0;

        switch (words[0])
        {
            case "instrument":
                var (_, settings) = SplitSettings(words[2..]);
                instrument = CreateInstrument(words[1], settings);
                instruments[instrument.Name] = instrument;
                break;
            case "sound" or "music":
                recipe = new SoundRecipe(words[1], words[2..], IsMusic: words[0] == "music");
                recipes.Add(recipe);
                break;
            default:
                throw new FormatException($"\"{words[0]}\" is neither instrument, sound nor music");
        }
    }

    static Instrument CreateInstrument(string name, Dictionary<string, string> settings)
    {
        // a drum, for example, has only one pitch; "140>62" slides from one frequency to another
        var singlePitch = settings.GetValueOrDefault("pitch", "");
        var startOfPitch = singlePitch.Split('>')[0];
        return new(name)
        {
            AttackSeconds = ParseNumber(settings.GetValueOrDefault("attack", "0.004")),
            ReleaseSeconds = ParseNumber(settings.GetValueOrDefault("release", "0.06")),
            ChorusDetuneCents = ParseNumber(settings.GetValueOrDefault("chorus", "0")),
            VibratoDepthCents = ParseNumber(settings.GetValueOrDefault("vibrato", "0")),
            NoiseOctaves = ParseNumber(settings.GetValueOrDefault("air", "1.5")),
            SinglePitch = singlePitch,
            ReferenceFrequency = startOfPitch.Length > 0 ? ParseNumber(startOfPitch) : DefaultReferenceFrequency,
            IsDamped = settings.ContainsKey("damped"),
        };
    }

    /// <summary>Reads a line that sets a property of a whole sound or piece of music, such as its tempo. Returns false for all other lines.</summary>
    bool TryReadSetting(string[] words)
    {
        switch (words[0])
        {
            case "loudness": recipe!.DecibelsAboveNormalLoudness = ParseNumber(words[1]); break;
            case "room": recipe!.EchoVolumeFactor = ParseNumber(words[1]); break;
            case "loop": recipe!.LoopLengthSeconds = ParseNumber(words[1]); break;
            case "tempo": tempo = ParseNumber(words[1]); break;
            case "swing": swing = ParseNumber(words[1]); break;
            case "chords": AddChords(words[1..]); break;
            case "rest": recipe!.LoopLengthSeconds += ParseNumber(words[1]); break;
            default: return false;
        }

        return true;
    }

    /// <summary>Adds the chords of a piece of music. There is one in each bar, so they also set the length of the piece.</summary>
    void AddChords(string[] names)
    {
        chords.AddRange(names.Select(static name => PitchConverter.FindChordSemitonesAboveC(name)
            ?? throw new FormatException($"\"{name}\" is no chord")));
        recipe!.LoopLengthSeconds = chords.Count * BeatsInBar * 60 / tempo;
    }

    /// <summary>Reads a line with the name of an instrument and the notes that it plays.</summary>
    void AddNotes(string[] words)
    {
        if (!instruments.TryGetValue(words[0], out var playedInstrument))
            throw new FormatException($"there is no instrument \"{words[0]}\"");

        // a piece with chords has one chord in each bar
        var (pitches, settings) = SplitSettings(words[1..]);
        var line = new NoteSequenceSettings(playedInstrument, settings);
        var hasBars = chords.Count > 0;
        if (hasBars)
            AddBars(line, pitches);
        else
            AddEvenlySpacedNotes(line, pitches);
    }

    void AddEvenlySpacedNotes(NoteSequenceSettings line, string[] pitches)
    {
        for (var number = 0; number < line.RepeatCount * pitches.Length; number++)
        {
            var startSeconds = line.SecondsBeforeFirstNote + number * line.NoteIntervalSeconds;
            AddNote(line, pitches[number % pitches.Length], startSeconds, heldSeconds: line.NoteIntervalSeconds, chord: null);
        }
    }

    /// <summary>Plays a line of notes that is divided into bars. These bars repeat until the piece ends.</summary>
    void AddBars(NoteSequenceSettings line, string[] pitches)
    {
        string[][] bars = [.. string.Join(' ', pitches).Split('|').Select(static bar => bar.Split(' ', StringSplitOptions.RemoveEmptyEntries))];
        foreach (var (first, last) in line.Bars ?? [(1, chords.Count)])
            for (var number = first; number <= last; number++)
                AddBar(line, bars[(number - first) % bars.Length], number);
    }

    /// <summary>Plays the notes of a bar, which are spread evenly over its time.</summary>
    /// <param name="number">The number of the bar in the whole piece, from 1 on.</param>
    void AddBar(NoteSequenceSettings line, string[] notes, int number)
    {
        var barStartSeconds = (number - 1) * BeatsInBar * BeatSeconds;
        var stepSeconds = BeatsInBar * BeatSeconds / notes.Length;
        for (var index = 0; index < notes.Length; index++)
        {
            var startSeconds = barStartSeconds + index * stepSeconds + GetSwingDelaySeconds(index, notes.Length);
            var heldSeconds = CountHeldSteps(notes, index) * stepSeconds;
            AddNote(line, notes[index], startSeconds, heldSeconds, chords[number - 1]);
        }
    }

    /// <summary>Returns for how many steps a note is held. Each "-" behind it holds it for another step.</summary>
    static int CountHeldSteps(string[] notes, int index)
    {
        var heldSteps = 1;
        while (index + heldSteps < notes.Length && notes[index + heldSteps] == "-")
            heldSteps++;
        return heldSteps;
    }

    /// <summary>Returns how late a note is played because of the swing, which delays every second eighth of a bar.</summary>
    float GetSwingDelaySeconds(int noteIndex, int notesInBar)
    {
        var hasEighths = notesInBar % EighthsInBar == 0;
        if (!hasEighths)
            return 0;

        var notesPerEighth = notesInBar / EighthsInBar;
        var eighthIndex = noteIndex / notesPerEighth;
        var isDelayed = eighthIndex % 2 == 1;
        return isDelayed ? swing * BeatSeconds / 2 : 0;
    }

    /// <summary>Adds the tones that one word stands for. Several tones that are played at once are joined with "+".</summary>
    /// <param name="chord">The chord of the current bar; null for sounds without chords.</param>
    void AddNote(NoteSequenceSettings line, string word, float startSeconds, float heldSeconds, int[]? chord)
    {
        // a rest, or a step for which the previous note is held
        if (word is "." or "-")
            return;

        // "x" is the only pitch of an instrument such as a drum
        var note = word == "x" ? line.Instrument.SinglePitch : word;
        var tones = note.Split('+');

        // together, the tones are as loud as a single one
        var toneVolume = line.Volume / MathF.Sqrt(tones.Length);
        foreach (var tone in tones)
            AddTone(line, tone, toneVolume, startSeconds, heldSeconds, chord);
    }

    /// <summary>Adds a tone such as "C4". A tone such as "C4>C5" slides from one pitch to another.</summary>
    void AddTone(NoteSequenceSettings line, string tone, float volume, float startSeconds, float heldSeconds, int[]? chord)
    {
        var pitches = tone.Split('>');
        var startFrequency = ParsePitch(pitches[0], line.LowestKey, chord);
        var endFrequency = ParsePitch(pitches[^1], line.LowestKey, chord);
        var seconds = line.NoteDurationSeconds ?? GetDuration(line.Instrument, startFrequency, heldSeconds);
        recipe!.Notes.Add(new InstrumentNote(
            line.Instrument, startSeconds, seconds, startFrequency, endFrequency, volume, line.StereoPosition, line.AttackSeconds));
    }

    /// <summary>Returns how long a note sounds. Some instruments ring on after a note was released.</summary>
    static float GetDuration(Instrument instrument, float frequency, float heldSeconds)
    {
        var ringsOn = instrument.RingSeconds != 0 && !instrument.IsDamped;
        return ringsOn ? instrument.RingSeconds * instrument.GetRingFactor(frequency) : heldSeconds;
    }

    /// <summary>Returns the frequency of a note such as "C4". In music with chords, a digit stands for a tone of the chord.</summary>
    static float ParsePitch(string text, int lowestKey, int[]? chord)
    {
        var isChordTone = text.TrimEnd('\'') is [>= '1' and <= '9'];
        if (chord is not null && isChordTone)
            return GetChordToneFrequency(text, lowestKey, chord);

        return PitchConverter.TryParseNoteOrFrequency(text, out var frequency) ? frequency : throw new FormatException($"\"{text}\" is no note");
    }

    /// <summary>Returns the frequency of a tone of the chord: 1, 3, 5, 7 or 9. An apostrophe behind the number raises the tone by an octave.</summary>
    static float GetChordToneFrequency(string text, int lowestKey, int[] chord)
    {
        var toneNumber = text[0] - '0';
        var tone = chord[(toneNumber - 1) / 2];
        var octaveSemitones = text.EndsWith('\'') ? 12 : 0;
        return PitchConverter.GetNoteFrequency(MoveIntoOctaveAbove(lowestKey, tone) + octaveSemitones);
    }

    /// <summary>Moves a tone by whole octaves until it is at or just above the lowest allowed key. This keeps the notes of a chord close together.</summary>
    static int MoveIntoOctaveAbove(int lowestKey, int tone)
    {
        var semitonesAbove = (tone - lowestKey) % 12;
        return lowestKey + (semitonesAbove + 12) % 12;
    }

    /// <summary>Splits a line into its first words, and the settings behind them. Each setting has a name and a value.</summary>
    static (string[] Words, Dictionary<string, string> Settings) SplitSettings(string[] words)
    {
        var firstSetting = Array.FindIndex(words, settingNames.Contains);
        if (firstSetting < 0)
            return (words, []);

        var settings = words[firstSetting..].Chunk(2).ToDictionary(static pair => pair[0], static pair => pair[1]);
        return (words[..firstSetting], settings);
    }

    static float ParseNumber(string word) =>
        float.TryParse(word, CultureInfo.InvariantCulture, out var number) ? number : throw new FormatException($"\"{word}\" is no number");

    /// <summary>The settings that a line of notes is played with.</summary>
    sealed class NoteSequenceSettings(Instrument instrument, Dictionary<string, string> settings)
    {
        public Instrument Instrument => instrument;
        public float SecondsBeforeFirstNote { get; } = Get(settings, "at") ?? 0;
        public float NoteIntervalSeconds { get; } = Get(settings, "every") ?? 0.1f;
        public float? NoteDurationSeconds { get; } = Get(settings, "for");
        public float Volume { get; } = Get(settings, "vol") ?? 1;
        public float StereoPosition { get; } = Get(settings, "side") ?? 0;
        public float? AttackSeconds { get; } = Get(settings, "attack");
        public int RepeatCount { get; } = (int)(Get(settings, "times") ?? 1);
        public int LowestKey { get; } = PitchConverter.TryParseNoteOrFrequency(settings.GetValueOrDefault("above", "C4"), out var frequency)
            ? PitchConverter.GetMidiNote(frequency) : 60;
        public (int First, int Last)[]? Bars { get; } = settings.GetValueOrDefault("bars")?.Split(',')
            .Select(static part => part.Split('-')).Select(static ends => (int.Parse(ends[0]), int.Parse(ends[^1]))).ToArray();

        static float? Get(Dictionary<string, string> settings, string name) => settings.TryGetValue(name, out var value) ? ParseNumber(value) : null;
    }
}
