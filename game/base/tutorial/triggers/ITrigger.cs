namespace Vantor.Trigger;

/// <summary>Calls an action when a condition occurs, from <see cref="SetTrigger"/> until <see cref="ReleaseTrigger"/>.</summary>
public interface ITrigger
{
    void SetTrigger(Action callback);
    void ReleaseTrigger();
}
