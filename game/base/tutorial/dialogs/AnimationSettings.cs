namespace Vantor.DialogSystem;

/// <summary>One animation that shows or hides a character's portrait, or moves it off the screen and back.</summary>
public class AnimationSettings
{
    public AnimationType animationType;
    public bool enable = true;

    /// <summary>True to show the result of the animation immediately, without any movement.</summary>
    public bool immediate;
}
