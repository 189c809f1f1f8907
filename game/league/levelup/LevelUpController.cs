namespace Vantor;

/// <summary>Opens the page for a new player level as soon as the player is in the city and no tutorial is running.</summary>
public class LevelUpController : Component
{
    public const string IN_LEVEL_UP_PAGE = "IN_LEVEL_UP";

    public AddressableScriptableReference<RuntimeLevelUpScriptable> levelUpScriptableReference = new();
    public AddressableScriptableReference<RuntimePlayerTutorialScriptable> playerTutorialScriptable = new();

    readonly Listeners listeners = new();
    CityBuildingRootTag? cityBuildingRootTag;

    /// <summary>True if the level-up page must open as soon as this is possible.</summary>
    bool isTriggerLevelUp;

    /// <summary>True if the player has reached a new level since the start of the game.</summary>
    bool hasNewLevel;

    RuntimeLevelUpData LevelUp => levelUpScriptableReference.Value.Data;

    static List<int> UncollectedLevels => GameData.Player.owedLevels.levels;

    /// <summary>One level-up that covers all levels with uncollected rewards, and contains all these rewards.</summary>
    static LevelUpData UncollectedLevelUp
    {
        get
        {
            var rewards = UncollectedLevels.SelectMany(GameData.Get<SettingsPlayerLevelScriptable>().Data.GetRewards);
            return new(newLevel: UncollectedLevels.Max(), oldLevel: UncollectedLevels.Min() - 1, [.. rewards]);
        }
    }

    protected override void OnCreated()
    {
        // the top bar shows the player's real level again, if the game was restarted before the page about a new level has opened
        GameData.Get<RuntimeTopHudScriptable>().Data.levelBeforePresentation = null;

        listeners
            .Add<TriggerLevelUpFeedback>(DoLevelUpFeedback)
            .Add<OnLevelUp>(static _ => OnRewardsCollected())
            .Add<TriggerClosePopup>(_ => ReopenClosedLevelUpPage());
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnStarted() => StartRoutine(ShowUncollectedLevelsAfterStart());

    /// <summary>Opens the level-up page after the start of the game if there are still uncollected rewards of earlier level-ups.</summary>
    IEnumerator ShowUncollectedLevelsAfterStart()
    {
        yield return new WaitUntil(static () => GameData.City.isCityLoaded);

        // if the player has reached a new level meanwhile, its page also shows the earlier levels
        if (UncollectedLevels.Count == 0 || hasNewLevel)
            yield break;

        // the top bar shows the new level only after its page
        GameData.Get<RuntimeTopHudScriptable>().Data.levelBeforePresentation = UncollectedLevelUp.oldLevel;
        Send(new TriggerUpdateAllUpdatableValueEvent());
        ShowUncollectedLevels();
    }

    /// <summary>Called when the player has reached one or more new levels. Adds them to the levels with uncollected rewards, and shows all of these.</summary>
    void DoLevelUpFeedback(TriggerLevelUpFeedback trigger)
    {
        hasNewLevel = true;
        GameData.Get<RuntimeTopHudScriptable>().Data.levelBeforePresentation ??= trigger.levelUpData.oldLevel;
        for (var level = trigger.levelUpData.oldLevel + 1; level <= trigger.levelUpData.newLevel; level++)
            if (!UncollectedLevels.Contains(level))
                UncollectedLevels.Add(level);
        ShowUncollectedLevels();
    }

    /// <summary>Lets one page open for all levels with uncollected rewards, as soon as this is possible.</summary>
    void ShowUncollectedLevels()
    {
        isTriggerLevelUp = true;
        Initialize(UncollectedLevelUp);
    }

    /// <summary>Lets the page for a level-up open, at once or as soon as this is possible.</summary>
    public void Initialize(LevelUpData levelUpData)
    {
        LevelUp.SetLevelUp(levelUpData);
        CheckIsTriggerLevelUp();
    }

    protected override void OnStep() => CheckIsTriggerLevelUp();

    /// <summary>Opens the level-up page if a level-up is waiting and the page can open now.</summary>
    void CheckIsTriggerLevelUp()
    {
        if (!ValidadeLevelUp())
            return;

        isTriggerLevelUp = false;
        OpenLevelUp();
    }

    /// <summary>Returns true if a level-up is waiting, and its page can open now.</summary>
    public bool ValidadeLevelUp()
    {
        if (!isTriggerLevelUp || !LevelUp.IsAvailableToLevelUp())
            return false;

        var isTutorialRunning = playerTutorialScriptable.Value.Data.currentTutorial != TutorialStageType.None;
        return !isTutorialRunning && CheckSceneIsLoaded();
    }

    /// <summary>Returns true if the player is in the city.</summary>
    bool CheckSceneIsLoaded()
    {
        var isCityAlwaysLoaded = HelperCore.IsFeatureEnabled(FeatureToggle.NOT_UNLOAD_CITY_BUILDING);
        return isCityAlwaysLoaded ? IsCitySwitchedOn() : World.Scenes.Active?.Name == GameSceneNames.City;
    }

    /// <summary>Returns whether the city's objects are active. If the city always stays loaded, they are inactive while the player is elsewhere.</summary>
    bool IsCitySwitchedOn()
    {
        cityBuildingRootTag = cityBuildingRootTag.NullIfDestroyed() ?? World.Scenes.Find<CityBuildingRootTag>(withInactive: true);
        return cityBuildingRootTag?.Object.IsActiveInHierarchy == true;
    }

    /// <summary>Queues the level-up page again if it was closed before the player has collected the rewards. Called when any popup closes.</summary>
    void ReopenClosedLevelUpPage()
    {
        var hasUncollectedRewards = LevelUp.IsAvailableToLevelUp();
        var isPageOpen = GameData.Pages.popupStack.Contains(IN_LEVEL_UP_PAGE);
        if (hasUncollectedRewards && !isTriggerLevelUp && !isPageOpen)
            QueueLevelUpPage();
    }

    /// <summary>Called when the player has collected the rewards of all new levels. Removes a level-up page that is still queued.</summary>
    static void OnRewardsCollected()
    {
        UncollectedLevels.Clear();
        EventManager.Instance.DispatchEvent(new TriggerCancelQueuedUIPage(IN_LEVEL_UP_PAGE));
    }

    static void QueueLevelUpPage() =>
        EventManager.Instance.QueueEventUntilThereIsListener(new TriggerQueuedUIPage(IN_LEVEL_UP_PAGE, canAccumulate: false));

    /// <summary>Opens the level-up page. Then the player may be asked to rate the game.</summary>
    public void OpenLevelUp()
    {
        QueueLevelUpPage();
        EventManager.Instance.QueueEventUntilThereIsListener(new TriggerGameReview());
    }
}
