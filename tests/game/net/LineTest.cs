namespace Tests.Game.Net;

/// <summary>Base class for tests with a network connection whose faults the test controls.</summary>
public abstract class LineTest : WorldTest
{
    protected FaultyProxy Proxy { get; } = new();

    protected LineTest() => APIEndpoints.Use(new ServerAddresses().With(Proxy.Address));

    /// <summary>Makes sure that all requests of a step have been sent before the next step, however slow the machine is.</summary>
    protected override void AwaitOthers()
    {
        AwaitLine();
        Proxy.PassStep();
        AwaitLine();
    }

    /// <summary>Waits until the game is only waiting for the responses that the proxy holds back.</summary>
    void AwaitLine() => World.AwaitOthers(() => Proxy.KeptBack is var answers && (World.Expected, Clock.TimersSet) != (answers, answers), () => Proxy.KeptBack);

    /// <summary>Advances the clock faster while the proxy holds back all responses, so that timeouts are reached soon.</summary>
    protected override void WhileWaiting()
    {
        if (Proxy.IsHolding)
            Clock.Advance(TimeSpan.FromSeconds(0.5));
    }

    public override void Dispose()
    {
        base.Dispose();
        Proxy.Dispose();
    }
}
