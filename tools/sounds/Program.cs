using System.Diagnostics;

// Creates sound files from recipes. Usage: sounds RECIPES-FOLDER OUT-FOLDER
if (args is not [var folder, var output])
{
    Console.Error.WriteLine("sounds RECIPES-FOLDER OUT-FOLDER");
    return 2;
}
var start = Stopwatch.GetTimestamp();
try
{
    var recipes = SoundRecipeParser.ParseFiles(Directory.EnumerateFiles(folder, "*.sounds"));
    Directory.CreateDirectory(output);
    var waves = await Task.WhenAll(recipes.Select(static recipe => Task.Run(() => (Recipe: recipe, Wave: Make(recipe)))));
    Parallel.ForEach(waves, one => one.Wave.SaveAsQoa(Path.Combine(output, one.Recipe.Name + ".qoa")));

    // each line of the index has a name that the game uses, the name of the sound file that is played for it, and the length of this sound in seconds
    File.WriteAllLines(Path.Combine(output, "index.txt"), waves.SelectMany(static one =>
        one.Recipe.GameNames.Append(one.Recipe.Name).Select(use => string.Create(CultureInfo.InvariantCulture,
            $"{use} {one.Recipe.Name} {(float)one.Wave.SamplesPerChannel / SoundWave.SampleRate:0.###}"))));
    Console.WriteLine($"{recipes.Count} sounds in {Stopwatch.GetElapsedTime(start).TotalMilliseconds:0} ms");
    return 0;
}
catch (FormatException fault)
{
    Console.Error.WriteLine($"error: {fault.Message}");
    return 1;
}

static SoundWave Make(SoundRecipe recipe)
{
    var isLoop = recipe.LoopLengthSeconds > 0;
    var end = recipe.Notes.Max(static note => note.StartSeconds + note.Seconds + note.Instrument.ReleaseSeconds);
    var tail = recipe.EchoVolumeFactor > 0 ? 1.2f : 0;
    var player = new Synthesizer((int)((isLoop ? recipe.LoopLengthSeconds : end + tail) * SoundWave.SampleRate), isLoop);
    var random = new Random(recipe.Name.Aggregate(17, static (sum, letter) => sum * 31 + letter));
    foreach (var note in recipe.Notes)
        player.MixNoteIntoChannels(recipe.IsMusic ? LikeByHand(note, random) : note, random);
    Parallel.ForEach([(player.LeftChannel, 0), (player.RightChannel, 37)], side =>
    {
        var (channel, extraLength) = side;
        if (recipe.EchoVolumeFactor > 0)
            SoundMastering.AddEcho(channel, isLoop, recipe.EchoVolumeFactor, extraLength);
        SoundMastering.RemoveRumble(channel, isLoop);
    });
    return SoundMastering.CreateWave(player.LeftChannel, player.RightChannel, recipe.IsMusic, recipe.IsStereo, isLoop, recipe.DecibelsAboveNormalLoudness);
}

// changes the volume and the start of a note a little, as if a person played it
static InstrumentNote LikeByHand(InstrumentNote note, Random random) =>
    note with { Volume = note.Volume * (0.86f + 0.28f * random.NextSingle()), StartSeconds = note.StartSeconds + 0.01f * random.NextSingle() };
