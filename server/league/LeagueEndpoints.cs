namespace Vantor.Server;

/// <summary>Handles requests under "league/". Each week, players show their best items to the other members of their group, and are then promoted or demoted.
/// Repeated requests only return the current state.</summary>
public sealed class LeagueEndpoints : FeatureEndpoints
{
    /// <summary>How long the client is told that a registration is still running, although it is already complete.</summary>
    static readonly TimeSpan registrationDuration = TimeSpan.FromSeconds(3);

    readonly Settings settings;
    readonly LeagueBotSettings botSettings;
    readonly LeagueMatchmaker matchmaker;

    public LeagueEndpoints(Settings settings)
    {
        this.settings = settings;
        botSettings = LeagueBotSettings.ReadSettings(settings);
        matchmaker = new(settings, botSettings);
        MapGet(EndpointType.GetPlayerLeagueInfo, CreateResponse);
        MapPost<RegisterLeagueRequest>(EndpointType.PostRegisterPlayerAsync, (player, request, now) => RegisterPlayer(player, request, now, now));
        MapPost<RegisterLeagueRequest>(EndpointType.PostRegisterPlayerSync,
            (player, request, now) => RegisterPlayer(player, request, now, now - registrationDuration));
        MapPost<List<LeagueScoreItem>>(EndpointType.PostLeaguePostScore, ShowItems);
        MapPost(EndpointType.PostLeagueCollectReward, CollectReward);
    }

    // --- current state

    PlayerLeagueResponse CreateResponse(Player player, DateTime now)
    {
        var group = FindGroup(player, now);
        // the league pauses at the end of each week; during this pause, the client gets the dates of the next week
        var week = LeagueWeek.GetCurrent(now, settings);
        if (now >= week.GetEnd(settings.Get<SettingsLeagueScriptable>().Data))
            week = week.NextWeek;
        var rules = group is { isClosed: false } ? group.rules : week.GetRules(settings);
        var playerLeague = CreateClientData(player, group, now);
        return new()
        {
            league = new()
            {
                id = week.Id,
                startDate = week.Start,
                endDate = week.GetEnd(rules),
                lateRegistrationDate = week.Start.AddHours(rules.registerUntilHours),
                season = week.WeekOfYear,
                maintenance = botSettings.maintenance,
                config = GameJson.Serialize(rules),
                openDivisions = rules.divisions.ToDictionary(static division => division.id, _ => now < week.Start.AddHours(rules.lateRegisterUntilHours)),
            },
            playerLeague = playerLeague,
            playerLeagueScore = playerLeague.scores.Find(one => one.userId == player.Id),
        };
    }

    /// <summary>Returns the player's group, and closes it if its week is over. Returns null if the player has no group. Also returns null if the group's week
    /// hasn't started, because the player joined it while the system clock was ahead.</summary>
    static LeagueGroupRecord? FindGroup(Player player, DateTime now)
    {
        var league = player.Get<PlayerLeagueRecord>();
        if (league.groupId.Length == 0)
            return null;

        if (player.SharedRecords.Find<LeagueGroupRecord>(league.groupId) is { } group
            && group.members.Exists(member => member.id == player.Id && !member.hasCollected))
        {
            group.CloseIfOver(now);
            return now < group.StartTime ? null : group;
        }

        // The player is no longer in a league group, for example because a backup was restored. The items that the player showed in the league return to the
        // storage.
        ReturnShownItems(player, markAsUsed: false);
        league.groupId = "";
        return null;
    }

    static void ReturnShownItems(Player player, bool markAsUsed)
    {
        var league = player.Get<PlayerLeagueRecord>();
        foreach (var slot in league.shown)
        {
            slot.item!.leagueUsed |= markAsUsed;
            player.ReturnItemToStorage(slot.item, ignoresStorageLimit: true);
        }

        league.shown = [];
    }

