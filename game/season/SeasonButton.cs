namespace Vantor.UI;

/// <summary>The button on the city page that opens the season page. New season points fly to it and fill its progress bar.</summary>
public sealed class SeasonButton : Component
{
    const float BarWidth = 64;

    readonly Listeners listeners = new();
    SceneObject button = null!;
    Image houseIcon = null!;
    FillBar bar = null!;
    TimerUI timer = null!;
    string shownHouseId = "";

    public static void Build(SceneObject column)
    {
        var button = column.EdgeButton("seasonpoints", CurrentSeason.Text("season_button"), Open);
        var front = button.Object.GetInBranch<Image>(withInactive: true)!;
        var bar = button.Object.AnimatedBar(Theme.Orange, Theme.OrangeBelow, 9, BarWidth, isOnDarkBackground: true);
        bar.Object.PinAt(new(0.5f, 0), new(BarWidth, 9), new(0, -5));
        // moves the name up to make room for the remaining time
        front.Object.PinAt(new(0.5f, 1), new(36), new(0, -3));
        var name = button.Object.GetInBranch<Text>(withInactive: true)!;
        name.Object.Rect!.AnchoredPosition = new(0, 18);
        var timer = name.Object.Parent!.Add<TimerUI>(one =>
        {
            one.timerText = name.Object.Parent!.Text("", Theme.TextOnGlass with { Size = 13, MinSize = 9, Wraps = false, Colour = Theme.GoldLight });
            one.timerText.Object.PinAt(new(0.5f, 0), name.Object.Rect!.SizeDelta with { Y = 16 }, new(0, 5));
        });
        NotificationWithNumberTriggerComponent.AddTo<SeasonPassNotificationTrigger>(button);
        // the component is on the column, so that it can hide the whole button outside a season
        column.Add<SeasonButton>(one => (one.button, one.houseIcon, one.bar, one.timer) = (button.Object, front, bar, timer));
    }

    static void Open() => CityPages.Open(CurrentSeason.Page);

    protected override void OnCreated()
    {
        DataContainers.Get<RuntimeTopHudScriptable>().Data.topHudElementsDictionary[CurrencyType.SEASONPOINTS] = new TopHudElement(houseIcon.Object);
        listeners.Add<OnPlayerDataChanged>(_ => Show());
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnEnabled() => Show();

    void Show()
    {
        button.SetActive(CurrentSeason.IsRunning);
        if (!CurrentSeason.IsRunning || CurrentSeason.Data is not { } season)
            return;
        var pass = CurrentSeason.Pass;
        timer.SetTimer(season.endDate, Show);
        if (shownHouseId != season.houseId)
            houseIcon.Picture = Icons.Portrait($"{(shownHouseId = season.houseId).Replace("season_", "season_front_")}-open");
        var (previous, next) = pass.GetCurrentMilestoneRange(season);
        var reached = previous?.points ?? 0;
        bar.SetTargetFillValue(next is null ? 1 : (pass.points - reached) / (float)(next.points - reached));
    }
}

/// <summary>Counts the rewards and relic points that can be collected on the season page.</summary>
public sealed class SeasonPassNotificationTrigger : NotificationWithNumberTriggerComponent
{
    protected override int GetNotificationAmount() =>
        CurrentSeason.IsRunning && CurrentSeason.Data is { } season
            ? CurrentSeason.Pass.GetAmountUncollectedMilestones(season) + CurrentSeason.CountRelicsToCollect() : 0;
}
