using static Vantor.UI.UILoadingScreen;

namespace Vantor.UI;

/// <summary>The queue of the game: it waits for the tutorial and for what happens in the city, and leaves the player in peace.</summary>
public class QueuedPageController : PageQueue
{
    /// <summary>So many windows greet whoever begins to play; later, what nobody asked for waits until the last one is so many seconds ago.</summary>
    const int MostGreetings = 2;
    const double SecondsOfPeace = 600;

    /// <summary>He looks around first, and what he has earned may still be on its way.</summary>
    const double SecondsToArrive = 2;

    public RuntimePlayerTutorialScriptable tutorialScriptable = Containers.Get<RuntimePlayerTutorialScriptable>();
    public RuntimeCityBuildingDoingFeedbackScriptable runtimeCityDoingFeedback = Containers.Get<RuntimeCityBuildingDoingFeedbackScriptable>();

    readonly IQueuePause[] pauses = Kinds.Make<IQueuePause>();

    /// <summary>The player is on his way to an auction, into a building or back: what opens now, he would never see, and what opens right behind the gate would take his first tap.</summary>
    bool isTravelling;

    /// <summary>He has been away since he last came home: who only closes his album was never gone, and hears no further news.</summary>
    bool hasTravelled;

    /// <summary>He has touched his town since he came home, and is about something there.</summary>
    bool isAtWork;

    /// <summary>He hasn't left his town since the game began.</summary>
    bool hasJustBegun;

    /// <summary>The end of a season or a league was told since he came home, or he is still there: of another one he hears when he comes home again.</summary>
    bool hasHeardOutcome, isAtOutcome;

    /// <summary>A new level was celebrated since he came home: that is enough for once, news and questions wait for the next time.</summary>
    bool hasCelebrated;

    /// <summary>He was shown what he has gained since he came home: a new season waits for another time.</summary>
    bool hasGained;
    int greetingsLeft = MostGreetings, opened;
    double lastOpened, arrived;

    static PagesData Pages => Containers.Get<RuntimePagesScriptable>().Data;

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
            .Add<OnLevelUp>(_ => hasCelebrated = true)
            .Add<OnLoadingUI>(e =>
            {
                var wasTravelling = isTravelling;
                isTravelling = e.showingLoadingScreens.Exists(static screen => screen is LoadingScreenType.FULL_SCREEN or LoadingScreenType.SCENE_AUCTION or LoadingScreenType.CLOUNDS_TRANSITION or LoadingScreenType.GATE_TRANSITION);
                hasTravelled |= isTravelling;
                if (wasTravelling && !isTravelling)
                    arrived = World.Time.UnscaledNow;
                CheckQueue();
            })
            .Add<OnCityBuildingDoingFeedbackChanged>(_ => CheckQueue());
    }

    protected override void OnStep()
    {
        if (World.Input.Touches.Count > 0 && (CityPages.IsInView || World.Scenes.Find<AnimatedTruckView>() is { IsFollowed: true }))
            (isAtWork, greetingsLeft) = (true, 0);
    }

    protected override void OnPageChanged(string from, string to)
    {
        if (from.Length == 0)
            (hasJustBegun, opened, hasHeardOutcome, isAtOutcome, hasCelebrated, hasGained) = (true, 0, false, false, false, false);
        hasJustBegun &= CityPages.IsBesideTown(to);
        if (to != CityPages.Main || CityPages.IsBesideTown(from))
            return;
        (isAtWork, hasGained, arrived) = (false, false, World.Time.UnscaledNow);
        (hasHeardOutcome, isAtOutcome) = (isAtOutcome || hasHeardOutcome && !hasTravelled, false);
        hasCelebrated &= !hasTravelled;
        hasTravelled = false;
    }

    protected override void OnOpening(QueuedPageData page)
    {
        if (page.IsOutcome)
            (hasHeardOutcome, isAtOutcome) = (true, !page.isPopup);
        hasGained |= !page.IsNews;
        (greetingsLeft, lastOpened, opened) = (greetingsLeft - 1, World.Time.UnscaledNow, opened + 1);
        Show(page).Forget();
    }

    /// <summary>A question that comes up under a tap makes way: what the player has tapped opens, and the question waits until he comes home again.</summary>
    async Task Show(QueuedPageData page)
    {
        if (await FirstGlance.Guard(static () => Pages is { HasPopupOpen: true } or { currentPage: not CityPages.Main }) is not { } tapped || !page.IsNews || Pages.GetCurrentPopup() != page.page)
            return;
        (isAtWork, greetingsLeft) = (true, 0);
        Send(new TriggerClosePopup());
        AddPageToQueue(page.page, canAccumulate: false, page.ignoreTutorial);
        await HelperCore.WaitUntil(() => IsDestroyed || World.Input.Touches.Count == 0 && CitySelectSystem.AcceptsTaps);
        if (IsDestroyed || !CityPages.IsInView)
            return;
        World.Input.Add(new(InputKind.PointerDown, tapped));
        World.Input.Add(new(InputKind.PointerUp, tapped));
    }

    /// <summary>What he didn't ask for finds him when he comes home, never between two taps.</summary>
    bool IsWelcome => !isAtWork && (greetingsLeft > 0 || World.Time.UnscaledNow - lastOpened > SecondsOfPeace);

    /// <summary>Boxes and the day's gift greet him; what has come from outside meanwhile then waits until he comes home.</summary>
    bool HasGreetedEnough => hasJustBegun && opened >= MostGreetings && World.Time.UnscaledNow - lastOpened < SecondsOfPeace;

    bool IsArriving => World.Time.UnscaledNow - arrived < SecondsToArrive;

    protected override bool IsFree(QueuedPageData next)
    {
        hasGained |= Array.Exists(pauses, static pause => pause.ShowsGain);
        if (next.IsUnasked && !IsWelcome || next.IsNews && (hasCelebrated || HasGreetedEnough) || next.IsOutcome && (hasHeardOutcome || (isAtWork || hasGained) && next.CanWait || Array.Exists(pauses, static pause => pause.KeepsOutcomes)))
            return false;
        // nobody says when that is over
        if (next.IsUnasked && IsArriving || World.Input.Touches.Count > 0 || Array.Exists(pauses, static pause => pause.IsOn))
        {
            CheckQueue();
            return false;
        }
        return (next.ignoreTutorial || tutorialScriptable.Data.currentTutorial == TutorialStageType.None)
            && !runtimeCityDoingFeedback.Data.doingFeedback && !isTravelling;
    }
}
