namespace Vantor;

/// <summary>Hides another transition's element when this one is shown, and shows it when this one is hidden.</summary>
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
