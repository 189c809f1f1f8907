using static Vantor.UI.UILoadingScreen;

namespace Vantor.UI;

/// <summary>The game's page queue. It opens pages only when no tutorial or animation is running in the city and the player isn't busy.</summary>
public class QueuedPageController : PageQueue
{
    public RuntimePlayerTutorialScriptable tutorialScriptable = GameData.Get<RuntimePlayerTutorialScriptable>();
    public RuntimeCityBuildingDoingFeedbackScriptable runtimeCityDoingFeedback = GameData.Get<RuntimeCityBuildingDoingFeedbackScriptable>();

    /// <summary>True while the player moves between two places, such as the city and an auction, and sees a loading screen. No page may open then.</summary>
    bool isLoadingScreenShown;

    readonly AutoOpenedPagePolicy policy = new();

    protected override void OnCreated()
    {
        base.OnCreated();
        foreach (var definition in ScenePages.GetDefinitions(World))
            if (definition.QueueSettings is { } settings)
                controlledPagesProperties.Add(new(definition.Name, definition.IsPopup, settings.Priority, [], kind: settings.Kind));
    }

    protected override void AddEventListeners()
    {
        base.AddEventListeners();
        listeners
            .Add<OnTutorialChange>(_ => CheckQueue())
            .Add<OnLevelUp>(_ => policy.OnLevelUp())
            .Add<OnLoadingUI>(loading => HandleLoadingScreens(loading.showingLoadingScreens))
            .Add<OnCityBuildingDoingFeedbackChanged>(_ => CheckQueue());
    }

    /// <summary>Tells the policy when the player leaves the city or arrives there, and looks for a page that may open now.</summary>
    void HandleLoadingScreens(List<LoadingScreenType> shownScreens)
    {
        var wasLoadingScreenShown = isLoadingScreenShown;
        isLoadingScreenShown = shownScreens.Exists(LeadsToOtherPlace);
        if (isLoadingScreenShown)
            policy.OnCityLeft();
        else if (wasLoadingScreenShown)
            policy.OnCityEntered(World.Time.UnscaledSeconds);
        CheckQueue();
    }

    /// <summary>Returns whether a loading screen is shown while the player moves to another place, and not only during a request.</summary>
    static bool LeadsToOtherPlace(LoadingScreenType screen) =>
        screen is LoadingScreenType.FULL_SCREEN or LoadingScreenType.SCENE_AUCTION
            or LoadingScreenType.CLOUNDS_TRANSITION or LoadingScreenType.GATE_TRANSITION;

    protected override void OnStep()
    {
        var isTapStarting = World.Input.Touches is [{ State: TouchState.Began }, ..];
        if (!isTapStarting)
            return;

        // a player who taps on the city isn't interrupted by pages that open by themselves
        var isFollowingHaulCar = World.Scenes.Find<AnimatedTruckView>() is { IsPlayerWatching: true };
        if (CityPages.IsCityInView || isFollowingHaulCar)
            policy.SetPlayerBusy();
    }

    protected override void OnPageChanged(string from, string to)
    {
        var isFirstPageOfGame = from.Length == 0;
        if (isFirstPageOfGame)
            policy.OnGameStarted();

        var isInOtherPlace = !IsInCity(to);
        if (isInOtherPlace)
            policy.isFirstCityStay = false;

        var hasArrivedInCity = to == CityPages.Main && !IsInCity(from);
        if (hasArrivedInCity)
            policy.OnMainPageShown(World.Time.UnscaledSeconds);

        // the city is also visible behind the upgrade popup
        static bool IsInCity(string page) => CityPages.KeepsCityVisible(page) || page == CityPages.UpgradeBackground;
    }

    protected override void OnOpening(QueuedPageData page)
    {
        policy.OnPageOpened(page, World.Time.UnscaledSeconds);
        GuardOpenedPage(page).Forget();
    }

