namespace Vantor.Trigger;

public class TriggerUI : TriggerEffect<UITriggerSettings>
{
    /// <summary>The button that the trigger observes. Null if the target has none.</summary>
    Button? buttonTarget;

    public override void SetTrigger(Action callback)
    {
        base.SetTrigger(callback);

        var waitsForClick = triggerSettings.type == UITriggerSettings.UITriggerType.CLICK;
        if (!waitsForClick)
            return;

        buttonTarget = Target.GetInBranch<Button>();
        buttonTarget?.Clicked.Add(OnClick);
    }

    public override void ReleaseTrigger() => buttonTarget?.Clicked.Remove(OnClick);

    // fire at the end of the frame, after the button's own click handlers have run
    void OnClick() => RoutineOwner.StartRoutine(FireAtEndOfFrame());

    IEnumerator FireAtEndOfFrame()
    {
        yield return WaitEndOfFrame.Instance;
        FireTrigger();
    }
}
