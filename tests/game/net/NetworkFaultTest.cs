namespace Tests.Game.Net;

/// <summary>Base class for tests in which the network connection fails whenever the test wants it.</summary>
public abstract class NetworkFaultTest : WorldTest
{
    protected FaultyProxy Proxy { get; } = new();

    protected NetworkFaultTest() => APIEndpoints.SetAddresses(new ServerAddresses().WithDefaultAddress(Proxy.Address));

    /// <summary>Waits until all requests of this step have been sent, so that the following steps are the same on slow machines.</summary>
    protected override void WaitForBackgroundTasks()
    {
        WaitForResponses();
        Proxy.AdvanceStep();
        WaitForResponses();
    }

    /// <summary>Waits until the game has nothing left to do but to wait for responses that the proxy still holds back.</summary>
    void WaitForResponses()
    {
        World.WaitForBackgroundTasks(HasOtherWork, () => Proxy.PendingResponses);

        bool HasOtherWork()
        {
            // a request that waits for its response has one task, and one timer for its timeout
            var waitingRequests = Proxy.PendingResponses;
            var hasOtherTasks = World.TrackedTaskCount != waitingRequests;
            return hasOtherTasks || Clock.ActiveTimerCount != waitingRequests;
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