    PlayerLeagueData CreateClientData(Player player, LeagueGroupRecord? group, DateTime now)
    {
        var league = player.Get<PlayerLeagueRecord>();
        var data = new PlayerLeagueData
        {
            divisionOrder = league.divisionOrder,
            nextAllocation = PlayerLeagueAllocation.STAY,
            status = RegisterLeagueStatus.REWARDED,
        };
        if (league.divisionOrder == 0)
        {
            data.nextAllocation = PlayerLeagueAllocation.UP;
            data.status = RegisterLeagueStatus.NONE;
        }

        if (group is null)
            return data;

        data.leagueId = league.leagueId;
        data.groupId = league.groupId;
        if (!group.isClosed && now < league.registered + registrationDuration)
        {
            data.status = RegisterLeagueStatus.REGISTERING;
            return data;
        }

        data.scores = [.. group.GetRanking(now).Select((one, index) => CreateClientData(player, group, one.Member, one.Shown, one.Score, index + 1, now))];
        var ownScore = data.scores.Find(one => one.userId == player.Id)!;
        data.status = RegisterLeagueStatus.REGISTERED;
        data.nextAllocation = ownScore.nextAllocation;
        if (group.isClosed)
            (data.status, data.endPosition, data.rewards) =
                (RegisterLeagueStatus.REWARD_READY, ownScore.position, group.Division.GetRewardPerPosition(ownScore.position));
        return data;
    }

    PlayerLeagueRankingData CreateClientData(Player player, LeagueGroupRecord group, LeagueGroupRecord.LeagueMember member,
        List<LeagueGroupRecord.ExhibitedLeagueItem> shownItems, int score, int position, DateTime now)
    {
        var info = member.id == player.Id ? player.Profile
            : player.FindProfile(member.id, settings, now) is { } profile
            ? new() { username = profile.username, avatarIndex = profile.avatarIndex } : new PlayerInfoBaseData();
        return new()
        {
            userId = member.id,
            groupId = player.Get<PlayerLeagueRecord>().groupId,
            playerInfo = info,
            score = score,
            position = position,
            nextAllocation = group.Division.GetPlayerLeagueAllocation(position),
            lastUpdated = shownItems.Count > 0 ? shownItems.Max(static item => item.since) : default,
            items = [.. shownItems.Select((item, index) => new SlotLeagueData { slotNumber = member.isReal ? item.slotNumber : index + 1, item = item.item })],
        };
    }

    // --- joining

    /// <summary>Registers the player for the current league week, and charges the entry price. Repeated requests don't charge it again.</summary>
    PlayerLeagueResponse RegisterPlayer(Player player, RegisterLeagueRequest request, DateTime now, DateTime registrationStart)
    {
        var league = player.Get<PlayerLeagueRecord>();
        if (FindGroup(player, now) is not null)
        {
            league.registered = registrationStart < league.registered ? registrationStart : league.registered;
            return CreateResponse(player, now);
        }

        var week = LeagueWeek.GetCurrent(now, settings);
        var rules = week.GetRules(settings);
        ApiException.ThrowUnless(!botSettings.maintenance, "The league is being repaired");
        ApiException.ThrowUnless(player.Status.CheckRequirements(rules.requirementsData), "The player isn't ready for the league");
        ApiException.ThrowUnless(request.leagueId == week.Id && now - OfferGracePeriod.Duration < week.Start.AddHours(rules.lateRegisterUntilHours),
            "Registration is over");
        var division = rules.GetDivisionByOrder(Math.Max(1, league.divisionOrder)) ?? rules.divisions[0];

        // Only players without a league group pay the entry price.
        // If the system clock was ahead and was set back, the player can still be in the group of a later week, which is already paid.
        if (league.groupId.Length == 0)
            player.PayCosts([division.GetRegisterCost()]);
        else
        {
            player.SharedRecords.Find<LeagueGroupRecord>(league.groupId)!.members.RemoveAll(member => member.id == player.Id);
            ReturnShownItems(player, markAsUsed: false);
        }

        if (league.divisionOrder == 0)
            MoveToDivision(player, division);
        league.groupId = matchmaker.JoinGroupAndGetId(player, week, division, now);
        league.leagueId = week.Id;
        league.registered = registrationStart;
        player.ReportEvent(new LeagueJoinedEvent(division.order));
        return CreateResponse(player, now);
    }

