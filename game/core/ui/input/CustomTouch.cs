namespace Vantor;

/// <summary>The state of one finger, or of the mouse, in one frame.</summary>
/// <param name="deltaTime">Seconds since the previous frame.</param>
public record struct CustomTouch(int fingerId, Vector2 position, Vector2 deltaPosition, float deltaTime, TouchPhase phase);

/// <summary>The phase of a touch.</summary>
public enum TouchPhase
{
    Began = 0,
    Moved = 1,
    Stationary = 2,
    Ended = 3,
    Canceled = 4,
}
