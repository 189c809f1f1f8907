namespace Vantor.NetworthViews;

/// <summary>The page that celebrates a new net worth level.
/// A balloon lifts the player's net worth, hills of coins grow below it, and the mystery box appears.</summary>
public sealed partial class NetworthLevelUpFX : Component
{
    const float DELAY_SECONDS = 0.7f, RiseSeconds = 1.6f, BoxSwingSeconds = 0.9f;

    Text networthMarkerValue = null!, networthTierText = null!, nextRewardNetworthValue = null!;
    Image levelPicture = null!, rewardBox = null!, nextBox = null!;
    SceneObject balloon = null!, rewardCheck = null!, resultPanels = null!;
    SceneObject[] coinHills = [];

    ButtonUI lightBoxButton = null!;

    /// <summary>The net worth on the balloon. It counts up during the animation.</summary>
    Text BalloonNetworthText { get => networthMarkerValue; set => networthMarkerValue = value; }

    Text LevelNameText { get => networthTierText; set => networthTierText = value; }

    /// <summary>The net worth that the next level requires.</summary>
    Text NextNetworthText { get => nextRewardNetworthValue; set => nextRewardNetworthValue = value; }

    /// <summary>The button that closes the page. It appears at the end of the animation.</summary>
    ButtonUI GoOnButton { get => lightBoxButton; set => lightBoxButton = value; }

    static MilestonesNetworthConfigData Settings => GameData.Get<SettingsMilestoneNetworthScriptable>().Data;

    static RuntimeNetworthLevelUpData PendingLevelUp => GameData.Get<RuntimeNetworthLevelUpScriptable>().Data;

    void OnEnterPage()
    {
        var milestone = FindCelebratedMilestone();
        if (milestone is null)
        {
            LogMissingMilestone();
            Close().Forget();
            return;
        }

        levelPicture.Picture = Icons.GetModelPicture(milestone.GetIconAddress());
        LevelNameText.Content = StringTables.Get(TextTables.NetworthLevels, $"networth_level{milestone.level}");
        rewardBox.Picture = GetBoxPicture(milestone);
        ShowNextMilestone(Settings.GetMilestoneByLevel(milestone.level + 1));
        StartRoutine(nameof(AnimationFlow), AnimationFlow(milestone));
    }

    static void LogMissingMilestone()
    {
        var hasNewLevel = PendingLevelUp.IsAvailableToLevelUp();
        VtrLogger.LogException(hasNewLevel
            ? "No milestones to collect, aborting NW level up."
            : "LevelUpData is null, aborting NW level up.");
    }

    /// <summary>Returns the net worth level that this page celebrates, or null if there is none.</summary>
    static MilestoneNetworthData? FindCelebratedMilestone()
    {
        var levelUp = PendingLevelUp.GetLevelUpData();
        if (levelUp is null)
            return null;

        var (newLevel, _, mustCelebrateNewLevel) = levelUp;
        return Settings.GetMilestoneByLevel(mustCelebrateNewLevel ? newLevel : FindHighestLevelWithUncollectedBox());
    }

    /// <summary>Returns the highest level whose mystery box the player can still collect, or -1 if there is none.</summary>
    static int FindHighestLevelWithUncollectedBox() =>
        Settings.GetLastUncollectedLevel(GameData.Player.playerMilestones, GameData.PlayerStatus.highestLevelNetworth);

    /// <summary>Shows the mystery box of the next level. Hides this part at the highest level.</summary>
    void ShowNextMilestone(MilestoneNetworthData? milestone)
    {
        nextBox.Object.Parent!.SetActive(milestone is not null);
        nextBox.Picture = milestone is null ? null : GetBoxPicture(milestone);
        NextNetworthText.Content = milestone is null ? "" : HelperConvertAndFormat.FormatNumber(milestone.networth);
    }

    static void AnimatePosition(SceneObject part, Vector2 targetPosition, float seconds)
    {
        var rect = part.Rect!;
        var startPosition = rect.AnchoredPosition;
        rect.TweenValue(static () => 0, 1, progress => rect.AnchoredPosition = Vector2.Lerp(startPosition, targetPosition, progress), seconds, Ease.QuadInOut);
    }

