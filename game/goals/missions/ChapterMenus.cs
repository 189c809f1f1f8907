namespace Vantor.UI;

/// <summary>The page that celebrates a completed chapter of missions. It also collects the reward for the chapter's last mission.</summary>
public sealed class MissionChapterCompletedMenu : Component
{
    public const string PageName = "IN_MISSION_CHAPTER_COMPLETED";

    const float ColourSeconds = 1.3f, ColourDelaySeconds = 0.5f, SecondsBetweenRockets = 0.45f;
    const int RocketCount = 5;

    MissionChapterAnnouncementView chapterView = null!;
    Task<bool>? collectTask;
    bool isContinuing;

    static PlayerMissionData Record => GameData.Get<RuntimePlayerMissionScriptable>().Data;

    public static void OpenPage(bool watchedAd)
    {
        var completed = World.Current.GetSingleton<CompletedChapter>();
        completed.ChapterOrder = Record.chapterOrder;
        completed.HasWatchedAd = watchedAd;
        Send(new TriggerOpenPopup(PageName, closeCurrentOpenPopup: true));
    }

    void Fill()
    {
        var settings = GameData.MissionSettings;
        var completed = World.GetSingleton<CompletedChapter>();
        if (settings.GetChapterByOrder(completed.ChapterOrder) is not { } chapter)
            return;

        isContinuing = false;
        chapterView.ShowChapter(chapter, ExpressionType.HAPPY);
        var factor = completed.HasWatchedAd ? GameData.EconomySettings.missionRewardMultiplier?.adMultiplier ?? 1 : 1;
        chapterView.rewardsGrid.FillRewards([.. (settings.GetRewards(chapter.GetLastMission().rewardId) ?? []).Select(reward => reward.Multiply(factor))]);
        chapterView.chapterPostcard.SetColour(0);

        // the player may already have the reward and the next chapter, if a mystery box was opened while the store covered this page
        collectTask = Record.chapterOrder != chapter.order ? Task.FromResult(true)
            : Record.CanCollectMission() ? CollectReward(completed) : null;
        StartRoutine(nameof(PlayCelebration), PlayCelebration());
    }

    /// <summary>
    /// Collects the reward and returns whether this worked. If the server refuses the request, the next attempt doesn't use the ad, because the same ad would
    /// be refused again.
    /// </summary>
    static async Task<bool> CollectReward(CompletedChapter completed)
    {
        var result = await Record.CollectMission(completed.HasWatchedAd, saveForLater: true);
        if (result is { isSuccess: false, response.HasNoServerAnswer: false })
            completed.HasWatchedAd = false;
        return result.isSuccess;
    }

    IEnumerator PlayCelebration()
    {
        yield return new WaitSeconds(ColourDelaySeconds);
        Send(new TriggerAudio(new PlayAudioData { audioClip = AudioList.GOALS_POSTCARD }));
        this.TweenValue(static () => 0, 1, chapterView.chapterPostcard.SetColour, ColourSeconds);
        for (var rocket = 0; rocket < RocketCount; rocket++)
        {
            chapterView.LaunchRocket();
            yield return new WaitSeconds(SecondsBetweenRockets);
        }
    }

    /// <summary>Adds the collected reward to the balances on the screen, and opens the page of the next chapter.
    /// If the reward couldn't be collected, opens the page with the missions, where the player can try again.</summary>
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
            HubTasksController.OpenBoard(HubTasksTab.MISSIONS);
    }

    public static UIPage Build(SceneObject canvas) =>
        MissionChapterAnnouncementView.BuildPage<MissionChapterCompletedMenu>(canvas, PageName, "chapter_completed", static (menu, page, buttons) =>
        {
            menu.chapterView = page;
            page.page.onEnterPage.Add(menu.Fill);
            buttons.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.HubTasks, "continue"), menu.Continue, 300)
                .PressOnEnterKey().PressOnBackKey();
        });

    /// <summary>
    /// Stores the completed chapter, and whether the player has watched an ad for a larger reward, so that both are still known when the page opens again.
    /// </summary>
    sealed class CompletedChapter
    {
        public int ChapterOrder = Record.chapterOrder;
        public bool HasWatchedAd;
    }
}

/// <summary>The page that introduces a new chapter of missions and its character.</summary>
public sealed class MissionChapterUnlockedMenu : Component
{
    public const string PageName = "IN_MISSION_CHAPTER_UNLOCKED";

    MissionChapterAnnouncementView chapterView = null!;

    public static bool HasIntroduced(MissionsChapterData chapter) => World.Current.GetSingleton<LastIntroducedChapter>().ChapterOrder == chapter.order;

    void Fill()
    {
        if (GameData.MissionSettings
            .GetChapterByOrder(GameData.Get<RuntimePlayerMissionScriptable>().Data.chapterOrder) is not { } chapter)
            return;

        World.GetSingleton<LastIntroducedChapter>().ChapterOrder = chapter.order;
        chapterView.ShowChapter(chapter, ExpressionType.NEUTRAL);
        chapterView.chapterPostcard.SetColour(0);
    }

    static void Close() => Send(new TriggerClosePopup(closeAllPopups: true));

    public static UIPage Build(SceneObject canvas) =>
        MissionChapterAnnouncementView.BuildPage<MissionChapterUnlockedMenu>(canvas, PageName, "chapter_unlocked", static (menu, page, buttons) =>
        {
            menu.chapterView = page;
            page.page.onEnterPage.Add(menu.Fill);
            buttons.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.HubTasks, "later"), Close, 220).PressOnBackKey();
            buttons.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.HubTasks, "see_missions"),
                static () => HubTasksController.OpenBoard(HubTasksTab.MISSIONS), 300).PressOnEnterKey();
        });

    /// <summary>Remembers which chapter's character was introduced last.</summary>
    sealed class LastIntroducedChapter
    {
        public int ChapterOrder;
    }
}

/// <summary>Opens the page that introduces a chapter when the player reaches its required level, unless that page has already been shown.</summary>
public sealed class MissionSystemController : Component
{
    readonly Listeners listeners = new();

    protected override void OnCreated() => listeners.Add<OnLevelUp>(static levelUp => CheckIfUnlockMissionChapter(levelUp));

    protected override void OnDestroyed() => listeners.RemoveAll();

    static void CheckIfUnlockMissionChapter(OnLevelUp levelUp)
    {
        var record = GameData.Get<RuntimePlayerMissionScriptable>().Data;
        if (record.HasMission() && GameData.MissionSettings.GetChapterByOrder(record.chapterOrder) is { order: > 1 } chapter
            && levelUp.oldLevel < chapter.minimumLevel && chapter.minimumLevel <= levelUp.newLevel && !MissionChapterUnlockedMenu.HasIntroduced(chapter))
            Send(new TriggerQueuedUIPage(MissionChapterUnlockedMenu.PageName, canAccumulate: false));
    }
}
