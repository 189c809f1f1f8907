using Vantor.Scout;

namespace Vantor;

/// <summary>Registers the scout Dora, who searches for missing items and exchanges items that the player doesn't need.</summary>
public sealed class ItemScoutFeature : IFeature
{
    public void AddTo(World world)
    {
        ScenePages.AddPage(world,
            new(ScoutFactory.SCOUT_POPUP, ScoutPopupController.Build)
            {
                IsPopup = true,
                IsCreatedInAdvance = true,
                QueueSettings = (QueuedPageKind.Unsolicited, Priority: 52),
            });
        CityMainPage.AddButton(world, CityPageArea.LeftEdge, positionInArea: 40, ScoutHUDButton.Build);
        CityMainPage.AddButton(world, CityPageArea.LeftEdge, positionInArea: 50, AuctionInvitationButton.Build);
        PersistentSystems.RegisterSystem<CollectionScoutSchedulerController>(world);
    }
}
