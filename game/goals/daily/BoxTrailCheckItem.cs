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

    static PlayerDailyTasksData Record => GameData.Get<RuntimePlayerDailyTasksScriptable>().Data;

    static SettingsDailyTasksData Settings => GameData.Get<SettingsDailyTasksScriptable>().Data;

    SettingsMysteryBoxData? MysteryBox => GameData.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(Record.rewardTierBoxes[index]);

    int Tier => index + 1;

    public override void SetIndex(int index)
    {
        base.SetIndex(index);
        shownState = RewardBoxState.NONE;
        UpdateBox();
    }

    public void UpdateBox()
    {
        var state = Record.GetRewardBoxState(Tier, Settings);
        if (state == shownState || MysteryBox is not { } box)
            return;

        shownState = state;
        glow.SetActive(state == RewardBoxState.COMPLETED);
        check.SetActive(state == RewardBoxState.COLLECTED);
        taskPointsText.Content = $"{Settings.configData.rewardTierPoints[index]}";
        ShowPicture(box, state == RewardBoxState.COLLECTED).Forget();
        RestartAnimation();
    }

    /// <summary>Lets the mystery box rattle again when the page with the daily tasks is shown again.</summary>
    protected override void OnEnabled() => RestartAnimation();

    void RestartAnimation()
    {
        StopAnimation();
        if (shownState == RewardBoxState.COMPLETED)
            StartRoutine(AnimateRattling());
    }

    void StopAnimation()
    {
        StopAllRoutines();
        tooltipRewardsTransition.SetState(false);
    }

    /// <summary>Loads the picture of the mystery box. Shows it only if the box still needs this picture when loading has finished.</summary>
    async Task ShowPicture(SettingsMysteryBoxData box, bool isOpen)
    {
        pictureAsset?.Release();
        var requested = pictureAsset = box.LoadAssetAsync(isOpen);
        if (await requested.Load() is { } loadedPicture && requested == pictureAsset)
            icon.Picture = loadedPicture;
    }

    IEnumerator AnimateRattling()
    {
        while (true)
        {
            icon.Object.TweenRotationSwing(new(0, 0, 9), 0.5f);
            Send(new TriggerAudio(new PlayAudioData { audioClip = AudioList.GOALS_RATTLE }));
            yield return new WaitSeconds(SecondsBetweenRattles);
        }
    }

    void OnClick()
    {
        if (shownState == RewardBoxState.COMPLETED)
            openRunner.RunUnlessBusy(() => Record.CollectDailyTaskBox(Tier)).Forget();
        else if (shownState == RewardBoxState.LOCKED && !tooltipRewardsTransition.hasEntered)
            StartRoutine(ShowTooltip());
    }

    /// <summary>
    /// Shows what the mystery box can contain at the player's current level. The next tap anywhere closes this tooltip, so that only one is open at a time.
    /// </summary>
    IEnumerator ShowTooltip()
    {
        tooltipText.Content = string.Join("   ",
            MysteryBox!.GetContent(GameData.PlayerStatus.level).rewards.Select(static range =>
                $"{(range.min == range.max ? $"{range.min}" : $"{range.min}–{range.max}")} {HelperConvertAndFormat.GetTextIcon(SubTypeParser.GetCurrencyTypeFromString(range.rewardType, range.rewardSubType))}"));
        tooltipRewardsTransition.DoTween(true);
        var end = World.Time.ScaledSeconds + secondsToCloseTooltip;

        // waits until the current frame has ended. Otherwise, the tap that has opened the tooltip would also close it
        yield return WaitEndOfFrame.Instance;
        do
            yield return null;
        while (World.Time.ScaledSeconds < end && World.Input.Touches is not [{ State: TouchState.Ended }, ..]);
        tooltipRewardsTransition.DoTween(false);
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
        root.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        return root.Add<BoxTrailCheckItem>(item =>
        {
            item.glow = root.AddIcon("glow", 100).Object.PinAt(Anchor.Centre, size: new(100));
            item.icon = root.AddEmptyPicture(BoxSize);
            item.icon.FillParent();
            item.check = root.AddIcon("check", 30).Object.PinAt(Anchor.TopRight, size: new(30));
            item.taskPointsText = root.AddEmptyText(Theme.TextOnGlass with { FontSize = 15 });
            item.taskPointsText.PinAt(Anchor.Bottom, size: new(50, 20), offset: new(0, -12));
            var tip = root.AddChild("holds").PinAt(Anchor.Top, size: new(210, 44), offset: new(0, 50));
            tip.Add<CachedUiLayer>();
            tip.AddBackground(Theme.Tooltip);
            item.tooltipText = tip.AddEmptyText(Theme.TextOnGlass with { FontSize = 17 });
            item.tooltipText.FillParent(6);
            item.tooltipRewardsTransition = tip.AddScaleTransition();
            root.Add<Button>(button => button.Clicked.Add(item.OnClick)).ScaleWhenTouched().AddClickSound();
        });
    }
}
