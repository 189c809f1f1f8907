namespace Vantor;

/// <summary>What the player earns is shown and flies to its balance, wherever he is; what may be in a box can be read before it is bought.</summary>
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
