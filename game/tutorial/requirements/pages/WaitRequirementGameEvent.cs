namespace Vantor.Tutorial.Requirements;

/// <summary>An event has come since this test was made ready.</summary>
public class WaitRequirementGameEvent : WaitRequirementsBase
{
    IEventWait? wait;

    /// <summary>Its class, as <see cref="GameEvents"/> knows it.</summary>
    public string gameEventName = "";

    public override void Initialize(WaitRequirements requirements)
    {
        wait?.Cancel();
        wait = GameEvents.WaitFor(gameEventName);
    }

    protected override bool CheckRequirementIsComplete() => wait is { KeepWaiting: false };
}
