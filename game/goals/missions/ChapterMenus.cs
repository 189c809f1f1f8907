namespace Vantor.UI;

/// <summary>The page that celebrates a completed chapter of missions and collects the reward of its last mission.</summary>
public sealed class MissionChapterCompletedMenu : Component
{
    public const string PageName = "IN_MISSION_CHAPTER_COMPLETED";

    const float ColourTime = 1.3f, ColourDelay = 0.5f, RocketInterval = 0.45f;
    const int RocketCount = 5;

    /// <summary>
    /// Remembers that the player has watched an ad for a larger reward, also while the store is open and when he collects again after an error.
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
        var isRaised = World.GetSingleton<AdRewardBonus>().IsActive;
        var factor = isRaised ? DataContainers.Get<SettingsEconomyConfigScriptable>().Data.missionRewardMultiplier?.adMultiplier ?? 1 : 1;
        stage.rewards.FillRewards([.. (settings.GetRewards(chapter.GetLastMission().rewardId) ?? []).Select(reward => reward.Multiply(factor))]);
        stage.card.SetColour(0);
        collectTask = Record.CanCollectMission() ? Record.CollectMission(isRaised, saveForLater: true) : null;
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

    /// <summary>Applies the collected reward and opens the next chapter. If collecting failed, returns to the missions, where the reward still waits.</summary>
    void Continue()
    {
        if (!isContinuing)
            OpenNextPage().Forget();
    }

    async Task OpenNextPage()
    {
        isContinuing = true;
        var isPaid = collectTask is not null && await collectTask;
        if (isPaid)
        {
            Send(new TriggerCheckAndUpdate());
            await HelperCore.WaitForParticlesTask(UILoadingScreen.LoadingScreenType.INVISIBLE);
        }
        if (isPaid && Record.HasMission())
            Send(new TriggerOpenPopup(MissionChapterUnlockedMenu.PageName, closeCurrentOpenPopup: true));
        else
            HubTasksController.Open(HubTasksTab.MISSIONS);
    }

    public static UIPage Build(SceneObject canvas) =>
        ChapterPageLayout.Build<MissionChapterCompletedMenu>(canvas, PageName, "chapter_completed", static (menu, stage, buttons) =>
        {
            menu.stage = stage;
            stage.page.onEnterPage.Add(menu.Fill);
            buttons.ActionButton(ButtonStyle.Go, new LocalizedText(Texts.HubTasks, "continue"), menu.Continue, 300).PressOnEnter().PressOnBackKey();
        });
}

/// <summary>The page that introduces the character of a new chapter.</summary>
public sealed class MissionChapterUnlockedMenu : Component
{
    public const string PageName = "IN_MISSION_CHAPTER_UNLOCKED";

    /// <summary>Remembers the chapter whose character was introduced last.</summary>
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
        ChapterPageLayout.Build<MissionChapterUnlockedMenu>(canvas, PageName, "chapter_unlocked", static (menu, stage, buttons) =>
        {
            menu.stage = stage;
            stage.page.onEnterPage.Add(menu.Fill);
            buttons.ActionButton(ButtonStyle.Secondary, new LocalizedText(Texts.HubTasks, "later"), Close, 220).PressOnBackKey();
            buttons.ActionButton(ButtonStyle.Go, new LocalizedText(Texts.HubTasks, "see_missions"),
                static () => HubTasksController.Open(HubTasksTab.MISSIONS), 300).PressOnEnter();
        });
}

/// <summary>Opens the page of a new chapter when the player's new level unlocks it, unless the chapter's character has already been introduced.</summary>
public sealed class MissionSystemController : Component
{
    readonly Listeners listeners = new();

    protected override void OnCreated() => listeners.Add<OnLevelUp>(static up => CheckIfUnlockMissionChapter(up));

    protected override void OnDestroyed() => listeners.RemoveAll();

    static void CheckIfUnlockMissionChapter(OnLevelUp up)
    {
        var record = DataContainers.Get<RuntimePlayerMissionScriptable>().Data;
        if (record.HasMission() && DataContainers.Get<SettingsMissionsScriptable>().Data.GetChapterByOrder(record.chapterOrder) is { order: > 1 } chapter
            && up.oldLevel < chapter.minimumLevel && chapter.minimumLevel <= up.newLevel && !MissionChapterUnlockedMenu.HasIntroduced(chapter))
            Send(new TriggerQueuedUIPage(MissionChapterUnlockedMenu.PageName, canAccumulate: false));
    }
}
