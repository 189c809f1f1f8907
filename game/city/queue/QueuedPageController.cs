using static Vantor.UI.UILoadingScreen;

namespace Vantor.UI;

/// <summary>The game's page queue. It opens pages only when no tutorial or animation is running in the city and the player isn't busy.</summary>
public class QueuedPageController : PageQueue
{
    public RuntimePlayerTutorialScriptable tutorialScriptable = Containers.Get<RuntimePlayerTutorialScriptable>();
    public RuntimeCityBuildingDoingFeedbackScriptable runtimeCityDoingFeedback = Containers.Get<RuntimeCityBuildingDoingFeedbackScriptable>();

    readonly IQueuePause[] pauses = Kinds.Make<IQueuePause>();

    /// <summary>
    /// True while a loading screen covers the way to an auction, into a building or back. A page that opened now wouldn't be seen, or would catch the player's
    /// first tap afterwards.
    /// </summary>
    bool isTravelling;

    readonly Homecoming homecoming = new();

    static PagesData Pages => Containers.Get<RuntimePagesScriptable>().Data;

    protected override void OnCreated()
    {
        base.OnCreated();
        foreach (var plan in ScenePages.AllOf(World))
            if (plan.Queue is (var kind, var priority))
                controlledPagesProperties.Add(new(plan.Name, plan.IsPopup, priority, [], kind: kind));
    }

    protected override void AddEventListeners()
    {
        base.AddEventListeners();
        listeners
            .Add<OnTutorialChange>(_ => CheckQueue())
            .Add<OnLevelUp>(_ => homecoming.Celebrate())
            .Add<OnLoadingUI>(e =>
            {
                var wasTravelling = isTravelling;
                isTravelling = e.showingLoadingScreens.Exists(static screen => screen is LoadingScreenType.FULL_SCREEN or LoadingScreenType.SCENE_AUCTION or LoadingScreenType.CLOUNDS_TRANSITION or LoadingScreenType.GATE_TRANSITION);
                if (isTravelling)
                    homecoming.Leave();
                else if (wasTravelling)
                    homecoming.Arrive(World.Time.UnscaledNow);
                CheckQueue();
            })
            .Add<OnCityBuildingDoingFeedbackChanged>(_ => CheckQueue());
    }

    protected override void OnStep()
    {
        // a tap counts only if it hits the city, not a popup that it closes
        if (World.Input.Touches is [{ State: TouchState.Began }, ..] && (CityPages.IsInView || World.Scenes.Find<AnimatedTruckView>() is { IsFollowed: true }))
            homecoming.BeginWork();
    }

    protected override void OnPageChanged(string from, string to)
    {
        if (from.Length == 0)
            homecoming.Begin();
        homecoming.hasJustBegun &= IsInTown(to);
        if (to == CityPages.Main && !IsInTown(from))
            homecoming.Return(World.Time.UnscaledNow);

        static bool IsInTown(string page) => CityPages.IsBesideTown(page) || page == CityPages.BuildingUpgrade;
    }

    protected override void OnOpening(QueuedPageData page)
    {
        homecoming.Open(page, World.Time.UnscaledNow);
        Show(page).Forget();
    }

    /// <summary>
    /// Opens a page. If the player taps while it opens, an optional page is closed and queued again, and the tap is passed on to the city. Pages that give the
    /// player something stay open.
    /// </summary>
    async Task Show(QueuedPageData page)
    {
        if (await FirstGlance.Guard(static () => Pages is { HasPopupOpen: true } or { currentPage: not CityPages.Main }) is not { } tapped || page.kind is QueueKind.Due or QueueKind.Owed || Pages.GetCurrentPopup() != page.page)
            return;
        homecoming.BeginWork();
        Send(new TriggerClosePopup());
        AddPageToQueue(page.page, canAccumulate: false, page.ignoreTutorial);
        await HelperCore.WaitUntil(() => IsDestroyed || World.Input.Touches.Count == 0 && CitySelectSystem.AcceptsTaps);
        if (IsDestroyed || !CityPages.IsInView)
            return;
        World.Input.Add(new(InputKind.PointerDown, tapped));
        World.Input.Add(new(InputKind.PointerUp, tapped));
    }

    protected override bool IsFree(QueuedPageData next)
    {
        homecoming.hasGained |= Array.Exists(pauses, static pause => pause.ShowsGain);
        if (!homecoming.Welcomes(next, World.Time.UnscaledNow) || next.IsOutcome && Array.Exists(pauses, static pause => pause.KeepsOutcomes))
            return false;
        // no event reports the end of these conditions, so the queue has to check again
        if (next.IsUnasked && homecoming.IsArriving(World.Time.UnscaledNow) || World.Input.Touches.Count > 0 || Array.Exists(pauses, static pause => pause.IsOn))
        {
            CheckQueue();
            return false;
        }
        return (next.ignoreTutorial || tutorialScriptable.Data.currentTutorial == TutorialStageType.None)
            && !runtimeCityDoingFeedback.Data.doingFeedback && !isTravelling;
    }
}
