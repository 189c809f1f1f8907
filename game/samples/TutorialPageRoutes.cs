using Vantor.App;

namespace Vantor.Tutorial;

/// <summary>Routes to the first message of each tutorial, for tests and screenshots.</summary>
public sealed class TutorialPageRoutes : IPageRoutes
{
    /// <summary>Maximum number of seconds until the first message appears.</summary>
    const float MaxWaitSeconds = 60;

    public IEnumerable<PageRoute> Routes => ImplementationFinder.CreateAll<TutorialScript>()
        .SelectMany(static script => script.TutorialStages).Select(static stage => stage.previewRoute).OfType<PageRoute>()
        .Select(static route => route with { OpenPage = () => OpenAndWait(route.OpenPage!) });

    static async Task OpenAndWait(Func<Task> openPage)
    {
        await openPage();
        var time = World.Current.Time;
        var scenes = World.Current.Scenes;
        for (var endTime = time.ScaledSeconds + MaxWaitSeconds; scenes.Find<ActionBalloonObjectEffect>() is null
            && time.ScaledSeconds < endTime; await Wait.NextFrame())
            if (GameData.Pages.currentPage == AuctionPageNames.CameraAnimation)
                Send(new TriggerSkipAuctionCameraAnimation(true));
    }
}
