namespace Oskel.Transition;

/// <summary>Tells an animation state machine to show or hide, through one of its parameters.</summary>
public class AnimatorTransition : BaseTransition
{
    public Animator? myAnimator;
    public string animatorEnablePropertyName = "enable";

    public override void SetState(bool doEnable) => DoTween(doEnable);

    public override void DoTween(bool doEnable)
    {
        if (doEnable == hasEntered)
            return;
        hasEntered = doEnable;
        myAnimator?.SetBool(animatorEnablePropertyName, doEnable);
    }

    public override void ToggleState() => DoTween(!hasEntered);
}
