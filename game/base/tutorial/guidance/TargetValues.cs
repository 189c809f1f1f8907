namespace Vantor.Effects;

/// <summary>Where a target is now.</summary>
public class TargetValues
{
    public SceneObject? target;

    /// <summary>In the world.</summary>
    public Box3 bounds;

    /// <summary>On the canvas of the effects.</summary>
    public Box2 rect;

    /// <summary>The target can't be placed on the screen.</summary>
    public bool outScreen;

    public event Action<TargetValues>? OnValueChange;

    public void TriggerValueChange() => OnValueChange?.Invoke(this);
}
