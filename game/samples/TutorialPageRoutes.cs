using Vantor.App;

namespace Vantor.Tutorial;

/// <summary>Opens each tutorial at its first message, for tests and screenshots.</summary>
public sealed class TutorialPageRoutes : IPageRoutes
{
    /// <summary>Maximum number of seconds until the first message appears.</summary>
    const float MaxWaitSeconds = 60;

    public IEnumerable<PageRoute> Routes => Kinds.CreateAll<TutorialScript>()
        .SelectMany(static script => script.Stages).Select(static stage => stage.pageRoute).OfType<PageRoute>()
        .Select(static way => way with { Go = () => OpenAndWait(way.Go!) });

    static async Task OpenAndWait(Func<Task> open)
    {
        await open();
        var (time, scenes) = (World.Current.Time, World.Current.Scenes);
        for (var end = time.Now + MaxWaitSeconds; scenes.Find<ActionBalloonObjectEffect>() is null && time.Now < end; await Wait.NextFrame())
            if (DataContainers.Get<RuntimePagesScriptable>().Data.currentPage == AuctionPages.CameraAnimation)
                Send(new TriggerSkipAuctionCameraAnimation(true));
    }
}
