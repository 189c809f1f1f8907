namespace Vantor.UI;

/// <summary>Registers a test scene that shows the top bar above an example city, so that developers can look at the bar.</summary>
public sealed class TopHudTestScenesFeature : IFeature
{
    public void AddTo(World world) => world.Scenes.Register("hud", static _ =>
    {
        CityModelBuilder.BuildExampleCityWithCamera();
        SetExampleValues(GameData.Player);
        TopHudBuilder.Build(Canvas.Create("hud").Object);
    });

    static void SetExampleValues(PlayerData player)
    {
        player.playerInfo.username = "Riverside Pickers";

        var status = player.playerStatus;
        status.level = 14;
        status.experience = 210;
        status.galleryNetWorth = 84_300;
        status.levelNetworth = GameData.Get<SettingsMilestoneNetworthScriptable>().Data.GetLevelForNetworth(status.galleryNetWorth);

        var wallet = player.playerWallet;
        wallet.Coins = 128_450;
        wallet.Gems = 320;
        wallet.energy = 18;

        // the player gets the next energy point in a few minutes
        wallet.energyTimerActive = true;
        wallet.nextWinEnergy = GameTimeController.GetServerCurrentTime().AddSeconds(154);
    }
}
