using static Vantor.UI.Kit.LeagueParts;

namespace Vantor.League;

/// <summary>The plate of the league on the city's page: what can be done there now, how the player stands, or how long it still lasts.</summary>
public sealed class LeagueController : Component
{
    const float RELOAD_LEAGUE_TIME = 120, TIME_CHECK = 2, EndCheck = 5;
    const int NUMBER_OF_ATTEMPTS_TO_TRIGGER_REGISTRATION_ERROR = 5;

    static readonly Vector2 size = new(236, 88);

    readonly Listeners listeners = new();
    SceneObject parent = null!, notification = null!, standing = null!;
    Button button = null!;
    UIDivisionLeague divisionLeague = null!;
    UIPlayerLeague playerLeagueUI = null!;
    Text title = null!;
    TimerUI timer = null!;
    LeagueState state = LeagueState.NONE;
    float currentSecondsToReload = RELOAD_LEAGUE_TIME;
    Task? reloadLeagueTask;
    bool isRegistering, isResultQueued;

    static RuntimeLeagueData League => Containers.Get<RuntimeLeagueScriptable>().Data;

    static PlayerData Player => Containers.Get<RuntimePlayerDataScriptable>().Data;

    public static void Build(SceneObject corner)
    {
        // stays when the plate goes, and listens
        var home = corner.Child("league").Sized(size.X, size.Y);
        var controller = home.Add<LeagueController>();
        controller.button = home.PictureButton(size, controller.Fill, controller.OnClick, "league plate");
        controller.parent = controller.button.Object.Pinned(new(0.5f), size);
        controller.notification = controller.parent.Badge("!").Object.Parent!;
        controller.UpdateVisual();
    }

    void Fill(SceneObject plate)
    {
        plate.Get<Shape>()!.Style = Theme.ButtonOf(Style.Dark).Box with { Radius = 24, Edge = 7 };
        var emblem = plate.Picture(null, 76);
        emblem.Object.Pinned(new(0, 0.5f), new(76), new(8, 3));
        divisionLeague = plate.Add<UIDivisionLeague>(one => one.divisionIcon = emblem);
        title = plate.Text("", Theme.OnGlass with { Size = 17, MinSize = 10, Align = TextAlign.Left });
        title.Object.Pinned(new(0, 1), new(136, 26), new(90, -12));
        timer = plate.Timer(136, onGlass: true);
        timer.Object.Get<Shape>()!.Style = Theme.Bare;
        timer.Object.Pinned(new(0, 0), new(136, 30), new(88, 15));
        standing = plate.Child("standing").Pinned(new(0, 0), new(136, 34), new(90, 14));
        standing.Icon("net_worth", 26).Object.Pinned(new(0, 0.5f), new(26));
        var score = standing.Text("", Theme.OnGlass with { Size = 18, Align = TextAlign.Left });
        score.Object.Pinned(new(0, 0.5f), new(106, 26), new(30, 0));
        playerLeagueUI = plate.Add<UIPlayerLeague>(line => line.networthText = score);
    }

    protected override void OnCreated() => listeners
        .Add<OnRecordsChanged>(_ => UpdateVisual())
        .Add<OnUpdateLeague>(_ =>
        {
            currentSecondsToReload = RELOAD_LEAGUE_TIME;
            UpdateVisual();
        })
        .Add<TriggerClickLeagueButton>(_ => OnClick());

