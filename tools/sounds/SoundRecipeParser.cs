namespace Tools.Sounds;

/// <summary>Parses the recipes of sounds. content/sounds/README.md describes how they are written.</summary>
sealed class SoundRecipeParser
{
    const int BeatsInBar = 4;

    static readonly HashSet<string> options =
        ["at", "every", "for", "vol", "side", "attack", "above", "bars", "times", "release", "chorus", "vibrato", "air", "pitch", "damped"];

    readonly Dictionary<string, Instrument> instruments = [];
    readonly List<SoundRecipe> recipes = [];
    readonly List<int[]> chords = [];
    Instrument? instrument;
    SoundRecipe? recipe;
    float tempo, swing;

    public static List<SoundRecipe> ParseFiles(IEnumerable<string> paths)
    {
        var reader = new SoundRecipeParser();
        // instruments are read first, because the other files use them
        foreach (var path in paths.OrderBy(static path => Path.GetFileName(path) != "instruments.sounds").ThenBy(static path => path, StringComparer.Ordinal))
        {
            var number = 0;
            foreach (var line in File.ReadLines(path))
                try
                {
                    number++;
                    reader.ReadLine(line.Split("# ")[0].TrimEnd());
                }
                catch (Exception failure) when (failure is FormatException or ArgumentException or IndexOutOfRangeException or KeyNotFoundException)
                {
                    throw new FormatException($"{Path.GetFileName(path)}({number}): {failure.Message}", failure);
                }
        }

        return reader.recipes;
    }

    void ReadLine(string line)
    {
        var words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (words.Length == 0 || words[0] == "#")
            return;

        if (line[0] != ' ')
            BeginRecipe(words);
        else if (recipe is null)
            instrument!.Overtones.Add(new Overtone(ParseNumber(words[0].TrimStart('~')), ParseNumber(words[1]),
                words.Length > 2 ? ParseNumber(words[2]) : 0, words[0][0] == '~'));
        else if (!TryReadSetting(words))
            AddNotes(words);
    }

    void BeginRecipe(string[] words)
    {
        recipe = null;
        instrument = null;
        chords.Clear();
        tempo = 0;
        swing = 0;
        switch (words[0])
        {
            case "instrument":
                var settings = SplitOptions(words[2..]).Settings;
                instruments[words[1]] = instrument = new Instrument(words[1])
                {
                    AttackSeconds = settings.TryGetValue("attack", out var attack) ? ParseNumber(attack) : 0.004f,
                    ReleaseSeconds = settings.TryGetValue("release", out var release) ? ParseNumber(release) : 0.06f,
                    ChorusDetuneCents = ParseNumber(settings.GetValueOrDefault("chorus", "0")),
                    VibratoDepthCents = ParseNumber(settings.GetValueOrDefault("vibrato", "0")),
                    NoiseOctaves = ParseNumber(settings.GetValueOrDefault("air", "1.5")),
                    SinglePitch = settings.GetValueOrDefault("pitch", ""),
                    ReferenceFrequency = ParseNumber(settings.GetValueOrDefault("pitch", "523").Split('>')[0]),
                    IsDamped = settings.ContainsKey("damped"),
                };
                break;
            case "sound" or "music":
                recipes.Add(recipe = new SoundRecipe(words[1], words[2..], words[0] == "music"));
                break;
            default:
                throw new FormatException($"\"{words[0]}\" is neither instrument, sound nor music");
        }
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
            case "chords":
                chords.AddRange(words[1..].Select(static word => PitchConverter.FindChordSemitonesAboveC(word)
                    ?? throw new FormatException($"\"{word}\" is no chord")));
                recipe!.LoopLengthSeconds = chords.Count * BeatsInBar * 60 / tempo;
                break;
            case "rest": recipe!.LoopLengthSeconds += ParseNumber(words[1]); break;
            default: return false;
        }

        return true;
    }

    void AddNotes(string[] words)
    {
        var (pitches, settings) = SplitOptions(words[1..]);
        var line = new NoteSequenceSettings(instruments.GetValueOrDefault(words[0])
            ?? throw new FormatException($"there is no instrument \"{words[0]}\""), settings);
        if (chords.Count > 0)
            AddBars(line, pitches);
        else
            for (var time = 0; time < line.RepeatCount; time++)
                for (var index = 0; index < pitches.Length; index++)
                    AddNote(line, pitches[index],
                        line.SecondsBeforeFirstNote + (time * pitches.Length + index) * line.NoteIntervalSeconds, line.NoteIntervalSeconds, null);
    }

    /// <summary>Plays a line of notes that is divided into bars. These bars repeat until the piece ends, and
    /// the notes of a bar are spread evenly over its time.</summary>
    void AddBars(NoteSequenceSettings line, string[] pitches)
    {
        string[][] bars = [.. string.Join(' ', pitches).Split('|').Select(static bar => bar.Split(' ', StringSplitOptions.RemoveEmptyEntries))];
        var beat = 60 / tempo;
        foreach (var (first, last) in line.Bars ?? [(1, chords.Count)])
            for (var number = first; number <= last; number++)
                PlayBar(bars[(number - first) % bars.Length], number);

        void PlayBar(string[] bar, int number)
        {
            var step = BeatsInBar * beat / bar.Length;
            for (var index = 0; index < bar.Length; index++)
            {
                var held = 1;
                while (index + held < bar.Length && bar[index + held] == "-")
                    held++;

                // with swing, every second eighth note is played a little late
                var late = bar.Length % 8 == 0 && index * 8 / bar.Length % 2 == 1 ? swing * beat / 2 : 0;
                AddNote(line, bar[index], (number - 1) * BeatsInBar * beat + index * step + late, held * step, chords[number - 1]);
            }
        }
    }

    void AddNote(NoteSequenceSettings line, string tones, float at, float held, int[]? chord)
    {
        if (tones is "." or "-")
            return;

        var instrument = line.Instrument;
        var all = (tones == "x" ? instrument.SinglePitch : tones).Split('+');
        foreach (var tone in all)
        {
            var slide = tone.Split('>');
            var from = Read(slide[0]);
            var to = Read(slide[^1]);
            var seconds = line.NoteDurationSeconds
                ?? (instrument.RingSeconds == 0 || instrument.IsDamped ? held : instrument.RingSeconds * instrument.GetRingFactor(from));
            recipe!.Notes.Add(new InstrumentNote(instrument, at, seconds, from, to,
                line.Volume / MathF.Sqrt(all.Length), line.StereoPosition, line.AttackSeconds));
        }

        float Read(string tone)
        {
            var raised = tone.EndsWith('\'');
            if (chord is not null && tone.TrimEnd('\'') is [>= '1' and <= '9' and var degree])
                return PitchConverter.GetNoteFrequency(RaiseAbove(line.LowestKey, chord[(degree - '1') / 2]) + (raised ? 12 : 0));
            return PitchConverter.TryParseNoteOrFrequency(tone, out var frequency) ? frequency : throw new FormatException($"\"{tone}\" is no note");
        }
    }

    /// <summary>Moves a tone by whole octaves until it is at or just above the lowest allowed key. This keeps the notes of a chord close together.</summary>
    static int RaiseAbove(int lowest, int tone) => lowest + ((tone - lowest) % 12 + 12) % 12;

    static (string[] Words, Dictionary<string, string> Settings) SplitOptions(string[] words)
    {
        var count = Array.FindIndex(words, options.Contains);
        if (count < 0)
            return (words, []);
        return (words[..count], words[count..].Chunk(2).ToDictionary(static pair => pair[0], static pair => pair[1]));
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
