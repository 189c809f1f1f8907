namespace Vantor.Trigger;

/// <summary>Calls an action when something happens in the game. It is active from <see cref="SetTrigger"/> until <see cref="ReleaseTrigger"/>.</summary>
public interface ITrigger
{
    /// <summary>Begins to wait for the event.</summary>
    /// <param name="callback">The action. Some triggers call it each time the event happens, others only once.</param>
    void SetTrigger(Action callback);

    /// <summary>Stops waiting. Also called if the trigger has already fired.</summary>
    void ReleaseTrigger();
}
