namespace Vantor;

/// <summary>Plays another transition in the opposite direction: shows its element when this transition hides, and hides it when this transition
/// shows.</summary>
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
