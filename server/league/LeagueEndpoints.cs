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
        MapPost<RegisterLeagueRequest>(EndpointType.PostRegisterPlayerAsync,
            (player, request, now) => RegisterPlayer(player, request, isCompleteImmediately: false, now));
        MapPost<RegisterLeagueRequest>(EndpointType.PostRegisterPlayerSync,
            (player, request, now) => RegisterPlayer(player, request, isCompleteImmediately: true, now));
        MapPost<List<LeagueScoreItem>>(EndpointType.PostLeaguePostScore, ShowItems);
        MapPost(EndpointType.PostLeagueCollectReward, CollectReward);
    }

    // --- current state

    /// <summary>Returns the league week with its rules, and the player's state in it.</summary>
    PlayerLeagueResponse CreateResponse(Player player, DateTime now)
    {
        var group = UpdateAndFindGroup(player, now);
        var week = GetCurrentOrNextWeek(now);

        // a group keeps the rules with which its week has started
        var rules = group is { isClosed: false } ? group.rules : week.GetRules(settings);
        var playerLeague = CreateClientData(player, group, now);
        return new()
        {
            league = CreateWeekData(week, rules, now),
            playerLeague = playerLeague,
            playerLeagueScore = playerLeague.scores.Find(row => row.userId == player.Id),
        };
    }

    LeagueData CreateWeekData(LeagueWeek week, SettingsLeagueData rules, DateTime now)
    {
        // late registration begins when regular registration ends
        var lateRegistrationStart = week.Start.AddHours(rules.registerUntilHours);
        var lateRegistrationEnd = week.Start.AddHours(rules.lateRegisterUntilHours);
        var isRegistrationOpen = now < lateRegistrationEnd;
        return new()
        {
            id = week.Id,
            startDate = week.Start,
            endDate = week.GetEnd(rules),
            lateRegistrationDate = lateRegistrationStart,
            season = week.WeekOfYear,
            maintenance = botSettings.maintenance,
            config = GameJson.Serialize(rules),
            openDivisions = rules.divisions.ToDictionary(static division => division.id, _ => isRegistrationOpen),
        };
    }

    /// <summary>Returns the current league week. The league pauses at the end of each week; during this pause, returns the next week.</summary>
    LeagueWeek GetCurrentOrNextWeek(DateTime now)
    {
        var week = LeagueWeek.GetCurrent(now, settings);
        var isOver = now >= week.GetEnd(settings.Get<SettingsLeagueScriptable>().Data);
        return isOver ? week.NextWeek : week;
    }

    /// <summary>Returns the player's group, and closes it if its week is over. Returns null if the player has no group, or if the group's week hasn't started
    /// yet.</summary>
    static LeagueGroupRecord? UpdateAndFindGroup(Player player, DateTime now)
    {
        var league = player.Get<PlayerLeagueRecord>();
        if (league.groupId.Length == 0)
            return null;

        var group = player.SharedRecords.Find<LeagueGroupRecord>(league.groupId);
        if (group is null || !group.HasActiveMember(player.Id))
        {
            // the restored backup of a player can name a group that no longer exists
            ReturnShownItems(player, markAsUsed: false);
            league.groupId = "";
            return null;
        }

        group.CloseIfOver(now);

        // if the system clock was ahead, the player may have joined a group of a later week
        var hasStarted = now >= group.StartTime;
        return hasStarted ? group : null;
    }

    /// <summary>Returns the items that the player shows in the league to the storage, even if it is full.</summary>
    /// <param name="markAsUsed">True if the player can't show these items again.</param>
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

    /// <summary>Returns the player's state in the league for the client, with the ranking of the player's group.</summary>
    /// <param name="group">The player's group; null if there is none.</param>
    PlayerLeagueData CreateClientData(Player player, LeagueGroupRecord? group, DateTime now)
    {
        var league = player.Get<PlayerLeagueRecord>();
        var hasEverJoined = league.divisionOrder > 0;
        var data = new PlayerLeagueData { divisionOrder = league.divisionOrder };
        data.nextAllocation = hasEverJoined ? PlayerLeagueAllocation.STAY : PlayerLeagueAllocation.UP;
        if (group is null)
        {
            data.status = hasEverJoined ? RegisterLeagueStatus.REWARDED : RegisterLeagueStatus.NONE;
            return data;
        }

        data.leagueId = league.leagueId;
        data.groupId = league.groupId;
        var isRegistering = !group.isClosed && now < league.registered + registrationDuration;
        if (isRegistering)
            data.status = RegisterLeagueStatus.REGISTERING;
        else
            AddRanking(data, player, group, now);
        return data;
    }

    /// <summary>Adds the ranking of the player's group and the player's place in it. At the end of the week, also adds the player's rewards.</summary>
    void AddRanking(PlayerLeagueData data, Player player, LeagueGroupRecord group, DateTime now)
    {
        data.scores = CreateRanking(player, group, now);
        var ownRow = data.scores.Find(row => row.userId == player.Id)!;
        data.nextAllocation = ownRow.nextAllocation;
        data.status = group.isClosed ? RegisterLeagueStatus.REWARD_READY : RegisterLeagueStatus.REGISTERED;
        if (group.isClosed)
        {
            data.endPosition = ownRow.position;
            data.rewards = group.Division.GetRewardPerPosition(ownRow.position);
        }
    }

    /// <summary>Returns a row for each member of the player's group, sorted by rank.</summary>
    List<PlayerLeagueRankingData> CreateRanking(Player player, LeagueGroupRecord group, DateTime now)
    {
        var rows = new List<PlayerLeagueRankingData>();
        foreach (var (member, shownItems, score) in group.GetRanking(now))
        {
            var position = rows.Count + 1;
            rows.Add(new()
            {
                userId = member.id,
                groupId = player.Get<PlayerLeagueRecord>().groupId,
                playerInfo = GetPlayerInfo(player, member.id, now),
                score = score,
                position = position,
                nextAllocation = group.Division.GetPlayerLeagueAllocation(position),
                lastUpdated = shownItems.Select(static item => item.since).DefaultIfEmpty().Max(),
                items = CreateSlots(member, shownItems),
            });
        }

        return rows;
    }

    /// <summary>Returns the name and the picture of a group member. They are empty if this player no longer exists.</summary>
    PlayerInfoBaseData GetPlayerInfo(Player player, string memberId, DateTime now)
    {
        if (memberId == player.Id)
            return player.Profile;

        var profile = player.FindProfile(memberId, settings, now);
        return profile is null ? new() : new() { username = profile.username, avatarIndex = profile.avatarIndex };
    }

    /// <summary>Returns the items that a group member shows, with their slots.</summary>
    static List<SlotLeagueData> CreateSlots(LeagueGroupRecord.LeagueMember member, List<LeagueGroupRecord.ExhibitedLeagueItem> shownItems)
    {
        var slots = new List<SlotLeagueData>();
        foreach (var shown in shownItems)
        {
            // made-up members don't choose slots, so their items are simply numbered
            var slotNumber = member.isReal ? shown.slotNumber : slots.Count + 1;
            slots.Add(new() { slotNumber = slotNumber, item = shown.item });
        }

        return slots;
    }

    // --- joining

    /// <summary>Registers the player for the current league week. Repeated requests don't register the player again.</summary>
    /// <param name="isCompleteImmediately">False to tell the client for a few seconds that the registration is still running.</param>
    PlayerLeagueResponse RegisterPlayer(Player player, RegisterLeagueRequest request, bool isCompleteImmediately, DateTime now)
    {
        var isAlreadyRegistered = UpdateAndFindGroup(player, now) is not null;
        if (!isAlreadyRegistered)
            JoinCurrentWeek(player, request.leagueId, now);

        // a registration that has started this long ago counts as complete
        var startOfCompleteRegistration = now - registrationDuration;
        var registrationStart = isCompleteImmediately ? startOfCompleteRegistration : now;

        // a repeated request can complete the registration, but never extends it
        var league = player.Get<PlayerLeagueRecord>();
        if (!isAlreadyRegistered || registrationStart < league.registered)
            league.registered = registrationStart;

        return CreateResponse(player, now);
    }

    /// <summary>Charges the player for the current league week, and adds the player to a group.</summary>
    void JoinCurrentWeek(Player player, string requestedLeagueId, DateTime now)
    {
        var week = LeagueWeek.GetCurrent(now, settings);
        var rules = week.GetRules(settings);
        ThrowUnlessRegistrationIsOpen(player, requestedLeagueId, week, rules, now);

        // new players start in the lowest division
        var league = player.Get<PlayerLeagueRecord>();
        var division = rules.GetDivisionByOrder(Math.Max(1, league.divisionOrder)) ?? rules.divisions[0];
        PayForRegistration(player, division);

        if (league.divisionOrder == 0)
            MoveToDivision(player, division);
        league.groupId = matchmaker.JoinGroupAndGetId(player, week, division, now);
        league.leagueId = week.Id;
        player.ReportEvent(new LeagueJoinedEvent(division.order));
    }

    /// <summary>Takes the price of a registration for the current week. If the player is still in a group, this is a group of a later week, which the player
    /// joined while the system clock was ahead. The player then leaves this group instead of paying again.</summary>
    static void PayForRegistration(Player player, DivisionData division)
    {
        var hasPaidForLaterWeek = player.Get<PlayerLeagueRecord>().groupId.Length > 0;
        if (hasPaidForLaterWeek)
            LeaveGroup(player);
        else
            player.PayCosts([division.GetRegisterCost()]);
    }

    /// <summary>Refuses the registration if it is too late, if the player doesn't meet the requirements, or if the league is closed for maintenance.</summary>
    void ThrowUnlessRegistrationIsOpen(Player player, string requestedLeagueId, LeagueWeek week, SettingsLeagueData rules, DateTime now)
    {
        ApiException.ThrowUnless(!botSettings.maintenance, "The league is being repaired");
        ApiException.ThrowUnless(player.Status.CheckRequirements(rules.requirementsData), "The player isn't ready for the league");

        var isInTime = now - OfferGracePeriod.Duration < week.Start.AddHours(rules.lateRegisterUntilHours);
        ApiException.ThrowUnless(requestedLeagueId == week.Id && isInTime, "Registration is over");
    }

    static void LeaveGroup(Player player)
    {
        var groupId = player.Get<PlayerLeagueRecord>().groupId;
        player.SharedRecords.Find<LeagueGroupRecord>(groupId)!.members.RemoveAll(member => member.id == player.Id);
        ReturnShownItems(player, markAsUsed: false);
    }

    /// <summary>Moves the player to a division, and updates the net worth that comes from it.</summary>
    void MoveToDivision(Player player, DivisionData division)
    {
        player.Get<PlayerLeagueRecord>().divisionOrder = division.order;
        player.Status.leagueNetWorth = division.networth;
        player.UpdateNetworth(settings);
    }

    // --- showing items

    /// <summary>Replaces the items that the player shows in the league. Changes nothing if the player isn't in a group, or if its week is over.</summary>
    PlayerLeagueScoreResponse ShowItems(Player player, List<LeagueScoreItem> requestedItems, DateTime now)
    {
        var group = UpdateAndFindGroup(player, now);
        if (group is { isClosed: false })
        {
            var scoreCalculator = matchmaker.CreateScoreCalculator(group.rules);
            ReplaceShownItems(player, requestedItems, group.rules.scoreItemAmount, scoreCalculator);

            // the group gets a copy of the items, which its other members see
            var shownSlots = player.Get<PlayerLeagueRecord>().shown;
            group.SetItemsOfPlayer(player.Id, shownSlots, scoreCalculator, now);
            var totalScore = scoreCalculator.GetScore(shownSlots.Select(static slot => slot.item!));
            player.ReportEvent(new LeagueItemsExhibitedEvent(shownSlots.Count, totalScore));
        }

        var playerLeague = CreateClientData(player, group, now);
        return new() { playerLeagueScore = playerLeague.scores.Find(row => row.userId == player.Id) };
    }

    /// <summary>Lets the player show the requested items in the league, except those that aren't allowed there. Takes new items from the storage, and returns
    /// those that are no longer shown.</summary>
    void ReplaceShownItems(Player player, List<LeagueScoreItem> requestedItems, int slotCount, LeagueScoreCalculator scoreCalculator)
    {
        var league = player.Get<PlayerLeagueRecord>();
        var oldItems = league.shown.ConvertAll(static slot => slot.item!);
        List<RuntimeItemData> availableItems = [.. oldItems, .. player.Inventory.itemsData];
        league.shown = FillSlots(requestedItems, availableItems, slotCount, scoreCalculator);
        var newItems = league.shown.ConvertAll(static slot => slot.item!);

        foreach (var addedItem in newItems.Except(oldItems))
            player.RemoveItem(addedItem.playerItemId);
        foreach (var removedItem in oldItems.Except(newItems))
            player.ReturnItemToStorage(removedItem, ignoresStorageLimit: true);
    }

    /// <summary>Puts the requested items into their slots. Skips requests with an impossible slot or item.</summary>
    List<SlotLeagueData> FillSlots(
        List<LeagueScoreItem> requestedItems, List<RuntimeItemData> availableItems, int slotCount, LeagueScoreCalculator scoreCalculator)
    {
        var slots = new List<SlotLeagueData>();
        foreach (var requested in requestedItems)
        {
            var slotExists = requested.slotNumber >= 1 && requested.slotNumber <= slotCount;
            var isSlotUsed = slots.Exists(slot => slot.slotNumber == requested.slotNumber);
            if (!slotExists || isSlotUsed)
                continue;

            var item = availableItems.Find(item => item.playerItemId == requested.playerItemId);
            if (item is not null && CanBeShown(item, slots, scoreCalculator))
                slots.Add(new() { slotNumber = requested.slotNumber, item = item });
        }

        return slots;
    }

    /// <summary>Returns whether an item is allowed in the league, and the player doesn't already show another one of its type.</summary>
    bool CanBeShown(RuntimeItemData item, List<SlotLeagueData> shownSlots, LeagueScoreCalculator scoreCalculator)
    {
        settings.Get<DatabaseItemsScriptable>().LinkItemToSettings(item);
        return scoreCalculator.CanEnterLeague(item) && !shownSlots.Exists(slot => slot.item!.itemConfigId == item.itemConfigId);
    }

    // --- the end of the week

    /// <summary>Gives the player the reward for a league week that is over. Repeated requests change nothing.</summary>
    PlayerLeagueResponseBase CollectReward(Player player, DateTime now)
    {
        var group = UpdateAndFindGroup(player, now);
        if (group is { isClosed: true })
        {
            FinishWeek(player, group, now);
            group = null;
        }

        return new() { playerLeague = CreateClientData(player, group, now) };
    }

    /// <summary>Gives the player the reward for the final rank, moves the player to the next division, and ends the membership in the group.</summary>
    void FinishWeek(Player player, LeagueGroupRecord group, DateTime now)
    {
        var league = player.Get<PlayerLeagueRecord>();
        var member = group.members.Find(member => member.id == player.Id)!;
        var division = group.Division;
        var divisionChange = division.GetPlayerLeagueAllocation(member.position);

        ReturnShownItems(player, markAsUsed: true);
        // some of these made-up players will be in the player's next group
        league.acquaintances = FindBotsWithSameDivisionChange(group, divisionChange);
        player.GiveRewards(division.GetRewardPerPosition(member.position), settings, now);

        // if there is no higher or lower division, the player stays in the current one
        var nextDivisionOrder = division.order + PlayerLeagueData.GetDivisionOrderChange(divisionChange);
        MoveToDivision(player, group.rules.GetDivisionByOrder(nextDivisionOrder) ?? division);

        member.hasCollected = true;
        var haveAllCollected = group.members.TrueForAll(static member => !member.isReal || member.hasCollected);
        if (haveAllCollected)
            player.SharedRecords.Delete<LeagueGroupRecord>(league.groupId);
        league.groupId = "";
        player.ReportEvent(new LeagueRewardCollectedEvent(division.order, member.position, divisionChange));
    }

    /// <summary>Returns the ids of the made-up members who are promoted, demoted or kept in their division like the player.</summary>
    static List<string> FindBotsWithSameDivisionChange(LeagueGroupRecord group, PlayerLeagueAllocation divisionChange)
    {
        var bots = group.members.Where(bot => !bot.isReal && group.Division.GetPlayerLeagueAllocation(bot.position) == divisionChange);
        return [.. bots.Select(static bot => bot.id)];
    }
}
