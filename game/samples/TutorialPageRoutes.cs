using Vantor.App;

namespace Vantor.Tutorial;

/// <summary>Routes to the first message of each tutorial, for tests and screenshots.</summary>
public sealed class TutorialPageRoutes : IPageRoutes
{
    /// <summary>Maximum number of seconds until the first message appears.</summary>
    const float MaxWaitSeconds = 60;

    public IEnumerable<PageRoute> Routes => Kinds.CreateAll<TutorialScript>()
        .SelectMany(static script => script.Stages).Select(static stage => stage.pageRoute).OfType<PageRoute>()
        .Select(static route => route with { Go = () => OpenAndWait(route.Go!) });

    static async Task OpenAndWait(Func<Task> openPage)
    {
        await openPage();
        var (time, scenes) = (World.Current.Time, World.Current.Scenes);
        for (var endTime = time.Now + MaxWaitSeconds; scenes.Find<ActionBalloonObjectEffect>() is null && time.Now < endTime; await Wait.NextFrame())
            if (DataContainers.Get<RuntimePagesScriptable>().Data.currentPage == AuctionPages.CameraAnimation)
                Send(new TriggerSkipAuctionCameraAnimation(true));
    }
}
