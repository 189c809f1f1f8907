using Vantor.Missions;

namespace Vantor.UI;

/// <summary>The notice board's page for missions. It shows the current mission, the character who gives it to the player, and the following missions.</summary>
public partial class MissionController : Component
{
    const float StampSeconds = 0.16f, SheetMoveSeconds = 0.45f;

    public BaseTransition missionTransition = null!, noMissionTransition = null!;
    public UICharacter missionCharacter = null!, nextChapterCharacter = null!;
    public RequiredLevelCard requiredLevelCard = null!;
    public UIMissionChapter missionChapterUI = null!, missionNextChapterUI = null!;
    public Text contextMissionText = null!, noMissionText = null!;
    public SceneObject missionSheet = null!, doneStamp = null!, hardTag = null!;
    public Text descriptionText = null!;
    public ValueBar missionBar = null!;
    public RewardsGridView rewardsView = null!;
    public ButtonUI goButton = null!, collectButton = null!;
    public AdButton collectAdButton = null!;
    public Text[] nextMissionTexts = [];
    public TrailController trail = null!;

    readonly Listeners listeners = new();
    int lastChapterOrderTrail;
    bool isCollecting;

    static PlayerMissionData Record => GameData.Get<RuntimePlayerMissionScriptable>().Data;

    static SettingsMissionsData Settings => GameData.MissionSettings;

    /// <summary>The mission that the page shows, or null if there is none.</summary>
    public MissionBase? mission { get; private set; }

    public void OnEnterPage()
    {
        listeners.Add<OnPlayerMissionChange>(_ => FillMission());
        FillMission();
        missionSheet.AnimateSwing();
    }

    public void OnClosePage()
    {
        listeners.RemoveAll();
        if (!Record.IsNew())
            return;

        Record.MarkIsNew(false);
        Send(new OnPlayerMissionChange(Record));
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Shows the player's current mission. Does nothing while the animation of a collected mission is running.
    /// After the animation, this method is called again.</summary>
    void FillMission()
    {
        if (isCollecting)
            return;

        mission = Record.HasMission() ? Record.CreateMission() : null;
        missionTransition.DoTween(mission is not null);
        noMissionTransition.DoTween(mission is null);
        if (mission is not null)
            FillPlayerMission(mission);
        else
            ShowNextChapter();
    }

    void FillPlayerMission(MissionBase current)
    {
        var chapter = current.missionsChapterData;
        var data = current.settingsMissionData;
        missionCharacter.FillCharacter(chapter.character, Record.CanCollectMission() ? ExpressionType.HAPPY : ExpressionType.NEUTRAL).Forget();
        contextMissionText.Content = current.GetMissionContextText();
        descriptionText.Content = current.GetMissionDescriptionText();
        missionBar.SetValues(Record.progress, Record.goal);
        rewardsView.FillRewards(current.rewards);
        hardTag.SetActive(data.isHard);
        goButton.Object.SetActive(!Record.CanCollectMission() && current.HasGoTo());
        collectButton.Object.SetActive(Record.CanCollectMission());
        collectAdButton.Object.SetActive(Record.CanCollectMission() && collectAdButton.IsAdActive());
        MissionData[] next = [.. chapter.missions.Where(later => later.order > data.order)];
        for (var index = 0; index < nextMissionTexts.Length; index++)
        {
            nextMissionTexts[index].Object.Parent!.SetActive(index < next.Length);
            if (index < next.Length)
                nextMissionTexts[index].Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.HubTasks, "favor_later"),
                    Record.CreateMission(chapter, next[index]).GetMissionDescriptionText());
        }

