namespace Vantor.RuntimeData;

/// <summary>The state of the league as the server last sent it, and values calculated from it.</summary>
public class RuntimeLeagueData
{
    public LeagueData league = new();

    /// <summary>The player's registration, division and group. null until the league has been loaded.</summary>
    public PlayerLeagueData? playerLeague;

    /// <summary>The player's own entry in the ranking.</summary>
    public PlayerLeagueRankingData? playerLeagueScore;
    public SettingsLeagueData settingsLeagueData = new();

    /// <summary>The ranking entry of the player whose items a popup shows.</summary>
    public PlayerLeagueRankingData? selectedPlayerRanking;

    public static RuntimeLeagueLocalData DeviceData => GameData.Get<RuntimeLeagueLocalScriptable>().Data;

    static DateTime Now => GameTimeController.GetServerCurrentTime();

    // --- server responses

    public async Task<WebResult<PlayerLeagueResponse>> GetPlayerLeagueInfo(bool hasLoading)
    {
        var result = await LeagueRequests.GetPlayerLeagueInfo(hasLoading);
        ApplyResponse(result);
        DeviceData.lastCheckedLeagueStatusDate = Now;
        Send(new OnUpdateLeague());
        return result;
    }

    void ApplyResponse(WebResult<PlayerLeagueResponse> result)
    {
        if (!result.TryGetResponse(out var response) || response.league is null)
            return;

        SetLeague(response.league);
        SetPlayerLeague(response.playerLeague);
        SetPlayerScore(response.playerLeagueScore);
    }

    /// <summary>Stores the league's data. If they contain new settings, these replace the current ones.</summary>
    public void SetLeague(LeagueData league)
    {
        if (league.config.Length > 0)
        {
            settingsLeagueData = GameJson.Deserialize<SettingsLeagueData>(league.config)!;
            settingsLeagueData.OderDivisions();

            // the text isn't needed any more
            league.config = "";
        }

        league.settingsLeagueData = settingsLeagueData;
        this.league = league;
    }

    /// <summary>Stores the player's registration and the ranking of the player's group. Sends an event if the player has just joined a group.</summary>
    public void SetPlayerLeague(PlayerLeagueData? newPlayerLeague)
    {
        playerLeague = newPlayerLeague ?? new();
        playerLeague.settingsLeagueData = settingsLeagueData;
        foreach (var score in playerLeague.scores)
            LinkItemsToTheirSettings(score);

        // compares the new status with the one that this device saved last
        var wasRegistered = DeviceData.lastRegisterLeagueStatus == RegisterLeagueStatus.REGISTERED;
        var isRegistered = playerLeague.status == RegisterLeagueStatus.REGISTERED;
        if (isRegistered && !wasRegistered)
            Send(new OnRegisteredLeague(playerLeague.GetCurrentDivision()?.id ?? "", settingsLeagueData.seasonModifier));
        DeviceData.lastRegisterLeagueStatus = playerLeague.status;
    }

    /// <summary>Stores the player's own entry in the ranking.</summary>
    /// <param name="score">The entry; null to take it from the ranking of the player's group.</param>
    public void SetPlayerScore(PlayerLeagueRankingData? score)
    {
        var ownScore = score ?? playerLeague?.scores.Find(IsThisPlayer);
        if (ownScore is null)
        {
            // without a new entry, the player keeps the old one, or gets an empty one
            playerLeagueScore ??= new(GameData.Player.playerInfo);
            return;
        }

        playerLeagueScore = ownScore;
        LinkItemsToTheirSettings(ownScore);
    }

    /// <summary>Sets the references from a player's items to the settings of these kinds of item. The server doesn't send them.</summary>
    static void LinkItemsToTheirSettings(PlayerLeagueRankingData score) => GameData.Items.AdjustItemsReferences(score.GetItems());

    // --- player actions

    /// <summary>Registers the player for the league. Depending on the time, the server assigns a group immediately or later.</summary>
    public async Task<WebResult<PlayerLeagueResponse>> RegisterPlayer()
    {
        var isGroupAssignedLater = GetLeagueRegistrationType() == LeagueRegistrationType.ASYNC;
        var result = isGroupAssignedLater ? await JoinAndGetGroupLater() : await JoinAndGetGroup();
        ApplyResponse(result);

        // the league's page will present the new group to the player
        if (result.isSuccess)
            DeviceData.showedLeaguePresentation = false;

        UpdateAfterRegistration();
        return result;
    }

