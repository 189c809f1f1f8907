namespace Tests.Game.App;

public sealed class StaffToolTests : UiTest
{
    readonly List<string> sent = [];

    [Fact]
    public void Offers_stay_until_the_server_has_taken_them()
    {
        Assert.NotNull(WebRequestController.Instance);
        EventManager.Instance.AddListener<TriggerWebRequest>(request => sent.Add(request.jsonBody));
        GlobalMarketAddOffersTool.Build().SetActivePanel(true);
        Step(5);
        Press("+");
        Press("Create offer");
        Send(forceError: true);
        Send(forceError: false);
        Assert.Equal(2, sent.Count);
        Assert.Equal(sent[0], sent[1]);
        Assert.Contains("\"negotiationType\"", sent[0]);
        Assert.Null(World.Scenes.FindObject("Add offers"));
        Assert.NotNull(World.Scenes.FindObject("Create offer"));
    }

    void Press(string button)
    {
        Tap(button);
        Step(5);
    }

    void Send(bool forceError)
    {
        EventManager.Instance.DispatchEvent(new TriggerMockRequestOneTime(EndpointType.PostGlobalMarketAddOffers, forceError: forceError));
        Press("Add offers");
        Step(30);
    }
}
