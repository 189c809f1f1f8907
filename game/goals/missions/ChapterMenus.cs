namespace Vantor.UI;

/// <summary>The page that celebrates a completed chapter of missions. It also collects the reward for the chapter's last mission.</summary>
public sealed class MissionChapterCompletedMenu : Component
{
    public const string PageName = "IN_MISSION_CHAPTER_COMPLETED";

    const float ColourSeconds = 1.3f, ColourDelaySeconds = 0.5f, SecondsBetweenRockets = 0.45f;
    const float CheerHeight = 26, CheerStretch = 0.02f;

    /// <summary>The postcard leaves when the icons of the rewards set off, because they fly over its place.</summary>
    const float PostcardSeconds = 0.15f, RewardSeconds = 0.6f;
    const int RocketCount = 5;

    MissionChapterAnnouncementView chapterView = null!;

    /// <summary>Its result is true if the player has the reward at the end.</summary>
    Task<bool> collectTask = Task.FromResult(false);
    bool isContinuing;

    /// <summary>The rewards and the button, which disappear when the player continues.</summary>
    CanvasGroupTransition[] partsUntilContinue = [];

    /// <param name="watchedAd">True if the player has watched an ad for a larger reward.</param>
    public static void OpenPage(bool watchedAd)
    {
        var completed = World.Current.GetSingleton<CompletedChapter>();
        completed.ChapterOrder = GameData.PlayerMission.chapterOrder;
        completed.HasWatchedAd = watchedAd;
        Send(new TriggerOpenPopup(PageName, closeCurrentOpenPopup: true));
    }

    /// <summary>Shows the completed chapter, and collects the reward for its last mission.</summary>
    void Fill()
    {
        var completed = World.GetSingleton<CompletedChapter>();
        var chapter = GameData.MissionSettings.GetChapterByOrder(completed.ChapterOrder);
        if (chapter is null)
            return;

        isContinuing = false;
        foreach (var part in partsUntilContinue)
            part.SetState(doEnable: true);
        chapterView.ShowChapter(chapter, ExpressionType.HAPPY);
        chapterView.rewardsGrid.FillRewards(GetRewards(chapter, completed.HasWatchedAd));

        // the postcard is grey until PlayCelebration colours it
        chapterView.chapterPostcard.SetColour(saturation: 0);
        collectTask = CollectRewardOnce(chapter, completed);
        StartRoutine(nameof(PlayCelebration), PlayCelebration());
    }

    /// <summary>Collects the reward, unless the player already has it. Returns whether the player has the reward at the end.</summary>
    static Task<bool> CollectRewardOnce(MissionsChapterData chapter, CompletedChapter completed)
    {
        // together with the reward, the player gets the next chapter
        var hasReward = GameData.PlayerMission.chapterOrder != chapter.order;
        if (hasReward)
            return Task.FromResult(true);

        var canCollect = GameData.PlayerMission.CanCollectMission();
        return canCollect ? CollectReward(completed) : Task.FromResult(false);
    }

    /// <summary>Returns the rewards for the last mission of a chapter. They are larger if the player has watched an ad.</summary>
    static RewardValueDataWithString[] GetRewards(MissionsChapterData chapter, bool watchedAd)
    {
        var rewards = GameData.MissionSettings.GetRewards(chapter.GetLastMission().rewardId) ?? [];
        var adMultiplier = GameData.EconomySettings.missionRewardMultiplier?.adMultiplier ?? 1;
        var factor = watchedAd ? adMultiplier : 1;
        return [.. rewards.Select(reward => reward.Multiply(factor))];
    }

    /// <summary>
    /// Collects the reward and returns whether this worked. If the server refuses the request, the next attempt doesn't use the ad, because the same ad would
    /// be refused again.
    /// </summary>
    static async Task<bool> CollectReward(CompletedChapter completed)
    {
        var result = await GameData.PlayerMission.CollectMission(completed.HasWatchedAd, saveForLater: true);
        var isRefusedByServer = !result.isSuccess && !result.response.HasNoServerResponse;
        if (isRefusedByServer)
            completed.HasWatchedAd = false;
        return result.isSuccess;
    }

    /// <summary>Colours the grey postcard of the chapter, and launches fireworks.</summary>
    IEnumerator PlayCelebration()
    {
        yield return new WaitSeconds(ColourDelaySeconds);
        HelperCore.TriggerAudio(AudioList.GOALS_POSTCARD);
        chapterView.character.Object.TweenCheering(hopCount: 2, CheerHeight, CheerStretch);
        this.TweenValue(static () => 0, 1, chapterView.chapterPostcard.SetColour, ColourSeconds);
        for (var rocket = 0; rocket < RocketCount && !isContinuing; rocket++)
        {
            chapterView.LaunchRocket();
            yield return new WaitSeconds(SecondsBetweenRockets);
        }
    }

    /// <summary>Adds the collected reward to the balances on the screen, and opens the page of the next chapter.
    /// If the reward couldn't be collected, opens the page with the missions, where the player can try again.</summary>
    async Task Continue()
    {
        if (isContinuing)
            return;

        isContinuing = true;
        foreach (var part in partsUntilContinue)
            part.Hide();
        chapterView.FadeFireworksOut();

        var isCollected = await collectTask;
        if (isCollected)
            await ShowCollectedReward();

        var hasNextChapter = isCollected && GameData.PlayerMission.HasMission();
        if (hasNextChapter)
        {
            await chapterView.LetCharacterLeave();
            Send(new TriggerOpenPopup(MissionChapterUnlockedMenu.PageName, closeCurrentOpenPopup: true));
        }
        else
            HubTasksController.OpenBoard(HubTasksTab.MISSIONS);
    }

