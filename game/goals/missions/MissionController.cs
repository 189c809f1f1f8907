using Vantor.Missions;

namespace Vantor.UI;

/// <summary>The notice board's page for missions. It shows the current mission, the character who gives it to the player, and the following missions.</summary>
public partial class MissionController : Component
{
    const float StampSeconds = 0.16f, SheetMoveSeconds = 0.45f, SheetAppearSeconds = 0.4f;

    public BaseTransition missionTransition = null!, noMissionTransition = null!;
    public UICharacter missionCharacter = null!, nextChapterCharacter = null!;
    public RequiredLevelCard requiredLevelCard = null!;
    public UIMissionChapter missionChapterUI = null!, missionNextChapterUI = null!;
    public Text contextMissionText = null!, noMissionText = null!;
    public SceneObject missionSheet = null!, doneStamp = null!, hardTag = null!;

    /// <summary>Everything on the mission's sheet, without the paper.</summary>
    CanvasGroup sheetContent = null!;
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

    /// <summary>True while the sheet of a new mission appears. The character speaks about the mission only after that.</summary>
    bool isSheetAppearing;

    /// <summary>The mission that the page shows, or null if there is none.</summary>
    public MissionBase? mission { get; private set; }

    public void OnEnterPage()
    {
        listeners.Add<OnPlayerMissionChange>(_ => FillMission());
        EndIntroduction();
        FillMission();
        missionSheet.AnimateSwing();
    }

