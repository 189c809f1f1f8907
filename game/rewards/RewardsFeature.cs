namespace Vantor;

/// <summary>Adds the animations for new rewards and the popups of mystery boxes. They work in all scenes.</summary>
public sealed class RewardsFeature : IFeature
{
    public void AddTo(World world)
    {
        PersistentSystems.RegisterSystem<RewardsController>(world);
        PersistentSystems.RegisterSystem(world, static owner => RewardsView.Create(Canvas.Create("boxes", PersistentSystems.RewardsSortOrder, owner).Object));
        PersistentSystems.RegisterSystem<MysteryBoxInfoOpener>(world);
        PersistentSystems.RegisterSystem(world,
            static owner => BalanceChangeToasts.Build(Canvas.Create("balances", PersistentSystems.FlyingRewardsSortOrder - 1, owner).Object));
        CitySystemRegistry.RegisterSystem<UnseenMysteryBoxesOpener>(world);
        ScenePages.AddPage(world,
            new(UnseenMysteryBoxesOpener.PageName, UnseenMysteryBoxesOpener.BuildBoxOpeningPage)
            {
                IsPopup = true,
                KeepsTopBar = true,
                QueueSettings = (QueuedPageKind.Important, 8),
            });
        StorePopupLayer.AddPopup(world, MysteryBoxInfoView.POPUP_MYSTERY_BOX_INFO, MysteryBoxInfoView.Build);
    }
}
