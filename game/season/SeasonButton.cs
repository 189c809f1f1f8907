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

    /// <summary>Builds the button. From top to bottom, it shows the season's house, the button's name, the remaining time and the progress bar.</summary>
    public static void Build(SceneObject column)
    {
        var button = column.AddScreenEdgeButton("seasonpoints", CurrentSeason.GetSeasonText("season_button"), OpenSeasonPage);
        var icon = button.Object.GetInBranch<Image>(withInactive: true)!;
        var name = button.Object.GetInBranch<Text>(withInactive: true)!;

        // moves the icon and the name up, so that the remaining time and the progress bar fit below them
        icon.PinAt(Anchor.Top, size: new(36), offset: new(0, -3));
        name.Object.Rect!.AnchoredPosition = new(0, 18);
        var timer = AddTimerBelowName(name.Object);
        var bar = button.Object.AddAnimatedProgressBar(Theme.Orange, Theme.OrangeBottom, height: 9, BarWidth, isOnDarkBackground: true);
        bar.PinAt(Anchor.Bottom, size: new(BarWidth, 9), offset: new(0, -5));
        NotificationWithNumberTriggerComponent.AddToButton<SeasonPassNotificationTrigger>(button);

        // adds this component to the column, because it must also run while the button is hidden between two seasons
        column.Add<SeasonButton>(component =>
        {
            component.buttonObject = button.Object;
            component.houseIcon = icon;
            component.progressBar = bar;
            component.seasonEndTimer = timer;
        });
    }

    /// <summary>Adds the remaining time at the lower edge of the button, with the same width as the name.</summary>
    static TimerUI AddTimerBelowName(SceneObject nameObject)
    {
        var buttonFace = nameObject.Parent!;
        var nameWidth = nameObject.Rect!.SizeDelta.X;
        return buttonFace.Add<TimerUI>(timer =>
        {
            timer.timerText = buttonFace.AddEmptyText(Theme.TextOnGlass with { FontSize = 13, MinFontSize = 9, Wraps = false, Colour = Theme.GoldLight });
            timer.timerText.PinAt(Anchor.Bottom, size: new(nameWidth, 16), offset: new(0, 5));
        });
    }

    static void OpenSeasonPage() => CityPages.OpenPage(CurrentSeason.SeasonPageName);

    protected override void OnCreated()
    {
        // collected season points fly to the icon
        GameData.Get<RuntimeTopHudScriptable>().Data.topHudElementsDictionary[CurrencyType.SEASONPOINTS] = new TopHudElement(houseIcon.Object);
        listeners.Add<OnPlayerDataChanged>(_ => UpdateButton());
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnEnabled() => UpdateButton();

    /// <summary>Shows the running season with its remaining time and the player's progress. Between two seasons, hides the button.</summary>
    void UpdateButton()
    {
        var season = CurrentSeason.RunningSeason;
        buttonObject.SetActive(season is not null);
        if (season is null)
            return;

        seasonEndTimer.SetTimer(season.endDate, UpdateButton);
        if (season.houseId != shownHouseId)
        {
            shownHouseId = season.houseId;
            houseIcon.Picture = SeasonPassHouseFrontView.GetHousePicture(season, variant: "open");
        }

        progressBar.SetTargetFillValue(GetProgressToNextLevel(season));
    }

    /// <summary>Returns a value from 0 to 1. At the last level, it is 1.</summary>
    static float GetProgressToNextLevel(SeasonPassData season)
    {
        var pass = CurrentSeason.PlayerPass;
        var (previous, next) = pass.GetCurrentMilestoneRange(season);
        if (next is null)
            return 1;

        var previousPoints = previous?.points ?? 0;
        return (pass.points - previousPoints) / (float)(next.points - previousPoints);
    }
}

/// <summary>Shows how many rewards the player can collect on the season page. The points for a found relic count as one reward.</summary>
public sealed class SeasonPassNotificationTrigger : NotificationWithNumberTriggerComponent
{
    protected override int GetNotificationAmount()
    {
        var season = CurrentSeason.RunningSeason;
        if (season is null)
            return 0;

        return CurrentSeason.PlayerPass.GetAmountUncollectedMilestones(season) + CurrentSeason.CountRelicsToCollect();
    }
}
