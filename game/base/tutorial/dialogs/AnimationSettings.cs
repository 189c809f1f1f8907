namespace Vantor.DialogSystem;

/// <summary>A state to which a portrait is brought.</summary>
public class AnimationSettings
{
    public AnimationType animationType;
    public bool enable = true;

    /// <summary>At once.</summary>
    public bool immediate;
}