    /// <summary>
    /// Applies the server's response, which CollectReward has delayed. The task ends while the rewards fly to the balances.
    /// </summary>
    Task ShowCollectedReward()
    {
        chapterView.rewardsGrid.LetRewardsFlyFromCells();
        HelperCore.ApplyDelayedUpdates();

        chapterView.LetChapterLeave(PostcardSeconds);
        chapterView.character.Object.TweenCheering(hopCount: 1, CheerHeight, CheerStretch);

        // the invisible loading screen keeps taps away meanwhile
        return HelperCore.WaitForParticlesTask(UILoadingScreen.LoadingScreenType.INVISIBLE, RewardSeconds);
    }

    public static UIPage Build(SceneObject canvas)
    {
        var page = MissionChapterAnnouncementView.BuildPage<MissionChapterCompletedMenu>(canvas, PageName, "chapter_completed", static (menu, view, buttons) =>
        {
            menu.chapterView = view;
            menu.partsUntilContinue = [view.rewardsGrid.Object.Add<CanvasGroupTransition>(), buttons.Add<CanvasGroupTransition>()];
            view.page.onEnterPage.Add(menu.Fill);
            buttons.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.HubTasks, "continue"), () => menu.Continue().Forget(), 300)
                .PressOnEnterKey().PressOnBackKey();
        });

        // the content of the page fades separately from its window, which also contains the night sky
        const float delaySeconds = 0.2f;
        var windowFade = page.Object.Get<CanvasGroupTransition>()!;
        var content = page.Object.Find("content")!;
        page.transitions = [.. page.transitions, content.AddFadeTransition()];
        var contentFade = content.Get<CanvasGroupTransition>()!;

        // when the page opens, the content appears only when the sky covers the notice board
        contentFade.enterDelay = delaySeconds;

        // when the page closes, the sky stays until that of the next page covers the city
        windowFade.exitDelay = delaySeconds;
        return page;
    }

    /// <summary>
    /// Stores the completed chapter, and whether the player has watched an ad for a larger reward, so that both are still known when the page opens again.
    /// </summary>
    sealed class CompletedChapter
    {
        public int ChapterOrder = GameData.PlayerMission.chapterOrder;
        public bool HasWatchedAd;
    }
}

/// <summary>The page that introduces a new chapter of missions and its character.</summary>
public sealed class MissionChapterUnlockedMenu : Component
{
    public const string PageName = "IN_MISSION_CHAPTER_UNLOCKED";

    MissionChapterAnnouncementView chapterView = null!;

    public static bool HasIntroduced(MissionsChapterData chapter) => World.Current.GetSingleton<LastIntroducedChapter>().ChapterOrder == chapter.order;

    void MarkAsIntroduced(MissionsChapterData chapter) => World.GetSingleton<LastIntroducedChapter>().ChapterOrder = chapter.order;

    /// <summary>Shows the player's current chapter, which is new.</summary>
    void Fill()
    {
        var chapter = GameData.MissionSettings.GetChapterByOrder(GameData.PlayerMission.chapterOrder);
        if (chapter is null)
            return;

        MarkAsIntroduced(chapter);
        chapterView.ShowChapter(chapter, ExpressionType.NEUTRAL);
        chapterView.LetContentEnter();

        // only the postcards of completed chapters are coloured
        chapterView.chapterPostcard.SetColour(saturation: 0);
    }

    static void Close() => Send(new TriggerClosePopup(closeAllPopups: true));

    public static UIPage Build(SceneObject canvas)
    {
        var page = MissionChapterAnnouncementView.BuildPage<MissionChapterUnlockedMenu>(canvas, PageName, "chapter_unlocked", static (menu, page, buttons) =>
        {
            menu.chapterView = page;
            page.page.onEnterPage.Add(menu.Fill);
            buttons.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.HubTasks, "later"), Close, 220).PressOnBackKey();
            buttons.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.HubTasks, "see_missions"),
                static () => HubTasksController.OpenBoard(HubTasksTab.MISSIONS), 300).PressOnEnterKey();
        });

        return page;
    }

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

    /// <summary>Opens the page about the player's chapter if the new level has just unlocked it. The first chapter has no such page.</summary>
    static void CheckIfUnlockMissionChapter(OnLevelUp levelUp)
    {
        if (!GameData.PlayerMission.HasMission())
            return;

        var chapter = GameData.MissionSettings.GetChapterByOrder(GameData.PlayerMission.chapterOrder);
        if (chapter is null)
            return;

        var isFirstChapter = chapter.order <= 1;
        var isUnlockedNow = levelUp.oldLevel < chapter.minimumLevel && levelUp.newLevel >= chapter.minimumLevel;
        var wasPageShown = MissionChapterUnlockedMenu.HasIntroduced(chapter);
        if (!isFirstChapter && isUnlockedNow && !wasPageShown)
            Send(new TriggerQueuedUIPage(MissionChapterUnlockedMenu.PageName, canAccumulate: false));
    }
}
