namespace Vantor.UI;

/// <summary>The season page: the house with its rewards, and beside it the season's name, the remaining time and the player's progress.</summary>
public sealed partial class SeasonPassMenu : Component, ILoad
{
    /// <summary>Key of the season's ID and the points that the player saw last. The lantern starts from there.</summary>
    const string SeenPoints = "season_seen_points";

    const float ClosingDelay = 0.1f, BeforeCords = 0.4f;

    public SeasonPassScrollView seasonPassScrollView = null!;
    public SceneObject premiumButton = null!, hasPremium = null!;
    public TimerUI endSeasonTimer = null!;
    public Text level = null!, points = null!, seasonName = null!;
    public ValueBar seasonPassBarCurrentLevel = null!;
    public SeasonWeather weather = null!;
    public Image front = null!;
    public SeasonPassRelicItemsView relics = null!;

    readonly Listeners listeners = new();
    readonly OneAtATime collecting = new();

    /// <summary>The ID of the season that is shown, or an empty string while the page is closed.</summary>
    string seasonId = "";
    TopHudElement? elsewhere;

    /// <summary>The targets to which collected rewards fly, by currency.</summary>
    static Dictionary<CurrencyType, TopHudElement> Balances => Containers.Get<RuntimeTopHudScriptable>().Data.topHudElementsDictionary;

    public Task Load() => SeasonPassRequests.GetSeasonPassRequest();

    protected override void OnDestroyed() => listeners.RemoveAll();

    public void OnEnterPage()
    {
        if (!Season.IsOn || Season.Data is not { } season)
        {
            CallLater(ClosingDelay, ClosePage);
            return;
        }
        seasonId = season.id;
        SeasonPassController.SetHasSeen(season.id);
        Send(new TriggerCancelQueuedUIPage(Season.OpenPopup));
        elsewhere = Balances.GetValueOrDefault(CurrencyType.SEASONPOINTS);
        Balances[CurrencyType.SEASONPOINTS] = new(points.Object);
        listeners
            .Add<OnUpdateSeasonPass>(change =>
            {
                UpdateVisual();
                if (change.changePremium && Season.Pass.premium)
                    StartRoutine(nameof(OpenGoldenRooms), OpenGoldenRooms());
            })
            .Add<OnAllMysteryBoxClose>(_ => UpdateVisual());
        (seasonPassScrollView.OnCollectFreeRewardsEvent, seasonPassScrollView.OnCollectPremiumRewardsEvent, seasonPassScrollView.OnBuyPremiumEvent) =
            (milestone => Collect(milestone, premium: false), milestone => Collect(milestone, premium: true), OnBuyPremium);
        seasonName.Content = Season.NameOf(season);
        front.Picture = Icons.Portrait($"{season.houseId.Replace("season_", "season_front_")}-open");
        weather.Show(SeasonLook.Of(season));
        seasonPassScrollView.Initialize(season);
        relics.Fill();
        var seen = PlayerPrefs.GetString(SeenPoints, "").Split(' ') is [var id, var number] && id == season.id && int.TryParse(number, out var last) ? last : 0;
        seasonPassScrollView.Hang(SeasonPassScrollView.DepthOf(season, Math.Min(seen, Season.Pass.points)));
        UpdateVisual();
        UpdateScroll(season);
    }

    public void OnExitPage()
    {
        listeners.RemoveAll();
        StopAllRoutines();
        seasonId = "";
        if (elsewhere is not null)
            Balances[CurrencyType.SEASONPOINTS] = elsewhere;
        seasonPassScrollView.Dispose();
        relics.Dispose();
    }

    /// <summary>Opens the premium rooms as soon as no popup about the purchase covers the house any more.</summary>
    IEnumerator OpenGoldenRooms()
    {
        for (var free = 0f; free < BeforeCords; free = Containers.Get<RuntimePagesScriptable>().Data.HasPopupOpen ? 0 : free + (float)World.Time.UnscaledDelta)
            yield return null;
        seasonPassScrollView.DropCords();
    }

    static void ClosePage() => Send(new TriggerChangePage(CityPages.Main));

    void UpdateVisual()
    {
        if (seasonId.Length == 0)
            return;
        // closes the page when the season is over, because the new season has another house
        if (!Season.IsOn || Season.Data is not { } season || season.id != seasonId)
        {
            CallLater(ClosingDelay, ClosePage);
            return;
        }
        var pass = Season.Pass;
        hasPremium.SetActive(pass.premium);
        endSeasonTimer.SetTimer(season.endDate);
        points.Content = HelperConvertAndFormat.FormatNumber(pass.points);
        UpdateSeasonBar(season, pass);
        seasonPassScrollView.Refresh();
        relics.UpdateView();
        LetLanternSink(season, pass);
    }

    void LetLanternSink(SeasonPassData season, PlayerSeasonPassData pass)
    {
        var seen = $"{season.id} {pass.points}";
        if (PlayerPrefs.GetString(SeenPoints, "") == seen)
            return;
        PlayerPrefs.SetString(SeenPoints, seen);
        seasonPassScrollView.Sink(SeasonPassScrollView.DepthOf(season, pass.points));
    }

    void UpdateSeasonBar(SeasonPassData season, PlayerSeasonPassData pass)
    {
        var (previous, next) = pass.GetCurrentMilestoneRange(season);
        level.Content = TextFormat.Fill(StringTables.Get(Texts.SeasonPass, "season_floor"), (next ?? previous)?.level ?? 0);
        var reached = previous?.points ?? 0;
        if (next is null)
        {
            seasonPassBarCurrentLevel.SetValues(1, 1);
            seasonPassBarCurrentLevel.text.Content = StringTables.Get(Texts.SeasonPass, "season_all_lit");
        }
        else
            seasonPassBarCurrentLevel.SetValues(pass.points - reached, next.points - reached);
    }

    /// <summary>Scrolls to the first reward that can be collected, or to the player's level.</summary>
    void UpdateScroll(SeasonPassData season)
    {
        if (!seasonPassScrollView.IsSinking)
            seasonPassScrollView.JumpTo(Season.Pass.GetAnyUncollectedMilestones(season) is [var first, ..] ? first.level : Season.Pass.GetCurrentLevel(season));
    }

    void Collect(SeasonPassMilestone milestone, bool premium) => collecting.Do(async () =>
    {
        if (seasonPassScrollView.FindRoom(milestone.level, premium) is { } room)
        {
            Send(new TriggerNextGainsFrom(room.gift.Rect!.World.Centre));
            HelperCore.TriggerAudio("season_gift");
        }
        var answer = await SeasonPassRequests.PostCollectMilestoneRequest(seasonId, milestone.level, premium);
        if (IsDestroyed)
            return;
        if (answer.isSuccess)
            UpdateVisual();
        else
            Send(new TriggerOpenPopup("IN_GENERIC_ERROR"));
    }).Forget();

    static void GoToSeasonTasks() => HubTasksController.Open(HubTasksTab.SEASON_TASKS);

    static void OnBuyPremium()
    {
        if (Season.CanBuyPremium)
            Send(new TriggerOpenPopup(Season.PremiumPopup));
    }

    protected override void OnStep()
    {
        if (HelperCore.IsFrameToUpdate())
            premiumButton.SetActive(Season.CanBuyPremium);
        // a tap skips the lantern's animation
        if (seasonPassScrollView.IsSinking && World.Input.Touches is [_, ..])
            World.Tweens.Complete(seasonPassScrollView);
    }
}
