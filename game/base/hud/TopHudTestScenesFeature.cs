namespace Vantor.UI;

/// <summary>Registers a test scene that shows the top bar above an example city, so that developers can look at the bar.</summary>
public sealed class TopHudTestScenesFeature : IFeature
{
    public void AddTo(World world) => world.Scenes.Register("hud", static _ =>
    {
        CityModelBuilder.BuildExampleCityWithCamera();
        var player = GameData.Player;
        player.playerInfo.username = "Riverside Pickers";
        player.playerStatus.level = 14;
        player.playerStatus.experience = 210;
        player.playerStatus.galleryNetWorth = 84_300;
        player.playerStatus.levelNetworth = GameData.Get<SettingsMilestoneNetworthScriptable>().Data.GetLevelForNetworth(84_300);
        player.playerWallet.Coins = 128_450;
        player.playerWallet.Gems = 320;
        player.playerWallet.energy = 18;
        player.playerWallet.energyTimerActive = true;
        player.playerWallet.nextWinEnergy = GameTimeController.GetServerCurrentTime().AddSeconds(154);
        TopHudBuilder.Build(Canvas.Create("hud").Object);
    });
}
