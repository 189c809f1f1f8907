namespace Engine.Platform;

/// <summary>The game's window and what the player does in it.</summary>
public interface IWindow
{
    /// <summary>Width of the drawn area in pixels; it changes when the player resizes the window.</summary>
    int Width { get; }

    int Height { get; }

    /// <summary>Pixels for each point of the desktop: 2 on a screen of double density.</summary>
    float Density { get; }

    bool HasFocus { get; }
    bool IsMinimised { get; }
    bool IsFullScreen { get; set; }

    /// <summary>The player wants to close the window.</summary>
    bool IsClosing { get; }

    string Clipboard { get; set; }

    void Minimise();

    /// <summary>Where the pointer is, in pixels from the lower left corner.</summary>
    Vector2 Pointer { get; }

    bool IsDown(Key key);

    /// <summary>Gives what the player did, oldest first, each event once.</summary>
    bool TryTakeInput(out InputEvent input);
}
