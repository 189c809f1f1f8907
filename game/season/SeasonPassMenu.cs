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

    /// <summary>The place to which collected season points flew before this page opened; null if there was none.</summary>
    TopHudElement? previousPointsTarget;

    /// <summary>The places on the screen to which collected rewards fly, by currency.</summary>
    static Dictionary<CurrencyType, TopHudElement> RewardTargets => GameData.Get<RuntimeTopHudScriptable>().Data.topHudElementsDictionary;

    public Task Load() => SeasonPassRequests.GetSeasonPassRequest();

    protected override void OnDestroyed() => listeners.RemoveAll();

    public void OnEnterPage()
    {
        var season = CurrentSeason.RunningSeason;
        if (season is null)
        {
            ClosePageSoon();
            return;
        }

        shownSeasonId = season.id;
        SeasonPassController.MarkSeasonAsSeen(season.id);
        Send(new TriggerCancelQueuedUIPage(CurrentSeason.AnnouncementPopup));

        // collected season points fly to this page while it is open
        previousPointsTarget = RewardTargets.GetValueOrDefault(CurrencyType.SEASONPOINTS);
        RewardTargets[CurrencyType.SEASONPOINTS] = new(pointsText.Object);

        listeners.Add<OnUpdateSeasonPass>(UpdateAfterPassChange).Add<OnPlayerDataChanged>(_ => UpdateVisual());

        // this event is sent when the icons of new points have arrived
        listeners.Add<TriggerUpdateAllUpdatableValueEvent>(_ => ShowPoints());
        ShowSeason(season);
        UpdateVisual();
        ShowPoints();
        UpdateScroll(season);
    }

    /// <summary>Fills the page with the house, the weather and the relics of a season.</summary>
    void ShowSeason(SeasonPassData season)
    {
        seasonNameText.Content = CurrentSeason.GetSeasonName(season);
        housePicture.Picture = SeasonPassHouseFrontView.GetHousePicture(season, variant: "open");
        weatherBackground.ShowWeather(SeasonWeatherStyle.GetStyleForSeason(season));

        seasonPassScrollView.OnCollectFreeRewardsEvent = milestone => CollectReward(milestone, premium: false);
        seasonPassScrollView.OnCollectPremiumRewardsEvent = milestone => CollectReward(milestone, premium: true);
        seasonPassScrollView.OnBuyPremiumEvent = OnBuyPremium;
        seasonPassScrollView.Initialize(season);
        relicPosters.Fill();

        // the lantern starts where the player saw it last. UpdateVisual then moves it to the new points
        var initialPoints = Math.Min(GetSeenPoints(season), CurrentSeason.PlayerPass.points);
        seasonPassScrollView.SetLanternPosition(SeasonPassScrollView.GetLanternPosition(season, initialPoints));
    }

    /// <summary>Returns the season points that the player saw last; 0 if the player hasn't seen this season yet.</summary>
    static int GetSeenPoints(SeasonPassData season)
    {
        var parts = PlayerPrefs.GetString(SeenPointsKey, "").Split(' ');
        var isOfThisSeason = parts.Length == 2 && parts[0] == season.id;
        return isOfThisSeason && int.TryParse(parts[1], out var points) ? points : 0;
    }

    void UpdateAfterPassChange(OnUpdateSeasonPass change)
    {
        UpdateVisual();

        var hasBoughtPremium = change.changePremium && CurrentSeason.PlayerPass.premium;
        if (hasBoughtPremium)
            StartRoutine(nameof(OpenPremiumRooms), OpenPremiumRooms());
    }

    public void OnExitPage()
    {
        listeners.RemoveAll();
        StopAllRoutines();
        shownSeasonId = "";

        // collected season points fly again to the place to which they flew before this page opened
        if (previousPointsTarget is not null)
            RewardTargets[CurrencyType.SEASONPOINTS] = previousPointsTarget;

        // the house itself stays, because the page is still fading out
        seasonPassScrollView.StopLantern();
    }

    /// <summary>Opens the rooms with the premium rewards, after the popups about the purchase have been closed and the house is visible.</summary>
    IEnumerator OpenPremiumRooms()
    {
        var secondsWithoutPopup = 0f;
        while (secondsWithoutPopup < OpenRoomsDelaySeconds)
        {
            yield return null;
            if (GameData.Pages.HasPopupOpen)
                secondsWithoutPopup = 0;
            else
                secondsWithoutPopup += (float)World.Time.UnscaledDeltaSeconds;
        }

        seasonPassScrollView.PlayPremiumRoomsOpening();
    }

    static void ClosePage() => Send(new TriggerChangePage(CityPages.Main));

    /// <summary>Closes the page after a moment, because the page may still be opening.</summary>
    void ClosePageSoon() => CallLater(ClosingDelaySeconds, ClosePage);

    /// <summary>Shows all rewards that are available now. If the season has ended, closes the page instead.</summary>
    void UpdateVisual()
    {
        var isPageClosed = shownSeasonId.Length == 0;
        if (isPageClosed)
            return;

        var season = CurrentSeason.RunningSeason;
        var hasShownSeasonEnded = season?.id != shownSeasonId;
        if (season is null || hasShownSeasonEnded)
        {
            // the next season appears when the player opens the page again
            ClosePageSoon();
            return;
        }

        ownedPassLabel.SetActive(CurrentSeason.PlayerPass.premium);
        endSeasonTimer.SetTimer(season.endDate);
        seasonPassScrollView.Refresh();
        relicPosters.UpdateView();
    }

    /// <summary>Shows the player's season points, the progress in the current level, and the lantern at the floor that the player has reached.</summary>
    void ShowPoints()
    {
        if (CurrentSeason.RunningSeason is not { } season || season.id != shownSeasonId)
            return;

        var pass = CurrentSeason.PlayerPass;
        pointsText.Content = HelperConvertAndFormat.FormatNumber(pass.points);
        UpdateSeasonBar(season, pass);
        MoveLantern(season, pass);
    }

    /// <summary>Moves the lantern if the player has new season points, and remembers that the player has seen them.</summary>
    void MoveLantern(SeasonPassData season, PlayerSeasonPassData pass)
    {
        var seasonAndPoints = $"{season.id} {pass.points}";
        var hasSeenPoints = PlayerPrefs.GetString(SeenPointsKey, "") == seasonAndPoints;
        if (hasSeenPoints)
            return;

        PlayerPrefs.SetString(SeenPointsKey, seasonAndPoints);
        seasonPassScrollView.AnimateLanternTo(SeasonPassScrollView.GetLanternPosition(season, pass.points));
    }

    /// <summary>Shows the floor of the level that the player is working on, and the progress in it. When all levels are completed, shows the last one.</summary>
    void UpdateSeasonBar(SeasonPassData season, PlayerSeasonPassData pass)
    {
        var floorNumber = SeasonPassScrollView.GetFloorNumber(season, pass.GetCurrentLevel(season));
        level.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.SeasonPass, "season_floor"), floorNumber);

        var (previous, next) = pass.GetCurrentMilestoneRange(season);
        var hasReachedLastLevel = next is null;
        if (hasReachedLastLevel)
        {
            // shows a full bar, with a text instead of the usual numbers
            seasonPassBarCurrentLevel.SetValues(currentValue: 1, totalValue: 1);
            seasonPassBarCurrentLevel.text.Content = StringTables.Get(TextTables.SeasonPass, "season_all_lit");
            return;
        }

        var previousPoints = previous?.points ?? 0;
        seasonPassBarCurrentLevel.SetValues(currentValue: pass.points - previousPoints, totalValue: next!.points - previousPoints);
    }

    /// <summary>
    /// Scrolls to the level of the first reward that can be collected. If there is no such reward, scrolls to the level that the player has reached.
    /// </summary>
    void UpdateScroll(SeasonPassData season)
    {
        // the moving lantern scrolls the house itself
        if (seasonPassScrollView.IsLanternMoving)
            return;

        var uncollected = CurrentSeason.PlayerPass.GetAnyUncollectedMilestones(season);
        var targetLevel = uncollected.Count > 0 ? uncollected[0].level : CurrentSeason.PlayerPass.GetCurrentLevel(season);
        seasonPassScrollView.JumpTo(targetLevel);
    }

    void CollectReward(SeasonPassMilestone milestone, bool premium) =>
        collectRunner.RunUnlessBusy(() => RequestReward(milestone.level, premium)).Forget();

    /// <summary>Collects a reward. It flies to the player's balance as soon as the server has given it. If that fails, a popup shows an error.</summary>
    async Task RequestReward(int milestoneLevel, bool premium)
    {
        // lets the reward start its flight in the room that contains it
        var room = seasonPassScrollView.FindRewardRoom(milestoneLevel, premium);
        if (room is not null)
        {
            var giftPosition = room.giftObject.Rect!.WorldBounds.Centre;
            Send(new TriggerNextRewardScreenPosition(giftPosition));
            HelperCore.TriggerAudio("season_gift");
        }

        var result = await SeasonPassRequests.PostCollectMilestoneRequest(shownSeasonId, milestoneLevel, premium);
        if (!result.isSuccess && !IsDestroyed)
            Send(new TriggerOpenPopup("IN_GENERIC_ERROR"));
    }

    static void GoToSeasonTasks() => HubTasksController.OpenBoard(HubTasksTab.SEASON_TASKS);

    static void OnBuyPremium()
    {
        if (CurrentSeason.CanBuyPremium)
            Send(new TriggerOpenPopup(CurrentSeason.PremiumPopup));
    }

    protected override void OnStep()
    {
        // this is only true in every 15th frame
        if (HelperCore.IsFrameToUpdate())
            premiumButton.SetActive(CurrentSeason.CanBuyPremium);

        // a touch skips the rest of the lantern's animation, but not the end of the tap that has opened the page
        var isTouched = World.Input.Touches is [{ State: not TouchState.Ended }, ..];
        if (isTouched && seasonPassScrollView.IsLanternMoving)
            World.Tweens.SkipToEnd(seasonPassScrollView);
    }
}
