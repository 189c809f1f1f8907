namespace Vantor.Trigger;

/// <summary>Calls an action when something happens in the game. It is active from <see cref="SetTrigger"/> until <see cref="ReleaseTrigger"/>.</summary>
public interface ITrigger
{
    void SetTrigger(Action callback);
    void ReleaseTrigger();
}
