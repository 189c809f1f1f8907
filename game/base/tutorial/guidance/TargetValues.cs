namespace Vantor.Effects;

/// <summary>A target's current position and size.</summary>
public class TargetValues
{
    public SceneObject? target;

    /// <summary>The target's bounding box in the 3D world.</summary>
    public Box3 bounds;

    /// <summary>The target's rectangle, in the coordinates of the canvas that shows the effects.</summary>
    public Box2 rect;

    /// <summary>True if the target lies outside the camera's view.</summary>
    public bool outScreen;

    public event Action<TargetValues>? OnValueChange;

    public void TriggerValueChange() => OnValueChange?.Invoke(this);
}
