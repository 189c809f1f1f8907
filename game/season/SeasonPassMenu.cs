namespace Vantor.UI;

/// <summary>
/// The season page. It shows a house whose rooms contain the season's rewards, and beside the house the remaining time and the player's progress.
/// </summary>
public sealed partial class SeasonPassMenu : Component, ILoad
{
    /// <summary>
    /// Preference key for the season and the points that the player saw last. When the page opens, the lantern moves from the old points to the new ones.
    /// </summary>
    const string SeenPointsKey = "season_seen_points";

    const float ClosingDelaySeconds = 0.1f, OpenRoomsDelaySeconds = 0.4f;

    public SeasonPassScrollView seasonPassScrollView = null!;
    public SceneObject premiumButton = null!, ownedPassLabel = null!;
    public TimerUI endSeasonTimer = null!;
    public Text level = null!, pointsText = null!, seasonNameText = null!;
    public ValueBar seasonPassBarCurrentLevel = null!;
    public SeasonWeatherBackground weatherBackground = null!;
    public Image housePicture = null!;
    public SeasonPassRelicItemsView relicPosters = null!;

    readonly Listeners listeners = new();
    readonly SingleTaskRunner collectRunner = new();

    /// <summary>The ID of the season that the page shows, or an empty string while the page is closed.</summary>
    string shownSeasonId = "";
    TopHudElement? previousPointsTarget;

    /// <summary>The places on the screen to which collected rewards fly, by currency.</summary>
    static Dictionary<CurrencyType, TopHudElement> RewardTargets => GameData.Get<RuntimeTopHudScriptable>().Data.topHudElementsDictionary;

    public Task Load() => SeasonPassRequests.GetSeasonPassRequest();

    protected override void OnDestroyed() => listeners.RemoveAll();

    public void OnEnterPage()
    {
        if (!CurrentSeason.IsSeasonRunning || CurrentSeason.SeasonOfPlayerPass is not { } season)
        {
            CallLater(ClosingDelaySeconds, ClosePage);
            return;
        }

        shownSeasonId = season.id;
        SeasonPassController.MarkSeasonAsSeen(season.id);
        Send(new TriggerCancelQueuedUIPage(CurrentSeason.AnnouncementPopup));
        previousPointsTarget = RewardTargets.GetValueOrDefault(CurrencyType.SEASONPOINTS);
        RewardTargets[CurrencyType.SEASONPOINTS] = new(pointsText.Object);
        listeners
            .Add<OnUpdateSeasonPass>(change =>
            {
                UpdateVisual();
                if (change.changePremium && CurrentSeason.PlayerPass.premium)
                    StartRoutine(nameof(OpenPremiumRooms), OpenPremiumRooms());
            })
            .Add<OnPlayerDataChanged>(_ => UpdateVisual());
        (seasonPassScrollView.OnCollectFreeRewardsEvent, seasonPassScrollView.OnCollectPremiumRewardsEvent, seasonPassScrollView.OnBuyPremiumEvent) =
            (milestone => CollectReward(milestone, premium: false), milestone => CollectReward(milestone, premium: true), OnBuyPremium);
        seasonNameText.Content = CurrentSeason.GetSeasonName(season);
        housePicture.Picture = Icons.GetPortrait($"{season.houseId.Replace("season_", "season_front_")}-open");
        weatherBackground.ShowWeather(SeasonWeatherStyle.GetStyleForSeason(season));
        seasonPassScrollView.Initialize(season);
        relicPosters.Fill();
        var seenPoints = PlayerPrefs.GetString(SeenPointsKey, "").Split(' ') is [var id, var number]
            && id == season.id && int.TryParse(number, out var value) ? value : 0;
        seasonPassScrollView.SetLanternPosition(SeasonPassScrollView.GetLanternPosition(season, Math.Min(seenPoints, CurrentSeason.PlayerPass.points)));
        UpdateVisual();
        UpdateScroll(season);
    }

    public void OnExitPage()
    {
        listeners.RemoveAll();
        StopAllRoutines();
        shownSeasonId = "";
        if (previousPointsTarget is not null)
            RewardTargets[CurrencyType.SEASONPOINTS] = previousPointsTarget;
        seasonPassScrollView.Dispose();
        relicPosters.Dispose();
    }