        missionChapterUI.Fill(chapter);
        missionChapterUI.SetColour(0);
        FillTrailMissions(chapter);
    }

    void FillTrailMissions(MissionsChapterData chapter)
    {
        if (chapter.order != lastChapterOrderTrail)
        {
            lastChapterOrderTrail = chapter.order;
            trail.CreateTrailItems(chapter.missions.Count, startAtTheTip: false);
        }

        trail.SetTrailProgress(chapter.GetMissionIndex(Record.missionOrder) + (float)Record.progress / Math.Max(1, Record.goal));
    }

    /// <summary>Shows the postcard of the next chapter. If all chapters are completed, shows the postcard of the last chapter in colour.</summary>
    void ShowNextChapter()
    {
        var chapter = Settings.GetChapterByOrder(Record.chapterOrder);
        var isOver = Record.status == MissionStatus.ENDED;
        missionNextChapterUI.Object.SetActive(chapter is not null);
        if (chapter is not null)
        {
            missionNextChapterUI.Fill(chapter);
            missionNextChapterUI.SetColour(isOver ? 1 : 0);
            nextChapterCharacter.FillCharacter(chapter.character, isOver ? ExpressionType.HAPPY : ExpressionType.NEUTRAL).Forget();
        }

        requiredLevelCard.ShowRequiredLevel(isOver ? 0 : chapter?.minimumLevel ?? 0);
        noMissionText.Content = isOver || chapter is null
            ? StringTables.Get(TextTables.Missions, "wait_new_mission")
            : TextFormat.FillPlaceholders(StringTables.Get(TextTables.Missions, "unlock_next_mission"), chapter.minimumLevel);
    }

    public void GoToMission()
    {
        if (mission is { } current)
            HubTasksController.CloseAndGo(current.GoTo);
    }

    public void Collect() => Collect(watchedAd: false);

    void CollectWithAD(OnShowAdEnd ad)
    {
        if (ad.isWatchedUntilEnd)
            Collect(watchedAd: true);
    }

    /// <summary>
    /// Collects the mission's reward. If it is the last mission of a chapter, opens the page that celebrates the chapter and collects the reward there.
    /// </summary>
    void Collect(bool watchedAd)
    {
        if (isCollecting || !Record.CanCollectMission())
            return;

        if (Record.IsLastChapterMission())
            MissionChapterCompletedMenu.OpenPage(watchedAd);
        else
            StampAndCollect(watchedAd).Forget();
    }

    async Task StampAndCollect(bool watchedAd)
    {
        isCollecting = true;
        collectAdButton.watchAdOnClick = false;
        try
        {
            DropStamp();
            await Wait.Seconds(StampSeconds);
            ShakeSheet();
            if ((await Record.CollectMission(watchedAd, saveForLater: false)).isSuccess && !IsDestroyed && Object.IsActiveInHierarchy)
                await ReplaceSheet();
        }
        finally
        {
            isCollecting = false;
            if (!IsDestroyed)
            {
                doneStamp.SetActive(false);
                collectAdButton.watchAdOnClick = true;
                FillMission();
            }
        }
    }

    void DropStamp()
    {
        doneStamp.SetActive(true);
        doneStamp.LocalScale = new(2.6f);
        doneStamp.TweenScale(Vector3.One, StampSeconds, Ease.QuadIn);
    }

    void ShakeSheet()
    {
        Send(new TriggerAudio(new PlayAudioData { audioClip = AudioList.GOALS_STAMP }));
        missionSheet.TweenRotationSwing(new(0, 0, 3), 0.3f);
    }

    async Task ReplaceSheet()
    {
        // ends the sheet's swinging, because the next sheet would otherwise hang at the angle that the swinging has just reached
        World.Tweens.SkipToEnd(missionSheet);
        var position = missionSheet.LocalPosition;
        var rotation = missionSheet.LocalRotation;
        MoveSheetAway(position);
        await Wait.Seconds(SheetMoveSeconds + 0.05f);
        if (!IsDestroyed)
            ShowNextSheet(position, rotation);
    }

    void MoveSheetAway(Vector3 position)
    {
        Send(new TriggerAudio(new PlayAudioData { audioClip = AudioList.GOALS_PAPER }));
        missionSheet.TweenLocalPosition(position + new Vector3(260, 620, 0), SheetMoveSeconds, Ease.QuadIn);
        missionSheet.TweenRotation(Quaternion.CreateFromAxisAngle(Vector3.UnitZ, -0.7f), SheetMoveSeconds, Ease.QuadIn);
    }

    /// <summary>Shows the sheet of the next mission at the position of the old one.</summary>
    void ShowNextSheet(Vector3 position, Quaternion rotation)
    {
        missionSheet.LocalPosition = position;
        missionSheet.LocalRotation = rotation;
        missionSheet.LocalScale = new(0.7f);
        missionSheet.TweenScale(Vector3.One, 0.3f, Ease.BackOut);
    }
}
