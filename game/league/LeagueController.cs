using static Vantor.UI.Kit.LeaguePageElementFactory;

namespace Vantor.League;

/// <summary>The button on the city page that opens the weekly league. It shows the player's place or, before the player has joined, a countdown.</summary>
public sealed class LeagueController : Component
{
    const float RELOAD_LEAGUE_TIME = 120, TIME_CHECK = 2, EndCheckSeconds = 5;
    const int NUMBER_OF_ATTEMPTS_TO_TRIGGER_REGISTRATION_ERROR = 5;

    static readonly Vector2 buttonSize = new(236, 88);

    readonly Listeners listeners = new();
    SceneObject parent = null!, notification = null!, placeDisplay = null!;
    Button button = null!;
    UIDivisionLeague divisionLeague = null!;
    UIPlayerLeague playerLeagueUI = null!;
    Text titleText = null!;
    TimerUI phaseTimer = null!;
    LeagueState state = LeagueState.NONE;
    float currentSecondsToReload = RELOAD_LEAGUE_TIME;
    Task? reloadLeagueTask;
    bool isRegistering, isResultQueued;

    public static void AddLeagueButton(SceneObject corner)
    {
        // adds the controller to the button's parent object, which stays active while the button is hidden.
        // An inactive controller couldn't show the button again
        var parentObject = corner.AddChild("league").SetSize(buttonSize.X, buttonSize.Y);
        var controller = parentObject.Add<LeagueController>();
        controller.button = parentObject.AddPictureButton(buttonSize, controller.BuildContent, controller.OnClick, "league plate");
        controller.parent = controller.button.Object.PinAt(Anchor.Centre, size: buttonSize);
        controller.notification = controller.parent.AddExclamationBadge();
        controller.UpdateVisual();
    }

    void BuildContent(SceneObject plate)
    {
        plate.Get<BoxGraphic>()!.Style = Theme.GetButtonStyle(ButtonStyle.Dark).Box with { CornerRadius = 24, EdgeHeight = 7 };
        var emblem = plate.AddEmptyPicture(76);
        emblem.PinAt(Anchor.Left, size: new(76), offset: new(8, 3));
        divisionLeague = plate.Add<UIDivisionLeague>(division => division.divisionIcon = emblem);
        titleText = plate.AddEmptyText(Theme.TextOnGlass with { FontSize = 17, MinFontSize = 10, Align = TextAlign.Left });
        titleText.PinAt(Anchor.TopLeft, size: new(136, 26), offset: new(90, -12));
        phaseTimer = plate.AddTimer(width: 136, isOnDarkBackground: true);
        phaseTimer.Object.Get<BoxGraphic>()!.Style = Theme.Transparent;
        phaseTimer.PinAt(Anchor.BottomLeft, size: new(136, 30), offset: new(88, 15));
        placeDisplay = plate.AddChild("standing").PinAt(Anchor.BottomLeft, size: new(136, 34), offset: new(90, 14));
        placeDisplay.AddIcon("net_worth", 26).PinAt(Anchor.Left, size: new(26));
        var score = placeDisplay.AddEmptyText(Theme.TextOnGlass with { FontSize = 18, Align = TextAlign.Left });
        score.PinAt(Anchor.Left, size: new(106, 26), offset: new(30, 0));
        playerLeagueUI = plate.Add<UIPlayerLeague>(playerLeague => playerLeague.networthText = score);
    }

    protected override void OnCreated() => listeners
        .Add<OnPlayerDataChanged>(_ => UpdateVisual())
        .Add<OnUpdateLeague>(_ =>
        {
            currentSecondsToReload = RELOAD_LEAGUE_TIME;
            UpdateVisual();
        })
        .Add<TriggerClickLeagueButton>(_ => OnClick());

