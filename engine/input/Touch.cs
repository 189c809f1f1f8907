namespace Engine;

/// <summary>The state of a finger on the screen in one step. A held left mouse button counts as finger 0. Positions are in pixels, y up.</summary>
/// <param name="Delta">The movement since the previous step.</param>
/// <param name="HeldSeconds">How long the finger has been on the screen.</param>
public readonly record struct Touch(int Finger, Vector2 Position, Vector2 Delta, float HeldSeconds, TouchState State);

public enum TouchState
{
    Began,
    Moved,
    Stationary,
    Ended,

    /// <summary>The touch ended because the window has lost the focus, not because the finger was lifted.</summary>
    Cancelled,
}
