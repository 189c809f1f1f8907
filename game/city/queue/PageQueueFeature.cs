namespace Vantor.UI;

/// <summary>One queue for the whole game, so that a page which waits for the city opens once, wherever it was asked for.</summary>
public sealed class PageQueueFeature : IFeature
{
    public void AddTo(World world) => LastingSystems.Add(world, static owner => owner.Add<QueuedPageController>(static queue =>
    {
        queue.listenToGlobalEvents = true;
        queue.pagesQueueCanRun = [CityPages.Main];
    }));
}