    public void OnClosePage()
    {
        listeners.RemoveAll();

        // the player has seen the mission now
        if (GameData.PlayerMission.IsNew())
        {
            GameData.PlayerMission.MarkIsNew(false);
            Send(new OnPlayerMissionChange(GameData.PlayerMission));
        }
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Shows the player's current mission or, if there is none, the next chapter.</summary>
    void FillMission()
    {
        // the collected mission stays visible until its animation has ended
        if (isCollecting)
            return;

        mission = GameData.PlayerMission.HasMission() ? GameData.PlayerMission.CreateMission() : null;
        if (mission is not null)
        {
            missionTransition.Show();
            noMissionTransition.Hide();
            FillPlayerMission(mission);
        }
        else
        {
            missionTransition.Hide();
            noMissionTransition.Show();
            ShowNextChapter();
        }
    }

    /// <summary>Shows the mission with its character, the missions that follow, and their chapter.</summary>
    void FillPlayerMission(MissionBase currentMission)
    {
        var chapter = currentMission.missionsChapterData;
        var canCollect = GameData.PlayerMission.CanCollectMission();
        if (!isSheetAppearing)
            FillCharacterAndSpeech(currentMission, canCollect);
        FillMissionSheet(currentMission, canCollect);
        ShowLaterMissions(chapter, currentMission.settingsMissionData.order);

        // the chapter's postcard stays grey until the chapter is completed; the progress bar is below it
        missionChapterUI.Fill(chapter);
        missionChapterUI.SetColour(saturation: 0);
        FillTrailMissions(chapter);
    }

    void FillCharacterAndSpeech(MissionBase currentMission, bool canCollect)
    {
        var expression = canCollect ? ExpressionType.HAPPY : ExpressionType.NEUTRAL;
        missionCharacter.FillCharacter(currentMission.missionsChapterData.character, expression).Forget();
        contextMissionText.Content = currentMission.GetMissionContextText();
    }

    /// <summary>Shows the text, the progress and the rewards of the mission, and the buttons that the player can use now.</summary>
    void FillMissionSheet(MissionBase currentMission, bool canCollect)
    {
        descriptionText.Content = currentMission.GetMissionDescriptionText();
        var isNewOnPage = missionBar.ResetForNewSubject(GameData.PlayerMission.GetPlayerMissionID());
        missionBar.SetValues(GameData.PlayerMission.progress, GameData.PlayerMission.goal, force: isNewOnPage);
        rewardsView.FillRewards(currentMission.rewards);
        hardTag.SetActive(currentMission.settingsMissionData.isHard);
        goButton.Object.SetActive(!canCollect && currentMission.HasGoTo());
        collectButton.Object.SetActive(canCollect);
        collectAdButton.Object.SetActive(canCollect && collectAdButton.IsAdActive());
    }

    /// <summary>Shows the missions that follow the current one in its chapter. Hides the sheets for which there is no mission.</summary>
    void ShowLaterMissions(MissionsChapterData chapter, int currentOrder)
    {
        MissionData[] laterMissions = [.. chapter.missions.Where(mission => mission.order > currentOrder)];
        for (var index = 0; index < nextMissionTexts.Length; index++)
        {
            var text = nextMissionTexts[index];
            var sheet = text.Object.Parent!;
            var laterMission = laterMissions.ElementAtOrDefault(index);
            sheet.SetActive(laterMission is not null);
            if (laterMission is not null)
                text.Content = GetLaterMissionText(chapter, laterMission);
        }
    }

    static string GetLaterMissionText(MissionsChapterData chapter, MissionData laterMission)
    {
        var description = GameData.PlayerMission.CreateMission(chapter, laterMission).GetMissionDescriptionText();
        return TextFormat.FillPlaceholders(StringTables.Get(TextTables.HubTasks, "favor_later"), description);
    }

    /// <summary>Shows on the progress bar how many missions of the chapter are completed, and the progress of the current one.</summary>
    void FillTrailMissions(MissionsChapterData chapter)
    {
        var isNewChapter = chapter.order != lastChapterOrderTrail;
        if (isNewChapter)
        {
            lastChapterOrderTrail = chapter.order;

            // creates a mark for each mission. The progress bar reaches it when the mission is completed
            trail.CreateTrailItems(chapter.missions.Count, startAtTheTip: false);
        }

        // all missions before the current one are completed
        var completedCount = chapter.GetMissionIndex(GameData.PlayerMission.missionOrder);
        var missionProgress = (float)GameData.PlayerMission.progress / Math.Max(1, GameData.PlayerMission.goal);

        // the bar reaches the mission's mark only when the player has collected the reward
        const float maxProgressBeforeCollecting = 0.98f;
        missionProgress = MathF.Min(missionProgress, maxProgressBeforeCollecting);
        trail.SetTrailProgress(completedCount + missionProgress, force: isNewChapter);
    }

    /// <summary>Shows the next chapter and its required level. If all chapters are completed, shows the last one.</summary>
    void ShowNextChapter()
    {
        // the player's record already names the next chapter, even if the player's level is too low for it
        var chapter = GameData.MissionSettings.GetChapterByOrder(GameData.PlayerMission.chapterOrder);
        var areAllCompleted = GameData.PlayerMission.status == MissionStatus.ENDED;
        missionNextChapterUI.Object.SetActive(chapter is not null);
        if (chapter is not null)
            ShowPostcardAndCharacter(chapter, areAllCompleted);

        if (chapter is null || areAllCompleted)
        {
            requiredLevelCard.Hide();
            noMissionText.Content = StringTables.Get(TextTables.Missions, "wait_new_mission");
            return;
        }

        requiredLevelCard.ShowRequiredLevel(chapter.minimumLevel);
        noMissionText.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Missions, "unlock_next_mission"), chapter.minimumLevel);
    }

    /// <summary>Shows a chapter's postcard and its character. If the chapter is completed, the postcard is coloured, and the character looks happy.</summary>
    void ShowPostcardAndCharacter(MissionsChapterData chapter, bool isCompleted)
    {
        missionNextChapterUI.Fill(chapter);
        missionNextChapterUI.SetColour(saturation: isCompleted ? 1 : 0);
        var expression = isCompleted ? ExpressionType.HAPPY : ExpressionType.NEUTRAL;
        nextChapterCharacter.FillCharacter(chapter.character, expression).Forget();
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
        if (isCollecting || !GameData.PlayerMission.CanCollectMission())
            return;

        if (GameData.PlayerMission.IsLastChapterMission())
            MissionChapterCompletedMenu.OpenPage(watchedAd);
        else
            StampAndCollect(watchedAd).Forget();
    }

    /// <summary>Stamps the mission's sheet as done, collects the reward, and shows the sheet of the next mission.</summary>
    async Task StampAndCollect(bool watchedAd)
    {
        isCollecting = true;

        // the player no longer needs an ad
        collectAdButton.watchAdOnClick = false;
        collectAdButton.SetEnabled(false);
        collectButton.SetEnabled(false);
        try
        {
            DropStamp();
            await Wait.Seconds(StampSeconds);
            var shaking = ShakeSheet();

            // the reward comes from the button that the player has pressed
            var pressedButton = watchedAd ? collectAdButton.Object : collectButton.Object;
            Send(new TriggerNextRewardScreenPosition(pressedButton.Rect!.WorldBounds.Centre));
            var result = await GameData.PlayerMission.CollectMission(watchedAd, saveForLater: false);

            // lets the player see the stamp before the sheet moves away
            await shaking;
            var isPageVisible = !IsDestroyed && Object.IsActiveInHierarchy;
            if (result.isSuccess && isPageVisible)
                await ReplaceSheet();
        }
        finally
        {
            EndCollecting();
        }
    }

    /// <summary>Shows the next mission or, if the reward couldn't be collected, the same mission without the stamp.</summary>
    void EndCollecting()
    {
        isCollecting = false;
        if (IsDestroyed)
            return;

        doneStamp.SetActive(false);
        collectAdButton.watchAdOnClick = true;
        collectAdButton.SetEnabled(true);
        collectButton.SetEnabled(true);
        FillMission();
    }

    void DropStamp()
    {
        doneStamp.SetActive(true);
        doneStamp.LocalScale = new(2.6f);
        doneStamp.TweenScale(Vector3.One, StampSeconds, Ease.QuadIn);
    }

    Tween ShakeSheet()
    {
        HelperCore.TriggerAudio(AudioList.GOALS_STAMP);
        return missionSheet.TweenRotationSwing(new(0, 0, 3), 0.3f);
    }

    /// <summary>Moves the sheet of the collected mission off the board. The same object then becomes the sheet of the next mission.</summary>
    async Task ReplaceSheet()
    {
        // ends a swing that is still running, so that the sheet has its normal position and rotation
        World.Tweens.SkipToEnd(missionSheet);
        var normalPosition = missionSheet.LocalPosition;
        var normalRotation = missionSheet.LocalRotation;
        MoveSheetAway(normalPosition);

        // waits a little longer than the sheet moves
        await Wait.Seconds(SheetMoveSeconds + 0.05f);
        if (!IsDestroyed)
            ShowNextSheet(normalPosition, normalRotation);
    }

    /// <summary>Lets the sheet fall off the board. The character's speech balloon disappears at the end.</summary>
    void MoveSheetAway(Vector3 position)
    {
        HelperCore.TriggerAudio(AudioList.GOALS_PAPER);

        // the sheet falls until its upper edge is below the screen. The margin is for its corners, because it turns on the way
        const float margin = 90, distanceToRight = 60;
        var distanceDown = missionSheet.Rect!.WorldBounds.Max.Y / missionSheet.WorldScale.Y + margin;
        missionSheet.TweenLocalPosition(position + new Vector3(distanceToRight, -distanceDown, 0), SheetMoveSeconds, Ease.QuadIn);
        missionSheet.TweenRotation(Quaternion.CreateFromAxisAngle(Vector3.UnitZ, -0.5f), SheetMoveSeconds, Ease.QuadIn);

        // the character has nothing to say until the next sheet hangs on the board
        SpeechBalloon.TweenScale(Vector3.Zero, 0.2f, Ease.QuadIn, delay: SheetMoveSeconds - 0.2f);
    }

    SceneObject SpeechBalloon => contextMissionText.Object.Parent!;

    /// <summary>Moves the sheet, now that of the next mission, from the stack of later missions to its normal place. Then the character speaks.</summary>
    void ShowNextSheet(Vector3 normalPosition, Quaternion normalRotation)
    {
        // the sheet first covers exactly the uppermost one of the stack
        var sheetOnStack = nextMissionTexts[0].Object.Parent!;
        missionSheet.LocalRotation = sheetOnStack.LocalRotation;
        missionSheet.LocalPosition = sheetOnStack.LocalPosition;
        missionSheet.LocalScale = new(sheetOnStack.Rect!.Size / missionSheet.Rect!.Size, 1);

        missionSheet.TweenRotation(normalRotation, SheetAppearSeconds, Ease.QuadOut);
        missionSheet.TweenLocalPosition(normalPosition, SheetAppearSeconds, Ease.QuadOut);
        missionSheet.TweenScale(Vector3.One, SheetAppearSeconds, Ease.QuadOut);

        // the text would be squashed in the first moment
        sheetContent.Alpha = 0;
        sheetContent.TweenAlpha(1, SheetAppearSeconds / 4, Ease.Linear, delay: SheetAppearSeconds / 8);

        // the character says nothing if the player has closed the page while the old sheet moved away
        if (!IsActiveAndEnabled)
            return;

        isSheetAppearing = true;
        CallLater(SheetAppearSeconds / 2, IntroduceMission);
    }

    /// <summary>Shows the speech balloon again if the page was closed before the character has spoken about a new mission.</summary>
    void EndIntroduction()
    {
        isSheetAppearing = false;
        World.Tweens.Kill(SpeechBalloon);
        SpeechBalloon.LocalScale = Vector3.One;
    }

    /// <summary>Lets the character calm down after the last reward, and speak about the new mission.</summary>
    void IntroduceMission()
    {
        isSheetAppearing = false;
        FillMission();
        missionCharacter.Object.PlayTapFeedback();
        SpeechBalloon.TweenScale(Vector3.One, 0.3f, Ease.BackOut);
    }
}
