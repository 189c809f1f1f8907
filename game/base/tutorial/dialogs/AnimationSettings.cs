namespace Vantor.DialogSystem;

/// <summary>One animation of a character's portrait, and the state in which it ends.</summary>
public class AnimationSettings
{
    public AnimationType animationType;
    public bool enable = true;

    /// <summary>True to set the end state without animating.</summary>
    public bool immediate;
}
