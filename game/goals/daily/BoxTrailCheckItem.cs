using Vantor.UI;

namespace Vantor.DailyTasks;

/// <summary>
/// A mystery box on the progress bar of the daily tasks. It rattles when the player has enough points to open it. Before that, a tap shows its possible
/// content.
/// </summary>
public sealed class BoxTrailCheckItem : TrailCheckItem
{
    const float Size = 62, RattleInterval = 2.2f, secondsToCloseTooltip = 2;

    public static readonly PooledTemplate<TrailCheckItem> Template = new("box", Build);

    readonly SingleTaskRunner opening = new();
    Image icon = null!;
    SceneObject glow = null!, check = null!;
    Text taskPointsText = null!, tooltipText = null!;
    GroupTransition tooltipRewardsTransition = null!;
    AddressableAsset<Picture>? picture;
    RewardBoxState shownState = RewardBoxState.NONE;

    static PlayerDailyTasksData Record => DataContainers.Get<RuntimePlayerDailyTasksScriptable>().Data;

    static SettingsDailyTasksData Settings => DataContainers.Get<SettingsDailyTasksScriptable>().Data;

    SettingsMysteryBoxData? Box => DataContainers.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(Record.rewardTierBoxes[index]);

    int Tier => index + 1;

    public override void SetIndex(int index)
    {
        base.SetIndex(index);
        shownState = RewardBoxState.NONE;
        Refresh();
    }

    public void Refresh()
    {
        var state = Record.GetRewardBoxState(Tier, Settings);
        if (state == shownState || Box is not { } box)
            return;
        shownState = state;
        glow.SetActive(state == RewardBoxState.COMPLETED);
        check.SetActive(state == RewardBoxState.COLLECTED);
        taskPointsText.Content = $"{Settings.configData.rewardTierPoints[index]}";
        Show(box, state == RewardBoxState.COLLECTED).Forget();
        RestartAnimation();
    }

    /// <summary>Continues the animation when the page with the daily tasks is shown again.</summary>
    protected override void OnEnabled() => RestartAnimation();

    void RestartAnimation()
    {
        StopAnimation();
        if (shownState == RewardBoxState.COMPLETED)
            StartRoutine(Rattle());
    }

    void StopAnimation()
    {
        StopAllRoutines();
        tooltipRewardsTransition.SetState(false);
    }

    /// <summary>Loads and shows the picture of the box. Ignores it if the box needs another picture when loading has finished.</summary>
    async Task Show(SettingsMysteryBoxData box, bool isOpen)
    {
        picture?.Release();
        var requested = picture = box.LoadAssetAsync(isOpen);
        if (await requested.Load() is { } loadedPicture && requested == picture)
            icon.Picture = loadedPicture;
    }

    IEnumerator Rattle()
    {
        while (true)
        {
            icon.Object.TweenPunch(new(0, 0, 9), 0.5f);
            Send(new TriggerAudio(new PlayAudioData { audioClip = AudioList.GOALS_RATTLE }));
            yield return new WaitSeconds(RattleInterval);
        }
    }

    void OnClick()
    {
        if (shownState == RewardBoxState.COMPLETED)
            opening.Run(() => Record.CollectDailyTaskBox(Tier)).Forget();
        else if (shownState == RewardBoxState.LOCKED && !tooltipRewardsTransition.hasEntered)
            StartRoutine(ShowTooltip());
    }

    /// <summary>
    /// Shows the box's possible content at the player's current level. The next tap anywhere closes this tooltip, so that only one tooltip is open at a time.
    /// </summary>
    IEnumerator ShowTooltip()
    {
        tooltipText.Content = string.Join("   ", Box!.GetContent(DataContainers.Get<RuntimePlayerStatusScriptable>().Data.level).rewards.Select(static range =>
            $"{(range.min == range.max ? $"{range.min}" : $"{range.min}–{range.max}")} {HelperConvertAndFormat.GetTextIcon(SubTypeParser.GetCurrencyTypeFromString(range.rewardType, range.rewardSubType))}"));
        tooltipRewardsTransition.DoTween(true);
        var end = World.Time.Now + secondsToCloseTooltip;
        // waits for the next frame, because the touch that opened the tooltip ends in this one
        yield return WaitEndOfFrame.Instance;
        do
            yield return null;
        while (World.Time.Now < end && World.Input.Touches is not [{ State: TouchState.Ended }, ..]);
        tooltipRewardsTransition.DoTween(false);
    }

    public override void OnReturned()
    {
        base.OnReturned();
        StopAnimation();
    }

    protected override void OnDestroyed() => picture?.Release();

    static BoxTrailCheckItem Build(SceneObject parent)
    {
        var root = parent.Child("box");
        root.Rect!.SizeDelta = new(Size);
        root.Add<TextureLayer>();
        root.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        return root.Add<BoxTrailCheckItem>(item =>
        {
            item.glow = root.Icon("glow", 100).Object.PinAt(new(0.5f), new(100));
            item.icon = root.Picture(null, Size);
            item.icon.Object.FillParent();
            item.check = root.Icon("check", 30).Object.PinAt(Vector2.One, new(30));
            item.taskPointsText = root.Text("", Theme.TextOnGlass with { Size = 15 });
            item.taskPointsText.Object.PinAt(new(0.5f, 0), new(50, 20), new(0, -12));
            var tip = root.Child("holds").PinAt(new(0.5f, 1), new(210, 44), new(0, 50));
            tip.Add<TextureLayer>();
            tip.AddBackground(Theme.Tip);
            item.tooltipText = tip.Text("", Theme.TextOnGlass with { Size = 17 });
            item.tooltipText.Object.FillParent(6);
            item.tooltipRewardsTransition = tip.AddScaleTransition();
            root.Add<Button>(button => button.Clicked.Add(item.OnClick)).ScaleWhenTouched().AddClickSound();
        });
    }
}
