using System.Diagnostics;
using SDL;

namespace Engine.Platform;

/// <summary>Shows notifications on the desktop, outside the game's window.</summary>
public sealed unsafe class DesktopNotifications
{
    /// <summary>The function that shows a notification with a title, a text and the picture at a path. It returns false if the operating system can't show
    /// it.</summary>
    public ShowNotificationFunction ShowNotification { get; set; } = ShowWithSystem;

    static bool ShowWithSystem(string title, string text, string picturePath)
    {
        // on Windows, the game's button on the taskbar flashes instead, until the player opens the window
        if (OperatingSystem.IsWindows())
            return SDL3.SDL_FlashWindow(SDL3.SDL_GL_GetCurrentWindow(), SDL_FlashOperation.SDL_FLASH_UNTIL_FOCUSED);
        if (OperatingSystem.IsLinux())
            return TryStartProgram("notify-send", ["--app-name=Vantor", $"--icon={picturePath}", "--", title, text]);
        if (OperatingSystem.IsMacOS())
            return ShowOnMac(title, text);
        return false;
    }

    static bool ShowOnMac(string title, string text)
    {
        // "argv" are the arguments after the script: the title and the text
        string[] script = ["-e", "on run argv", "-e", "display notification (item 2 of argv) with title (item 1 of argv)", "-e", "end run"];
        return TryStartProgram("osascript", [.. script, "--", title, text]);
    }

    /// <summary>Starts a program directly instead of through a shell, so that a text can't contain commands. Returns false if the program can't be
    /// started.</summary>
    static bool TryStartProgram(string program, string[] arguments)
    {
        try
        {
            using var process = Process.Start(new ProcessStartInfo(program, arguments) { RedirectStandardError = true });
            return true;
        }
        catch (Exception failure) when (failure is System.ComponentModel.Win32Exception or IOException)
        {
            Log.Info($"The system shows no messages: {failure.Message}");
            return false;
        }
    }
}

/// <summary>A function that shows a notification on the desktop. It returns false if the operating system can't show it.</summary>
public delegate bool ShowNotificationFunction(string title, string text, string picturePath);
