using System.Diagnostics;

namespace Tests;

/// <summary>Starts this test program a second time, lets that process write data, and kills it while it writes.</summary>
static class ProcessKiller
{
    /// <summary>How often a test kills the writing process: 10 times, or 200 times if the LONG_CHECK environment variable is set.</summary>
    public static int RepetitionCount => Environment.GetEnvironmentVariable("LONG_CHECK") is null ? 10 : 200;

    /// <summary>Starts a process that writes data, waits until it reports its first write, and kills it after the given number of milliseconds.</summary>
    /// <param name="dataKind">What the process writes. The file Program.cs lists the possible values.</param>
    /// <param name="folder">The folder into which the process writes.</param>
    public static void KillWhileWriting(string dataKind, string folder, int milliseconds)
    {
        var testProgram = Path.Combine(AppContext.BaseDirectory, "Tests");
        using var writer = Process.Start(new ProcessStartInfo(testProgram, [dataKind, folder]) { RedirectStandardOutput = true })!;

        // the process writes this line after its first write
        Assert.NotNull(writer.StandardOutput.ReadLine());
        Thread.Sleep(milliseconds);
        writer.Kill();
        writer.WaitForExit();
    }
}
