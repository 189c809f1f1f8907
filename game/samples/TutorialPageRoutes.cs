using Vantor.App;

namespace Vantor.Tutorial;

/// <summary>Routes to the first message of each tutorial, for tests and screenshots.</summary>
public sealed class TutorialPageRoutes : IPageRoutes
{
    /// <summary>Maximum number of seconds until the first message appears.</summary>
    const float MaxWaitSeconds = 60;

    public IEnumerable<PageRoute> Routes => ImplementationFinder.CreateAll<TutorialScript>()
        .SelectMany(static script => script.TutorialStages)
        .Select(static stage => stage.previewRoute)
        .OfType<PageRoute>()
        .Select(static route => route with { OpenPage = () => OpenAndWaitForMessage(route.OpenPage!) });

    /// <summary>Opens a page, and waits until a message of the tutorial is visible. Skips the camera's flight at the start of an auction.</summary>
    static async Task OpenAndWaitForMessage(Func<Task> openPage)
    {
        await openPage();

        var world = World.Current;
        var endTime = world.Time.ScaledSeconds + MaxWaitSeconds;
        while (!IsMessageVisible() && world.Time.ScaledSeconds < endTime)
        {
            if (GameData.Pages.currentPage == AuctionPageNames.CameraAnimation)
                Send(new TriggerSkipAuctionCameraAnimation(true));
            await Wait.NextFrame();
        }

        // the tutorials show their messages in speech balloons
        bool IsMessageVisible() => world.Scenes.Find<ActionBalloonObjectEffect>() is not null;
    }
}
