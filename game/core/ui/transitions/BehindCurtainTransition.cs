namespace Oskel.Transition;

/// <summary>Shows and hides an element that fills the screen. A curtain covers the screen at this moment, so that the element and what lies behind it are never
/// visible together.</summary>
public class BehindCurtainTransition : BaseTransition
{
    public SceneObject element = null!;

    /// <summary>A group that contains the element and the curtain. While the element is being hidden, touches already reach what lies behind both.</summary>
    public CanvasGroup group = null!;
    public CurtainTransition curtain = null!;

    Routine? movement;

    /// <summary>True until the curtain has uncovered the screen again.</summary>
    public bool IsMoving => movement is not null;

    /// <summary>Shows or hides the element at once, without the curtain.</summary>
    public override void SetState(bool doEnable)
    {
        base.SetState(doEnable);
        movement?.Stop();
        movement = null;
        curtain.SetState(false);
        group.CatchesTouches = doEnable;
        element.SetActive(doEnable);
    }

    public override void DoTween(bool doEnable)
    {
        if (doEnable == hasEntered)
            return;

        base.DoTween(doEnable);
        group.CatchesTouches = doEnable;

        // a movement that is still running compares the element with hasEntered when it ends, and then begins again
        if (!IsMoving)
            movement = StartRoutine(ChangeBehindCurtain());
    }

    /// <summary>Covers the screen, shows or hides the element, and uncovers the screen. Repeats this if the element must change back meanwhile.</summary>
    IEnumerator ChangeBehindCurtain()
    {
        while (element.IsActiveSelf != hasEntered)
        {
            curtain.Show();
            yield return new WaitRealSeconds(curtain.movementTime);

            element.SetActive(hasEntered);
            curtain.Hide();
            yield return new WaitRealSeconds(curtain.movementTime);
        }

        movement = null;
    }
}
