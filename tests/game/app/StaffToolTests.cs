namespace Tests.Game.App;

public sealed class StaffToolTests : UiTest
{
    // buttons of the tool
    const string CreateButton = "Create offer", SendButton = "Add offers";

    /// <summary>The content of each request that the tool has sent.</summary>
    readonly List<string> sentRequests = [];

    [Fact]
    public void Staff_tool_keeps_offers_until_the_server_accepts_them()
    {
        // creates the object that sends requests, because no start of the game does it here
        Assert.NotNull(WebRequestController.Instance);
        EventManager.Instance.AddListener<TriggerWebRequest>(request => sentRequests.Add(request.jsonBody));

        // opens the tool, and creates one offer
        GlobalMarketAddOffersTool.Build().SetActivePanel(true);
        StepWorld(5);
        PressButton("+");
        PressButton(CreateButton);

        // if the server refuses the offer, the tool must send the same one again
        SendOffers(isRefused: true);
        SendOffers(isRefused: false);
        Assert.Equal(2, sentRequests.Count);
        Assert.Equal(sentRequests[0], sentRequests[1]);
        Assert.Contains("\"negotiationType\"", sentRequests[0]);

        // after the server has accepted the offer, the tool has nothing to send, and shows the form for a new offer
        Assert.Null(World.Scenes.FindObject(SendButton));
        Assert.NotNull(World.Scenes.FindObject(CreateButton));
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
        PressButton(SendButton);
        StepWorld(30);
    }
}
