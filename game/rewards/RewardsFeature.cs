namespace Vantor;

/// <summary>Adds the animations for rewards and the popups of mystery boxes. They work in all scenes.</summary>
public sealed class RewardsFeature : IFeature
{
    public void AddTo(World world)
    {
        LastingSystems.Add<RewardsController>(world);
        LastingSystems.Add(world, static owner => RewardsView.Create(Canvas.Create("boxes", LastingSystems.RewardsOrder, owner).Object));
        LastingSystems.Add<MysteryBoxInfoDoor>(world);
        LastingSystems.Add(world, static owner => BalanceToasts.Build(Canvas.Create("balances", LastingSystems.GainsOrder - 1, owner).Object));
        CitySystems.Add<OvernightBoxes>(world);
        ScenePages.Add(world, new(OvernightBoxes.PageName, OvernightBoxes.Build) { IsPopup = true, KeepsTopBar = true, Queue = (QueueKind.Due, 8) });
        StoreLayer.Add(world, MysteryBoxInfoView.POPUP_MYSTERY_BOX_INFO, MysteryBoxInfoView.Build);
    }
}
