using System.Collections.Concurrent;
using System.Diagnostics;

// Draws pictures of models without a window. The messages below explain the arguments.
if (args is not [var folder, _, ..])
{
    Console.Error.WriteLine(
        "portraits MODELS-FOLDER OUT-FOLDER [MODEL[:STATE][@FRAME[=SIZE]]…] [--size N]   MODEL-STATE-FRAME.webp for each, if its models have changed");
    Console.Error.WriteLine(
        "portraits MODELS-FOLDER --sheet OUT.png [MODEL[:STATE][@FRAME]…] [--size N] [--look LOOK] [--skin SKIN] [--turn DEGREES] [--tilt DEGREES]");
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
Log.MessageWritten += (level, _, _) => faults += level >= LogLevel.Error ? 1 : 0;
var sheet = Take("--sheet");
var size = int.Parse(Take("--size") ?? (sheet is null ? "256" : "200"));
var look = Enum.Parse<ModelLook>(Take("--look") ?? "Normal", ignoreCase: true);
var skin = Take("--skin") ?? "";
float? TakeAngle(string name) => Take(name) is { } angle ? float.Parse(angle) : null;
var turn = TakeAngle("--turn");
var tilt = TakeAngle("--tilt");
var library = new ModelLibrary(folder);
var rest = words.Skip(sheet is null ? 2 : 1).DefaultIfEmpty("*");
// if the same picture is requested in several sizes, the last one counts
ModelPictureRequest[] requests =
    [.. rest.SelectMany(word => ModelPictureRequest.Parse(word, library, size))
        .GroupBy(static request => request.PictureFileName).Select(static same => same.Last())];

var start = Stopwatch.GetTimestamp();
if (sheet is null)
{
    var before = new ModelPictureManifest(folder, words[1]);
    requests = [.. requests.Where(before.IsPictureOutdated)];

    // each processor core takes one picture at a time, because large ones take much longer than the others
    Parallel.ForEach(Partitioner.Create(requests.OrderBy(static request => request.Size).ToArray(), loadBalance: true),
        request => request.Draw(library, look, skin, turn, tilt).Save(before.GetPicturePath(request)));
    before.Save();
}
else
    ContactSheet.Draw([.. requests.AsParallel().AsOrdered().Select(request => request.Draw(library, look, skin, turn, tilt))], size).Save(sheet);
Console.WriteLine($"{requests.Length} pictures in {Stopwatch.GetElapsedTime(start).TotalMilliseconds:0} ms, {faults} faults");
return faults == 0 ? 0 : 1;
