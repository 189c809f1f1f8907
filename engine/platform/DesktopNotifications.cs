using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Engine.Platform;

/// <summary>Shows notifications on the desktop, outside the game's window.</summary>
public sealed partial class DesktopNotifications
{
    // FLASHW_ALL and FLASHW_TIMERNOFG of the Windows API
    const int FlashWindowAndButton = 3, FlashUntilSeen = 12;

    [LibraryImport("user32.dll")]
    private static partial int FlashWindowEx(in WindowFlashOptions flashing);

    /// <summary>The function that shows a notification with a title, a text and the picture at a path. It returns false if the operating system can't show
    /// it.</summary>
    public ShowNotificationFunction ShowNotification { get; set; } = ShowWithSystem;

    static bool ShowWithSystem(string title, string text, string picturePath)
    {
        if (OperatingSystem.IsWindows())
            return FlashWindow();
        // starts the program directly instead of through a shell, so that a text can't contain commands
        ProcessStartInfo? start = OperatingSystem.IsLinux() ? new("notify-send", ["--app-name=Vantor", $"--icon={picturePath}", "--", title, text])
            : OperatingSystem.IsMacOS() ? new("osascript",
                ["-e", "on run argv", "-e", "display notification (item 2 of argv) with title (item 1 of argv)", "-e", "end run", "--", title, text])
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

    /// <summary>Flashes the game's window and its button on the taskbar of Windows, until the player opens the window.</summary>
    static bool FlashWindow()
    {
        using var game = Process.GetCurrentProcess();
        _ = FlashWindowEx(new()
        {
            StructureSize = Marshal.SizeOf<WindowFlashOptions>(),
            WindowHandle = game.MainWindowHandle,
            Flags = FlashWindowAndButton | FlashUntilSeen,
        });
        return true;
    }

    [StructLayout(LayoutKind.Sequential)]
    struct WindowFlashOptions
    {
        public int StructureSize;
        public nint WindowHandle;
        public int Flags, FlashCount, IntervalMilliseconds;
    }
}

/// <summary>A function that shows a notification on the desktop. It returns false if the operating system can't show it.</summary>
public delegate bool ShowNotificationFunction(string title, string text, string picturePath);
