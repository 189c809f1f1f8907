namespace Vantor;

/// <summary>One finger (or the mouse) in one frame.</summary>
/// <param name="deltaTime">Seconds since the finger was read last.</param>
public record struct CustomTouch(int fingerId, Vector2 position, Vector2 deltaPosition, float deltaTime, TouchPhase phase);

/// <summary>What a finger is doing.</summary>
public enum TouchPhase
{
    Began = 0,
    Moved = 1,
    Stationary = 2,
    Ended = 3,
    Canceled = 4,
}
