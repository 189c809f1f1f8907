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
        var answer = await LeagueRequests.GetPlayerLeagueInfo(hasLoading);
        ApplyResponse(answer);
        DeviceData.lastCheckedLeagueStatusDate = Now;
        Send(new OnUpdateLeague());
        return answer;
    }

    void ApplyResponse(WebResult<PlayerLeagueResponse> answer)
    {
        if (answer is not { isSuccess: true, Result: { league: { } league } result })
            return;

        SetLeague(league);
        SetPlayerLeague(result.playerLeague);
        SetPlayerScore(result.playerLeagueScore);
    }

    public void SetLeague(LeagueData league)
    {
        if (league.config.Length > 0)
        {
            settingsLeagueData = GameJson.Deserialize<SettingsLeagueData>(league.config)!;
            settingsLeagueData.OderDivisions();
            league.config = "";
        }

        league.settingsLeagueData = settingsLeagueData;
        this.league = league;
    }

    public void SetPlayerLeague(PlayerLeagueData? newPlayerLeague)
    {
        playerLeague = newPlayerLeague ?? new();
        playerLeague.settingsLeagueData = settingsLeagueData;
        foreach (var score in playerLeague.scores)
            GameData.Items.AdjustItemsReferences(score.GetItems());
        if (playerLeague.status == RegisterLeagueStatus.REGISTERED && DeviceData.lastRegisterLeagueStatus != RegisterLeagueStatus.REGISTERED)
            Send(new OnRegisteredLeague(playerLeague.GetCurrentDivision()?.id ?? "", settingsLeagueData.seasonModifier));
        DeviceData.lastRegisterLeagueStatus = playerLeague.status;
    }

    public void SetPlayerScore(PlayerLeagueRankingData? score)
    {
        playerLeagueScore ??= new(GameData.Player.playerInfo);
        if ((score ?? playerLeague?.scores.Find(IsThisPlayer)) is not { } ownScore)
            return;

        playerLeagueScore = ownScore;
        GameData.Items.AdjustItemsReferences(ownScore.GetItems());
    }

    // --- player actions

    public async Task<WebResult<PlayerLeagueResponse>> RegisterPlayer()
    {
        var isAsync = GetLeagueRegistrationType() == LeagueRegistrationType.ASYNC;
        var answer = await (isAsync ? LeagueRequests.PostRegisterPlayerAsync(league.id) : LeagueRequests.PostRegisterPlayerSync(league.id));
        ApplyResponse(answer);
        if (answer.isSuccess)
            DeviceData.showedLeaguePresentation = false;
        DeviceData.lastRetryRegisterDate = Now;
        DeviceData.firstLeagueRegistration = true;
        Send(new OnUpdateLeague());
        return answer;
    }

    /// <summary>Registers the player again, and asks the server to assign a group immediately.</summary>
    public async Task<WebResult<PlayerLeagueResponse>> PostRegisterPlayerSync()
    {
        var answer = await LeagueRequests.PostRegisterPlayerSync(league.id);
        ApplyResponse(answer);
        DeviceData.lastRetryRegisterDate = Now;
        DeviceData.firstLeagueRegistration = true;
        Send(new OnUpdateLeague());
        return answer;
    }

    public async Task<WebResult<PlayerLeagueScoreResponse>> PostLeaguePostScore(IEnumerable<SlotLeagueData> slots)
    {
        var answer = await LeagueRequests.PostLeaguePostScore(
            [.. slots.Select(static slot => new LeagueScoreItem { slotNumber = slot.slotNumber, playerItemId = slot.item?.playerItemId ?? "" })]);
        if (answer.TryGetResponse(out var result))
            SetPlayerScore(result.playerLeagueScore);
        return answer;
    }

    public async Task<WebResult<PlayerLeagueResponseBase>> PostLeagueCollectReward()
    {
        var collectEvent = new OnLeagueCollectReward(playerLeague?.GetCurrentDivision()?.id ?? "", playerLeague?.endPosition ?? 0,
            playerLeague?.nextAllocation ?? PlayerLeagueAllocation.NONE,
            playerLeagueScore?.score ?? 0, playerLeagueScore?.items ?? []);
        var answer = await LeagueRequests.PostLeagueCollectReward();
        if (!answer.TryGetResponse(out var result))
            return answer;

        SetPlayerLeague(result.playerLeague);
        playerLeagueScore = new(GameData.Player.playerInfo);
        Send(collectEvent);
        Send(new OnUpdateLeague());
        return answer;
    }

    // --- calculated state

    public bool CheckLeagueRequirements(PlayerData player) =>
        HelperCore.CheckRequirements(settingsLeagueData.requirementsData, player, LogicalOperatorType.AND);

    public bool LeagueIsAvaliable(PlayerData player) => playerLeague is not null && !league.maintenance && CheckLeagueRequirements(player);

    public bool TimeToRegistrationIsOver() => Now >= league.lateRegistrationDate;

    DateTime LastChanceEnd => league.startDate.AddHours(settingsLeagueData.lateRegisterUntilHours);

    /// <summary>True if the normal registration is over, but the player's next division still accepts players.</summary>
    public bool HasLatestVacancies() => TimeToRegistrationIsOver() && Now < LastChanceEnd
        && playerLeague?.GetNextDivision() is { } next && league.openDivisions.GetValueOrDefault(next.id, true);

    /// <summary>The time at which the registration ends for the player.</summary>
    public DateTime RegistrationEnd => HasLatestVacancies() ? LastChanceEnd : league.lateRegistrationDate;

    public bool RegistrationIsAvaliable() => Now >= league.startDate && (!TimeToRegistrationIsOver() || HasLatestVacancies())
        && playerLeague is null or { status: RegisterLeagueStatus.NONE or RegisterLeagueStatus.REWARDED };

    public LeagueRegistrationType GetLeagueRegistrationType() =>
        league.GetDateToRegisterSync() <= Now ? LeagueRegistrationType.SYNC : LeagueRegistrationType.ASYNC;

    public bool CanRegisterSync() =>
        DeviceData.lastRetryRegisterDate is not { } lastRetry || Now >= lastRetry.AddMinutes(settingsLeagueData.syncRegisterMinsAfterAsync);

    public LeagueState GetLeagueState()
    {
        if (league.maintenance)
            return LeagueState.MAINTANCE;
        if (playerLeague!.status == RegisterLeagueStatus.REWARD_READY)
            return LeagueState.REWARD_READY;
        if (league.GetLeagueStatus(Now) == LeagueStatus.SCHEDULED)
            return LeagueState.SCHEDULED;

        return playerLeague.status switch
        {
            RegisterLeagueStatus.REGISTERING => LeagueState.REGISTERING,
            RegisterLeagueStatus.REGISTERED => LeagueState.REGISTERED,
            _ when RegistrationIsAvaliable() => LeagueState.JOIN_REGISTRATION,
            RegisterLeagueStatus.REWARDED => LeagueState.REWARDED,
            _ => LeagueState.NONE,
        };
    }

    /// <summary>True if the player can open the league page now.</summary>
    public bool CanOpenLeague(PlayerData player) => playerLeague is not null && CheckLeagueRequirements(player)
        && GetLeagueState() is LeagueState.JOIN_REGISTRATION or LeagueState.REGISTERED or LeagueState.MAINTANCE;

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
    public bool HasBetterItemsToLeague() => playerLeagueScore?.GetItems() is { } shown
        && CalculateItemsNetworth(GetBestItemsToLeague(GameData.Inventory.itemsData.Concat(shown))) > CalculateItemsNetworth(shown);
}
