using System.Diagnostics;

namespace Tests;

/// <summary>Starts this assembly as a program that only writes, and kills it in the middle.</summary>
static class Killing
{
    /// <summary>Ten times, and two hundred in a long check.</summary>
    public static int Times => Environment.GetEnvironmentVariable("LONG_CHECK") is null ? 10 : 200;

    /// <summary>The writer says a word when it has written once; it is killed some moments later.</summary>
    public static void Kill(string what, string folder, int milliseconds)
    {
        using var writer = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, [typeof(Killing).Assembly.Location, what, folder])
        {
            RedirectStandardOutput = true,
        })!;
        Assert.NotNull(writer.StandardOutput.ReadLine());
        Thread.Sleep(milliseconds);
        writer.Kill();
        writer.WaitForExit();
    }
}