    /// <summary>Registers the player again, and asks the server to assign a group immediately.</summary>
    public async Task<WebResult<PlayerLeagueResponse>> PostRegisterPlayerSync()
    {
        var result = await JoinAndGetGroup();
        ApplyResponse(result);
        UpdateAfterRegistration();
        return result;
    }

    /// <summary>Registers the player. The response already contains the player's group.</summary>
    Task<WebResult<PlayerLeagueResponse>> JoinAndGetGroup() => LeagueRequests.PostRegisterPlayerSync(league.id);

    /// <summary>Registers the player. The response doesn't contain the player's group yet.</summary>
    Task<WebResult<PlayerLeagueResponse>> JoinAndGetGroupLater() => LeagueRequests.PostRegisterPlayerAsync(league.id);

    static void UpdateAfterRegistration()
    {
        DeviceData.lastRetryRegisterDate = Now;

        // the league's button has a badge until the player opens the league
        DeviceData.firstLeagueRegistration = true;
        Send(new OnUpdateLeague());
    }

    /// <summary>Sends the items with which the player takes part in the league.</summary>
    public async Task<WebResult<PlayerLeagueScoreResponse>> PostLeaguePostScore(IEnumerable<SlotLeagueData> slots)
    {
        var items = slots.Select(static slot => new LeagueScoreItem { slotNumber = slot.slotNumber, playerItemId = slot.item?.playerItemId ?? "" });
        var result = await LeagueRequests.PostLeaguePostScore([.. items]);
        if (result.TryGetResponse(out var response))
            SetPlayerScore(response.playerLeagueScore);
        return result;
    }

    /// <summary>Collects the rewards for the week that has ended.</summary>
    public async Task<WebResult<PlayerLeagueResponseBase>> PostLeagueCollectReward()
    {
        // the event contains the values of the past week, which the response replaces
        var collectEvent = new OnLeagueCollectReward(
            division: playerLeague?.GetCurrentDivision()?.id ?? "",
            position: playerLeague?.endPosition ?? 0,
            allocation: playerLeague?.nextAllocation ?? PlayerLeagueAllocation.NONE,
            score: playerLeagueScore?.score ?? 0,
            slots: playerLeagueScore?.items ?? []);

        var result = await LeagueRequests.PostLeagueCollectReward();
        if (!result.TryGetResponse(out var response))
            return result;

        // the player has no items and no score in the new week yet
        SetPlayerLeague(response.playerLeague);
        playerLeagueScore = new(GameData.Player.playerInfo);
        Send(collectEvent);
        Send(new OnUpdateLeague());
        return result;
    }

    // --- calculated state

    public bool CheckLeagueRequirements(PlayerData player) =>
        HelperCore.CheckRequirements(settingsLeagueData.requirementsData, player, LogicalOperatorType.AND);

    public bool LeagueIsAvaliable(PlayerData player) => playerLeague is not null && !league.maintenance && CheckLeagueRequirements(player);

    /// <summary>Returns true if the normal registration is over. Players may still be able to join late, until <see cref="LastChanceEnd"/>.</summary>
    public bool TimeToRegistrationIsOver() => Now >= league.lateRegistrationDate;

    /// <summary>The time until which players can join late, if their division still accepts players.</summary>
    DateTime LastChanceEnd => league.startDate.AddHours(settingsLeagueData.lateRegisterUntilHours);

    /// <summary>Returns true if the normal registration is over, but the player's next division still accepts players.</summary>
    public bool HasLatestVacancies()
    {
        var isLateRegistration = TimeToRegistrationIsOver() && Now < LastChanceEnd;
        if (!isLateRegistration)
            return false;

        // a division is open unless the server says otherwise
        var nextDivision = playerLeague?.GetNextDivision();
        return nextDivision is not null && league.openDivisions.GetValueOrDefault(nextDivision.id, defaultValue: true);
    }

