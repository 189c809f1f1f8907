namespace Vantor.UI;

/// <summary>
/// The season page. It shows the season's house with its rewards, and beside it the season's name, the remaining time and the player's progress.
/// </summary>
public sealed partial class SeasonPassMenu : Component, ILoad
{
    /// <summary>Preference key under which the season and the points that the player saw last are stored. The lantern starts its way down from there.</summary>
    const string SeenPointsKey = "season_seen_points";

    const float ClosingDelay = 0.1f, OpenRoomsDelay = 0.4f;

    public SeasonPassScrollView seasonPassScrollView = null!;
    public SceneObject premiumButton = null!, hasPremium = null!;
    public TimerUI endSeasonTimer = null!;
    public Text level = null!, points = null!, seasonName = null!;
    public ValueBar seasonPassBarCurrentLevel = null!;
    public SeasonWeather weather = null!;
    public Image housePicture = null!;
    public SeasonPassRelicItemsView relics = null!;

    readonly Listeners listeners = new();
    readonly SingleTaskRunner collecting = new();

    /// <summary>The ID of the season that the page shows, or an empty string while the page is closed.</summary>
    string seasonId = "";
    TopHudElement? previousPointsTarget;

    /// <summary>The places on the screen to which collected rewards fly, by currency.</summary>
    static Dictionary<CurrencyType, TopHudElement> RewardTargets => DataContainers.Get<RuntimeTopHudScriptable>().Data.topHudElementsDictionary;

    public Task Load() => SeasonPassRequests.GetSeasonPassRequest();

    protected override void OnDestroyed() => listeners.RemoveAll();

    public void OnEnterPage()
    {
        if (!CurrentSeason.IsRunning || CurrentSeason.Data is not { } season)
        {
            CallLater(ClosingDelay, ClosePage);
            return;
        }
        seasonId = season.id;
        SeasonPassController.SetHasSeen(season.id);
        Send(new TriggerCancelQueuedUIPage(CurrentSeason.OpenPopup));
        previousPointsTarget = RewardTargets.GetValueOrDefault(CurrencyType.SEASONPOINTS);
        RewardTargets[CurrencyType.SEASONPOINTS] = new(points.Object);
        listeners
            .Add<OnUpdateSeasonPass>(change =>
            {
                UpdateVisual();
                if (change.changePremium && CurrentSeason.Pass.premium)
                    StartRoutine(nameof(OpenPremiumRooms), OpenPremiumRooms());
            })
            .Add<OnAllMysteryBoxClose>(_ => UpdateVisual());
        (seasonPassScrollView.OnCollectFreeRewardsEvent, seasonPassScrollView.OnCollectPremiumRewardsEvent, seasonPassScrollView.OnBuyPremiumEvent) =
            (milestone => Collect(milestone, premium: false), milestone => Collect(milestone, premium: true), OnBuyPremium);
        seasonName.Content = CurrentSeason.GetName(season);
        housePicture.Picture = Icons.Portrait($"{season.houseId.Replace("season_", "season_front_")}-open");
        weather.Show(SeasonWeatherStyle.Get(season));
        seasonPassScrollView.Initialize(season);
        relics.Fill();
        var seenPoints = PlayerPrefs.GetString(SeenPointsKey, "").Split(' ') is [var id, var number]
            && id == season.id && int.TryParse(number, out var value) ? value : 0;
        seasonPassScrollView.SetLantern(SeasonPassScrollView.GetLanternPosition(season, Math.Min(seenPoints, CurrentSeason.Pass.points)));
        UpdateVisual();
        UpdateScroll(season);
    }

    public void OnExitPage()
    {
        listeners.RemoveAll();
        StopAllRoutines();
        seasonId = "";
        if (previousPointsTarget is not null)
            RewardTargets[CurrencyType.SEASONPOINTS] = previousPointsTarget;
        seasonPassScrollView.Dispose();
        relics.Dispose();
    }

