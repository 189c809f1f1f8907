namespace Vantor.NetworthViews;

/// <summary>The page that celebrates a new net worth level.
/// A balloon lifts the player's net worth, hills of coins grow below it, and the mystery box appears.</summary>
public sealed partial class NetworthLevelUpFX : Component
{
    const float DELAY_SECONDS = 0.7f, RiseSeconds = 1.6f, BoxSwingSeconds = 0.9f;

    Text networthMarkerValue = null!, networthTierText = null!, nextRewardNetworthValue = null!;
    Image networthTier = null!, rewardBox = null!, nextBox = null!;
    SceneObject balloon = null!, rewardCheck = null!, resultPanels = null!;
    SceneObject[] moneyMountain = [];
    ButtonUI lightBoxButton = null!;

    static MilestonesNetworthConfigData Settings => GameData.Get<SettingsMilestoneNetworthScriptable>().Data;

    static RuntimeNetworthLevelUpData PendingLevelUp => GameData.Get<RuntimeNetworthLevelUpScriptable>().Data;

    void OnEnterPage()
    {
        var level = PendingLevelUp.GetLevelUpData() is { } data
            ? data.forceUseData ? data.newLevel
                : Settings.GetLastUncollectedLevel(GameData.Player.playerMilestones, GameData.PlayerStatus.highestLevelNetworth)
            : -1;
        if (Settings.GetMilestoneByLevel(level) is not { } milestone)
        {
            VtrLogger.LogException(PendingLevelUp.IsAvailableToLevelUp()
                ? "No milestones to collect, aborting NW level up."
                : "LevelUpData is null, aborting NW level up.");
            Close().Forget();
            return;
        }

        networthTier.Picture = Icons.GetPortrait(milestone.GetIconAddress());
        networthTierText.Content = StringTables.Get(TextTables.NetworthLevels, $"networth_level{level}");
        rewardBox.Picture = GetBoxPicture(milestone);
        var next = Settings.GetMilestoneByLevel(level + 1);
        nextBox.Object.Parent!.SetActive(next is not null);
        nextBox.Picture = next is null ? null : GetBoxPicture(next);
        nextRewardNetworthValue.Content = next is null ? "" : HelperConvertAndFormat.FormatNumber(next.networth);
        StartRoutine(nameof(AnimationFlow), AnimationFlow(milestone));
    }

    static void AnimatePosition(SceneObject part, Vector2 targetPosition, float seconds)
    {
        var rect = part.Rect!;
        var startPosition = part.Rect!.AnchoredPosition;
        var progress = 0f;
        rect.TweenValue(() => progress, 1,
            value => rect.AnchoredPosition = Vector2.Lerp(startPosition, targetPosition, progress = value), seconds, Ease.QuadInOut);
    }

    /// <summary>Returns the picture of the mystery box that a net worth level gives.</summary>
    public static Picture? GetBoxPicture(MilestoneNetworthData milestone) =>
        Icons.GetPortrait(RewardPictures.GetBoxModelName(
            milestone.rewards?.FirstOrDefault(static reward => reward.rewardType == EnumType.MYSTERY_BOX)?.rewardSubType ?? "bronze_box"));

    IEnumerator AnimationFlow(MilestoneNetworthData milestone)
    {
        var startNetworth = Settings.GetMinMaxNetworthByLevel(milestone.level - 1).Min;
        var endNetworth = milestone.networth;
        ResetScene(Math.Max(0, startNetworth));
        HelperCore.TriggerAudio("networth_level");
        yield return new WaitForSecondsOrTap(DELAY_SECONDS);
        HelperCore.TriggerAudio("networth_coins");
        foreach (var (index, hill) in moneyMountain.Index())
            AnimatePosition(hill, hillLayouts[index].Position, RiseSeconds);
        AnimatePosition(balloon, balloonEnd, RiseSeconds);
        var waitForRise = new WaitForSecondsOrTap(RiseSeconds);
        for (var elapsedSeconds = 0f; waitForRise.ShouldKeepWaiting; elapsedSeconds += World.Time.DeltaSeconds)
        {
            networthMarkerValue.Content =
                $"{(long)(startNetworth + (endNetworth - startNetworth) * (double)Ease.QuadInOut.GetProgress(elapsedSeconds / RiseSeconds)):N0}";
            yield return null;
        }

        networthMarkerValue.Content = $"{endNetworth:N0}";

        HelperCore.TriggerAudio("networth_box");
        rewardBox.Object.SetActive(true);
        rewardBox.Object.LocalEulerAngles = new(0, 0, 24);
        AnimatePosition(rewardBox.Object, boxEnd, BoxSwingSeconds);
        rewardBox.Object.TweenRotation(Maths.AnglesToRotation(new(0, 0, -12)), BoxSwingSeconds * 0.6f, Ease.QuadInOut);
        rewardBox.Object.TweenScale(Vector3.One, BoxSwingSeconds, Ease.BackOut);
        yield return new WaitForSecondsOrTap(BoxSwingSeconds);
        rewardBox.Object.TweenRotation(Quaternion.Identity, 0.3f, Ease.BackOut);

        var collecting = RankingRequests.PostCollectMilestone(milestone.level);
        yield return collecting;
        if (collecting is { IsCompletedSuccessfully: true, Result: { } answer })
        {
            if (answer.HasMysteryBox())
                yield return new WaitForEvent<OnAllMysteryBoxClose>();
            rewardCheck.SetActive(true);
        }

        resultPanels.SetActive(true);
        lightBoxButton.Object.SetActive(true);
    }

    async Task Close()
    {
        PendingLevelUp.ResetlevelUp();
        await Wait.NextFrame();
        Send(new TriggerClosePopup());
        Send(new OnEndNetworthLevelUp());
    }
}
