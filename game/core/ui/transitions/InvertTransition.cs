namespace Vantor;

/// <summary>Hides another element while it is shown, and the other way round.</summary>
public class InvertTransition : BaseTransition
{
    public BaseTransition transition = null!;

    public override void SetState(bool doEnable)
    {
        if (doEnable == hasEntered)
            return;
        hasEntered = doEnable;
        transition.SetState(!doEnable);
    }

    public override void DoTween(bool doEnable)
    {
        if (doEnable == hasEntered)
            return;
        hasEntered = doEnable;
        transition.DoTween(!doEnable);
    }
}
