namespace Tests.Game.Items;

/// <summary>Tests the requests that the pages about items and the player's profile send to the server.</summary>
public sealed class ItemRequestTests : GameWithServerTest
{
    readonly PlayerData player;

    public ItemRequestTests()
    {
        Assert.NotNull(WebRequestController.Instance);
        new SceneObject("updates").Add<GameUpdateController>();
        WaitForTask(FirebaseController.Auth!.SignInAnonymously());
        WaitForTask(FirebaseController.GetToken());
        player = GameData.Player;
        player.playerWallet = GameJson.Deserialize<PlayerData>(
            WaitForTask(new GetAPIWebRequest(EndpointType.GetPlayerGameState).Request<GameResponseBase>()).response.responseText)!.playerWallet;
    }

    [Fact]
    public void Deleted_materials_are_removed_from_the_wallet()
    {
        var owned = player.playerWallet.materialsWallet.materialsData[0];
        var type = owned.currencyType;
        var before = owned.value;
        player.playerInventory.materialSelectedForDeletion = owned;
        var view = DeleteMaterialView.Build(Canvas.Create("popups").Object);
        World.Step();
        view.Fill();
        view.AddAmount();
        view.AddAmount();
        WaitForTask(view.DeleteMaterial());
        Assert.Equal(before - 2, player.playerWallet.GetAmountMaterial(type));
    }

    [Fact]
    public void Changed_player_name_and_avatar_are_confirmed_by_the_server()
    {
        Assert.True(WaitForTask(player.playerInfo.UpdatePlayerInfo(new() { username = "Bob", avatarIndex = 3 })).isSuccess);
        Assert.Equal("Bob", player.playerInfo.username);
        Assert.Equal(3, player.playerInfo.avatarIndex);
    }
}
