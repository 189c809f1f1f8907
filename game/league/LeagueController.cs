using static Vantor.UI.Kit.LeaguePageElementFactory;

namespace Vantor.League;

/// <summary>The button on the city page that opens the weekly league. It shows the player's place or, before the player has joined, a countdown.</summary>
public sealed class LeagueController : Component
{
    /// <summary>The seconds between two requests for the league's state, during the league's week and after its end.</summary>
    const float RELOAD_LEAGUE_TIME = 120, ReloadSecondsAfterWeek = 5;

    /// <summary>The seconds between two attempts to finish the player's registration.</summary>
    const float TIME_CHECK = 2;
    const int NUMBER_OF_ATTEMPTS_TO_TRIGGER_REGISTRATION_ERROR = 5;

    /// <summary>The distance of the button's texts from its left edge, at the right of the emblem, and their width.</summary>
    const float TextX = 90, TextWidth = 136;

    static readonly Vector2 buttonSize = new(236, 88);

    readonly Listeners listeners = new();
    SceneObject buttonObject = null!, notification = null!, placeDisplay = null!;
    Button button = null!;
    UIDivisionLeague divisionLeague = null!;
    UIPlayerLeague playerLeagueUI = null!;
    Text titleText = null!;
    TimerUI phaseTimer = null!;
    LeagueState state = LeagueState.NONE;
    float currentSecondsToReload = RELOAD_LEAGUE_TIME;
    Task? reloadLeagueTask;
    bool isFinishingRegistration, isResultQueued;

    public static void AddLeagueButton(SceneObject corner)
    {
        // adds the controller to the button's parent object, which stays active while the button is hidden.
        // An inactive controller couldn't show the button again
        var parentObject = corner.AddChild("league").SetSize(buttonSize.X, buttonSize.Y);
        var controller = parentObject.Add<LeagueController>();
        controller.button = parentObject.AddPictureButton(buttonSize, controller.BuildContent, controller.OnClick, "league plate");
        controller.buttonObject = controller.button.Object.PinAt(Anchor.Centre, size: buttonSize);
        controller.notification = controller.buttonObject.AddExclamationBadge();
        controller.UpdateVisual();
    }

    void BuildContent(SceneObject plate)
    {
        // replaces the style that all picture buttons have
        var background = plate.Get<BoxGraphic>()!;
        background.Style = Theme.GetButtonStyle(ButtonStyle.Dark).Box with { CornerRadius = 24, EdgeHeight = 7 };

        const float emblemSize = 76, titleTop = 12;
        var emblem = plate.AddEmptyPicture(emblemSize);
        emblem.PinAt(Anchor.Left, size: new(emblemSize), offset: new(8, 3));
        divisionLeague = plate.Add<UIDivisionLeague>(division => division.divisionIcon = emblem);

        titleText = plate.AddEmptyText(Theme.TextOnGlass with { FontSize = 17, MinFontSize = 10, Align = TextAlign.Left });
        titleText.PinAt(Anchor.TopLeft, size: new(TextWidth, 26), offset: new(TextX, -titleTop));

        // below the title, the button shows either a countdown or the player's score
        BuildCountdown(plate);
        BuildScoreDisplay(plate);
    }

    void BuildCountdown(SceneObject plate)
    {
        phaseTimer = AddTimerWithoutBackground(plate, TextWidth);
        phaseTimer.PinAt(Anchor.BottomLeft, size: new(TextWidth, 30), offset: new(88, 15));
    }

    /// <summary>Adds the player's score in the league, with an icon at its left.</summary>
    void BuildScoreDisplay(SceneObject plate)
    {
        placeDisplay = plate.AddChild("standing").PinAt(Anchor.BottomLeft, size: new(TextWidth, 34), offset: new(TextX, 14));
        placeDisplay.AddIcon("net_worth", 26).PinAt(Anchor.Left, size: new(26));
        var score = placeDisplay.AddEmptyText(Theme.TextOnGlass with { FontSize = 18, Align = TextAlign.Left });
        score.PinAt(Anchor.Left, size: new(106, 26), offset: new(30, 0));
        playerLeagueUI = plate.Add<UIPlayerLeague>(playerLeague => playerLeague.networthText = score);
    }