    /// <summary>Returns the picture of the mystery box that a net worth level gives.</summary>
    public static Picture? GetBoxPicture(MilestoneNetworthData milestone)
    {
        var box = milestone.rewards?.FirstOrDefault(static reward => reward.rewardType == EnumType.MYSTERY_BOX);
        return Icons.GetModelPicture(RewardPictures.GetBoxModelName(box?.rewardSubType ?? "bronze_box"));
    }

    /// <summary>Shows how the net worth rises to the new level, and then collects the level's reward. The player can shorten each part with a tap.</summary>
    IEnumerator AnimationFlow(MilestoneNetworthData milestone)
    {
        // starts at the net worth at which the previous level began
        var startNetworth = Settings.GetMinMaxNetworthByLevel(milestone.level - 1).Min;
        ResetScene(Math.Max(0, startNetworth));
        HelperCore.TriggerAudio("networth_level");
        yield return new WaitForSecondsOrTap(DELAY_SECONDS);
        yield return RaiseBalloon(startNetworth, milestone.networth);

        // the box comes down, and stands upright for a moment before it opens
        var swing = SwingBoxDown();
        yield return new WaitForSecondsOrTap(BoxSwingSeconds);
        swing.Kill();
        yield return rewardBox.Object.TweenRotation(Quaternion.Identity, 0.3f, Ease.BackOut);
        yield return new WaitForSecondsOrTap(0.3f);

        yield return CollectReward(milestone.level);
        resultPanels.SetActive(true);
        GoOnButton.Object.SetActive(true);
    }

    /// <summary>Lets the hills of coins and the balloon rise, while the net worth on the balloon counts up.</summary>
    IEnumerator RaiseBalloon(int startNetworth, int endNetworth)
    {
        HelperCore.TriggerAudio("networth_coins");
        for (var index = 0; index < coinHills.Length; index++)
            AnimatePosition(coinHills[index], hillLayouts[index].Position, RiseSeconds);
        AnimatePosition(balloon, balloonEnd, RiseSeconds);

        var waitForRise = new WaitForSecondsOrTap(RiseSeconds);
        for (var elapsedSeconds = 0f; waitForRise.ShouldKeepWaiting; elapsedSeconds += World.Time.DeltaSeconds)
        {
            double progress = Ease.QuadInOut.GetProgress(elapsedSeconds / RiseSeconds);
            var shownNetworth = (long)(startNetworth + (endNetworth - startNetworth) * progress);
            BalloonNetworthText.Content = $"{shownNetworth:N0}";
            yield return null;
        }

        BalloonNetworthText.Content = $"{endNetworth:N0}";
    }

    /// <summary>Lets the mystery box come down from the balloon. It swings and grows on its way. Returns the animation of the swinging.</summary>
    Tween SwingBoxDown()
    {
        HelperCore.TriggerAudio("networth_box");
        rewardBox.Object.SetActive(true);
        AnimatePosition(rewardBox.Object, boxEnd, BoxSwingSeconds);

        // the box is tilted to one side at first, and swings to the other side
        rewardBox.Object.LocalEulerAngles = new(0, 0, 24);
        rewardBox.Object.TweenScale(Vector3.One, BoxSwingSeconds, Ease.BackOut);
        return rewardBox.Object.TweenRotation(Maths.AnglesToRotation(new(0, 0, -12)), BoxSwingSeconds * 0.6f, Ease.QuadInOut);
    }

    /// <summary>Collects the reward of a level, and marks it as collected. If the request fails, the reward stays unmarked.</summary>
    IEnumerator CollectReward(int level)
    {
        var collecting = RankingRequests.PostCollectMilestone(level);
        yield return collecting;
        var response = collecting.IsCompletedSuccessfully ? collecting.Result : null;
        if (response is null)
            yield break;

        // waits until the player has opened the box
        if (response.HasMysteryBox())
            yield return new WaitForEvent<OnAllMysteryBoxClose>();
        rewardCheck.SetActive(true);
    }

    async Task Close()
    {
        PendingLevelUp.ResetlevelUp();
        await Wait.NextFrame();
        Send(new TriggerClosePopup());
        Send(new OnEndNetworthLevelUp());
    }
}
