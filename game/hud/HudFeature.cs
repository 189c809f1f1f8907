namespace Vantor.UI;

/// <summary>The top of the screen over the town, to look at.</summary>
public sealed class HudFeature : IFeature
{
    public void AddTo(World world) => world.Scenes.Register("hud", static _ =>
    {
        Town.Build();
        var player = Containers.Get<RuntimePlayerDataScriptable>().Data;
        player.playerInfo.username = "Riverside Pickers";
        (player.playerStatus.level, player.playerStatus.experience, player.playerStatus.galleryNetWorth) = (14, 210, 84_300);
        player.playerStatus.levelNetworth = Containers.Get<SettingsMilestoneNetworthScriptable>().Data.GetLevelForNetworth(84_300);
        (player.playerWallet.sc, player.playerWallet.hc, player.playerWallet.energy) = (128_450, 320, 18);
        (player.playerWallet.energyTimerActive, player.playerWallet.nextWinEnergy) = (true, GameTimeController.GetServerCurrentTime().AddSeconds(154));
        TopHud.Build(Canvas.Create("hud").Object);
    });
}
