namespace Vantor.Tutorial.Requirements;

/// <summary>Tutorial condition: a certain event has been sent since this condition was initialised.</summary>
public class WaitRequirementGameEvent : WaitRequirementsBase
{
    IEventWait? wait;

    /// <summary>The name of the event's class, in the format of <see cref="GameEventTypes"/>.</summary>
    public string gameEventName = "";

    public override void Initialize(WaitRequirements requirements)
    {
        wait?.Cancel();
        wait = GameEventTypes.WaitFor(gameEventName);
    }

    protected override bool CheckRequirementIsComplete() => wait is { KeepWaiting: false };
}
