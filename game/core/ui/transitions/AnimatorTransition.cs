namespace Oskel.Transition;

/// <summary>Shows or hides an element by setting a parameter of its animator.</summary>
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
