using Vantor.Scout;

namespace Vantor;

/// <summary>Registers the scout Dora, who searches for missing items and exchanges items that the player doesn't need.</summary>
public sealed class ItemScoutFeature : IFeature
{
    public void AddTo(World world)
    {
        // the popup can open by itself, and must receive events before that
        ScenePages.AddPage(world,
            new(ScoutFactory.SCOUT_POPUP, ScoutPopupController.Build)
            {
                IsPopup = true,
                IsCreatedInAdvance = true,
                QueueSettings = (QueuedPageKind.Unsolicited, Priority: 52),
            });

        // buttons with higher numbers are further down on the city's page
        CityMainPage.AddButton(world, CityPageArea.LeftEdge, positionInArea: 40, ScoutHUDButton.Build);
        CityMainPage.AddButton(world, CityPageArea.LeftEdge, positionInArea: 50, AuctionInvitationButton.Build);

        // offers a search if an auction contained none of the missing items
        PersistentSystems.RegisterSystem<CollectionScoutSchedulerController>(world);
    }
}
