using System.Diagnostics;

namespace Engine.Platform;

/// <summary>Shows messages outside the window, among those of other programs.</summary>
public sealed class DesktopMessages
{
    /// <summary>Hands a title, a text and the path of a picture to the system; false when that has nothing that shows them.</summary>
    public Func<string, string, string, bool> Show { get; set; } = ShowWithSystem;

    static bool ShowWithSystem(string title, string text, string picture)
    {
        // no shell reads the texts: each is one argument
        ProcessStartInfo? start = OperatingSystem.IsLinux() ? new("notify-send", ["--app-name=Vantor", $"--icon={picture}", "--", title, text])
            : OperatingSystem.IsMacOS() ? new("osascript", ["-e", "on run argv", "-e", "display notification (item 2 of argv) with title (item 1 of argv)", "-e", "end run", "--", title, text])
            : null;
        if (start is null)
            return false;
        start.RedirectStandardError = true;
        try
        {
            using var process = Process.Start(start);
            return true;
        }
        catch (Exception failure) when (failure is System.ComponentModel.Win32Exception or IOException)
        {
            Log.Info($"The system shows no messages: {failure.Message}");
            return false;
        }
    }
}
