using System.Diagnostics;

namespace Bench;

/// <summary>Measures the memory of the game's process, with its window, while a player visits every place in the game several times.</summary>
static class MemoryFigures
{
    const int RoundCount = 4;

    /// <summary>The additional megabytes that the game may use without a graphics card, because textures and meshes are then stored in its own
    /// memory.</summary>
    const int SoftwareRenderingMegabytes = 200;

    static readonly Lazy<(string Place, int[] Megabytes)[]> memoryByPlace = new(MeasureMemory);

    public static IEnumerable<Figure> All =>
    [
        new("memory", $"highest memory of the process, after {RoundCount} visits to all places", "MB", 450,
            static () => memoryByPlace.Value.Max(static one => one.Megabytes.Max())),
        new("memory", "growth of referenced memory during the last round", "MB", 10,
            static () => memoryByPlace.Value[^1].Megabytes is [.., var before, var last] ? last - before : double.NaN),
    ];

    /// <summary>Returns the memory at each place in megabytes, with one value for each round.</summary>
    static (string, int[])[] MeasureMemory()
    {
        var folder = Directory.CreateTempSubdirectory("tour-");
        var server = BenchmarkGame.StartServer(folder.FullName, TimeProvider.System, SamplePlayerProgress.Full);
        try
        {
            using var game = Process.Start(new ProcessStartInfo("dotnet", [typeof(MemoryTour).Assembly.Location, nameof(MemoryTour),
                server.Address.ToString(), folder.FullName, $"{RoundCount}"])
            {
                RedirectStandardOutput = true,
            })!;
            var lines = game.StandardOutput.ReadToEnd().Split('\n').Select(static line => line.Split('\t')).Where(static line => line.Length == 4).ToArray();
            game.WaitForExit();
            if (game.ExitCode != 0)
                throw new InvalidOperationException("the tour ended early");
            var places = lines.GroupBy(static line => line[1], static line => int.Parse(line[2]) - (line[3] == "software" ? SoftwareRenderingMegabytes : 0))
                .Select(static place => (place.Key, place.ToArray())).ToArray();
            foreach (var (place, megabytes) in places)
                Console.WriteLine($"{"",-6} {place,-70} {string.Join(" ", megabytes.Select(static one => $"{one,5}"))} MB");
            return places;
        }
        finally
        {
            Task.Run(async () => await server.DisposeAsync()).GetAwaiter().GetResult();
            folder.Delete(recursive: true);
        }
    }
}
