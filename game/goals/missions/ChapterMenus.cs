namespace Vantor.UI;

/// <summary>The page that celebrates a completed chapter of missions. It also collects the reward for the chapter's last mission.</summary>
public sealed class MissionChapterCompletedMenu : Component
{
    public const string PageName = "IN_MISSION_CHAPTER_COMPLETED";

    const float ColourTime = 1.3f, ColourDelay = 0.5f, RocketInterval = 0.45f;
    const int RocketCount = 5;

    /// <summary>
    /// Remembers that the player has watched an ad for a larger reward. This is still known if the page is opened again, for example after an error or a visit
    /// to the store.
    /// </summary>
    sealed class AdRewardBonus
    {
        public bool IsActive;
    }

    ChapterPageLayout stage = null!;
    Task<bool>? collectTask;
    bool isContinuing;

    static PlayerMissionData Record => DataContainers.Get<RuntimePlayerMissionScriptable>().Data;

    public static void Open(bool watchedAd)
    {
        World.Current.GetSingleton<AdRewardBonus>().IsActive = watchedAd;
        Send(new TriggerOpenPopup(PageName, closeCurrentOpenPopup: true));
    }

    void Fill()
    {
        var settings = DataContainers.Get<SettingsMissionsScriptable>().Data;
        if (settings.GetChapterByOrder(Record.chapterOrder) is not { } chapter)
            return;
        isContinuing = false;
        stage.Fill(chapter, ExpressionType.HAPPY);
        var hasAdBonus = World.GetSingleton<AdRewardBonus>().IsActive;
        var factor = hasAdBonus ? DataContainers.Get<SettingsEconomyConfigScriptable>().Data.missionRewardMultiplier?.adMultiplier ?? 1 : 1;
        stage.rewards.FillRewards([.. (settings.GetRewards(chapter.GetLastMission().rewardId) ?? []).Select(reward => reward.Multiply(factor))]);
        stage.card.SetColour(0);
        collectTask = Record.CanCollectMission() ? Record.CollectMission(hasAdBonus, saveForLater: true) : null;
        StartRoutine(nameof(Celebrate), Celebrate());
    }

    IEnumerator Celebrate()
    {
        yield return new WaitSeconds(ColourDelay);
        Send(new TriggerAudio(new PlayAudioData { audioClip = AudioList.GOALS_POSTCARD }));
        this.TweenValue(static () => 0, 1, stage.card.SetColour, ColourTime);
        for (var rocket = 0; rocket < RocketCount; rocket++)
        {
            stage.LaunchRocket();
            yield return new WaitSeconds(RocketInterval);
        }
    }

    /// <summary>
    /// Shows the collected reward on the balances and opens the page of the next chapter. If the reward couldn't be collected, opens the page with the
    /// missions, where the player can try again.
    /// </summary>
    void Continue()
    {
        if (!isContinuing)
            OpenNextPage().Forget();
    }

    async Task OpenNextPage()
    {
        isContinuing = true;
        var isCollected = collectTask is not null && await collectTask;
        if (isCollected)
        {
            Send(new TriggerCheckAndUpdate());
            await HelperCore.WaitForParticlesTask(UILoadingScreen.LoadingScreenType.INVISIBLE);
        }
        if (isCollected && Record.HasMission())
            Send(new TriggerOpenPopup(MissionChapterUnlockedMenu.PageName, closeCurrentOpenPopup: true));
        else
            HubTasksController.Open(HubTasksTab.MISSIONS);
    }

    public static UIPage Build(SceneObject canvas) =>
        ChapterPageLayout.Build<MissionChapterCompletedMenu>(canvas, PageName, "chapter_completed", static (menu, page, buttons) =>
        {
            menu.stage = page;
            page.page.onEnterPage.Add(menu.Fill);
            buttons.ActionButton(ButtonStyle.Go, new LocalizedText(Texts.HubTasks, "continue"), menu.Continue, 300).PressOnEnter().PressOnBackKey();
        });
}

/// <summary>The page that introduces a new chapter of missions and its character.</summary>
public sealed class MissionChapterUnlockedMenu : Component
{
    public const string PageName = "IN_MISSION_CHAPTER_UNLOCKED";

    /// <summary>Remembers which chapter's character was introduced last.</summary>
    sealed class LastIntroducedChapter
    {
        public int Chapter;
    }

    ChapterPageLayout stage = null!;

    public static bool HasIntroduced(MissionsChapterData chapter) => World.Current.GetSingleton<LastIntroducedChapter>().Chapter == chapter.order;

    void Fill()
    {
        if (DataContainers.Get<SettingsMissionsScriptable>().Data
            .GetChapterByOrder(DataContainers.Get<RuntimePlayerMissionScriptable>().Data.chapterOrder) is not { } chapter)
            return;
        World.GetSingleton<LastIntroducedChapter>().Chapter = chapter.order;
        stage.Fill(chapter, ExpressionType.NEUTRAL);
        stage.card.SetColour(0);
    }

    static void Close() => Send(new TriggerClosePopup(closeAllPopups: true));

    public static UIPage Build(SceneObject canvas) =>
        ChapterPageLayout.Build<MissionChapterUnlockedMenu>(canvas, PageName, "chapter_unlocked", static (menu, page, buttons) =>
        {
            menu.stage = page;
            page.page.onEnterPage.Add(menu.Fill);
            buttons.ActionButton(ButtonStyle.Secondary, new LocalizedText(Texts.HubTasks, "later"), Close, 220).PressOnBackKey();
            buttons.ActionButton(ButtonStyle.Go, new LocalizedText(Texts.HubTasks, "see_missions"),
                static () => HubTasksController.Open(HubTasksTab.MISSIONS), 300).PressOnEnter();
        });
}

/// <summary>Opens the page that introduces a chapter when the player reaches its required level, unless that page has already been shown.</summary>
public sealed class MissionSystemController : Component
{
    readonly Listeners listeners = new();

    protected override void OnCreated() => listeners.Add<OnLevelUp>(static levelUp => CheckIfUnlockMissionChapter(levelUp));

    protected override void OnDestroyed() => listeners.RemoveAll();

    static void CheckIfUnlockMissionChapter(OnLevelUp levelUp)
    {
        var record = DataContainers.Get<RuntimePlayerMissionScriptable>().Data;
        if (record.HasMission() && DataContainers.Get<SettingsMissionsScriptable>().Data.GetChapterByOrder(record.chapterOrder) is { order: > 1 } chapter
            && levelUp.oldLevel < chapter.minimumLevel && chapter.minimumLevel <= levelUp.newLevel && !MissionChapterUnlockedMenu.HasIntroduced(chapter))
            Send(new TriggerQueuedUIPage(MissionChapterUnlockedMenu.PageName, canAccumulate: false));
    }
}
