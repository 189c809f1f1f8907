namespace Vantor.RuntimeData;

/// <summary>The league as it was told last, and what follows from it.</summary>
public class RuntimeLeagueData
{
    public LeagueData league = new();

    /// <summary>None before the league was loaded.</summary>
    public PlayerLeagueData? playerLeague;

    /// <summary>The player's own line of the table.</summary>
    public PlayerLeagueRankingData? playerLeagueScore;
    public SettingsLeagueData settingsLeagueData = new();

    /// <summary>Whose finds are looked at.</summary>
    public PlayerLeagueRankingData? selectedPlayerRanking;

    static PlayerData Player => Containers.Get<RuntimePlayerDataScriptable>().Data;

    public static RuntimeLeagueLocalData Local => Containers.Get<RuntimeLeagueLocalScriptable>().Data;

    static DatabaseItemsScriptable Items => Containers.Get<DatabaseItemsScriptable>();

    static DateTime Now => GameTimeController.GetServerCurrentTime();

    // --- what the server says

    public async Task<WebResult<PlayerLeagueResponse>> GetPlayerLeagueInfo(bool hasLoading)
    {
        var answer = await LeagueRequests.GetPlayerLeagueInfo(hasLoading);
        Take(answer);
        Local.lastCheckedLeagueStatusDate = Now;
        Send(new OnUpdateLeague());
        return answer;
    }

