namespace Vantor.Server;

/// <summary>Handles requests under "league/". Each week, players show their best items to a group, and are promoted or demoted. Late and repeated requests only
/// return the current state.</summary>
public sealed class LeagueEndpoints : FeatureEndpoints
{
    /// <summary>How long the client is told that a registration is still running.</summary>
    static readonly TimeSpan registrationTime = TimeSpan.FromSeconds(3);

    readonly Settings settings;
    readonly LeagueBotSettings table;
    readonly LeagueMatchmaker groups;

    public LeagueEndpoints(Settings settings)
    {
        this.settings = settings;
        table = LeagueBotSettings.Read(settings);
        groups = new(settings, table);
        Get(EndpointType.GetPlayerLeagueInfo, CreateResponse);
        Post<RegisterLeagueRequest>(EndpointType.PostRegisterPlayerAsync, (player, request, now) => Register(player, request, now, now));
        Post<RegisterLeagueRequest>(EndpointType.PostRegisterPlayerSync, (player, request, now) => Register(player, request, now, now - registrationTime));
        Post<List<LeagueScoreItem>>(EndpointType.PostLeaguePostScore, Show);
        Post(EndpointType.PostLeagueCollectReward, Collect);
    }

    // --- how things stand

    PlayerLeagueResponse CreateResponse(Player player, DateTime now)
    {
        var group = FindGroup(player, now);
        // after the end of a league week, the client gets the dates of the next one
        var week = LeagueWeek.GetCurrent(now, settings);
        if (now >= week.GetEnd(settings.Get<SettingsLeagueScriptable>().Data))
            week = week.Next;
        var rules = group is { isClosed: false } ? group.rules : week.GetRules(settings);
        var standing = Describe(player, group, now);
        return new()
        {
            league = new()
            {
                id = week.Id,
                startDate = week.Start,
                endDate = week.GetEnd(rules),
                lateRegistrationDate = week.Start.AddHours(rules.registerUntilHours),
                season = week.Season,
                maintenance = table.maintenance,
                config = GameJson.Write(rules),
                openDivisions = rules.divisions.ToDictionary(static division => division.id, _ => now < week.Start.AddHours(rules.lateRegisterUntilHours)),
            },
            playerLeague = standing,
            playerLeagueScore = standing.scores.Find(one => one.userId == player.Id),
        };
    }

    /// <summary>Returns the player's group and closes it if its week is over. Returns null if the player has no group, or one that hasn't started because it
    /// was joined while the clock was ahead.</summary>
    static LeagueGroupRecord? FindGroup(Player player, DateTime now)
    {
        var own = player.Get<LeagueRecord>();
        if (own.groupId.Length == 0)
            return null;
        if (player.SharedRecords.Find<LeagueGroupRecord>(own.groupId) is { } group
            && group.members.Exists(member => member.id == player.Id && !member.hasCollected))
        {
            group.CloseIfOver(now);
            return now < group.Start ? null : group;
        }
        // a player who was restored from a backup may have left the group already
        ReturnShownItems(player, areUsed: false);
        own.groupId = "";
        return null;
    }

    static void ReturnShownItems(Player player, bool areUsed)
    {
        var own = player.Get<LeagueRecord>();
        foreach (var slot in own.shown)
        {
            slot.item!.leagueUsed |= areUsed;
            player.ReturnItem(slot.item, evenIfFull: true);
        }
        own.shown = [];
    }

    PlayerLeagueData Describe(Player player, LeagueGroupRecord? group, DateTime now)
    {
        var own = player.Get<LeagueRecord>();
        var standing = new PlayerLeagueData
        {
            divisionOrder = own.divisionOrder,
            nextAllocation = PlayerLeagueAllocation.STAY,
            status = RegisterLeagueStatus.REWARDED,
        };
        if (own.divisionOrder == 0)
            (standing.nextAllocation, standing.status) = (PlayerLeagueAllocation.UP, RegisterLeagueStatus.NONE);
        if (group is null)
            return standing;
        (standing.leagueId, standing.groupId) = (own.leagueId, own.groupId);
        if (!group.isClosed && now < own.registered + registrationTime)
        {
            standing.status = RegisterLeagueStatus.REGISTERING;
            return standing;
        }
        standing.scores = [.. group.GetRanking(now).Select((one, index) => Describe(player, group, one.Member, one.Shown, one.Score, index + 1, now))];
        var place = standing.scores.Find(one => one.userId == player.Id)!;
        (standing.status, standing.nextAllocation) = (RegisterLeagueStatus.REGISTERED, place.nextAllocation);
        if (group.isClosed)
            (standing.status, standing.endPosition, standing.rewards) =
                (RegisterLeagueStatus.REWARD_READY, place.position, group.Division.GetRewardPerPosition(place.position));
        return standing;
    }

    PlayerLeagueRankingData Describe(Player player, LeagueGroupRecord group, LeagueGroupRecord.Member member,
        List<LeagueGroupRecord.ShownItem> shown, int score, int position, DateTime now)
    {
        var info = member.id == player.Id ? player.Info
            : player.FindProfile(member.id, settings, now) is { } card
            ? new() { username = card.username, avatarIndex = card.avatarIndex } : new PlayerInfoBaseData();
        return new()
        {
            userId = member.id,
            groupId = player.Get<LeagueRecord>().groupId,
            playerInfo = info,
            score = score,
            position = position,
            nextAllocation = group.Division.GetPlayerLeagueAllocation(position),
            lastUpdated = shown.Count > 0 ? shown.Max(static find => find.since) : default,
            items = [.. shown.Select((find, index) => new SlotLeagueData { slotNumber = member.isReal ? find.slotNumber : index + 1, item = find.item })],
        };
    }

