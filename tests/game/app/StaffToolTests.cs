namespace Tests.Game.App;

public sealed class StaffToolTests : UiTest
{
    /// <summary>The content of each request that the tool has sent.</summary>
    readonly List<string> sentBodies = [];

    [Fact]
    public void Staff_tool_keeps_offers_until_the_server_accepts_them()
    {
        // creates the object that sends requests, because no start of the game does it here
        Assert.NotNull(WebRequestController.Instance);
        EventManager.Instance.AddListener<TriggerWebRequest>(request => sentBodies.Add(request.jsonBody));

        // opens the tool, and creates one offer
        GlobalMarketAddOffersTool.Build().SetActivePanel(true);
        StepWorld(5);
        PressButton("+");
        PressButton("Create offer");

        // if the server refuses the offer, the tool must send the same one again
        SendOffers(isRefused: true);
        SendOffers(isRefused: false);
        Assert.Equal(2, sentBodies.Count);
        Assert.Equal(sentBodies[0], sentBodies[1]);
        Assert.Contains("\"negotiationType\"", sentBodies[0]);

        // when the offer is accepted, the tool must show the form for a new one instead of the list
        Assert.Null(World.Scenes.FindObject("Add offers"));
        Assert.NotNull(World.Scenes.FindObject("Create offer"));
    }

    void PressButton(string button)
    {
        Tap(button);
        StepWorld(5);
    }

    /// <summary>Presses the button that sends the offers. The request gets a prepared response instead of reaching a server.</summary>
    void SendOffers(bool isRefused)
    {
        EventManager.Instance.DispatchEvent(new TriggerMockRequestOneTime(EndpointType.PostGlobalMarketAddOffers, forceError: isRefused));
        PressButton("Add offers");
        StepWorld(30);
    }
}