    /// <summary>The time at which the registration ends for the player.</summary>
    public DateTime RegistrationEnd => HasLatestVacancies() ? LastChanceEnd : league.lateRegistrationDate;

    /// <summary>Returns true if the player isn't registered for the current league, and can still join it.</summary>
    public bool RegistrationIsAvaliable()
    {
        var isOpen = Now >= league.startDate && (!TimeToRegistrationIsOver() || HasLatestVacancies());
        var canPlayerRegister = playerLeague is null or { status: RegisterLeagueStatus.NONE or RegisterLeagueStatus.REWARDED };
        return isOpen && canPlayerRegister;
    }

    /// <summary>Returns SYNC if the server assigns a group to the player immediately, or ASYNC if it does so later.</summary>
    public LeagueRegistrationType GetLeagueRegistrationType() =>
        league.GetDateToRegisterSync() <= Now ? LeagueRegistrationType.SYNC : LeagueRegistrationType.ASYNC;

    /// <summary>Returns true if enough time has passed since the last attempt to register the player.</summary>
    public bool CanRegisterSync()
    {
        var nextAttempt = DeviceData.lastRetryRegisterDate?.AddMinutes(settingsLeagueData.syncRegisterMinsAfterAsync);
        return nextAttempt is null || Now >= nextAttempt;
    }

    /// <summary>Returns what the player can do in the league now.</summary>
    public LeagueState GetLeagueState()
    {
        if (league.maintenance)
            return LeagueState.MAINTANCE;
        if (playerLeague!.status == RegisterLeagueStatus.REWARD_READY)
            return LeagueState.REWARD_READY;
        if (league.GetLeagueStatus(Now) == LeagueStatus.SCHEDULED)
            return LeagueState.SCHEDULED;

        // the league has started, and may already have ended
        if (playerLeague.status == RegisterLeagueStatus.REGISTERING)
            return LeagueState.REGISTERING;
        if (playerLeague.status == RegisterLeagueStatus.REGISTERED)
            return LeagueState.REGISTERED;
        if (RegistrationIsAvaliable())
            return LeagueState.JOIN_REGISTRATION;
        return playerLeague.status == RegisterLeagueStatus.REWARDED ? LeagueState.REWARDED : LeagueState.NONE;
    }

    /// <summary>Returns true if the player can open the league page now.</summary>
    public bool CanOpenLeague(PlayerData player)
    {
        if (playerLeague is null || !CheckLeagueRequirements(player))
            return false;

        return GetLeagueState() is LeagueState.JOIN_REGISTRATION or LeagueState.REGISTERED or LeagueState.MAINTANCE;
    }

    public static bool IsThisPlayer(PlayerLeagueRankingData score) => score.userId == GameData.Player.id;

    // --- items

    /// <summary>Calculates item scores with this week's bonus.</summary>
    public LeagueScoreCalculator ScoreCalculator => new(settingsLeagueData.seasonModifier, GameData.EconomySettings,
        HelperCore.IsFeatureEnabled(FeatureToggle.ALLOW_ASSEMBLED_ITEMS_LEAGUE));

    public bool ItemIsValidForLeague(RuntimeItemData item) => ScoreCalculator.CanEnterLeague(item);

    public bool ItemHasBonus(RuntimeItemData item) => ScoreCalculator.HasWeeklyBonus(item);

    public int CalculateItemNetworth(RuntimeItemData item) => ScoreCalculator.GetScore(item);

    public int CalculateItemsNetworth(IEnumerable<RuntimeItemData> items) => ScoreCalculator.GetScore(items);

    public List<RuntimeItemData> GetBestItemsToLeague(IEnumerable<RuntimeItemData> items) =>
        ScoreCalculator.FindBestItems(items, settingsLeagueData.scoreItemAmount);

    /// <summary>Returns whether the player could get a higher score in the league by exchanging items that take part for items in the inventory.</summary>
    public bool HasBetterItemsToLeague()
    {
        if (playerLeagueScore is null)
            return false;

        var currentItems = playerLeagueScore.GetItems();
        var bestItems = GetBestItemsToLeague(GameData.Inventory.itemsData.Concat(currentItems));
        return CalculateItemsNetworth(bestItems) > CalculateItemsNetworth(currentItems);
    }
}