    /// <summary>Blocks accidental taps on a page that has just opened by itself. A less important popup that catches a tap opens again later.</summary>
    async Task GuardOpenedPage(QueuedPageData page)
    {
        var tapPosition = await AutoOpenedPopupTapBlocker.BlockTapsBrieflyAndGetLastTapPosition(isPopupStillOpen: IsPageOpenOverCity);
        var isImportant = page.kind is QueuedPageKind.Important or QueuedPageKind.MissedRewards;
        if (tapPosition is null || isImportant || !GameData.Pages.IsTopPopup(page.page))
            return;

        // the player was tapping on the city, and not on the popup
        PostponePopup(page);
        await RepeatTapOnCity(tapPosition.Value);
    }

    /// <summary>Returns whether a popup is open, or a page that replaces the city's main page.</summary>
    static bool IsPageOpenOverCity() => GameData.Pages.HasPopupOpen || GameData.Pages.currentPage != CityPages.Main;

    /// <summary>Closes a popup, and adds it to the queue again, so that it opens later.</summary>
    void PostponePopup(QueuedPageData popup)
    {
        policy.SetPlayerBusy();
        Send(new TriggerClosePopup());
        AddPageToQueue(popup.page, canAccumulate: false, popup.ignoreTutorial);
    }

    /// <summary>Repeats a tap that a popup has caught, as soon as the city accepts taps again.</summary>
    async Task RepeatTapOnCity(Vector2 position)
    {
        await HelperCore.WaitUntil(() => IsDestroyed || (World.Input.Touches.Count == 0 && CitySelectSystem.AcceptsTaps));
        if (IsDestroyed || !CityPages.IsCityInView)
            return;

        World.Input.AddEvent(new(InputKind.PointerDown, position));
        World.Input.AddEvent(new(InputKind.PointerUp, position));
    }

    /// <summary>Returns whether a waiting page may open now. If it only has to wait for the player, tries again a moment later.</summary>
    protected override bool CanOpen(QueuedPageData next)
    {
        TellPolicyAboutShownReward();
        if (!policy.CanOpenPage(next, World.Time.UnscaledSeconds) || IsSeasonPageBlocked(next))
            return false;

        if (MustWaitForPlayer(next))
        {
            // no event reports when the player is ready
            TryAgainLater();
            return false;
        }

        return !MustWaitForGame(next);
    }

    /// <summary>Calls <see cref="CanOpen"/> again a moment later.</summary>
    void TryAgainLater() => CheckQueue();

    /// <summary>Returns whether a page must wait for the end of a tutorial, an animation or a loading screen. An event reports each of these ends.</summary>
    bool MustWaitForGame(QueuedPageData page)
    {
        var isTutorialRunning = tutorialScriptable.Data.currentTutorial != TutorialStageType.None;
        var mustWaitForTutorial = isTutorialRunning && !page.ignoreTutorial;
        var isAnimationRunning = runtimeCityDoingFeedback.Data.IsRunning;
        return mustWaitForTutorial || isAnimationRunning || isLoadingScreenShown;
    }

    static bool IsSeasonPageBlocked(QueuedPageData page) =>
        page.IsAboutSeason && Array.Exists(IPopupBlocker.All, static blocker => blocker.BlocksSeasonResultPopups);

    /// <summary>If the player sees a reward now, some pages must wait until the player returns to the city again.</summary>
    void TellPolicyAboutShownReward()
    {
        if (Array.Exists(IPopupBlocker.All, static blocker => blocker.IsShowingReward))
            policy.hasShownRewardSinceReturn = true;
    }

    /// <summary>Returns whether a page must wait, because the player has just arrived in the city, touches the screen or is busy.</summary>
    bool MustWaitForPlayer(QueuedPageData page)
    {
        var mustLetPlayerLookAround = page.IsUnsolicited && policy.HasJustArrived(World.Time.UnscaledSeconds);
        return mustLetPlayerLookAround || World.Input.Touches.Count > 0 || IPopupBlocker.IsAnyActive || AreCloudsInFrontOfCity;
    }

    /// <summary>True until the clouds that hide the change from the loading screen to the city have left the screen.</summary>
    bool AreCloudsInFrontOfCity
    {
        get
        {
            var overlays = World.Scenes.Find<UILoadingScreen>()?.dictionaryLoadingScreen;
            return overlays?.GetValueOrDefault(LoadingScreenType.FULL_SCREEN)?.baseTransition is BehindCurtainTransition { IsMoving: true };
        }
    }
}
