namespace Vantor.Trigger;

/// <summary>Calls back when its condition occurs, from the moment it is set until it is released.</summary>
public interface ITrigger
{
    void SetTrigger(Action callback);
    void ReleaseTrigger();
}