    // --- joining

    /// <summary>Registers the player for the current week. Repeated requests cost nothing.</summary>
    PlayerLeagueResponse Register(Player player, RegisterLeagueRequest request, DateTime now, DateTime since)
    {
        var own = player.Get<LeagueRecord>();
        if (FindGroup(player, now) is not null)
        {
            own.registered = since < own.registered ? since : own.registered;
            return CreateResponse(player, now);
        }
        var week = LeagueWeek.GetCurrent(now, settings);
        var rules = week.GetRules(settings);
        ApiException.ThrowUnless(!table.maintenance, "The league is being repaired");
        ApiException.ThrowUnless(player.Status.CheckRequirements(rules.requirementsData), "The player isn't ready for the league");
        ApiException.ThrowUnless(request.leagueId == week.Id && now - GracePeriod.Duration < week.Start.AddHours(rules.lateRegisterUntilHours),
            "Registration is over");
        var division = rules.GetDivisionByOrder(Math.Max(1, own.divisionOrder)) ?? rules.divisions[0];
        // a player who joined a future week, while the clock was ahead, has paid already and moves from that group to this one
        if (own.groupId.Length == 0)
            player.Pay([division.GetRegisterCost()]);
        else
        {
            player.SharedRecords.Find<LeagueGroupRecord>(own.groupId)!.members.RemoveAll(member => member.id == player.Id);
            ReturnShownItems(player, areUsed: false);
        }
        if (own.divisionOrder == 0)
            MoveToDivision(player, division);
        (own.groupId, own.leagueId, own.registered) = (groups.JoinGroup(player, week, division, now), week.Id, since);
        player.Report(new LeagueJoinedEvent(division.order));
        return CreateResponse(player, now);
    }

    /// <summary>Moves the player to a division, which also gives its net worth.</summary>
    void MoveToDivision(Player player, DivisionData division)
    {
        player.Get<LeagueRecord>().divisionOrder = division.order;
        player.Status.leagueNetWorth = division.networth;
        player.UpdateNetWorth(settings);
    }

    // --- showing

    PlayerLeagueScoreResponse Show(Player player, List<LeagueScoreItem> wanted, DateTime now)
    {
        var (own, group) = (player.Get<LeagueRecord>(), FindGroup(player, now));
        if (group is { isClosed: false })
        {
            var scoring = groups.CreateScoring(group.rules);
            Exchange(player, wanted, group.rules.scoreItemAmount, scoring);
            group.members.Find(member => member.id == player.Id)!.finds =
                [.. own.shown.Select(slot => new LeagueGroupRecord.ShownItem
                {
                    since = now,
                    slotNumber = slot.slotNumber,
                    score = scoring.GetScore(slot.item!),
                    item = slot.item!.Copy(),
                })];
            player.Report(new LeagueItemsShownEvent(own.shown.Count, scoring.GetScore(own.shown.Select(static slot => slot.item!))));
        }
        return new() { playerLeagueScore = Describe(player, group, now).scores.Find(one => one.userId == player.Id) };
    }

    /// <summary>Shows the selected items, except those that break a rule. Items that are no longer shown return to the storage.</summary>
    void Exchange(Player player, List<LeagueScoreItem> wanted, int places, LeagueScoreCalculator scoring)
    {
        var own = player.Get<LeagueRecord>();
        var before = own.shown.ToDictionary(static slot => slot.item!.playerItemId, static slot => slot.item!);
        List<SlotLeagueData> shown = own.shown = [];
        foreach (var (slotNumber, id) in wanted.Select(static one => (one.slotNumber, one.playerItemId)))
            if (slotNumber >= 1 && slotNumber <= places && !shown.Exists(slot => slot.slotNumber == slotNumber)
                && (before.GetValueOrDefault(id) ?? player.Inventory.itemsData.Find(item => item.playerItemId == id)) is { } item && IsAllowed(item))
                shown.Add(new() { slotNumber = slotNumber, item = before.Remove(id) ? item : player.RemoveItem(id) });
        foreach (var left in before.Values)
            player.ReturnItem(left, evenIfFull: true);

        bool IsAllowed(RuntimeItemData item)
        {
            settings.Get<DatabaseItemsScriptable>().AdjustItemReference(item);
            return scoring.IsValid(item) && !shown.Exists(slot => slot.item!.itemConfigId == item.itemConfigId);
        }
    }

    // --- the end

    PlayerLeagueResponseBase Collect(Player player, DateTime now)
    {
        var own = player.Get<LeagueRecord>();
        if (FindGroup(player, now) is { isClosed: true } group)
        {
            var member = group.members.Find(member => member.id == player.Id)!;
            var (division, allocation) = (group.Division, group.Division.GetPlayerLeagueAllocation(member.position));
            ReturnShownItems(player, areUsed: true);
            own.acquaintances = [.. group.members.Where(one => !one.isReal && division.GetPlayerLeagueAllocation(one.position) == allocation)
                .Select(static one => one.id)];
            player.Give(division.GetRewardPerPosition(member.position), settings, now);
            MoveToDivision(player, group.rules.GetDivisionByOrder(division.order + PlayerLeagueData.GetNumberToTheNextDivision(allocation)) ?? division);
            member.hasCollected = true;
            if (group.members.TrueForAll(static member => !member.isReal || member.hasCollected))
                player.SharedRecords.Delete<LeagueGroupRecord>(own.groupId);
            own.groupId = "";
            player.Report(new LeagueEndedEvent(division.order, member.position, allocation));
        }
        return new() { playerLeague = Describe(player, FindGroup(player, now), now) };
    }
}
