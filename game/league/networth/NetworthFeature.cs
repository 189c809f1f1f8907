using Vantor.NetworthViews;

namespace Vantor;

/// <summary>Adds the net worth pages and the celebration of new net worth levels to the game.</summary>
public sealed class NetworthFeature : IFeature
{
    public void AddTo(World world)
    {
        ScenePages.AddPage(world, new(NetworthPageNames.MainPage, NetworthMenu.Build) { KeepsTopBar = true, CoversCity = true });
        ScenePages.AddPage(world, new(NetworthPageNames.OtherPlayersReport, ReportNetworthMenu.BuildPlayerReportPopup) { IsPopup = true });
        ScenePages.AddPage(world, new(NetworthPageNames.LevelUp, NetworthLevelUpFX.Build) { IsPopup = true, QueueSettings = (QueuedPageKind.Important, 15) });
        CitySystemRegistry.RegisterSystem<NetworthLevelUpController>(world);
    }
}
