namespace Tests.Game.Net;

/// <summary>A game, and a line that can be spoiled.</summary>
public abstract class LineTest : WorldTest
{
    protected FaultyProxy Proxy { get; } = new();

    protected LineTest() => APIEndpoints.Use(new ServerAddresses().With(Proxy.Address));

    /// <summary>What is asked in a step is on its way before the next one is counted, however slow the machine is.</summary>
    protected override void AwaitOthers()
    {
        AwaitLine();
        Proxy.PassStep();
        AwaitLine();
    }

    /// <summary>Until the game waits, with patience, for exactly the answers that the line keeps back.</summary>
    void AwaitLine() => World.AwaitOthers(() => Proxy.KeptBack is var answers && (World.Expected, Clock.TimersSet) != (answers, answers), () => Proxy.KeptBack);

    /// <summary>Time flies when no answer will ever come.</summary>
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
