namespace Oskel.Transition;

/// <summary>Plays several transitions together.</summary>
public class GroupTransition : BaseTransition
{
    public BaseTransition[] groups = [];

    public override void SetState(bool doEnable)
    {
        base.SetState(doEnable);
        foreach (var member in groups)
            member.SetState(doEnable);
    }

    public override void DoTween(bool doEnable)
    {
        base.DoTween(doEnable);
        foreach (var member in groups)
            member.DoTween(doEnable);
    }
}
