namespace Vantor;

/// <summary>Opens the page for a new player level as soon as the player is in the city and no tutorial is running.</summary>
public class LevelUpController : Component
{
    public const string IN_LEVEL_UP_PAGE = "IN_LEVEL_UP";

    public AddressableScriptableReference<RuntimeLevelUpScriptable> levelUpScriptableReference = new();
    public AddressableScriptableReference<RuntimePlayerTutorialScriptable> playerTutorialScriptable = new();

    readonly Listeners listeners = new();
    CityBuildingRootTag? cityBuildingRootTag;
    bool isTriggerLevelUp, hasNewLevel;

    RuntimeLevelUpData LevelUp => levelUpScriptableReference.Value.Data;

    static List<int> UncollectedLevels => GameData.Player.owedLevels.levels;

    /// <summary>One level-up that covers all levels with uncollected rewards, and contains all these rewards.</summary>
    static LevelUpData UncollectedLevelUp => new(UncollectedLevels.Max(), UncollectedLevels.Min() - 1,
        [.. UncollectedLevels.SelectMany(GameData.Get<SettingsPlayerLevelScriptable>().Data.GetRewards)]);

    protected override void OnCreated() => listeners
        .Add<TriggerLevelUpFeedback>(DoLevelUpFeedback)
        .Add<OnLevelUp>(static _ => RemoveQueuedLevelUpPage())
        .Add<TriggerClosePopup>(_ => RequeueLevelUpPage());

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnStarted() => StartRoutine(ShowUncollectedLevels());

    /// <summary>Opens the level-up page after the start of the game if there are still uncollected rewards of earlier level-ups.</summary>
    IEnumerator ShowUncollectedLevels()
    {
        yield return new WaitUntil(static () => GameData.City.isCityLoaded);
        if (UncollectedLevels.Count == 0 || hasNewLevel)
            yield break;
        isTriggerLevelUp = true;
        Initialize(UncollectedLevelUp);
    }

    void DoLevelUpFeedback(TriggerLevelUpFeedback e)
    {
        isTriggerLevelUp = hasNewLevel = true;
        UncollectedLevels.AddRange(Enumerable.Range(e.levelUpData.oldLevel + 1, Math.Max(0, e.levelUpData.newLevel - e.levelUpData.oldLevel))
            .Except(UncollectedLevels).ToArray());
        Initialize(UncollectedLevelUp);
    }

    public void Initialize(LevelUpData levelUpData)
    {
        LevelUp.SetLevelUp(levelUpData);
        CheckIsTriggerLevelUp();
    }

    protected override void OnStep() => CheckIsTriggerLevelUp();

    void CheckIsTriggerLevelUp()
    {
        if (!ValidadeLevelUp())
            return;
        isTriggerLevelUp = false;
        OpenLevelUp();
    }

    public bool ValidadeLevelUp() => isTriggerLevelUp && LevelUp.IsAvailableToLevelUp()
        && playerTutorialScriptable.Value.Data.currentTutorial == TutorialStageType.None && CheckSceneIsLoaded();

    bool CheckSceneIsLoaded()
    {
        if (!HelperCore.IsFeatureEnabled(FeatureToggle.NOT_UNLOAD_CITY_BUILDING))
            return World.Scenes.Active?.Name == GameSceneNames.City;
        cityBuildingRootTag = cityBuildingRootTag.NullIfDestroyed() ?? World.Scenes.Find<CityBuildingRootTag>(withInactive: true);
        return cityBuildingRootTag?.Object.IsActiveInHierarchy == true;
    }

    /// <summary>Queues the level-up page again if another popup has closed it before the rewards were collected.</summary>
    void RequeueLevelUpPage()
    {
        if (LevelUp.IsAvailableToLevelUp() && !isTriggerLevelUp && !GameData.Pages.popupStack.Contains(IN_LEVEL_UP_PAGE))
            QueueLevelUpPage();
    }

    /// <summary>Removes a level-up page that is still queued, because the player has already collected the rewards of all new levels.</summary>
    static void RemoveQueuedLevelUpPage()
    {
        UncollectedLevels.Clear();
        EventManager.Instance.DispatchEvent(new TriggerCancelQueuedUIPage(IN_LEVEL_UP_PAGE));
    }

    static void QueueLevelUpPage() => EventManager.Instance.QueueEventUntilThereIsListener(new TriggerQueuedUIPage(IN_LEVEL_UP_PAGE, false));

    public void OpenLevelUp()
    {
        QueueLevelUpPage();
        EventManager.Instance.QueueEventUntilThereIsListener(new TriggerGameReview());
    }
}
