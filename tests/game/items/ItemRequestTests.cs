namespace Tests.Game.Items;

/// <summary>Tests the requests that the pages about items and the player's profile send to the server.</summary>
public sealed class ItemRequestTests : GameWithServerTest
{
    readonly PlayerData player;

    public ItemRequestTests()
    {
        // sends the requests; it is created when it is used for the first time
        Assert.NotNull(WebRequestController.Instance);

        // applies the server's changes to the player's data
        new SceneObject("updates").Add<GameUpdateController>();

        WaitForTask(FirebaseController.Auth!.SignInAnonymously());
        WaitForTask(FirebaseController.GetToken());
        player = GameData.Player;
        var gameState = WaitForTask(new GetAPIWebRequest(EndpointType.GetPlayerGameState).Request<GameResponseBase>());
        player.playerWallet = GameJson.Deserialize<PlayerData>(gameState.response.responseText)!.playerWallet;
    }

    [Fact]
    public void Deleted_materials_are_removed_from_the_wallet()
    {
        var material = player.playerWallet.materialsWallet.materialsData[0];
        var type = material.currencyType;
        var originalAmount = material.value;
        player.playerInventory.materialSelectedForDeletion = material;
        var view = DeleteMaterialView.Build(Canvas.Create("popups").Object);
        World.Step();
        view.Fill();

        // each call increases the amount to delete by one
        view.AddAmount();
        view.AddAmount();
        WaitForTask(view.DeleteMaterial());
        Assert.Equal(originalAmount - 2, player.playerWallet.GetAmountMaterial(type));
    }

    [Fact]
    public void Changed_player_name_and_avatar_are_confirmed_by_the_server()
    {
        var result = WaitForTask(player.playerInfo.UpdatePlayerInfo(new() { username = "Bob", avatarIndex = 3 }));
        Assert.True(result.isSuccess);
        Assert.Equal("Bob", player.playerInfo.username);
        Assert.Equal(3, player.playerInfo.avatarIndex);
    }
}