    protected override void OnEnabled()
    {
        // lets the page with the week's result open again, because the player may have left it without collecting the rewards
        isResultQueued = false;
        if (parent is not null)
            UpdateVisual();
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    void UpdateVisual()
    {
        state = GameData.League.playerLeague is null || !GameData.League.CheckLeagueRequirements(GameData.Player) ? LeagueState.NONE
            : GameData.League.GetLeagueState();
        // hides the button if there is no league for the player, or if the league has ended; the page with its result opens by itself
        parent.SetActive(state is not (LeagueState.NONE or LeagueState.REWARDED or LeagueState.REWARD_READY));
        if (state != LeagueState.REWARD_READY)
            isResultQueued = false;
        else if (!isResultQueued && IsActiveAndEnabled)
        {
            isResultQueued = true;
            EventManager.Instance.QueueEventUntilThereIsListener(new TriggerQueuedUIPage(LeaguePageNames.MainPage, canAccumulate: false));
        }

        if (!parent.IsActiveSelf)
            return;

        var isRegistered = state == LeagueState.REGISTERED;
        button.IsInteractable = GameData.League.CanOpenLeague(GameData.Player);
        var playerLeague = GameData.League.playerLeague!;
        divisionLeague.Fill(isRegistered || state == LeagueState.MAINTANCE && playerLeague.status != RegisterLeagueStatus.NONE
            ? playerLeague.GetCurrentDivision()
            : playerLeague.GetNextDivision());
        playerLeagueUI.Fill(GameData.League.playerLeagueScore, GameData.League.settingsLeagueData);
        placeDisplay.SetActive(isRegistered);
        phaseTimer.Object.SetActive(state is LeagueState.SCHEDULED or LeagueState.JOIN_REGISTRATION);
        notification.SetActive(isRegistered && (GameData.League.HasBetterItemsToLeague() || RuntimeLeagueData.DeviceData.firstLeagueRegistration));
        if (isRegistered)
            titleText.Localize(GetLeagueText("place"), GameData.League.playerLeagueScore?.position);
        else
            titleText.Localize(GetLeagueText(state switch
            {
                LeagueState.SCHEDULED => "league_starts",
                LeagueState.REGISTERING => "registering",
                LeagueState.MAINTANCE => "maintenance_title",
                _ => GameData.League.HasLatestVacancies() ? "last_chance_short" : "join_league",
            }));
        if (state == LeagueState.SCHEDULED)
            phaseTimer.SetTimer(GameData.League.league.startDate, UpdateVisual);
        else if (state == LeagueState.JOIN_REGISTRATION)
            phaseTimer.SetTimer(GameData.League.RegistrationEnd, UpdateVisual);
        if (state == LeagueState.REGISTERING && !isRegistering && IsActiveAndEnabled)
            StartRoutine(nameof(FinishRegistration), FinishRegistration());
    }

    void OnClick()
    {
        if (!parent.IsActiveSelf || !button.IsInteractable)
            return;

        if (state == LeagueState.REGISTERED)
            RuntimeLeagueData.DeviceData.firstLeagueRegistration = false;
        Send(new TriggerChangePage(LeaguePageNames.MainPage));
    }

    /// <summary>Reloads the league's state every two minutes while the player takes part in the league or can still join it late.
    /// Once the league's week is over, reloads it every few seconds.</summary>
    protected override void OnStep()
    {
        var isOver = GameData.League.playerLeague is not null && GameTimeController.GetServerCurrentTime() >= GameData.League.league.endDate;
        if (!isOver && state is not LeagueState.REGISTERED && !(state is LeagueState.JOIN_REGISTRATION && GameData.League.HasLatestVacancies()))
            return;

        currentSecondsToReload -= World.Time.DeltaSeconds;
        if (currentSecondsToReload > (isOver ? RELOAD_LEAGUE_TIME - EndCheckSeconds : 0) || reloadLeagueTask is { IsCompleted: false })
            return;

        currentSecondsToReload = RELOAD_LEAGUE_TIME;
        reloadLeagueTask = GameData.League.GetPlayerLeagueInfo(hasLoading: false);
    }

    /// <summary>Repeats the registration until the server has found a league group for the player.</summary>
    IEnumerator FinishRegistration()
    {
        isRegistering = true;
        try
        {
            while (GameData.League.playerLeague?.status == RegisterLeagueStatus.REGISTERING)
            {
                yield return new WaitSeconds(TIME_CHECK);
                if (GameData.League.CanRegisterSync())
                    yield return TryRegisterSync();
            }

            RuntimeLeagueData.DeviceData.asyncRegistrationAttempts = 0;
        }
        finally
        {
            isRegistering = false;
        }

        UpdateVisual();
    }

    static async Task TryRegisterSync()
    {
        if (await GameData.League.PostRegisterPlayerSync() is { isSuccess: true })
            return;

        var localData = RuntimeLeagueData.DeviceData;
        if (localData.asyncRegistrationAttempts >= NUMBER_OF_ATTEMPTS_TO_TRIGGER_REGISTRATION_ERROR)
            VtrLogger.LogException($"Multiple attempts at synchronous registration in the league without success.LeagueId:{GameData.League.league.id}Season:{GameData.League.league.season}Attemps{localData.asyncRegistrationAttempts}");
        localData.asyncRegistrationAttempts++;
    }
}
