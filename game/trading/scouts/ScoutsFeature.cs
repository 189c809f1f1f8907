using Vantor.Scout;

namespace Vantor;

/// <summary>The scout Dora, who searches for missing items and exchanges items that the player doesn't need.</summary>
public sealed class ScoutsFeature : IFeature
{
    public void AddTo(World world)
    {
        ScenePages.Add(world, new(ScoutFactory.SCOUT_POPUP, ScoutPopupController.Build) { IsPopup = true, HearsEvents = true, Queue = (QueueKind.Unasked, 52) });
        CityMainPage.Add(world, CityEdge.Left, 40, ScoutHUDButton.Build);
        CityMainPage.Add(world, CityEdge.Left, 50, AuctionInvitationButton.Build);
        LastingSystems.Add<CollectionScoutSchedulerController>(world);
    }
}
