using System.Collections.Concurrent;
using System.Diagnostics;

// Draws models without a window: portraits MODELS OUT-FOLDER WISH…, or portraits MODELS --sheet OUT.png WISH…
if (args is not [var folder, _, ..])
{
    Console.Error.WriteLine("portraits MODELS-FOLDER OUT-FOLDER [MODEL[:STATE][@FRAME[=SIZE]]…] [--size N]   MODEL-STATE-FRAME.webp for each, if its models have changed");
    Console.Error.WriteLine("portraits MODELS-FOLDER --sheet OUT.png [MODEL[:STATE][@FRAME]…] [--size N] [--look LOOK] [--skin SKIN] [--turn DEGREES] [--tilt DEGREES]");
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
var rest = words.Skip(sheet is null ? 2 : 1).DefaultIfEmpty("*");
// who wishes a picture again, at another size, means the later one
Wish[] wishes = [.. rest.SelectMany(word => Wish.Read(word, library, size)).GroupBy(static wish => wish.FileName).Select(static same => same.Last())];

var start = Stopwatch.GetTimestamp();
if (sheet is null)
{
    var before = new DrawnBefore(folder, words[1]);
    wishes = [.. wishes.Where(before.IsOutdated)];
    // one after another from a common heap: the large ones take much longer than the rest
    Parallel.ForEach(Partitioner.Create(wishes.OrderBy(static wish => wish.Size).ToArray(), loadBalance: true),
        wish => wish.Draw(library, look, skin, turn, tilt).Save(before.PathOf(wish)));
    before.Save();
}
else
    ContactSheet.Draw([.. wishes.AsParallel().AsOrdered().Select(wish => wish.Draw(library, look, skin, turn, tilt))], size).Save(sheet);
Console.WriteLine($"{wishes.Length} pictures in {Stopwatch.GetElapsedTime(start).TotalMilliseconds:0} ms, {faults} faults");
return faults == 0 ? 0 : 1;
