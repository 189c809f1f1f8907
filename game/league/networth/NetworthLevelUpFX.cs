namespace Vantor.NetworthViews;

/// <summary>The page that celebrates a new net worth level.
/// A balloon lifts the player's net worth, hills of coins grow below it, and the mystery box appears.</summary>
public sealed partial class NetworthLevelUpFX : Component
{
    const float DELAY_SECONDS = 0.7f, RiseSeconds = 1.6f, BoxFallSeconds = 0.6f, BoxRiseSeconds = 0.45f, FarewellSeconds = 0.8f;

    Text networthMarkerValue = null!, networthTierText = null!, nextRewardNetworthValue = null!;
    Image levelPicture = null!, rewardBox = null!, nextBox = null!;
    SceneObject balloon = null!, rewardCheck = null!, nextBoxArea = null!;
    SceneObject[] coinHills = [];

    /// <summary>The signs beside the mystery box and the button. They appear at the end of the animation.</summary>
    BaseTransition[] resultParts = [];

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
        nextBoxArea.SetActive(milestone is not null);
        nextBox.Picture = milestone is null ? null : GetBoxPicture(milestone);
        NextNetworthText.Content = milestone is null ? "" : HelperConvertAndFormat.FormatNumber(milestone.networth);
    }

    static void AnimatePosition(SceneObject part, Vector2 targetPosition, float seconds, Ease ease = Ease.QuadInOut)
    {
        var rect = part.Rect!;
        var startPosition = rect.AnchoredPosition;
        rect.TweenValue(static () => 0, 1, progress => rect.AnchoredPosition = Vector2.Lerp(startPosition, targetPosition, progress), seconds, ease);
    }

    /// <summary>Returns the picture of the mystery box that a net worth level gives.</summary>
    public static Picture? GetBoxPicture(MilestoneNetworthData milestone) => Icons.GetModelPicture(GetBoxModelName(milestone));

    static string GetBoxModelName(MilestoneNetworthData milestone)
    {
        var box = milestone.rewards?.FirstOrDefault(static reward => reward.rewardType == EnumType.MYSTERY_BOX);
        return RewardPictures.GetBoxModelName(box?.rewardSubType ?? "bronze_box");
    }

    /// <summary>Shows how the net worth rises to the new level, and then collects the level's reward. The player can shorten each part with a tap.</summary>
    IEnumerator AnimationFlow(MilestoneNetworthData milestone)
    {
        // the balloon starts with the net worth at which the previous level began
        var startNetworth = Settings.GetMinMaxNetworthByLevel(milestone.level - 1).Min;
        ResetScene(Math.Max(0, startNetworth));
        HelperCore.TriggerAudio("networth_level");
        yield return new WaitForSecondsOrTap(DELAY_SECONDS);
        yield return RaiseBalloon(startNetworth, milestone.networth);

        // the box falls into the coins, and then rises to the place where it opens
        DropBox();
        yield return new WaitForSecondsOrTap(BoxFallSeconds);
        yield return LandBox();
        yield return new WaitForSecondsOrTap(0.3f);
        RaiseBox();
        yield return new WaitForSecondsOrTap(BoxRiseSeconds);

        yield return CollectReward(milestone);
        foreach (var part in resultParts)
            part.Show();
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

    /// <summary>Lets the mystery box fall out of the balloon's basket. It grows on its way.</summary>
    void DropBox()
    {
        HelperCore.TriggerAudio("networth_box");
        rewardBox.Object.SetActive(true);
        AnimatePosition(rewardBox.Object, boxEnd, BoxFallSeconds, Ease.QuadIn);
        rewardBox.Object.TweenScale(Vector3.One, BoxFallSeconds, Ease.QuadOut);
    }

    /// <summary>Presses the mystery box flat for a moment when it lands in the coins.</summary>
    Tween LandBox()
    {
        rewardBox.Object.LocalScale = new(1.12f, 0.84f, 1);
        return rewardBox.Object.TweenScale(Vector3.One, 0.3f, Ease.BackOut);
    }

    /// <summary>Lets the mystery box rise from the coins to the middle of the page, where the popup that opens it shows the same box.</summary>
    void RaiseBox()
    {
        AnimatePosition(rewardBox.Object, boxWhileOpening, BoxRiseSeconds);
        rewardBox.Object.TweenScale(new(BoxScaleWhileOpening), BoxRiseSeconds, Ease.QuadInOut);
    }

    /// <summary>Puts the empty mystery box back into the coins, with a check mark.</summary>
    void ReturnOpenBox(MilestoneNetworthData milestone)
    {
        World.Tweens.SkipToEnd(rewardBox.Rect);
        World.Tweens.SkipToEnd(rewardBox.Object);
        rewardBox.Rect.AnchoredPosition = boxEnd;
        rewardBox.Object.LocalScale = Vector3.One;
        rewardBox.Picture = Icons.GetModelPicture($"{GetBoxModelName(milestone)}-open");
        rewardCheck.SetActive(true);
    }

    /// <summary>Collects the reward of a level, and marks it as collected. If the request fails, the reward stays unmarked.</summary>
    IEnumerator CollectReward(MilestoneNetworthData milestone)
    {
        var collecting = RankingRequests.PostCollectMilestone(milestone.level);
        yield return collecting;
        var response = collecting.IsCompletedSuccessfully ? collecting.Result : null;
        if (response is null)
            yield break;

        // the player opens a mystery box in a popup, which opens by itself
        var waitForPopup = response.HasMysteryBox() ? new WaitForEvent<OnAllMysteryBoxClose>() : null;

        // the closed box is replaced when the popup covers this page
        const float secondsUntilPopupCoversPage = 0.5f;
        yield return new WaitSeconds(secondsUntilPopupCoversPage);
        ReturnOpenBox(milestone);
        yield return waitForPopup;
    }

    /// <summary>Lets the balloon fly away, and then closes the page.</summary>
    async Task FlyAwayAndClose()
    {
        GoOnButton.SetEnabled(false);
        foreach (var part in resultParts)
            part.Hide();

        // the balloon drifts to the left, because the counters of coins and gems are at the top in the middle
        var wayOut = new Vector2(-900, 330);
        AnimatePosition(balloon, balloonEnd + wayOut, FarewellSeconds, Ease.QuadIn);
        await Wait.Seconds(FarewellSeconds);
        await Close();
    }

    async Task Close()
    {
        PendingLevelUp.ResetlevelUp();
        await Wait.NextFrame();
        Send(new TriggerClosePopup());
        Send(new OnEndNetworthLevelUp());
    }
}
