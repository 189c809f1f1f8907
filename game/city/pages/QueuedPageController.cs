namespace Vantor.UI;

/// <summary>The queue of the game: it waits for the tutorial and for what happens in the city.</summary>
public class QueuedPageController : PageQueue
{
    public RuntimePlayerTutorialScriptable tutorialScriptable = Containers.Get<RuntimePlayerTutorialScriptable>();
    public RuntimeCityBuildingDoingFeedbackScriptable runtimeCityDoingFeedback = Containers.Get<RuntimeCityBuildingDoingFeedbackScriptable>();

    readonly IQueuePause[] pauses = Kinds.Make<IQueuePause>();

    /// <summary>The player is on his way to an auction or back: what opens now, he would never see.</summary>
    bool isTravelling;

    protected override void OnStarted()
    {
        base.OnStarted();
        foreach (var plan in ScenePages.AllOf(World))
            if (plan.QueuePriority is { } priority)
                controlledPagesProperties.Add(new(plan.Name, plan.IsPopup, priority, plan.QueuesOn));
    }

    protected override void AddEventListeners()
    {
        base.AddEventListeners();
        listeners
            .Add<OnTutorialChange>(_ => CheckQueue())
            .Add<OnLoadingUI>(e =>
            {
                isTravelling = e.showingLoadingScreens.Contains(UILoadingScreen.LoadingScreenType.SCENE_AUCTION);
                CheckQueue();
            })
            .Add<OnCityBuildingDoingFeedbackChanged>(_ => CheckQueue());
    }

    protected override bool IsFree(QueuedPageData next)
    {
        // nobody says when that is over
        if (Array.Exists(pauses, static pause => pause.IsOn))
        {
            CheckQueue();
            return false;
        }
        return (next.ignoreTutorial || tutorialScriptable.Data.currentTutorial == TutorialStageType.None)
            && !runtimeCityDoingFeedback.Data.doingFeedback && !isTravelling;
    }
}
