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

    public static List<SoundRecipe> Read(IEnumerable<string> paths)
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
            Begin(words);
        else if (recipe is null)
            instrument!.Overtones.Add(new Overtone(Number(words[0].TrimStart('~')), Number(words[1]),
                words.Length > 2 ? Number(words[2]) : 0, words[0][0] == '~'));
        else if (!TrySet(words))
            Play(words);
    }

    void Begin(string[] words)
    {
        (recipe, instrument) = (null, null);
        chords.Clear();
        (tempo, swing) = (0, 0);
        switch (words[0])
        {
            case "instrument":
                var settings = Options(words[2..]).Settings;
                instruments[words[1]] = instrument = new Instrument(words[1])
                {
                    Attack = settings.TryGetValue("attack", out var attack) ? Number(attack) : 0.004f,
                    Release = settings.TryGetValue("release", out var release) ? Number(release) : 0.06f,
                    Chorus = Number(settings.GetValueOrDefault("chorus", "0")),
                    Vibrato = Number(settings.GetValueOrDefault("vibrato", "0")),
                    Air = Number(settings.GetValueOrDefault("air", "1.5")),
                    SinglePitch = settings.GetValueOrDefault("pitch", ""),
                    ReferenceFrequency = Number(settings.GetValueOrDefault("pitch", "523").Split('>')[0]),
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

    /// <summary>Reads a line that sets a property of the whole recipe. Returns false if it is another kind of line.</summary>
    bool TrySet(string[] words)
    {
        switch (words[0])
        {
            case "loudness": recipe!.Loudness = Number(words[1]); break;
            case "room": recipe!.Room = Number(words[1]); break;
            case "loop": recipe!.Loop = Number(words[1]); break;
            case "tempo": tempo = Number(words[1]); break;
            case "swing": swing = Number(words[1]); break;
            case "chords":
                chords.AddRange(words[1..].Select(static word => Pitch.ReadChord(word) ?? throw new FormatException($"\"{word}\" is no chord")));
                recipe!.Loop = chords.Count * BeatsInBar * 60 / tempo;
                break;
            case "rest": recipe!.Loop += Number(words[1]); break;
            default: return false;
        }
        return true;
    }

    void Play(string[] words)
    {
        var (pitches, settings) = Options(words[1..]);
        var line = new Line(instruments.GetValueOrDefault(words[0]) ?? throw new FormatException($"there is no instrument \"{words[0]}\""), settings);
        if (chords.Count > 0)
            PlayBars(line, pitches);
        else
            for (var time = 0; time < line.Times; time++)
                for (var index = 0; index < pitches.Length; index++)
                    Add(line, pitches[index], line.At + (time * pitches.Length + index) * line.Every, line.Every, null);
    }

    /// <summary>Plays a line of notes that is divided into bars. These bars repeat until the piece ends, and
    /// the notes of a bar are spread evenly over its time.</summary>
    void PlayBars(Line line, string[] pitches)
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
                Add(line, bar[index], (number - 1) * BeatsInBar * beat + index * step + late, held * step, chords[number - 1]);
            }
        }
    }

    void Add(Line line, string tones, float at, float held, int[]? chord)
    {
        if (tones is "." or "-")
            return;
        var instrument = line.Instrument;
        var all = (tones == "x" ? instrument.SinglePitch : tones).Split('+');
        foreach (var tone in all)
        {
            var slide = tone.Split('>');
            var (from, to) = (Read(slide[0]), Read(slide[^1]));
            var seconds = line.For ?? (instrument.RingSeconds == 0 || instrument.IsDamped ? held : instrument.RingSeconds * instrument.GetRingFactor(from));
            recipe!.Notes.Add(new Note(instrument, at, seconds, from, to, line.Volume / MathF.Sqrt(all.Length), line.Side, line.Attack));
        }

        float Read(string tone)
        {
            var raised = tone.EndsWith('\'');
            if (chord is not null && tone.TrimEnd('\'') is [>= '1' and <= '9' and var degree])
                return Pitch.Frequency(Above(line.Above, chord[(degree - '1') / 2]) + (raised ? 12 : 0));
            return Pitch.TryReadFrequency(tone, out var frequency) ? frequency : throw new FormatException($"\"{tone}\" is no note");
        }
    }

    /// <summary>Moves a tone by whole octaves to the lowest key that isn't below another one. This keeps the notes of a chord close together.</summary>
    static int Above(int lowest, int tone) => lowest + ((tone - lowest) % 12 + 12) % 12;

    static (string[] Words, Dictionary<string, string> Settings) Options(string[] words)
    {
        var count = Array.FindIndex(words, options.Contains);
        if (count < 0)
            return (words, []);
        return (words[..count], words[count..].Chunk(2).ToDictionary(static pair => pair[0], static pair => pair[1]));
    }

    static float Number(string word) =>
        float.TryParse(word, CultureInfo.InvariantCulture, out var number) ? number : throw new FormatException($"\"{word}\" is no number");

    /// <summary>The settings that a line of notes is played with.</summary>
    sealed class Line(Instrument instrument, Dictionary<string, string> settings)
    {
        public Instrument Instrument => instrument;
        public float At { get; } = Get(settings, "at") ?? 0;
        public float Every { get; } = Get(settings, "every") ?? 0.1f;
        public float? For { get; } = Get(settings, "for");
        public float Volume { get; } = Get(settings, "vol") ?? 1;
        public float Side { get; } = Get(settings, "side") ?? 0;
        public float? Attack { get; } = Get(settings, "attack");
        public int Times { get; } = (int)(Get(settings, "times") ?? 1);
        public int Above { get; } = Pitch.TryReadFrequency(settings.GetValueOrDefault("above", "C4"), out var frequency) ? Pitch.Key(frequency) : 60;
        public (int First, int Last)[]? Bars { get; } = settings.GetValueOrDefault("bars")?.Split(',')
            .Select(static part => part.Split('-')).Select(static ends => (int.Parse(ends[0]), int.Parse(ends[^1]))).ToArray();

        static float? Get(Dictionary<string, string> settings, string name) => settings.TryGetValue(name, out var value) ? Number(value) : null;
    }
}
