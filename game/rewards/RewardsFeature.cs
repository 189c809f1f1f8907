namespace Vantor;

/// <summary>Adds the animations for new rewards and the popups of mystery boxes.</summary>
public sealed class RewardsFeature : IFeature
{
    public void AddTo(World world)
    {
        // new rewards, and mystery boxes that the player opens. These systems work in all scenes
        PersistentSystems.RegisterSystem<RewardsController>(world);
        PersistentSystems.RegisterSystem(world, AddRewardsView);
        PersistentSystems.RegisterSystem<MysteryBoxInfoOpener>(world);
        PersistentSystems.RegisterSystem(world, AddBalanceToasts);
        StorePopupLayer.AddPopup(world, MysteryBoxInfoView.POPUP_MYSTERY_BOX_INFO, MysteryBoxInfoView.Build);

        // mystery boxes from the previous day. They open by themselves, but only in the city
        CitySystemRegistry.RegisterSystem<UnseenMysteryBoxesOpener>(world);
        ScenePages.AddPage(world, new(UnseenMysteryBoxesOpener.PageName, UnseenMysteryBoxesOpener.BuildBoxOpeningPage)
        {
            IsPopup = true,
            KeepsTopBar = true,
            QueueSettings = (QueuedPageKind.Important, Priority: 8),
        });
    }

    /// <summary>Adds the view that opens mystery boxes and shows their contents.</summary>
    static void AddRewardsView(SceneObject owner)
    {
        var layer = Canvas.Create("boxes", PersistentSystems.RewardsSortOrder, owner);
        RewardsView.Create(layer.Object);
    }

    /// <summary>Adds the balances that appear for a moment when they increase. They are drawn just below the rewards that fly to them.</summary>
    static void AddBalanceToasts(SceneObject owner)
    {
        var layer = Canvas.Create("balances", PersistentSystems.FlyingRewardsSortOrder - 1, owner);
        BalanceChangeToasts.Build(layer.Object);
    }
}
