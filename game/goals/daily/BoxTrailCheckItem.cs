using Vantor.UI;

namespace Vantor.DailyTasks;

/// <summary>
/// A mystery box above the rail of the daily tasks. It rattles when the player has enough points to open it. Before that, a tap shows its possible content.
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

    /// <summary>Updates the box when the player returns to the page.</summary>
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

    /// <summary>Loads and shows the box's picture, unless another picture has been requested in the meantime.</summary>
    async Task Show(SettingsMysteryBoxData box, bool isOpen)
    {
        picture?.Release();
        var wanted = picture = box.LoadAssetAsync(isOpen);
        if (await wanted.Load() is { } loaded && wanted == picture)
            icon.Picture = loaded;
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

    /// <summary>Shows the possible content for the player's current level. Any tap closes the tooltip, so that two tooltips are never open together.</summary>
    IEnumerator ShowTooltip()
    {
        tooltipText.Content = string.Join("   ", Box!.GetContent(DataContainers.Get<RuntimePlayerStatusScriptable>().Data.level).rewards.Select(static range =>
            $"{(range.min == range.max ? $"{range.min}" : $"{range.min}–{range.max}")} {HelperConvertAndFormat.GetTextIcon(SubTypeParser.GetCurrencyTypeFromString(range.rewardType, range.rewardSubType))}"));
        tooltipRewardsTransition.DoTween(true);
        var end = World.Time.Now + secondsToCloseTooltip;
        // skips this frame, in which the touch that opened the tooltip still ends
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
        var home = parent.Child("box");
        home.Rect!.SizeDelta = new(Size);
        home.Add<TextureLayer>();
        home.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        return home.Add<BoxTrailCheckItem>(one =>
        {
            one.glow = home.Icon("glow", 100).Object.PinAt(new(0.5f), new(100));
            one.icon = home.Picture(null, Size);
            one.icon.Object.FillParent();
            one.check = home.Icon("check", 30).Object.PinAt(Vector2.One, new(30));
            one.taskPointsText = home.Text("", Theme.TextOnGlass with { Size = 15 });
            one.taskPointsText.Object.PinAt(new(0.5f, 0), new(50, 20), new(0, -12));
            var tip = home.Child("holds").PinAt(new(0.5f, 1), new(210, 44), new(0, 50));
            tip.Add<TextureLayer>();
            tip.AddBackground(Theme.Tip);
            one.tooltipText = tip.Text("", Theme.TextOnGlass with { Size = 17 });
            one.tooltipText.Object.FillParent(6);
            one.tooltipRewardsTransition = tip.AddScaleTransition();
            home.Add<Button>(button => button.Clicked.Add(one.OnClick)).ScaleWhenTouched().AddClickSound();
        });
    }
}
