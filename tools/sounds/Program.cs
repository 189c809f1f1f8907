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
    var recipes = SoundRecipeParser.Read(Directory.EnumerateFiles(folder, "*.sounds"));
    Directory.CreateDirectory(output);
    var waves = await Task.WhenAll(recipes.Select(static recipe => Task.Run(() => (Recipe: recipe, Wave: Make(recipe)))));
    Parallel.ForEach(waves, one => one.Wave.SaveAsQoa(Path.Combine(output, one.Recipe.Name + ".qoa")));
    // each line has a name that the game uses, the sound that it stands for, and the length of that sound in seconds
    File.WriteAllLines(Path.Combine(output, "index.txt"), waves.SelectMany(static one =>
        one.Recipe.Uses.Append(one.Recipe.Name).Select(use => string.Create(CultureInfo.InvariantCulture,
            $"{use} {one.Recipe.Name} {(float)one.Wave.Length / Wave.Rate:0.###}"))));
    Console.WriteLine($"{recipes.Count} sounds in {Stopwatch.GetElapsedTime(start).TotalMilliseconds:0} ms");
    return 0;
}
catch (FormatException fault)
{
    Console.Error.WriteLine($"error: {fault.Message}");
    return 1;
}

static Wave Make(SoundRecipe recipe)
{
    var isLoop = recipe.Loop > 0;
    var end = recipe.Notes.Max(static note => note.At + note.Seconds + note.Instrument.Release);
    var tail = recipe.Room > 0 ? 1.2f : 0;
    var player = new Synthesizer((int)((isLoop ? recipe.Loop : end + tail) * Wave.Rate), isLoop);
    var random = new Random(recipe.Name.Aggregate(17, static (sum, letter) => sum * 31 + letter));
    foreach (var note in recipe.Notes)
        player.Play(recipe.IsMusic ? LikeByHand(note, random) : note, random);
    Parallel.ForEach([(player.Left, 0), (player.Right, 37)], side =>
    {
        var (channel, extraLength) = side;
        if (recipe.Room > 0)
            SoundMastering.AddRoom(channel, isLoop, recipe.Room, extraLength);
        SoundMastering.RemoveRumble(channel, isLoop);
    });
    return SoundMastering.ToWave(player.Left, player.Right, recipe.IsMusic, recipe.IsWide, isLoop, recipe.Loudness);
}

// changes volume and time a little, as if a person played the note
static Note LikeByHand(Note note, Random random) =>
    note with { Volume = note.Volume * (0.86f + 0.28f * random.NextSingle()), At = note.At + 0.01f * random.NextSingle() };
