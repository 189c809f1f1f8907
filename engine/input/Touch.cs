namespace Engine;

/// <summary>One finger in one step; the left mouse button is finger 0. Positions are pixels, y up.</summary>
/// <param name="Seconds">How long it has been down.</param>
public readonly record struct Touch(int Finger, Vector2 Position, Vector2 Delta, float Seconds, TouchState State);

public enum TouchState
{
    Began,
    Moved,
    Stationary,
    Ended,
    Cancelled,
}
