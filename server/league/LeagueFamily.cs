namespace Vantor.Server;

/// <summary>Handles requests under "league/". Each week, players show their best items to a group, and are promoted or demoted. Late and repeated requests only
/// return the current state.</summary>
public sealed class LeagueFamily : Family
{
    /// <summary>How long the client is told that a registration is still running.</summary>
    static readonly TimeSpan registering = TimeSpan.FromSeconds(3);

    readonly Settings settings;
    readonly LeagueTable table;
    readonly LeagueGroups groups;

    public LeagueFamily(Settings settings)
    {
        this.settings = settings;
        table = LeagueTable.Read(settings);
        groups = new(settings, table);
        Get(EndpointType.GetPlayerLeagueInfo, Tell);
        Post<RegisterLeagueRequest>(EndpointType.PostRegisterPlayerAsync, (player, request, now) => Register(player, request, now, now));
        Post<RegisterLeagueRequest>(EndpointType.PostRegisterPlayerSync, (player, request, now) => Register(player, request, now, now - registering));
        Post<List<LeagueScoreItem>>(EndpointType.PostLeaguePostScore, Show);
        Post(EndpointType.PostLeagueCollectReward, Collect);
    }

    // --- how things stand

    PlayerLeagueResponse Tell(Player player, DateTime now)
    {
        var group = FindGroup(player, now);
        // after the end of a league week, the client gets the dates of the next one
        var week = LeagueWeek.At(now, settings);
        if (now >= week.EndBy(settings.Get<SettingsLeagueScriptable>().Data))
            week = week.Next;
        var rules = group is { isClosed: false } ? group.rules : week.FindRules(settings);
        var standing = Describe(player, group, now);
        return new()
        {
            league = new()
            {
                id = week.Id,
                startDate = week.Start,
                endDate = week.EndBy(rules),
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
    static LeagueGroup? FindGroup(Player player, DateTime now)
    {
        var own = player.Get<PlayerLeague>();
        if (own.groupId.Length == 0)
            return null;
        if (player.World.Find<LeagueGroup>(own.groupId) is { } group && group.members.Exists(member => member.id == player.Id && !member.hasCollected))
        {
            group.CloseAt(now);
            return now < group.Start ? null : group;
        }
        // a player who was restored from a backup may have left the group already
        BringHome(player, areUsed: false);
        own.groupId = "";
        return null;
    }

    static void BringHome(Player player, bool areUsed)
    {
        var own = player.Get<PlayerLeague>();
        foreach (var slot in own.shown)
        {
            slot.item!.leagueUsed |= areUsed;
            player.TakeBack(slot.item, evenIfFull: true);
        }
        own.shown = [];
    }

    PlayerLeagueData Describe(Player player, LeagueGroup? group, DateTime now)
    {
        var own = player.Get<PlayerLeague>();
        var standing = new PlayerLeagueData { divisionOrder = own.divisionOrder, nextAllocation = PlayerLeagueAllocation.STAY, status = RegisterLeagueStatus.REWARDED };
        if (own.divisionOrder == 0)
            (standing.nextAllocation, standing.status) = (PlayerLeagueAllocation.UP, RegisterLeagueStatus.NONE);
        if (group is null)
            return standing;
        (standing.leagueId, standing.groupId) = (own.leagueId, own.groupId);
        if (!group.isClosed && now < own.registered + registering)
        {
            standing.status = RegisterLeagueStatus.REGISTERING;
            return standing;
        }
        standing.scores = [.. group.Rank(now).Select((one, index) => Describe(player, group, one.Member, one.Shown, one.Score, index + 1, now))];
        var place = standing.scores.Find(one => one.userId == player.Id)!;
        (standing.status, standing.nextAllocation) = (RegisterLeagueStatus.REGISTERED, place.nextAllocation);
        if (group.isClosed)
            (standing.status, standing.endPosition, standing.rewards) = (RegisterLeagueStatus.REWARD_READY, place.position, group.Division.GetRewardPerPosition(place.position));
        return standing;
    }

    PlayerLeagueRankingData Describe(Player player, LeagueGroup group, LeagueGroup.Member member, List<LeagueGroup.ShownFind> shown, int score, int position, DateTime now)
    {
        var info = member.id == player.Id ? player.Info : player.FindCard(member.id, settings, now) is { } card ? new() { username = card.username, avatarIndex = card.avatarIndex } : new PlayerInfoBaseData();
        return new()
        {
            userId = member.id,
            groupId = player.Get<PlayerLeague>().groupId,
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
        var own = player.Get<PlayerLeague>();
        if (FindGroup(player, now) is not null)
        {
            own.registered = since < own.registered ? since : own.registered;
            return Tell(player, now);
        }
        var week = LeagueWeek.At(now, settings);
        var rules = week.FindRules(settings);
        Refusal.Unless(!table.maintenance, "The league is being repaired");
        Refusal.Unless(player.Status.CheckRequirements(rules.requirementsData), "The player isn't ready for the league");
        Refusal.Unless(request.leagueId == week.Id && now - Courtesy.Span < week.Start.AddHours(rules.lateRegisterUntilHours), "Registration is over");
        var division = rules.GetDivisionByOrder(Math.Max(1, own.divisionOrder)) ?? rules.divisions[0];
        // a player who joined a future week, while the clock was ahead, has paid already and moves from that group to this one
        if (own.groupId.Length == 0)
            player.Pay([division.GetRegisterCost()]);
        else
        {
            player.World.Find<LeagueGroup>(own.groupId)!.members.RemoveAll(member => member.id == player.Id);
            BringHome(player, areUsed: false);
        }
        if (own.divisionOrder == 0)
            Enter(player, division);
        (own.groupId, own.leagueId, own.registered) = (groups.Join(player, week, division, now), week.Id, since);
        player.Report(new LeagueJoined(division.order));
        return Tell(player, now);
    }

    /// <summary>Moves the player to a division, which also gives its net worth.</summary>
    void Enter(Player player, DivisionData division)
    {
        player.Get<PlayerLeague>().divisionOrder = division.order;
        player.Status.leagueNetWorth = division.networth;
        player.CountNetWorth(settings);
    }

    // --- showing

    PlayerLeagueScoreResponse Show(Player player, List<LeagueScoreItem> wanted, DateTime now)
    {
        var (own, group) = (player.Get<PlayerLeague>(), FindGroup(player, now));
        if (group is { isClosed: false })
        {
            var scoring = groups.ScoringBy(group.rules);
            Exchange(player, wanted, group.rules.scoreItemAmount, scoring);
            group.members.Find(member => member.id == player.Id)!.finds =
                [.. own.shown.Select(slot => new LeagueGroup.ShownFind { since = now, slotNumber = slot.slotNumber, score = scoring.Of(slot.item!), item = slot.item!.Copy() })];
            player.Report(new LeagueItemsShown(own.shown.Count, scoring.Of(own.shown.Select(static slot => slot.item!))));
        }
        return new() { playerLeagueScore = Describe(player, group, now).scores.Find(one => one.userId == player.Id) };
    }

    /// <summary>Shows the selected items, except those that break a rule. Items that are no longer shown return to the storage.</summary>
    void Exchange(Player player, List<LeagueScoreItem> wanted, int places, LeagueScore scoring)
    {
        var own = player.Get<PlayerLeague>();
        var before = own.shown.ToDictionary(static slot => slot.item!.playerItemId, static slot => slot.item!);
        List<SlotLeagueData> shown = own.shown = [];
        foreach (var (slotNumber, id) in wanted.Select(static one => (one.slotNumber, one.playerItemId)))
            if (slotNumber >= 1 && slotNumber <= places && !shown.Exists(slot => slot.slotNumber == slotNumber)
                && (before.GetValueOrDefault(id) ?? player.Inventory.itemsData.Find(item => item.playerItemId == id)) is { } item && IsAllowed(item))
                shown.Add(new() { slotNumber = slotNumber, item = before.Remove(id) ? item : player.HandOver(id) });
        foreach (var left in before.Values)
            player.TakeBack(left, evenIfFull: true);

        bool IsAllowed(RuntimeItemData item)
        {
            settings.Get<DatabaseItemsScriptable>().AdjustItemReference(item);
            return scoring.IsValid(item) && !shown.Exists(slot => slot.item!.itemConfigId == item.itemConfigId);
        }
    }

    // --- the end

    PlayerLeagueResponseBase Collect(Player player, DateTime now)
    {
        var own = player.Get<PlayerLeague>();
        if (FindGroup(player, now) is { isClosed: true } group)
        {
            var member = group.members.Find(member => member.id == player.Id)!;
            var (division, allocation) = (group.Division, group.Division.GetPlayerLeagueAllocation(member.position));
            BringHome(player, areUsed: true);
            own.acquaintances = [.. group.members.Where(one => !one.isReal && division.GetPlayerLeagueAllocation(one.position) == allocation).Select(static one => one.id)];
            player.Give(division.GetRewardPerPosition(member.position), settings, now);
            Enter(player, group.rules.GetDivisionByOrder(division.order + PlayerLeagueData.GetNumberToTheNextDivision(allocation)) ?? division);
            member.hasCollected = true;
            if (group.members.TrueForAll(static member => !member.isReal || member.hasCollected))
                player.World.Delete<LeagueGroup>(own.groupId);
            own.groupId = "";
            player.Report(new LeagueEnded(division.order, member.position, allocation));
        }
        return new() { playerLeague = Describe(player, FindGroup(player, now), now) };
    }
}