    /// <summary>Opens the rooms with the premium rewards, after the popups about the purchase have been closed and the house is visible.</summary>
    IEnumerator OpenPremiumRooms()
    {
        for (var visibleSeconds = 0f; visibleSeconds < OpenRoomsDelaySeconds; visibleSeconds =
            GameData.Pages.HasPopupOpen ? 0
            : visibleSeconds + (float)World.Time.UnscaledDeltaSeconds)
            yield return null;
        seasonPassScrollView.PlayPremiumRoomsOpening();
    }

    static void ClosePage() => Send(new TriggerChangePage(CityPages.Main));

    void UpdateVisual()
    {
        if (shownSeasonId.Length == 0)
            return;

        // closes the page when the season that it shows has ended. The next season appears when the player opens the page again
        if (!CurrentSeason.IsSeasonRunning || CurrentSeason.SeasonOfPlayerPass is not { } season || season.id != shownSeasonId)
        {
            CallLater(ClosingDelaySeconds, ClosePage);
            return;
        }

        var pass = CurrentSeason.PlayerPass;
        ownedPassLabel.SetActive(pass.premium);
        endSeasonTimer.SetTimer(season.endDate);
        pointsText.Content = HelperConvertAndFormat.FormatNumber(pass.points);
        UpdateSeasonBar(season, pass);
        seasonPassScrollView.Refresh();
        relicPosters.UpdateView();
        MoveLantern(season, pass);
    }

    void MoveLantern(SeasonPassData season, PlayerSeasonPassData pass)
    {
        var seen = $"{season.id} {pass.points}";
        if (PlayerPrefs.GetString(SeenPointsKey, "") == seen)
            return;

        PlayerPrefs.SetString(SeenPointsKey, seen);
        seasonPassScrollView.AnimateLanternTo(SeasonPassScrollView.GetLanternPosition(season, pass.points));
    }

    void UpdateSeasonBar(SeasonPassData season, PlayerSeasonPassData pass)
    {
        var (previous, next) = pass.GetCurrentMilestoneRange(season);
        level.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.SeasonPass, "season_floor"), (next ?? previous)?.level ?? 0);
        var previousPoints = previous?.points ?? 0;
        if (next is null)
        {
            seasonPassBarCurrentLevel.SetValues(1, 1);
            seasonPassBarCurrentLevel.text.Content = StringTables.Get(TextTables.SeasonPass, "season_all_lit");
        }
        else
            seasonPassBarCurrentLevel.SetValues(pass.points - previousPoints, next.points - previousPoints);
    }

    /// <summary>
    /// Scrolls to the level of the first reward that can be collected. If there is no such reward, scrolls to the level that the player has reached.
    /// </summary>
    void UpdateScroll(SeasonPassData season)
    {
        if (!seasonPassScrollView.IsLanternMoving)
            seasonPassScrollView.JumpTo(CurrentSeason.PlayerPass.GetAnyUncollectedMilestones(season) is [var first, ..] ? first.level
                : CurrentSeason.PlayerPass.GetCurrentLevel(season));
    }

    void CollectReward(SeasonPassMilestone milestone, bool premium) => collectRunner.RunUnlessBusy(async () =>
    {
        if (seasonPassScrollView.FindRewardRoom(milestone.level, premium) is { } room)
        {
            Send(new TriggerNextRewardScreenPosition(room.giftObject.Rect!.WorldBounds.Centre));
            HelperCore.TriggerAudio("season_gift");
        }

        var response = await SeasonPassRequests.PostCollectMilestoneRequest(shownSeasonId, milestone.level, premium);
        if (!response.isSuccess && !IsDestroyed)
            Send(new TriggerOpenPopup("IN_GENERIC_ERROR"));
    }).Forget();

    static void GoToSeasonTasks() => HubTasksController.OpenBoard(HubTasksTab.SEASON_TASKS);

    static void OnBuyPremium()
    {
        if (CurrentSeason.CanBuyPremium)
            Send(new TriggerOpenPopup(CurrentSeason.PremiumPopup));
    }

    protected override void OnStep()
    {
        if (HelperCore.IsFrameToUpdate())
            premiumButton.SetActive(CurrentSeason.CanBuyPremium);
        // a touch skips the rest of the lantern's animation
        if (seasonPassScrollView.IsLanternMoving && World.Input.Touches is [_, ..])
            World.Tweens.SkipToEnd(seasonPassScrollView);
    }
}
