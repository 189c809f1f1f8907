namespace Vantor.UI;

/// <summary>Registers one page queue for the whole game, so that a page that waits for the city opens only once, wherever it was requested.</summary>
public sealed class PageQueueFeature : IFeature
{
    public void AddTo(World world) => PersistentSystems.RegisterSystem(world, static owner => owner.Add<QueuedPageController>(static queue =>
    {
        queue.listenToGlobalEvents = true;
        queue.pagesQueueCanRun = [CityPages.Main];
    }));
}
