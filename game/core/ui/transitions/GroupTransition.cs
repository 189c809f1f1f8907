namespace Oskel.Transition;

/// <summary>Plays several transitions together.</summary>
public class GroupTransition : BaseTransition
{
    public BaseTransition[] groups = [];

    public override void SetState(bool doEnable)
    {
        base.SetState(doEnable);
        foreach (var transition in groups)
            transition.SetState(doEnable);
    }

    public override void DoTween(bool doEnable)
    {
        base.DoTween(doEnable);
        foreach (var transition in groups)
            transition.DoTween(doEnable);
    }

    public override void SkipAnimation()
    {
        foreach (var transition in groups)
            transition.SkipAnimation();
    }
}
