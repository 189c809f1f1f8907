namespace Vantor;

/// <summary>Invokes callbacks when an element is shown or hidden.</summary>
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

    public override void SetEvent()
    {
        if (hasEntered)
            OnEnterState.Invoke();
        else
            OnExitState.Invoke();
    }
}
