using System.Diagnostics;

namespace Engine.Platform;

/// <summary>Opens web pages and mails in the player's own browser and mail program.</summary>
public sealed class UrlOpener
{
    /// <summary>The function that opens an address with the operating system, after the address was checked. It returns false if the system can't open the
    /// address.</summary>
    public Func<string, bool> SystemUrlHandler { get; set; } = StartSystemProgram;

    /// <summary>Opens a web page (https only) or starts a mail. Refuses all other addresses and returns false.</summary>
    public bool OpenUrl(string address)
    {
        if (Uri.TryCreate(address, UriKind.Absolute, out var uri) && (uri.Scheme == Uri.UriSchemeHttps || uri.Scheme == Uri.UriSchemeMailto))
            return SystemUrlHandler(address);
        Log.Error($"This is no address to open: {address}");
        return false;
    }

    static bool StartSystemProgram(string address)
    {
        // The address is a single argument, so no command line interprets it. On Windows, the system chooses the program that opens the address.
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
