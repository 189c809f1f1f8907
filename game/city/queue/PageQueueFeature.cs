namespace Vantor.UI;

/// <summary>Registers the game's only page queue, which opens waiting pages when the player is on the city's main page.</summary>
public sealed class PageQueueFeature : IFeature
{
    public void AddTo(World world) => PersistentSystems.RegisterSystem(world, static owner => owner.Add<QueuedPageController>(static queue =>
    {
        queue.listenToGlobalEvents = true;
        queue.pagesQueueCanRun = [CityPages.Main];
    }));
}
