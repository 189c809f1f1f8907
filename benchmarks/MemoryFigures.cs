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
    static (string Place, int[] Megabytes)[] MeasureMemory()
    {
        var folder = Directory.CreateTempSubdirectory("tour-");
        var server = BenchmarkGame.StartServer(folder.FullName, TimeProvider.System, SamplePlayerProgress.Full);
        try
        {
            var memoryByPlace = ParseOutput(RunTour(server.Address, folder.FullName));
            foreach (var (place, megabytes) in memoryByPlace)
                Console.WriteLine($"{"",-6} {place,-70} {string.Join(" ", megabytes.Select(static one => $"{one,5}"))} MB");
            return memoryByPlace;
        }
        finally
        {
            BenchmarkGame.StopServer(server);
            folder.Delete(recursive: true);
        }
    }

    /// <summary>Runs <see cref="MemoryTour"/> in a process of its own, and returns what it prints.</summary>
    static string RunTour(Uri server, string dataFolder)
    {
        string[] arguments = [typeof(MemoryTour).Assembly.Location, nameof(MemoryTour), server.ToString(), dataFolder, $"{RoundCount}"];
        using var tour = Process.Start(new ProcessStartInfo("dotnet", arguments) { RedirectStandardOutput = true })!;
        var output = tour.StandardOutput.ReadToEnd();
        tour.WaitForExit();
        return tour.ExitCode == 0 ? output : throw new InvalidOperationException("the tour ended early");
    }

    /// <summary>Reads the tour's measurements. Each has a line with four parts: round, place, megabytes, and "software" if there is no graphics card.</summary>
    static (string Place, int[] Megabytes)[] ParseOutput(string output)
    {
        var measurements = output.Split('\n').Select(static line => line.Split('\t')).Where(static parts => parts.Length == 4);
        return [.. measurements.GroupBy(static parts => parts[1], GetComparableMegabytes).Select(static place => (place.Key, place.ToArray()))];
    }

    /// <summary>Returns the megabytes that the game would use with a graphics card.</summary>
    static int GetComparableMegabytes(string[] measurement)
    {
        var isSoftwareRendered = measurement[3] == "software";
        return int.Parse(measurement[2]) - (isSoftwareRendered ? SoftwareRenderingMegabytes : 0);
    }
}
