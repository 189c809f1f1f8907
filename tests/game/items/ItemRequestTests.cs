namespace Tests.Game.Items;

/// <summary>Tests the requests that the pages about items and the player's profile send to the server.</summary>
public sealed class ItemRequestTests : GameWithServerTest
{
    readonly PlayerData player;

    public ItemRequestTests()
    {
        // reading this property creates the controller that sends all requests
        Assert.NotNull(WebRequestController.Instance);

        // this controller applies the changes in the server's responses to the player's data
        new SceneObject("updates").Add<GameUpdateController>();

        WaitForTask(FirebaseController.Auth!.SignInAnonymously());
        WaitForTask(FirebaseController.GetToken());

        // gives the player the same money and materials as on the server
        player = GameData.Player;
        var gameState = WaitForTask(new GetAPIWebRequest(EndpointType.GetPlayerGameState).Request<GameResponseBase>());
        player.playerWallet = GameJson.Deserialize<PlayerData>(gameState.response.responseText)!.playerWallet;
    }

    [Fact]
    public void Deleted_materials_are_removed_from_the_wallet()
    {
        var material = player.playerWallet.materialsWallet.materialsData[0];
        var materialType = material.currencyType;
        var originalAmount = material.value;

        // the popup for deleting a part of this material
        player.playerInventory.materialSelectedForDeletion = material;
        var popup = DeleteMaterialView.Build(Canvas.Create("popups").Object);
        World.Step();
        popup.Fill();

        // at first, the amount to delete is 0; each call increases it by one
        popup.AddAmount();
        popup.AddAmount();
        WaitForTask(popup.DeleteMaterial());
        Assert.Equal(originalAmount - 2, player.playerWallet.GetAmountMaterial(materialType));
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
