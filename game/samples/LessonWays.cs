using Vantor.App;

namespace Vantor.Tutorial;

/// <summary>Opens each tutorial at its first message, for tests and screenshots.</summary>
public sealed class LessonWays : IPageWays
{
    /// <summary>Maximum number of seconds until the first message appears.</summary>
    const float Patience = 60;

    public IEnumerable<PageWay> Ways => Kinds.Make<TutorialScript>().SelectMany(static script => script.Stages).Select(static stage => stage.way).OfType<PageWay>()
        .Select(static way => way with { Go = () => Hear(way.Go!) });

    static async Task Hear(Func<Task> open)
    {
        await open();
        var (time, scenes) = (World.Current.Time, World.Current.Scenes);
        for (var end = time.Now + Patience; scenes.Find<ActionBalloonObjectEffect>() is null && time.Now < end; await Wait.NextFrame())
            if (Containers.Get<RuntimePagesScriptable>().Data.currentPage == AuctionPages.CameraAnimation)
                Send(new TriggerSkipAuctionCameraAnimation(true));
    }
}
