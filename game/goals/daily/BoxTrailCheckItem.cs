using Vantor.UI;

namespace Vantor.DailyTasks;

/// <summary>
/// A mystery box on the progress bar of the daily tasks. It rattles when the player has enough points to open it. Before that, a tap shows its possible
/// content.
/// </summary>
public sealed class BoxTrailCheckItem : TrailCheckItem
{
    const float BoxSize = 62, SecondsBetweenRattles = 2.2f, secondsToCloseTooltip = 2;

    public static readonly PooledTemplate<TrailCheckItem> BoxTemplate = new("box", BuildBox);

    readonly SingleTaskRunner openRunner = new();
    Image icon = null!;
    SceneObject glow = null!, check = null!;
    Text taskPointsText = null!, tooltipText = null!;
    GroupTransition tooltipRewardsTransition = null!;
    AddressableAsset<Picture>? pictureAsset;
    RewardBoxState shownState = RewardBoxState.NONE;

    SettingsMysteryBoxData? MysteryBox
    {
        get
        {
            var boxId = GameData.PlayerDailyTasks.rewardTierBoxes[index];
            return GameData.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(boxId);
        }
    }

    /// <summary>The number of the mystery box, starting at 1.</summary>
    int Tier => index + 1;

    public override void SetIndex(int index)
    {
        base.SetIndex(index);
        shownState = RewardBoxState.NONE;
        UpdateBox();
    }

    /// <summary>Shows whether the mystery box is locked, can be opened, or is already open. Does nothing if this hasn't changed.</summary>
    public void UpdateBox()
    {
        var state = GameData.PlayerDailyTasks.GetRewardBoxState(Tier, GameData.DailyTaskSettings);
        if (state == shownState)
            return;

        var box = MysteryBox;
        if (box is null)
            return;

        shownState = state;
        var canBeOpened = state == RewardBoxState.COMPLETED;
        var isOpen = state == RewardBoxState.COLLECTED;
        glow.SetActive(canBeOpened);
        check.SetActive(isOpen);
        taskPointsText.Content = $"{GameData.DailyTaskSettings.configData.rewardTierPoints[index]}";
        ShowPicture(box, isOpen).Forget();
        RattleIfOpenable();
    }

    /// <summary>Lets the mystery box rattle again when the page with the daily tasks is shown again.</summary>
    protected override void OnEnabled() => RattleIfOpenable();

    /// <summary>Lets the mystery box rattle if it can be opened, and closes the tooltip.</summary>
    void RattleIfOpenable()
    {
        StopAnimation();
        if (shownState == RewardBoxState.COMPLETED)
            StartRoutine(AnimateRattling());
    }

    void StopAnimation()
    {
        StopAllRoutines();
        tooltipRewardsTransition.SetState(doEnable: false);
    }

    /// <summary>Loads the picture of the mystery box. Shows it only if the box still needs this picture when loading has finished.</summary>
    async Task ShowPicture(SettingsMysteryBoxData box, bool isOpen)
    {
        pictureAsset?.Release();
        var requestedAsset = box.LoadAssetAsync(isOpen);
        pictureAsset = requestedAsset;
        var picture = await requestedAsset.Load();
        var isStillNeeded = requestedAsset == pictureAsset;
        if (picture is not null && isStillNeeded)
            icon.Picture = picture;
    }

    IEnumerator AnimateRattling()
    {
        var button = Object.Get<Button>()!;
        while (true)
        {
            // is quiet while something covers the box, such as the content of a mystery box that the player has opened
            yield return new WaitUntil(() => button.CanBeTapped);
            icon.Object.TweenRotationSwing(new(0, 0, 9), 0.5f);
            HelperCore.TriggerAudio(AudioList.GOALS_RATTLE);
            yield return new WaitSeconds(SecondsBetweenRattles);
        }
    }

    /// <summary>Opens the mystery box, or shows its possible content if the player hasn't enough points yet.</summary>
    void OnClick()
    {
        if (shownState == RewardBoxState.COMPLETED)
            openRunner.RunUnlessBusy(() => GameData.PlayerDailyTasks.CollectDailyTaskBox(Tier)).Forget();
        else if (shownState == RewardBoxState.LOCKED && !tooltipRewardsTransition.hasEntered)
            StartRoutine(ShowTooltip());
    }

    /// <summary>Shows for some seconds what the mystery box can contain at the player's current level. The next tap hides this tooltip earlier.</summary>
    IEnumerator ShowTooltip()
    {
        tooltipText.Content = CreateContentText(MysteryBox!.GetContent(GameData.PlayerStatus.level));
        tooltipRewardsTransition.Show();
        var endSeconds = World.Time.ScaledSeconds + secondsToCloseTooltip;

        // in the next frame, the tap that has opened the tooltip is over
        yield return WaitEndOfFrame.Instance;
        yield return null;
        while (World.Time.ScaledSeconds < endSeconds && !HasTapEnded())
            yield return null;
        tooltipRewardsTransition.Hide();

        // true in the frame in which the player lifts the finger
        bool HasTapEnded() => World.Input.Touches is [{ State: TouchState.Ended }, ..];
    }

    /// <summary>Returns a line of text that shows the lowest and the highest amount of each reward, and its icon.</summary>
    static string CreateContentText(MysteryBoxContentByPlayerLevel content)
    {
        return string.Join("   ", content.rewards.Select(FormatReward));

        static string FormatReward(RewardRangeDataWithString reward)
        {
            var amount = reward.min == reward.max ? $"{reward.min}" : $"{reward.min}–{reward.max}";
            var currency = SubTypeParser.GetCurrencyTypeFromString(reward.rewardType, reward.rewardSubType);
            return $"{amount} {HelperConvertAndFormat.GetTextIcon(currency)}";
        }
    }

    public override void OnReturnedToPool()
    {
        base.OnReturnedToPool();
        StopAnimation();
    }

    protected override void OnDestroyed() => pictureAsset?.Release();

    static BoxTrailCheckItem BuildBox(SceneObject parent)
    {
        var root = parent.AddChild("box");
        root.Rect!.SizeDelta = new(BoxSize);
        root.Add<CachedUiLayer>();

        // an invisible background catches the taps on the whole box
        root.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        return root.Add<BoxTrailCheckItem>(item =>
        {
            item.glow = root.AddIcon("glow", 100).Object.PinAt(Anchor.Centre, size: new(100));
            item.icon = root.AddEmptyPicture(BoxSize);
            item.icon.FillParent();
            item.check = root.AddIcon("check", 30).Object.PinAt(Anchor.TopRight, size: new(30));
            item.taskPointsText = root.AddEmptyText(Theme.TextOnGlass with { FontSize = 15 });
            item.taskPointsText.PinAt(Anchor.Bottom, size: new(50, 20), offset: new(0, -12));
            item.AddTooltip(root);
            root.Add<Button>(button => button.Clicked.Add(item.OnClick)).ScaleWhenTouched().AddClickSound();
        });
    }

    /// <summary>Adds the tooltip above the mystery box, which shows its possible content.</summary>
    void AddTooltip(SceneObject root)
    {
        var tooltip = root.AddChild("holds").PinAt(Anchor.Top, size: new(210, 44), offset: new(0, 50));
        tooltip.Add<CachedUiLayer>();
        tooltip.AddBackground(Theme.Tooltip);
        tooltipText = tooltip.AddEmptyText(Theme.TextOnGlass with { FontSize = 17 });
        tooltipText.FillParent(6);
        tooltipRewardsTransition = tooltip.AddScaleTransition();
    }
}