    void Take(WebResult<PlayerLeagueResponse> answer)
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
            settingsLeagueData = GameJson.Read<SettingsLeagueData>(league.config)!;
            settingsLeagueData.OderDivisions();
            league.config = "";
        }
        league.settingsLeagueData = settingsLeagueData;
        this.league = league;
    }

    public void SetPlayerLeague(PlayerLeagueData? own)
    {
        playerLeague = own ?? new();
        playerLeague.settingsLeagueData = settingsLeagueData;
        foreach (var score in playerLeague.scores)
            Items.AdjustItemsReferences(score.GetItems());
        if (playerLeague.status == RegisterLeagueStatus.REGISTERED && Local.lastRegisterLeagueStatus != RegisterLeagueStatus.REGISTERED)
            Send(new OnRegisteredLeague(playerLeague.GetCurrentDivision()?.id ?? "", settingsLeagueData.seasonModifier));
        Local.lastRegisterLeagueStatus = playerLeague.status;
    }

    public void SetPlayerScore(PlayerLeagueRankingData? score)
    {
        playerLeagueScore ??= new(Player.playerInfo);
        if ((score ?? playerLeague?.scores.Find(IsThisPlayer)) is not { } found)
            return;
        playerLeagueScore = found;
        Items.AdjustItemsReferences(found.GetItems());
    }

    // --- what the player does

    public async Task<WebResult<PlayerLeagueResponse>> Register()
    {
        var isAsync = GetLeagueRegistrationType() == LeagueRegistrationType.ASYNC;
        var answer = await (isAsync ? LeagueRequests.PostRegisterPlayerAsync(league.id) : LeagueRequests.PostRegisterPlayerSync(league.id));
        Take(answer);
        if (answer.isSuccess)
            Local.showedLeaguePresentation = false;
        (Local.lastRetryRegisterDate, Local.firstLeagueRegistration) = (Now, true);
        Send(new OnUpdateLeague());
        return answer;
    }

    /// <summary>Tries again to be let in at once.</summary>
    public async Task<WebResult<PlayerLeagueResponse>> PostRegisterPlayerSync()
    {
        var answer = await LeagueRequests.PostRegisterPlayerSync(league.id);
        Take(answer);
        (Local.lastRetryRegisterDate, Local.firstLeagueRegistration) = (Now, true);
        Send(new OnUpdateLeague());
        return answer;
    }

    public async Task<WebResult<PlayerLeagueScoreResponse>> PostLeaguePostScore(IEnumerable<SlotLeagueData> slots)
    {
        var answer = await LeagueRequests.PostLeaguePostScore([.. slots.Select(static slot => new LeagueScoreItem { slotNumber = slot.slotNumber, playerItemId = slot.item?.playerItemId ?? "" })]);
        if (answer is { isSuccess: true, Result: { } result })
            SetPlayerScore(result.playerLeagueScore);
        return answer;
    }

    public async Task<WebResult<PlayerLeagueResponseBase>> PostLeagueCollectReward()
    {
        var closed = new OnLeagueCollectReward(playerLeague?.GetCurrentDivision()?.id ?? "", playerLeague?.endPosition ?? 0, playerLeague?.nextAllocation ?? PlayerLeagueAllocation.NONE,
            playerLeagueScore?.score ?? 0, playerLeagueScore?.items ?? []);
        var answer = await LeagueRequests.PostLeagueCollectReward();
        if (answer is not { isSuccess: true, Result: { } result })
            return answer;
        SetPlayerLeague(result.playerLeague);
        playerLeagueScore = new(Player.playerInfo);
        Send(closed);
        Send(new OnUpdateLeague());
        return answer;
    }

    // --- what it means

    public bool CheckLeagueRequirements(PlayerData player) => HelperCore.CheckRequirements(settingsLeagueData.requirementsData, player, LogicalOperatorType.AND);

    public bool LeagueIsAvaliable(PlayerData player) => playerLeague is not null && !league.maintenance && CheckLeagueRequirements(player);

    public bool TimeToRegistrationIsOver() => Now >= league.lateRegistrationDate;

    DateTime LastChanceEnd => league.startDate.AddHours(settingsLeagueData.lateRegisterUntilHours);

    /// <summary>Registration is over, but there is still room where the player would go.</summary>
    public bool HasLatestVacancies() => TimeToRegistrationIsOver() && Now < LastChanceEnd && playerLeague?.GetNextDivision() is { } next && league.openDivisions.GetValueOrDefault(next.id, true);

    /// <summary>Until when the server lets the player in.</summary>
    public DateTime RegistrationEnd => HasLatestVacancies() ? LastChanceEnd : league.lateRegistrationDate;

    public bool RegistrationIsAvaliable() => Now >= league.startDate && (!TimeToRegistrationIsOver() || HasLatestVacancies())
        && playerLeague is null or { status: RegisterLeagueStatus.NONE or RegisterLeagueStatus.REWARDED };

    public LeagueRegistrationType GetLeagueRegistrationType() => league.GetDateToRegisterSync() <= Now ? LeagueRegistrationType.SYNC : LeagueRegistrationType.ASYNC;

    public bool CanRegisterSync() => Local.lastRetryRegisterDate is not { } last || Now >= last.AddMinutes(settingsLeagueData.syncRegisterMinsAfterAsync);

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

    /// <summary>Whether the player finds anything in the league now.</summary>
    public bool IsOpenTo(PlayerData player) => playerLeague is not null && CheckLeagueRequirements(player) && GetLeagueState() is LeagueState.JOIN_REGISTRATION or LeagueState.REGISTERED or LeagueState.MAINTANCE;

    public static bool IsThisPlayer(PlayerLeagueRankingData score) => score.userId == Player.id;

    // --- finds

    /// <summary>What counts this week.</summary>
    public LeagueScore Scoring => new(settingsLeagueData.seasonModifier, Containers.Get<SettingsEconomyConfigScriptable>().Data, HelperCore.IsFeatureEnabled(FeatureToggle.ALLOW_ASSEMBLED_ITEMS_LEAGUE));

    public bool ItemIsValidForLeague(RuntimeItemData item) => Scoring.IsValid(item);

    public bool ItemHasBonus(RuntimeItemData item) => Scoring.HasBonus(item);

    public int CalculateItemNetworth(RuntimeItemData item) => Scoring.Of(item);

    public int CalculateItemsNetworth(IEnumerable<RuntimeItemData> items) => Scoring.Of(items);

    public List<RuntimeItemData> GetBestItemsToLeague(IEnumerable<RuntimeItemData> items) => Scoring.FindBest(items, settingsLeagueData.scoreItemAmount);

    /// <summary>Whether the player has something at home that would do more than what he shows.</summary>
    public bool HasBetterItemsToLeague() => playerLeagueScore?.GetItems() is { } shown
        && CalculateItemsNetworth(GetBestItemsToLeague(Player.playerInventory.itemsData.Concat(shown))) > CalculateItemsNetworth(shown);
}
