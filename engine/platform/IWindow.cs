namespace Engine.Platform;

/// <summary>The game's window and what the player does in it.</summary>
public interface IWindow
{
    /// <summary>Width of the drawn area in pixels; it changes when the player resizes the window.</summary>
    int Width { get; }

    int Height { get; }

    bool HasFocus { get; }
    bool IsMinimised { get; }
    bool IsFullScreen { get; set; }

    /// <summary>The player wants to close the window.</summary>
    bool IsClosing { get; }

    string Clipboard { get; set; }

    /// <summary>What the desktop calls it.</summary>
    string Title { get; set; }

    /// <summary>Gives the system back what nothing needs any more. That takes as long as a few pictures: call it while nothing moves.</summary>
    void FreeMemory() { }

    /// <summary>Gives what the player did, oldest first, each event once.</summary>
    bool TryTakeInput(out InputEvent input);
}
