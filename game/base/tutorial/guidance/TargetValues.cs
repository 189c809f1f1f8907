namespace Vantor.Effects;

/// <summary>A target's current position and size.</summary>
public class TargetValues
{
    public SceneObject? target;

    /// <summary>The target's box in the world.</summary>
    public Box3 bounds;

    /// <summary>The target's rectangle on the canvas of the effects.</summary>
    public Box2 rect;

    /// <summary>True if the target has no position on the screen.</summary>
    public bool outScreen;

    public event Action<TargetValues>? OnValueChange;

    public void TriggerValueChange() => OnValueChange?.Invoke(this);
}
