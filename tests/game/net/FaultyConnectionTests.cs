using static Tests.Game.Net.FaultyProxy;

namespace Tests.Game.Net;

/// <summary>Tests requests of the game to a real server, through a connection with faults.</summary>
public sealed class FaultyConnectionTests : GameWithServerTest
{
    public FaultyConnectionTests()
    {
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
        var state = GameJson.Deserialize<PlayerData>(
            WaitForTask(new GetAPIWebRequest(EndpointType.GetPlayerGameState).Request<GameResponseBase>()).response.responseText)!;
        var before = state.playerWallet.GetAmountMaterial(CurrencyType.GLASS);
        Proxy.NextFaults.Enqueue(fault);
        var request = new PostAPIWebRequest(EndpointType.PostRemoveMaterials);
        request.AddBody("materialType", CurrencyType.GLASS);
        request.AddBody("amount", 2);
        Assert.True(WaitForTask(request.Request<GameResponseBase>()).isSuccess);
        Assert.Equal(before - 2, GameData.Wallet.GetAmountMaterial(CurrencyType.GLASS));
    }

    [Fact]
    public void Request_with_an_expired_token_succeeds_after_renewing_the_token()
    {
        FirebaseController.UserToken = "an old one";
        Assert.True(WaitForTask(new GetAPIWebRequest(EndpointType.GetPlayerGameState) { canFail = true }.Request<GameResponseBase>()).isSuccess);

        // lets the first attempt to renew the token fail, too; the request must still succeed
        FirebaseController.UserToken = "an old one";
        Proxy.NextFaults.Enqueue(Fault.None);
        Proxy.NextFaults.Enqueue(Fault.Status500);
        Assert.True(WaitForTask(new GetAPIWebRequest(EndpointType.GetPlayerGameState).Request<GameResponseBase>()).isSuccess);
    }
}