    /// <summary>Moves the player to a division, and updates the net worth that comes from it.</summary>
    void MoveToDivision(Player player, DivisionData division)
    {
        player.Get<PlayerLeagueRecord>().divisionOrder = division.order;
        player.Status.leagueNetWorth = division.networth;
        player.UpdateNetWorth(settings);
    }

    // --- showing items

    PlayerLeagueScoreResponse ShowItems(Player player, List<LeagueScoreItem> requestedItems, DateTime now)
    {
        var league = player.Get<PlayerLeagueRecord>();
        var group = FindGroup(player, now);
        if (group is { isClosed: false })
        {
            var scoreCalculator = matchmaker.CreateScoreCalculator(group.rules);
            ReplaceShownItems(player, requestedItems, group.rules.scoreItemAmount, scoreCalculator);
            group.members.Find(member => member.id == player.Id)!.finds =
                [.. league.shown.Select(slot => new LeagueGroupRecord.ExhibitedLeagueItem
                {
                    since = now,
                    slotNumber = slot.slotNumber,
                    score = scoreCalculator.GetScore(slot.item!),
                    item = slot.item!.Copy(),
                })];
            player.ReportEvent(new LeagueItemsExhibitedEvent(league.shown.Count, scoreCalculator.GetScore(league.shown.Select(static slot => slot.item!))));
        }

        return new() { playerLeagueScore = CreateClientData(player, group, now).scores.Find(one => one.userId == player.Id) };
    }

    /// <summary>Lets the player show the requested items in the league, except those that aren't allowed there.
    /// Items that are no longer shown return to the storage.</summary>
    void ReplaceShownItems(Player player, List<LeagueScoreItem> requestedItems, int slotCount, LeagueScoreCalculator scoreCalculator)
    {
        var league = player.Get<PlayerLeagueRecord>();
        var previousItems = league.shown.ToDictionary(static slot => slot.item!.playerItemId, static slot => slot.item!);
        List<SlotLeagueData> shownSlots = league.shown = [];
        foreach (var (slotNumber, id) in requestedItems.Select(static one => (one.slotNumber, one.playerItemId)))
            if (slotNumber >= 1 && slotNumber <= slotCount && !shownSlots.Exists(slot => slot.slotNumber == slotNumber)
                && (previousItems.GetValueOrDefault(id) ?? player.Inventory.itemsData.Find(item => item.playerItemId == id)) is { } item && IsAllowed(item))
                shownSlots.Add(new() { slotNumber = slotNumber, item = previousItems.Remove(id) ? item : player.RemoveItem(id) });
        foreach (var removedItem in previousItems.Values)
            player.ReturnItemToStorage(removedItem, ignoresStorageLimit: true);

        bool IsAllowed(RuntimeItemData item)
        {
            settings.Get<DatabaseItemsScriptable>().AdjustItemReference(item);
            return scoreCalculator.CanEnterLeague(item) && !shownSlots.Exists(slot => slot.item!.itemConfigId == item.itemConfigId);
        }
    }

    // --- the end of the week

    PlayerLeagueResponseBase CollectReward(Player player, DateTime now)
    {
        var league = player.Get<PlayerLeagueRecord>();
        if (FindGroup(player, now) is { isClosed: true } group)
        {
            var member = group.members.Find(member => member.id == player.Id)!;
            var division = group.Division;
            var allocation = group.Division.GetPlayerLeagueAllocation(member.position);
            ReturnShownItems(player, markAsUsed: true);
            league.acquaintances = [.. group.members.Where(one => !one.isReal && division.GetPlayerLeagueAllocation(one.position) == allocation)
                .Select(static one => one.id)];
            player.GiveRewards(division.GetRewardPerPosition(member.position), settings, now);
            MoveToDivision(player, group.rules.GetDivisionByOrder(division.order + PlayerLeagueData.GetNumberToTheNextDivision(allocation)) ?? division);
            member.hasCollected = true;
            if (group.members.TrueForAll(static member => !member.isReal || member.hasCollected))
                player.SharedRecords.Delete<LeagueGroupRecord>(league.groupId);
            league.groupId = "";
            player.ReportEvent(new LeagueRewardCollectedEvent(division.order, member.position, allocation));
        }

        return new() { playerLeague = CreateClientData(player, FindGroup(player, now), now) };
    }
}
