using System.Diagnostics;

// Draws models without a window: portraits MODELS OUT-FOLDER, or portraits MODELS --sheet OUT.png [MODEL[:STATE]…]
if (args is not [var folder, _, ..])
{
    Console.Error.WriteLine("portraits MODELS-FOLDER OUT-FOLDER [MODEL[:STATE]…] [--size N]   one picture of each: MODEL.png, MODEL-STATE.png");
    Console.Error.WriteLine("portraits MODELS-FOLDER --sheet OUT.png [MODEL[:STATE]…] [--size N] [--look LOOK] [--skin SKIN] [--turn DEGREES] [--tilt DEGREES]");
    return 2;
}
var words = args.ToList();
string? Take(string name)
{
    var at = words.IndexOf(name);
    if (at < 0 || at + 1 >= words.Count)
        return null;
    var value = words[at + 1];
    words.RemoveRange(at, 2);
    return value;
}

var faults = 0;
Log.Written += (level, _, _) => faults += level >= LogLevel.Error ? 1 : 0;
var sheet = Take("--sheet");
var size = int.Parse(Take("--size") ?? (sheet is null ? "256" : "200"));
var look = Enum.Parse<Look>(Take("--look") ?? "Normal", ignoreCase: true);
var skin = Take("--skin") ?? "";
float? TakeAngle(string name) => Take(name) is { } angle ? float.Parse(angle) : null;
var (turn, tilt) = (TakeAngle("--turn"), TakeAngle("--tilt"));
var library = new ModelLibrary(folder);
var rest = words.Skip(sheet is null ? 2 : 1).ToList();
string[] names = rest.Count == 0 ? [.. library.Names.Order()] : [.. rest.SelectMany(Match)];

// "lamp", "lamp:broken", "lamp*", "lamp*:*": with a star come all models that begin so, and all states
IEnumerable<string> Match(string word)
{
    var (model, state) = word.Split(':') is [var first, var second] ? (first, second) : (word, "");
    string[] models = model.EndsWith('*') ? [.. library.Names.Where(name => name.StartsWith(model[..^1])).Order()] : [model];
    return state switch
    {
        "" => models,
        "*" => models.SelectMany(name => library.Get(name).States.Select(one => $"{name}:{one}")),
        _ => models.Select(name => $"{name}:{state}"),
    };
}

Picture Draw(string name)
{
    var parts = name.Split(':');
    return Portrait.Draw(library.Get(parts[0]), size, look, skin, parts.ElementAtOrDefault(1) ?? "", turn, tilt);
}

var start = Stopwatch.GetTimestamp();
var pictures = names.AsParallel().AsOrdered().Select(name => (Name: name, Picture: Draw(name))).ToArray();
if (sheet is null)
    Parallel.ForEach(pictures, one => one.Picture.Save(Path.Combine(words[1], one.Name.Replace(':', '-') + ".png")));
else
    ContactSheet.Draw(pictures, size).Save(sheet);
Console.WriteLine($"{pictures.Length} models in {Stopwatch.GetElapsedTime(start).TotalMilliseconds:0} ms, {faults} faults");
return faults == 0 ? 0 : 1;
