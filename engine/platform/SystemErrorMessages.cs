using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Engine.Platform;

/// <summary>Message boxes of the operating system, for errors that happen while the game has no window.</summary>
public static partial class SystemErrorMessages
{
    const uint ErrorIcon = 0x10;
    const int ParentProcess = -1;

    [LibraryImport("user32.dll", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int MessageBoxW(nint owner, string text, string title, uint kind);

    [LibraryImport("kernel32.dll")]
    private static partial int AttachConsole(int process);

    /// <summary>Connects the program to the console from which it was started. On Windows, a program with
    /// a window would otherwise write its output nowhere.</summary>
    public static void AttachToParentConsole()
    {
        if (OperatingSystem.IsWindows())
            _ = AttachConsole(ParentProcess);
    }

    /// <summary>Shows a message box, if the operating system can. Callers must log the message too, because some systems show nothing.</summary>
    public static void ShowError(string title, string text)
    {
        if (OperatingSystem.IsWindows())
            _ = MessageBoxW(0, text, title, ErrorIcon);
        else if (OperatingSystem.IsMacOS())
            ShowErrorOnMac(title, text);
        else if (IsVariableSet("DISPLAY") || IsVariableSet("WAYLAND_DISPLAY"))
            ShowErrorOnLinuxDesktop(title, text);
    }

    static void ShowErrorOnMac(string title, string text)
    {
        // "words" are the arguments after the script: the title and the text
        string[] script = ["-e", "on run words", "-e", "display alert (item 1 of words) message (item 2 of words)", "-e", "end run"];
        TryRun("osascript", [.. script, title, text]);
    }

    static bool IsVariableSet(string name) => !string.IsNullOrEmpty(Environment.GetEnvironmentVariable(name));

    /// <summary>Shows the message with one of three programs: the first that is installed.</summary>
    static void ShowErrorOnLinuxDesktop(string title, string text)
    {
        if (TryRun("zenity", "--error", "--no-markup", "--title", title, "--text", text))
            return;
        if (TryRun("kdialog", "--title", title, "--error", text))
            return;
        TryRun("notify-send", title, text);
    }

    /// <summary>Starts a program. Returns false if it isn't installed.</summary>
    static bool TryRun(string program, params string[] arguments)
    {
        try
        {
            Process.Start(program, arguments).Dispose();
            return true;
        }
        catch (System.ComponentModel.Win32Exception)
        {
            return false;
        }
    }
}
