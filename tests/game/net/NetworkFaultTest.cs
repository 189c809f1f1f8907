namespace Tests.Game.Net;

/// <summary>Base class for tests in which the network connection fails whenever the test wants it.</summary>
public abstract class NetworkFaultTest : WorldTest
{
    protected FaultyProxy Proxy { get; } = new();

    protected NetworkFaultTest() => APIEndpoints.SetAddresses(new ServerAddresses().WithDefaultAddress(Proxy.Address));

    /// <summary>Waits until all requests and due responses of this step have arrived, so that the following steps are the same on slow machines.</summary>
    protected override void WaitForBackgroundTasks()
    {
        FinishOtherWorkThanDelayedRequests();

        // delivers the responses that are due in this step, which causes new work
        Proxy.AdvanceStep();
        FinishOtherWorkThanDelayedRequests();
    }

    /// <summary>Waits until the game's only remaining work are requests whose responses the proxy still delays.</summary>
    void FinishOtherWorkThanDelayedRequests()
    {
        World.WaitForBackgroundTasks(mustWait: HasOtherWork, countBlockedTasks: () => Proxy.PendingResponses);

        bool HasOtherWork()
        {
            // each delayed request has one task, and one timer for its timeout
            var delayedRequests = Proxy.PendingResponses;
            var otherTasks = World.PendingResultCount - delayedRequests;
            var otherTimers = Clock.ActiveTimerCount - delayedRequests;
            return otherTasks != 0 || otherTimers != 0;
        }
    }

    /// <summary>Advances the clock faster while a response is held back that will never arrive, so that the game's timeout is reached soon.</summary>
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
