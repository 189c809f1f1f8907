using Vantor.NetworthViews;

namespace Vantor;

/// <summary>Adds the net worth pages and the celebration of new net worth levels to the game.</summary>
public sealed class NetworthFeature : IFeature
{
    public void AddTo(World world)
    {
        ScenePages.Add(world, new(NetworthPages.Menu, NetworthMenu.Build) { KeepsTopBar = true, CoversCity = true });
        ScenePages.Add(world, new(NetworthPages.OtherReport, ReportNetworthMenu.BuildOther) { IsPopup = true });
        ScenePages.Add(world, new(NetworthPages.LevelUp, NetworthLevelUpFX.Build) { IsPopup = true, Queue = (QueuedPageKind.Important, 15) });
        CitySystems.Add<NetworthLevelUpController>(world);
    }
}
