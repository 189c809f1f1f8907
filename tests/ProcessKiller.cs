using System.Diagnostics;

namespace Tests;

/// <summary>Starts this test program a second time, lets that process write data, and kills it while it writes.</summary>
static class ProcessKiller
{
    /// <summary>How often a test kills the writing process: 10 times, or 200 times if the LONG_CHECK environment variable is set.</summary>
    public static int RepetitionCount => Environment.GetEnvironmentVariable("LONG_CHECK") is null ? 10 : 200;

    /// <summary>Starts a process that writes data, waits until it reports its first write, and kills it after the given number of milliseconds.</summary>
    public static void KillWhileWriting(string dataKind, string folder, int milliseconds)
    {
        using var writer = Process.Start(new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, "Tests"), [dataKind, folder])
        {
            RedirectStandardOutput = true,
        })!;
        Assert.NotNull(writer.StandardOutput.ReadLine());
        Thread.Sleep(milliseconds);
        writer.Kill();
        writer.WaitForExit();
    }
}
