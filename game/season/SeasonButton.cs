namespace Vantor.UI;

/// <summary>The button on the city's page that opens the season page. Collected season points fly to it and fill its progress bar.</summary>
public sealed class SeasonButton : Component
{
    const float BarWidth = 64;

    readonly Listeners listeners = new();
    SceneObject buttonObject = null!;
    Image houseIcon = null!;
    FillBar progressBar = null!;
    TimerUI seasonEndTimer = null!;
    string shownHouseId = "";

    public static void Build(SceneObject column)
    {
        var button = column.AddScreenEdgeButton("seasonpoints", CurrentSeason.GetSeasonText("season_button"), OpenSeasonPage);
        var icon = button.Object.GetInBranch<Image>(withInactive: true)!;
        var bar = button.Object.AddAnimatedProgressBar(Theme.Orange, Theme.OrangeBottom, height: 9, BarWidth, isOnDarkBackground: true);
        bar.PinAt(Anchor.Bottom, size: new(BarWidth, 9), offset: new(0, -5));

        // moves the icon and the button's name up, so that the remaining time fits below them
        icon.PinAt(Anchor.Top, size: new(36), offset: new(0, -3));
        var name = button.Object.GetInBranch<Text>(withInactive: true)!;
        name.Object.Rect!.AnchoredPosition = new(0, 18);
        var timer = name.Object.Parent!.Add<TimerUI>(timerUI =>
        {
            timerUI.timerText = name.Object.Parent!.AddText("",
                Theme.TextOnGlass with { FontSize = 13, MinFontSize = 9, Wraps = false, Colour = Theme.GoldLight });
            timerUI.timerText.PinAt(Anchor.Bottom, size: name.Object.Rect!.SizeDelta with { Y = 16 }, offset: new(0, 5));
        });
        NotificationWithNumberTriggerComponent.AddToButton<SeasonPassNotificationTrigger>(button);

        // adds this component to the column, because it must also run while the button is hidden between two seasons
        column.Add<SeasonButton>(component =>
            (component.buttonObject, component.houseIcon, component.progressBar, component.seasonEndTimer) = (button.Object, icon, bar, timer));
    }

    static void OpenSeasonPage() => CityPages.OpenPage(CurrentSeason.SeasonPageName);

    protected override void OnCreated()
    {
        GameData.Get<RuntimeTopHudScriptable>().Data.topHudElementsDictionary[CurrencyType.SEASONPOINTS] = new TopHudElement(houseIcon.Object);
        listeners.Add<OnPlayerDataChanged>(_ => UpdateButton());
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnEnabled() => UpdateButton();

    void UpdateButton()
    {
        buttonObject.SetActive(CurrentSeason.IsSeasonRunning);
        if (!CurrentSeason.IsSeasonRunning || CurrentSeason.SeasonOfPlayerPass is not { } season)
            return;

        var pass = CurrentSeason.PlayerPass;
        seasonEndTimer.SetTimer(season.endDate, UpdateButton);
        if (shownHouseId != season.houseId)
            houseIcon.Picture = Icons.GetPortrait($"{(shownHouseId = season.houseId).Replace("season_", "season_front_")}-open");
        var (previous, next) = pass.GetCurrentMilestoneRange(season);
        var previousPoints = previous?.points ?? 0;
        progressBar.SetTargetFillValue(next is null ? 1 : (pass.points - previousPoints) / (float)(next.points - previousPoints));
    }
}

/// <summary>Shows how many rewards the player can collect on the season page. The points for a found relic count as one reward.</summary>
public sealed class SeasonPassNotificationTrigger : NotificationWithNumberTriggerComponent
{
    protected override int GetNotificationAmount() =>
        CurrentSeason.IsSeasonRunning && CurrentSeason.SeasonOfPlayerPass is { } season
            ? CurrentSeason.PlayerPass.GetAmountUncollectedMilestones(season) + CurrentSeason.CountRelicsToCollect() : 0;
}
