namespace Vantor;

/// <summary>Calls what the layout has bound to showing and to hiding.</summary>
public class CustomTransition : DelayedTransition
{
    public CallbackList OnEnterState = new();
    public CallbackList OnExitState = new();

    public override void SetState(bool doEnable)
    {
        if (doEnable == hasEntered)
            return;
        hasEntered = doEnable;
        SetEvent();
    }

    public override void SetEvent() => (hasEntered ? OnEnterState : OnExitState).Invoke();
}
