namespace Tests.Game.Net;

/// <summary>Base class for tests with a network connection whose faults the test controls.</summary>
public abstract class NetworkFaultTest : WorldTest
{
    protected FaultyProxy Proxy { get; } = new();

    protected NetworkFaultTest() => APIEndpoints.Use(new ServerAddresses().WithDefault(Proxy.Address));

    /// <summary>Makes sure that all requests of a step have been sent before the next step, however slow the machine is.</summary>
    protected override void WaitForBackgroundTasks()
    {
        WaitForResponses();
        Proxy.AdvanceStep();
        WaitForResponses();
    }

    /// <summary>Waits until the game is only waiting for the responses that the proxy holds back.</summary>
    void WaitForResponses() =>
        World.WaitForBackgroundTasks(() => Proxy.PendingResponses is var answers && (World.TrackedTasks, Clock.ActiveTimers) != (answers, answers),
            () => Proxy.PendingResponses);

    /// <summary>Advances the clock faster while the proxy holds back all responses, so that timeouts are reached soon.</summary>
    protected override void OnStepWhileWaiting()
    {
        if (Proxy.HasHeldResponse)
            Clock.Advance(TimeSpan.FromSeconds(0.5));
    }

    public override void Dispose()
    {
        base.Dispose();
        Proxy.Dispose();
    }
}
