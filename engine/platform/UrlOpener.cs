using System.Diagnostics;

namespace Engine.Platform;

/// <summary>Access to the player's own browser and mail program.</summary>
public sealed class UrlOpener
{
    /// <summary>The function that passes a checked address to the operating system. It returns false if that can't open it.</summary>
    public Func<string, bool> Launch { get; set; } = LaunchWithSystem;

    /// <summary>Opens a web page or starts a mail. Refuses all other addresses and returns false.</summary>
    public bool Open(string address)
    {
        if (Uri.TryCreate(address, UriKind.Absolute, out var uri) && (uri.Scheme == Uri.UriSchemeHttps || uri.Scheme == Uri.UriSchemeMailto))
            return Launch(address);
        Log.Error($"This is no address to open: {address}");
        return false;
    }

    static bool LaunchWithSystem(string address)
    {
        // no shell interprets the address: it is a single argument or, on Windows, goes to the system's list of programs
        var start = OperatingSystem.IsWindows() ? new ProcessStartInfo(address) { UseShellExecute = true }
            : new ProcessStartInfo(OperatingSystem.IsMacOS() ? "open" : "xdg-open", [address]) { RedirectStandardError = true };
        try
        {
            using var process = Process.Start(start);
            return true;
        }
        catch (Exception failure) when (failure is System.ComponentModel.Win32Exception or IOException)
        {
            Log.Error($"The system can't open {address}: {failure.Message}");
            return false;
        }
    }
}
