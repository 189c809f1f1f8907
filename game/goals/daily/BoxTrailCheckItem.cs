using Vantor.UI;

namespace Vantor.DailyTasks;

/// <summary>
/// A mystery box above the rail of the daily tasks. It rattles when the player has enough points to open it. Before that, a tap shows its possible content.
/// </summary>
public sealed class BoxTrailCheckItem : TrailCheckItem
{
    const float Size = 62, BetweenRattles = 2.2f, secondsToCloseTooltip = 2;

    public static readonly Template<TrailCheckItem> Template = new("box", Build);

    readonly OneAtATime opening = new();
    Image icon = null!;
    SceneObject glow = null!, check = null!;
    Text taskPointsText = null!, held = null!;
    GroupTransition tooltipRewardsTransition = null!;
    AddressableAsset<Picture>? picture;
    RewardBoxState shown = RewardBoxState.NONE;

    static PlayerDailyTasksData Record => Containers.Get<RuntimePlayerDailyTasksScriptable>().Data;

    static SettingsDailyTasksData Settings => Containers.Get<SettingsDailyTasksScriptable>().Data;

    SettingsMysteryBoxData? Box => Containers.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(Record.rewardTierBoxes[index]);

    int Tier => index + 1;

    public override void SetIndex(int index)
    {
        base.SetIndex(index);
        shown = RewardBoxState.NONE;
        Refresh();
    }

    public void Refresh()
    {
        var state = Record.GetRewardBoxState(Tier, Settings);
        if (state == shown || Box is not { } box)
            return;
        shown = state;
        glow.SetActive(state == RewardBoxState.COMPLETED);
        check.SetActive(state == RewardBoxState.COLLECTED);
        taskPointsText.Content = $"{Settings.configData.rewardTierPoints[index]}";
        Show(box, state == RewardBoxState.COLLECTED).Forget();
        Begin();
    }

    /// <summary>Updates the box when the player returns to the page.</summary>
    protected override void OnEnabled() => Begin();

    void Begin()
    {
        Rest();
        if (shown == RewardBoxState.COMPLETED)
            StartRoutine(Rattle());
    }

    void Rest()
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
            yield return new WaitSeconds(BetweenRattles);
        }
    }

    void OnClick()
    {
        if (shown == RewardBoxState.COMPLETED)
            opening.Do(() => Record.CollectDailyTaskBox(Tier)).Forget();
        else if (shown == RewardBoxState.LOCKED && !tooltipRewardsTransition.hasEntered)
            StartRoutine(ShowTooltip());
    }

    /// <summary>Shows the possible content for the player's current level. Any tap closes the tooltip, so that two tooltips are never open together.</summary>
    IEnumerator ShowTooltip()
    {
        held.Content = string.Join("   ", Box!.GetContent(Containers.Get<RuntimePlayerStatusScriptable>().Data.level).rewards.Select(static range =>
            $"{(range.min == range.max ? $"{range.min}" : $"{range.min}–{range.max}")} {HelperConvertAndFormat.GetTextIcon(SubTypes.GetCurrencyTypeFromString(range.rewardType, range.rewardSubType))}"));
        tooltipRewardsTransition.DoTween(true);
        var end = World.Time.Now + secondsToCloseTooltip;
        // skips this frame, in which the touch that opened the tooltip still ends
        yield return WaitEndOfFrame.One;
        do
            yield return null;
        while (World.Time.Now < end && World.Input.Touches is not [{ State: TouchState.Ended }, ..]);
        tooltipRewardsTransition.DoTween(false);
    }

    public override void OnReturned()
    {
        base.OnReturned();
        Rest();
    }

    protected override void OnDestroyed() => picture?.Release();

    static BoxTrailCheckItem Build(SceneObject parent)
    {
        var home = parent.Child("box");
        home.Rect!.SizeDelta = new(Size);
        home.Add<Layer>();
        home.Add<Shape>(static shape => shape.Style = Theme.Bare);
        return home.Add<BoxTrailCheckItem>(one =>
        {
            one.glow = home.Icon("glow", 100).Object.Pinned(new(0.5f), new(100));
            one.icon = home.Picture(null, Size);
            one.icon.Object.Filling();
            one.check = home.Icon("check", 30).Object.Pinned(Vector2.One, new(30));
            one.taskPointsText = home.Text("", Theme.OnGlass with { Size = 15 });
            one.taskPointsText.Object.Pinned(new(0.5f, 0), new(50, 20), new(0, -12));
            var tip = home.Child("holds").Pinned(new(0.5f, 1), new(210, 44), new(0, 50));
            tip.Add<Layer>();
            tip.Painted(Theme.Tip);
            one.held = tip.Text("", Theme.OnGlass with { Size = 17 });
            one.held.Object.Filling(6);
            one.tooltipRewardsTransition = tip.Popping();
            home.Add<Button>(button => button.Clicked.Add(one.OnClick)).Springy().Heard();
        });
    }
}