    protected override void OnCreated() => listeners
        .Add<OnPlayerDataChanged>(_ => UpdateVisual())
        .Add<OnUpdateLeague>(_ => ShowNewLeagueState())
        .Add<TriggerClickLeagueButton>(_ => OnClick());

    void ShowNewLeagueState()
    {
        currentSecondsToReload = RELOAD_LEAGUE_TIME;
        UpdateVisual();
    }

    protected override void OnEnabled()
    {
        // lets the page with the week's result open again, because the player may have left it without collecting the rewards
        isResultQueued = false;
        if (buttonObject is not null)
            UpdateVisual();
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Shows the league's current state, and starts what this state requires: the registration, or the page with the week's result.</summary>
    void UpdateVisual()
    {
        state = FindCurrentState(GameData.League);

        // the player needs no button if there is no league, or if it has ended; the page with its result opens by itself
        var isButtonNeeded = state is not (LeagueState.NONE or LeagueState.REWARDED or LeagueState.REWARD_READY);
        buttonObject.SetActive(isButtonNeeded);
        OpenResultPageIfReady();
        if (isButtonNeeded)
        {
            FillButton(GameData.League);
            FinishRegistrationIfNeeded();
        }
    }

    static LeagueState FindCurrentState(RuntimeLeagueData league)
    {
        var hasLeague = league.playerLeague is not null && league.CheckLeagueRequirements(GameData.Player);
        return hasLeague ? league.GetLeagueState() : LeagueState.NONE;
    }

    void FillButton(RuntimeLeagueData league)
    {
        button.IsInteractable = league.CanOpenLeague(GameData.Player);
        ShowDivision(league.playerLeague!);
        ShowScore();
        ShowBadge();
        ShowTitle();
        ShowCountdown();
    }

    /// <summary>When the league has ended, lets the page with the player's result open by itself, once for each result.</summary>
    void OpenResultPageIfReady()
    {
        var isResultReady = state == LeagueState.REWARD_READY;
        if (!isResultReady)
        {
            isResultQueued = false;
            return;
        }

        // this component is inactive while another page covers the city. OnEnabled tries it again later
        if (isResultQueued || !IsActiveAndEnabled)
            return;

        isResultQueued = true;
        EventManager.Instance.QueueEventUntilThereIsListener(new TriggerQueuedUIPage(LeaguePageNames.MainPage, canAccumulate: false));
    }

    /// <summary>Shows the division in which the player takes part or, before the player has joined, the one that the player can join.</summary>
    void ShowDivision(PlayerLeagueData playerLeague)
    {
        // during maintenance, the state doesn't say whether the player has joined
        var hasJoined = state == LeagueState.MAINTANCE ? playerLeague.status != RegisterLeagueStatus.NONE : state == LeagueState.REGISTERED;
        divisionLeague.Fill(hasJoined ? playerLeague.GetCurrentDivision() : playerLeague.GetNextDivision());
    }

    void ShowScore()
    {
        playerLeagueUI.Fill(GameData.League.playerLeagueScore, GameData.League.settingsLeagueData);
        placeDisplay.SetActive(state == LeagueState.REGISTERED);
    }

    /// <summary>Shows a badge if the player could take part with better items, or hasn't opened the league since the registration.</summary>
    void ShowBadge()
    {
        var isNewMember = RuntimeLeagueData.DeviceData.firstLeagueRegistration;
        notification.SetActive(state == LeagueState.REGISTERED && (GameData.League.HasBetterItemsToLeague() || isNewMember));
    }

    /// <summary>Shows the player's place in the league or, before the player has joined, the league's state.</summary>
    void ShowTitle()
    {
        if (state == LeagueState.REGISTERED)
        {
            titleText.Localize(GetLeagueText("place"), GameData.League.playerLeagueScore?.position);
            return;
        }

        var textKey = state switch
        {
            LeagueState.SCHEDULED => "league_starts",
            LeagueState.REGISTERING => "registering",
            LeagueState.MAINTANCE => "maintenance_title",

            // in all other states, the player can join the league now
            _ when GameData.League.HasLatestVacancies() => "last_chance_short",
            _ => "join_league",
        };
        titleText.Localize(GetLeagueText(textKey));
    }

    /// <summary>Shows the time until the league starts, or until the registration ends.</summary>
    void ShowCountdown()
    {
        phaseTimer.Object.SetActive(state is LeagueState.SCHEDULED or LeagueState.JOIN_REGISTRATION);
        if (state == LeagueState.SCHEDULED)
            phaseTimer.SetTimer(GameData.League.league.startDate, UpdateVisual);
        else if (state == LeagueState.JOIN_REGISTRATION)
            phaseTimer.SetTimer(GameData.League.RegistrationEnd, UpdateVisual);
    }

    /// <summary>Opens the league's page. Also called when <see cref="TriggerClickLeagueButton"/> is sent, even if the button is hidden.</summary>
    void OnClick()
    {
        if (!buttonObject.IsActiveSelf || !button.IsInteractable)
            return;

        if (state == LeagueState.REGISTERED)
            RemoveNewMemberBadge();
        Send(new TriggerChangePage(LeaguePageNames.MainPage));
    }

    /// <summary>Removes the badge that the button has from the player's registration until the player opens the league.</summary>
    static void RemoveNewMemberBadge() => RuntimeLeagueData.DeviceData.firstLeagueRegistration = false;

    /// <summary>Reloads the league's state regularly while other players or the end of the league's week can change it.</summary>
    protected override void OnStep()
    {
        var league = GameData.League;
        var isWeekOver = league.playerLeague is not null && GameTimeController.GetServerCurrentTime() >= league.league.endDate;
        if (!isWeekOver && !CanOtherPlayersChangeState)
            return;

        currentSecondsToReload -= World.Time.DeltaSeconds;
        var secondsSinceReload = RELOAD_LEAGUE_TIME - currentSecondsToReload;

        // after the end of the week, reloads the state more often, so that the player's result appears soon
        var isReloadDue = isWeekOver ? secondsSinceReload >= ReloadSecondsAfterWeek : currentSecondsToReload <= 0;
        if (isReloadDue && !IsReloading)
        {
            currentSecondsToReload = RELOAD_LEAGUE_TIME;
            reloadLeagueTask = league.GetPlayerLeagueInfo(hasLoading: false);
        }
    }

    /// <summary>True while others compete with the player, or while they may take the last free places before the player has joined.</summary>
    bool CanOtherPlayersChangeState =>
        state == LeagueState.REGISTERED || (state == LeagueState.JOIN_REGISTRATION && GameData.League.HasLatestVacancies());

    bool IsReloading => reloadLeagueTask is { IsCompleted: false };

    /// <summary>The number of failed attempts since the player has begun to join the league.</summary>
    static int FailedRegistrationAttempts
    {
        get => RuntimeLeagueData.DeviceData.asyncRegistrationAttempts;
        set => RuntimeLeagueData.DeviceData.asyncRegistrationAttempts = value;
    }

    /// <summary>Continues the registration of a player who has begun to join the league, unless this is already in progress.</summary>
    void FinishRegistrationIfNeeded()
    {
        if (state == LeagueState.REGISTERING && !isFinishingRegistration && IsActiveAndEnabled)
            StartRoutine(nameof(FinishRegistration), FinishRegistration());
    }

    /// <summary>Repeats the registration until the server has found a league group for the player.</summary>
    IEnumerator FinishRegistration()
    {
        isFinishingRegistration = true;
        try
        {
            while (GameData.League.playerLeague?.status == RegisterLeagueStatus.REGISTERING)
            {
                yield return new WaitSeconds(TIME_CHECK);
                var isNextAttemptDue = GameData.League.CanRegisterSync();
                if (isNextAttemptDue)
                    yield return TryRegisterSync();
            }

            FailedRegistrationAttempts = 0;
        }
        finally
        {
            isFinishingRegistration = false;
        }

        UpdateVisual();
    }

    /// <summary>Asks the server for a league group. Counts the attempts that fail, and reports an error if there are too many of them.</summary>
    static async Task TryRegisterSync()
    {
        var result = await GameData.League.PostRegisterPlayerSync();
        if (result.isSuccess)
            return;

        var hasFailedTooOften = FailedRegistrationAttempts >= NUMBER_OF_ATTEMPTS_TO_TRIGGER_REGISTRATION_ERROR;
        if (hasFailedTooOften)
        {
            var league = GameData.League.league;
            VtrLogger.LogException("Multiple attempts at synchronous registration in the league without success."
                + $"LeagueId:{league.id}Season:{league.season}Attemps{FailedRegistrationAttempts}");
        }

        FailedRegistrationAttempts++;
    }
}
