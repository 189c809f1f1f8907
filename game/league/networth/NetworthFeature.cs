using Vantor.NetworthViews;

namespace Vantor;

/// <summary>Net worth: its page with road, ranking and report, and the celebration of each level.</summary>
public sealed class NetworthFeature : IFeature
{
    public void AddTo(World world)
    {
        ScenePages.Add(world, new(NetworthPages.Menu, NetworthMenu.Build) { KeepsTopBar = true, IsFull = true });
        ScenePages.Add(world, new(NetworthPages.OtherReport, ReportNetworthMenu.BuildOther) { IsPopup = true });
        ScenePages.Add(world, new(NetworthPages.LevelUp, NetworthLevelUpFX.Build) { IsPopup = true, Queue = (QueueKind.Due, 15) });
        CitySystems.Add<NetworthLevelUpController>(world);
    }
}
