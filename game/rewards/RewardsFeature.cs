namespace Vantor;

/// <summary>Adds the animations for new rewards and the popups of mystery boxes. They work in all scenes.</summary>
public sealed class RewardsFeature : IFeature
{
    public void AddTo(World world)
    {
        PersistentSystems.Add<RewardsController>(world);
        PersistentSystems.Add(world, static owner => RewardsView.Create(Canvas.Create("boxes", PersistentSystems.RewardsOrder, owner).Object));
        PersistentSystems.Add<MysteryBoxInfoOpener>(world);
        PersistentSystems.Add(world, static owner => BalanceToasts.Build(Canvas.Create("balances", PersistentSystems.GainsOrder - 1, owner).Object));
        CitySystems.Add<UnseenBoxesOpener>(world);
        ScenePages.Add(world,
            new(UnseenBoxesOpener.PageName, UnseenBoxesOpener.Build) { IsPopup = true, KeepsTopBar = true, Queue = (QueuedPageKind.Important, 8) });
        StorePopupLayer.Add(world, MysteryBoxInfoView.POPUP_MYSTERY_BOX_INFO, MysteryBoxInfoView.Build);
    }
}
