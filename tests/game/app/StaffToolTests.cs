namespace Tests.Game.App;

public sealed class StaffToolTests : UiTest
{
    readonly List<string> sentBodies = [];

    [Fact]
    public void Staff_tool_keeps_offers_until_the_server_accepts_them()
    {
        // creates the object that sends requests, because no start of the game does it here
        Assert.NotNull(WebRequestController.Instance);
        EventManager.Instance.AddListener<TriggerWebRequest>(request => sentBodies.Add(request.jsonBody));
        GlobalMarketAddOffersTool.Build().SetActivePanel(true);
        StepWorld(5);
        PressButton("+");
        PressButton("Create offer");

        // after the error, the same offer must be sent again
        SendOffers(forceError: true);
        SendOffers(forceError: false);
        Assert.Equal(2, sentBodies.Count);
        Assert.Equal(sentBodies[0], sentBodies[1]);
        Assert.Contains("\"negotiationType\"", sentBodies[0]);

        // the tool must show the form for a new offer instead of the list
        Assert.Null(World.Scenes.FindObject("Add offers"));
        Assert.NotNull(World.Scenes.FindObject("Create offer"));
    }

    void PressButton(string button)
    {
        Tap(button);
        StepWorld(5);
    }

    void SendOffers(bool forceError)
    {
        EventManager.Instance.DispatchEvent(new TriggerMockRequestOneTime(EndpointType.PostGlobalMarketAddOffers, forceError: forceError));
        PressButton("Add offers");
        StepWorld(30);
    }
}