    /// <summary>Opens the rooms with the premium rewards, after the popups about the purchase have been closed and the house is visible.</summary>
    IEnumerator OpenPremiumRooms()
    {
        for (var visibleSeconds = 0f; visibleSeconds < OpenRoomsDelay; visibleSeconds = DataContainers.Get<RuntimePagesScriptable>().Data.HasPopupOpen ? 0
            : visibleSeconds + (float)World.Time.UnscaledDelta)
            yield return null;
        seasonPassScrollView.OpenPremiumRooms();
    }

    static void ClosePage() => Send(new TriggerChangePage(CityPages.Main));

    void UpdateVisual()
    {
        if (seasonId.Length == 0)
            return;
        // closes the page when the season has ended, because the new season has another house
        if (!CurrentSeason.IsRunning || CurrentSeason.Data is not { } season || season.id != seasonId)
        {
            CallLater(ClosingDelay, ClosePage);
            return;
        }
        var pass = CurrentSeason.Pass;
        hasPremium.SetActive(pass.premium);
        endSeasonTimer.SetTimer(season.endDate);
        points.Content = HelperConvertAndFormat.FormatNumber(pass.points);
        UpdateSeasonBar(season, pass);
        seasonPassScrollView.Refresh();
        relics.UpdateView();
        MoveLantern(season, pass);
    }

    void MoveLantern(SeasonPassData season, PlayerSeasonPassData pass)
    {
        var seen = $"{season.id} {pass.points}";
        if (PlayerPrefs.GetString(SeenPointsKey, "") == seen)
            return;
        PlayerPrefs.SetString(SeenPointsKey, seen);
        seasonPassScrollView.MoveLantern(SeasonPassScrollView.GetLanternPosition(season, pass.points));
    }

    void UpdateSeasonBar(SeasonPassData season, PlayerSeasonPassData pass)
    {
        var (previous, next) = pass.GetCurrentMilestoneRange(season);
        level.Content = TextFormat.Fill(StringTables.Get(Texts.SeasonPass, "season_floor"), (next ?? previous)?.level ?? 0);
        var previousPoints = previous?.points ?? 0;
        if (next is null)
        {
            seasonPassBarCurrentLevel.SetValues(1, 1);
            seasonPassBarCurrentLevel.text.Content = StringTables.Get(Texts.SeasonPass, "season_all_lit");
        }
        else
            seasonPassBarCurrentLevel.SetValues(pass.points - previousPoints, next.points - previousPoints);
    }

    /// <summary>Scrolls to the floor of the first reward that can be collected. Without one, scrolls to the player's level.</summary>
    void UpdateScroll(SeasonPassData season)
    {
        if (!seasonPassScrollView.IsLanternMoving)
            seasonPassScrollView.JumpTo(CurrentSeason.Pass.GetAnyUncollectedMilestones(season) is [var first, ..] ? first.level
                : CurrentSeason.Pass.GetCurrentLevel(season));
    }

    void Collect(SeasonPassMilestone milestone, bool premium) => collecting.Run(async () =>
    {
        if (seasonPassScrollView.FindRoom(milestone.level, premium) is { } room)
        {
            Send(new TriggerNextRewardStartPosition(room.gift.Rect!.WorldBounds.Centre));
            HelperCore.TriggerAudio("season_gift");
        }
        var response = await SeasonPassRequests.PostCollectMilestoneRequest(seasonId, milestone.level, premium);
        if (IsDestroyed)
            return;
        if (response.isSuccess)
            UpdateVisual();
        else
            Send(new TriggerOpenPopup("IN_GENERIC_ERROR"));
    }).Forget();

    static void GoToSeasonTasks() => HubTasksController.Open(HubTasksTab.SEASON_TASKS);

    static void OnBuyPremium()
    {
        if (CurrentSeason.CanBuyPremium)
            Send(new TriggerOpenPopup(CurrentSeason.PremiumPopup));
    }

    protected override void OnStep()
    {
        if (HelperCore.IsFrameToUpdate())
            premiumButton.SetActive(CurrentSeason.CanBuyPremium);
        // a touch ends the lantern's animation at once
        if (seasonPassScrollView.IsLanternMoving && World.Input.Touches is [_, ..])
            World.Tweens.Complete(seasonPassScrollView);
    }
}
