namespace Engine.Platform;

/// <summary>The game's window and its input.</summary>
public interface IWindow
{
    /// <summary>Width of the drawn area in pixels; it changes when the player resizes the window.</summary>
    int Width { get; }

    int Height { get; }

    bool HasFocus { get; }
    bool IsMinimised { get; }
    bool IsFullScreen { get; set; }

    /// <summary>True once the player has asked to close the window.</summary>
    bool IsClosing { get; }

    string Clipboard { get; set; }

    /// <summary>True if the window receives typed letters. Set it only while the player edits a text, because a tablet shows its keyboard as long
    /// as it is true.</summary>
    bool ReceivesText { get; set; }

    /// <summary>The text in the window's title bar.</summary>
    string Title { get; set; }

    /// <summary>Returns unused memory to the operating system. This takes as long as a few frames, so call it while nothing on the screen moves.</summary>
    void FreeMemory() { }

    /// <summary>Takes the next event from the queue of the player's input. Returns false if it is empty.</summary>
    bool TryTakeInput(out InputEvent input);
}
