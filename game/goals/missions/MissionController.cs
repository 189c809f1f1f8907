using Vantor.Missions;

namespace Vantor.UI;

/// <summary>The notice board's page for the missions. It shows the character who asks for the mission, the current mission and the following ones.</summary>
public partial class MissionController : Component
{
    const float StampTime = 0.16f, SheetMoveSeconds = 0.45f;

    public BaseTransition missionTransition = null!, noMissionTransition = null!;
    public UICharacter person = null!, nextPerson = null!;
    public RequiredLevelCard nextLevel = null!;
    public UIMissionChapter missionChapterUI = null!, missionNextChapterUI = null!;
    public Text contextMissionText = null!, noMissionText = null!;
    public SceneObject sheet = null!, stamp = null!, hardTag = null!;
    public Text description = null!;
    public ValueBar missionBar = null!;
    public RewardsGridView rewardsView = null!;
    public ButtonUI goButton = null!, collectButton = null!;
    public AdButton collectAdButton = null!;
    public Text[] nextMissions = [];
    public TrailController trail = null!;

    readonly Listeners listeners = new();
    int lastChapterOrderTrail;
    bool isCollecting;

    static PlayerMissionData Record => DataContainers.Get<RuntimePlayerMissionScriptable>().Data;

    static SettingsMissionsData Settings => DataContainers.Get<SettingsMissionsScriptable>().Data;

    /// <summary>The mission that the page shows, or null if there is none.</summary>
    public MissionBase? mission { get; private set; }

    public void OnEnterPage()
    {
        listeners.Add<OnPlayerMissionChange>(_ => FillMission());
        FillMission();
        sheet.Swing();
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

    /// <summary>
    /// Shows the player's current mission. Does nothing while the sheet of a collected mission is still being stamped and removed, because this is called again
    /// afterwards.
    /// </summary>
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
        var (chapter, data) = (current.missionsChapterData, current.settingsMissionData);
        person.FillCharacter(chapter.character, Record.CanCollectMission() ? ExpressionType.HAPPY : ExpressionType.NEUTRAL).Forget();
        contextMissionText.Content = current.GetMissionContextText();
        description.Content = current.GetMissionDescriptionText();
        missionBar.SetValues(Record.progress, Record.goal);
        rewardsView.FillRewards(current.rewards);
        hardTag.SetActive(data.isHard);
        goButton.Object.SetActive(!Record.CanCollectMission() && current.HasGoTo());
        collectButton.Object.SetActive(Record.CanCollectMission());
        collectAdButton.Object.SetActive(Record.CanCollectMission() && collectAdButton.IsAdActive());
        MissionData[] next = [.. chapter.missions.Where(later => later.order > data.order)];
        for (var index = 0; index < nextMissions.Length; index++)
        {
            nextMissions[index].Object.Parent!.SetActive(index < next.Length);
            if (index < next.Length)
                nextMissions[index].Content = TextFormat.Fill(StringTables.Get(Texts.HubTasks, "favor_later"),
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

    /// <summary>Shows the postcard of the next chapter. If all chapters are completed, shows the last one's postcard in colour.</summary>
    void ShowNextChapter()
    {
        var (chapter, isOver) = (Settings.GetChapterByOrder(Record.chapterOrder), Record.status == MissionStatus.ENDED);
        missionNextChapterUI.Object.SetActive(chapter is not null);
        if (chapter is not null)
        {
            missionNextChapterUI.Fill(chapter);
            missionNextChapterUI.SetColour(isOver ? 1 : 0);
            nextPerson.FillCharacter(chapter.character, isOver ? ExpressionType.HAPPY : ExpressionType.NEUTRAL).Forget();
        }
        nextLevel.Fill(isOver ? 0 : chapter?.minimumLevel ?? 0);
        noMissionText.Content = isOver || chapter is null
            ? StringTables.Get(Texts.Missions, "wait_new_mission")
            : TextFormat.Fill(StringTables.Get(Texts.Missions, "unlock_next_mission"), chapter.minimumLevel);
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
            MissionChapterCompletedMenu.Open(watchedAd);
        else
            StampAndCollect(watchedAd).Forget();
    }

    async Task StampAndCollect(bool watchedAd)
    {
        isCollecting = true;
        try
        {
            DropStamp();
            await Wait.Seconds(StampTime);
            ShakeSheet();
            if (await Record.CollectMission(watchedAd, saveForLater: false) && !IsDestroyed && Object.ActiveInHierarchy)
                await ReplaceSheet();
        }
        finally
        {
            isCollecting = false;
            if (!IsDestroyed)
            {
                stamp.SetActive(false);
                FillMission();
            }
        }
    }

    void DropStamp()
    {
        stamp.SetActive(true);
        stamp.LocalScale = new(2.6f);
        stamp.TweenScale(Vector3.One, StampTime, Ease.QuadIn);
    }

    void ShakeSheet()
    {
        Send(new TriggerAudio(new PlayAudioData { audioClip = AudioList.GOALS_STAMP }));
        sheet.TweenPunch(new(0, 0, 3), 0.3f);
    }

    async Task ReplaceSheet()
    {
        var (position, rotation) = (sheet.LocalPosition, sheet.LocalRotation);
        MoveSheetAway(position);
        await Wait.Seconds(SheetMoveSeconds + 0.05f);
        if (!IsDestroyed)
            ShowNextSheet(position, rotation);
    }

    void MoveSheetAway(Vector3 position)
    {
        Send(new TriggerAudio(new PlayAudioData { audioClip = AudioList.GOALS_PAPER }));
        sheet.TweenLocalPosition(position + new Vector3(260, 620, 0), SheetMoveSeconds, Ease.QuadIn);
        sheet.TweenRotation(Quaternion.CreateFromAxisAngle(Vector3.UnitZ, -0.7f), SheetMoveSeconds, Ease.QuadIn);
    }

    /// <summary>Shows the sheet of the next mission at the position of the old one.</summary>
    void ShowNextSheet(Vector3 position, Quaternion rotation)
    {
        (sheet.LocalPosition, sheet.LocalRotation, sheet.LocalScale) = (position, rotation, new(0.7f));
        sheet.TweenScale(Vector3.One, 0.3f, Ease.BackOut);
    }
}
