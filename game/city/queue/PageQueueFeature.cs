namespace Vantor.UI;

/// <summary>
/// Registers the game's only page queue, which opens waiting pages when the player is on the city's main page. Because there is only one queue, a waiting page
/// opens only once, wherever it was requested.
/// </summary>
public sealed class PageQueueFeature : IFeature
{
    public void AddTo(World world) => PersistentSystems.RegisterSystem(world, static owner => owner.Add<QueuedPageController>(static queue =>
    {
        queue.listenToGlobalEvents = true;
        queue.pagesQueueCanRun = [CityPages.Main];
    }));
}
