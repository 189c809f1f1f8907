namespace Vantor.Tutorial.Requirements;

/// <summary>A requirement that is met when a certain game event has been sent since the requirement was initialised.</summary>
public class WaitRequirementGameEvent : WaitRequirementsBase
{
    /// <summary>The wait for the event. Null until <see cref="Initialize"/> is called.</summary>
    IEventWait? wait;

    /// <summary>The name of the event's class, in the format of <see cref="GameEventTypes"/>.</summary>
    public string gameEventName = "";

    public override void Initialize(WaitRequirements requirements)
    {
        wait?.Cancel();
        wait = GameEventTypes.CreateEventWait(gameEventName);
    }

    protected override bool CheckRequirementIsComplete() => wait is { ShouldKeepWaiting: false };
}
