using System.Diagnostics;

namespace Tests;

/// <summary>Runs this assembly as a second process that writes data, and kills it while it writes.</summary>
static class ProcessKiller
{
    /// <summary>Number of repetitions: 10, or 200 if the LONG_CHECK environment variable is set.</summary>
    public static int RepetitionCount => Environment.GetEnvironmentVariable("LONG_CHECK") is null ? 10 : 200;

    /// <summary>Starts the writer, waits for the line that it prints after its first write, and kills it after the given number of milliseconds.</summary>
    public static void KillWhileWriting(string what, string folder, int milliseconds)
    {
        using var writer = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, [typeof(ProcessKiller).Assembly.Location, what, folder])
        {
            RedirectStandardOutput = true,
        })!;
        Assert.NotNull(writer.StandardOutput.ReadLine());
        Thread.Sleep(milliseconds);
        writer.Kill();
        writer.WaitForExit();
    }
}