    protected override void OnEnabled()
    {
        // who has left the result without his prizes finds it again
        isResultQueued = false;
        if (parent is not null)
            UpdateVisual();
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    void UpdateVisual()
    {
        state = League.playerLeague is null || !League.CheckLeagueRequirements(Player) ? LeagueState.NONE : League.GetLeagueState();
        // the result opens by itself; whoever was in the league at the end has seen it there
        parent.SetActive(state is not (LeagueState.NONE or LeagueState.REWARDED or LeagueState.REWARD_READY));
        if (state != LeagueState.REWARD_READY)
            isResultQueued = false;
        else if (!isResultQueued && IsActiveAndEnabled)
        {
            isResultQueued = true;
            EventManager.Instance.QueueEventUntilThereIsListener(new TriggerQueuedUIPage(LeaguePages.League, canAccumulate: false));
        }
        if (!parent.ActiveSelf)
            return;
        var isIn = state == LeagueState.REGISTERED;
        button.Interactable = League.IsOpenTo(Player);
        var own = League.playerLeague!;
        divisionLeague.Fill(isIn || state == LeagueState.MAINTANCE && own.status != RegisterLeagueStatus.NONE ? own.GetCurrentDivision() : own.GetNextDivision());
        playerLeagueUI.Fill(League.playerLeagueScore, League.settingsLeagueData);
        standing.SetActive(isIn);
        timer.Object.SetActive(state is LeagueState.SCHEDULED or LeagueState.JOIN_REGISTRATION);
        notification.SetActive(isIn && (League.HasBetterItemsToLeague() || RuntimeLeagueData.Local.firstLeagueRegistration));
        if (isIn)
            title.Localized(Say("place"), League.playerLeagueScore?.position);
        else
            title.Localized(Say(state switch
            {
                LeagueState.SCHEDULED => "league_starts",
                LeagueState.REGISTERING => "registering",
                LeagueState.MAINTANCE => "maintenance_title",
                _ => League.HasLatestVacancies() ? "last_chance_short" : "join_league",
            }));
        if (state == LeagueState.SCHEDULED)
            timer.SetTimer(League.league.startDate, UpdateVisual);
        else if (state == LeagueState.JOIN_REGISTRATION)
            timer.SetTimer(League.RegistrationEnd, UpdateVisual);
        if (state == LeagueState.REGISTERING && !isRegistering && IsActiveAndEnabled)
            StartRoutine(nameof(FinishRegistration), FinishRegistration());
    }

    void OnClick()
    {
        if (!parent.ActiveSelf || !button.Interactable)
            return;
        if (state == LeagueState.REGISTERED)
            RuntimeLeagueData.Local.firstLeagueRegistration = false;
        Send(new TriggerChangePage(LeaguePages.League));
    }

    /// <summary>Keeps the table fresh beside the game, and asks at once when the week is over; a reload that fails is followed by the next.</summary>
    protected override void OnStep()
    {
        var isOver = League.playerLeague is not null && GameTimeController.GetServerCurrentTime() >= League.league.endDate;
        if (!isOver && state is not LeagueState.REGISTERED && !(state is LeagueState.JOIN_REGISTRATION && League.HasLatestVacancies()))
            return;
        currentSecondsToReload -= World.Time.Delta;
        if (currentSecondsToReload > (isOver ? RELOAD_LEAGUE_TIME - EndCheck : 0) || reloadLeagueTask is { IsCompleted: false })
            return;
        currentSecondsToReload = RELOAD_LEAGUE_TIME;
        reloadLeagueTask = League.GetPlayerLeagueInfo(hasLoading: false);
    }

    /// <summary>Who didn't wait for his group is asked for again until he is in.</summary>
    IEnumerator FinishRegistration()
    {
        isRegistering = true;
        try
        {
            while (League.playerLeague?.status == RegisterLeagueStatus.REGISTERING)
            {
                yield return new WaitSeconds(TIME_CHECK);
                if (League.CanRegisterSync())
                    yield return TryRegisterSync();
            }
            RuntimeLeagueData.Local.asyncRegistrationAttempts = 0;
        }
        finally
        {
            isRegistering = false;
        }
        UpdateVisual();
    }

    static async Task TryRegisterSync()
    {
        if (await League.PostRegisterPlayerSync() is { isSuccess: true })
            return;
        var local = RuntimeLeagueData.Local;
        if (local.asyncRegistrationAttempts >= NUMBER_OF_ATTEMPTS_TO_TRIGGER_REGISTRATION_ERROR)
            VtrLogger.LogException($"Multiple attempts at synchronous registration in the league without success.LeagueId:{League.league.id}Season:{League.league.season}Attemps{local.asyncRegistrationAttempts}");
        local.asyncRegistrationAttempts++;
    }
}
