namespace Vantor.Effects;

/// <summary>The current position and size of an object at which effects point.</summary>
public class TargetValues
{
    public SceneObject? target;

    /// <summary>
    /// The bounding box of the object at which the effects point. For an object in the 3D world, the box is relative to the object's position.
    /// </summary>
    public Box3 bounds;

    /// <summary>The rectangle of the object at which the effects point, in the coordinates of the canvas that shows the effects.</summary>
    public Box2 rect;

    /// <summary>True if the object at which the effects point lies outside the camera's view.</summary>
    public bool outScreen;

    /// <summary>Raised when the position or the size has changed.</summary>
    public event Action<TargetValues>? OnValueChange;

    /// <summary>Informs the effects. Must be called after the values were changed.</summary>
    public void TriggerValueChange() => OnValueChange?.Invoke(this);
}
