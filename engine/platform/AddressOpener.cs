using System.Diagnostics;

namespace Engine.Platform;

/// <summary>Shows addresses in the player's own browser or mail program.</summary>
public sealed class AddressOpener
{
    /// <summary>Hands an address, already found harmless, to the system; false when that has nothing that opens it.</summary>
    public Func<string, bool> Launch { get; set; } = LaunchWithSystem;

    /// <summary>Opens a web page or begins a mail; any other kind of address is refused.</summary>
    public bool Open(string address)
    {
        if (Uri.TryCreate(address, UriKind.Absolute, out var uri) && (uri.Scheme == Uri.UriSchemeHttps || uri.Scheme == Uri.UriSchemeMailto))
            return Launch(address);
        Log.Error($"This is no address to open: {address}");
        return false;
    }

    static bool LaunchWithSystem(string address)
    {
        // no shell reads the address: it is one argument, or goes to the system's own table of programs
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
