namespace Vantor.UI;

/// <summary>The page that celebrates a completed chapter of missions and collects the reward of its last mission.</summary>
public sealed class MissionChapterCompletedMenu : Component
{
    public const string PageName = "IN_MISSION_CHAPTER_COMPLETED";

    const float ColourTime = 1.3f, BeforeColour = 0.5f, BetweenRockets = 0.45f;
    const int Rockets = 5;

    /// <summary>
    /// Remembers that the player has watched an ad for a larger reward, also while the store is open and when he collects again after an error.
    /// </summary>
    sealed class Raise
    {
        public bool IsDue;
    }

    ChapterStage stage = null!;
    Task<bool>? collectTask;
    bool isGoing;

    static PlayerMissionData Record => Containers.Get<RuntimePlayerMissionScriptable>().Data;

    public static void Open(bool watchedAd)
    {
        World.Current.Slot<Raise>().IsDue = watchedAd;
        Send(new TriggerOpenPopup(PageName, closeCurrentOpenPopup: true));
    }

    void Fill()
    {
        var settings = Containers.Get<SettingsMissionsScriptable>().Data;
        if (settings.GetChapterByOrder(Record.chapterOrder) is not { } chapter)
            return;
        isGoing = false;
        stage.Fill(chapter, ExpressionType.HAPPY);
        var isRaised = World.Slot<Raise>().IsDue;
        var factor = isRaised ? Containers.Get<SettingsEconomyConfigScriptable>().Data.missionRewardMultiplier?.adMultiplier ?? 1 : 1;
        stage.rewards.FillRewards([.. (settings.GetRewards(chapter.GetLastMission().rewardId) ?? []).Select(reward => reward.Times(factor))]);
        stage.card.SetColour(0);
        collectTask = Record.CanCollectMission() ? Record.CollectMission(isRaised, saveForLater: true) : null;
        StartRoutine(nameof(Celebrate), Celebrate());
    }

    IEnumerator Celebrate()
    {
        yield return new WaitSeconds(BeforeColour);
        Send(new TriggerAudio(new PlayAudioData { audioClip = AudioList.GOALS_POSTCARD }));
        this.TweenValue(static () => 0, 1, stage.card.SetColour, ColourTime);
        for (var rocket = 0; rocket < Rockets; rocket++)
        {
            stage.Launch();
            yield return new WaitSeconds(BetweenRockets);
        }
    }

    /// <summary>Applies the collected reward and opens the next chapter. If collecting failed, returns to the missions, where the reward still waits.</summary>
    void Continue()
    {
        if (!isGoing)
            GoOn().Forget();
    }

    async Task GoOn()
    {
        isGoing = true;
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

    public static UIPage Build(SceneObject canvas) => ChapterStage.Build<MissionChapterCompletedMenu>(canvas, PageName, "chapter_completed", static (menu, stage, buttons) =>
    {
        menu.stage = stage;
        stage.page.onEnterPage.Add(menu.Fill);
        buttons.ActionButton(Style.Go, new LocalizedText(Texts.HubTasks, "continue"), menu.Continue, 300).OnEnter().OnBack();
    });
}

/// <summary>The page that introduces the character of a new chapter.</summary>
public sealed class MissionChapterUnlockedMenu : Component
{
    public const string PageName = "IN_MISSION_CHAPTER_UNLOCKED";

    /// <summary>Remembers the chapter whose character was introduced last.</summary>
    sealed class Introduced
    {
        public int Chapter;
    }

    ChapterStage stage = null!;

    public static bool Knows(MissionsChapterData chapter) => World.Current.Slot<Introduced>().Chapter == chapter.order;

    void Fill()
    {
        if (Containers.Get<SettingsMissionsScriptable>().Data.GetChapterByOrder(Containers.Get<RuntimePlayerMissionScriptable>().Data.chapterOrder) is not { } chapter)
            return;
        World.Slot<Introduced>().Chapter = chapter.order;
        stage.Fill(chapter, ExpressionType.NEUTRAL);
        stage.card.SetColour(0);
    }

    static void Close() => Send(new TriggerClosePopup(closeAllPopups: true));

    public static UIPage Build(SceneObject canvas) => ChapterStage.Build<MissionChapterUnlockedMenu>(canvas, PageName, "chapter_unlocked", static (menu, stage, buttons) =>
    {
        menu.stage = stage;
        stage.page.onEnterPage.Add(menu.Fill);
        buttons.ActionButton(Style.Quiet, new LocalizedText(Texts.HubTasks, "later"), Close, 220).OnBack();
        buttons.ActionButton(Style.Go, new LocalizedText(Texts.HubTasks, "see_missions"), static () => HubTasksController.Open(HubTasksTab.MISSIONS), 300).OnEnter();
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
        var record = Containers.Get<RuntimePlayerMissionScriptable>().Data;
        if (record.HasMission() && Containers.Get<SettingsMissionsScriptable>().Data.GetChapterByOrder(record.chapterOrder) is { order: > 1 } chapter
            && up.oldLevel < chapter.minimumLevel && chapter.minimumLevel <= up.newLevel && !MissionChapterUnlockedMenu.Knows(chapter))
            Send(new TriggerQueuedUIPage(MissionChapterUnlockedMenu.PageName, canAccumulate: false));
    }
}
