using static Tests.Game.Net.FaultyProxy;

namespace Tests.Game.Net;

/// <summary>Tests requests of the game to a real server, through a connection with faults.</summary>
public sealed class FaultyConnectionTests : GameWithServerTest
{
    public FaultyConnectionTests()
    {
        // the first use of this property creates the controller that sends all requests
        Assert.NotNull(WebRequestController.Instance);
        new SceneObject("updates").Add<GameUpdateController>();
        WaitForTask(FirebaseController.Auth!.SignInAnonymously());
        WaitForTask(FirebaseController.GetToken());
    }

    [Theory]
    [InlineData(Fault.None)]
    [InlineData(Fault.ClosedBeforeResponse)]
    [InlineData(Fault.ClosedDuringResponse)]
    [InlineData(Fault.NoResponse)]
    [InlineData(Fault.Status500)]
    [InlineData(Fault.WebPage)]
    [InlineData(Fault.OtherEncoding)]
    [InlineData(Fault.UnknownEncoding)]
    public void Action_is_executed_exactly_once_despite_a_connection_fault(Fault fault)
    {
        // reads from the server how much glass the player has
        var gameState = WaitForTask(new GetAPIWebRequest(EndpointType.GetPlayerGameState).Request<GameResponseBase>());
        var player = GameJson.Deserialize<PlayerData>(gameState.response.responseText)!;
        var glassBefore = player.playerWallet.GetAmountMaterial(CurrencyType.GLASS);

        // removes two pieces of glass; the fault happens to the first attempt of this request
        Proxy.NextFaults.Enqueue(fault);
        var request = new PostAPIWebRequest(EndpointType.PostRemoveMaterials);
        request.AddBody("materialType", CurrencyType.GLASS);
        request.AddBody("amount", 2);
        var result = WaitForTask(request.Request<GameResponseBase>());

        Assert.True(result.isSuccess);
        Assert.Equal(glassBefore - 2, GameData.Wallet.GetAmountMaterial(CurrencyType.GLASS));
    }

    [Fact]
    public void Request_with_an_expired_token_succeeds_after_renewing_the_token()
    {
        // with canFail, a request isn't repeated after other failures, but it must be repeated after this one
        FirebaseController.UserToken = "an expired token";
        var result = WaitForTask(new GetAPIWebRequest(EndpointType.GetPlayerGameState) { canFail = true }.Request<GameResponseBase>());
        Assert.True(result.isSuccess);

        // if the game fails to renew the token, it must try this again
        FirebaseController.UserToken = "an expired token";
        Proxy.NextFaults.Enqueue(Fault.None); // for the request with the expired token
        Proxy.NextFaults.Enqueue(Fault.Status500); // for the request that renews the token
        result = WaitForTask(new GetAPIWebRequest(EndpointType.GetPlayerGameState).Request<GameResponseBase>());
        Assert.True(result.isSuccess);
    }
}
