using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class LeagueTests : OperationsTest
{
    static readonly DateTime monday = new(2030, 5, 6, 10, 0, 0, DateTimeKind.Utc);

    /// <summary>Ids of seven valuable items, which can be shown in the league.</summary>
    static readonly string[] itemIds = [.. settings.Get<DatabaseItemsScriptable>().items
        .Select(static item => item.Data)
        .Where(static kind => kind is { itemType: ItemType.NORMAL, rarity: Rarity.UNCOMMON })
        .Select(static kind => kind.id).Take(7)];

    public LeagueTests()
    {
        Now = monday.AddHours(1);
        (Player.Status.level, Player.Profile.username) = (12, "Ada");
    }

    PlayerLeagueResponse GetLeague() => SendRequest<PlayerLeagueResponse>(GetPlayerLeagueInfo);

    PlayerLeagueResponse JoinLeague(EndpointType operation = PostRegisterPlayerSync) =>
        SendRequest<PlayerLeagueResponse>(operation, new { leagueId = GetLeague().league!.id });

    PlayerLeagueRankingData? ShowItems(params string[] playerItemIds) =>
        SendRequest<PlayerLeagueScoreResponse>(PostLeaguePostScore,
            playerItemIds.Select(static (id, index) => new LeagueScoreItem { slotNumber = index + 1, playerItemId = id })).playerLeagueScore;

    PlayerLeagueData CollectReward() => SendRequest<PlayerLeagueResponseBase>(PostLeagueCollectReward).playerLeague!;

    [Fact]
    public void League_winner_moves_up_and_pays_once_for_the_next_division()
    {
        var (coins, gems, rules) = (Player.Wallet.sc, Player.Wallet.hc, settings.Get<SettingsLeagueScriptable>().Data);
        Assert.Equal((RegisterLeagueStatus.NONE, PlayerLeagueAllocation.UP), (GetLeague().playerLeague!.status, GetLeague().playerLeague!.nextAllocation));
        Assert.Equal(RegisterLeagueStatus.REGISTERING, JoinLeague(PostRegisterPlayerAsync).playerLeague!.status);
        Now = Now.AddSeconds(3);
        Assert.Equal(RegisterLeagueStatus.REGISTERED, GetLeague().playerLeague!.status);
        Assert.Equal(rules.GetDivisionByOrder(1)!.networth, Player.Status.leagueNetWorth);

        var items = itemIds.Take(5).Select(kind => GiveItem(kind)).ToArray();
        items[0].networth = 10_000_000;
        var ownEntry = ShowItems([.. items.Select(static item => item.playerItemId)])!;
        Assert.Equal((1, 5, PlayerLeagueAllocation.UP), (ownEntry.position, ownEntry.items.Count, ownEntry.nextAllocation));
        Assert.DoesNotContain(items, Player.Inventory.itemsData.Contains);

        // fills the storage before the league ends; the shown items must return nevertheless
        Player.Inventory.itemsLimitCount = Player.Inventory.itemsData.Count;
        Now = monday.AddDays(20);
        var finalResponse = GetLeague();
        Assert.Equal((RegisterLeagueStatus.REWARD_READY, 1, PlayerLeagueAllocation.UP),
            (finalResponse.playerLeague!.status, finalResponse.playerLeague.endPosition, finalResponse.playerLeague.nextAllocation));
        Assert.True(finalResponse.league!.startDate > monday.AddDays(7));
        Assert.Equal(RegisterLeagueStatus.REWARD_READY, JoinLeague().playerLeague!.status);
        // remembers the player's coins only now, because the requests so far have paid out the income of the past days
        coins = Player.Wallet.sc;
        for (var time = 0; time < 2; time++)
        {
            Assert.Equal((RegisterLeagueStatus.REWARDED, 2, PlayerLeagueAllocation.STAY),
                CollectReward() is var after ? (after.status, after.divisionOrder, after.nextAllocation) : default);
            Assert.Equal((coins, gems + 40), (Player.Wallet.sc, Player.Wallet.hc));
            Assert.All(items, foundItem => Assert.True(Player.Inventory.itemsData.Single(item => item.playerItemId == foundItem.playerItemId).leagueUsed));
            Assert.Equal(rules.GetDivisionByOrder(2)!.networth, Player.Status.leagueNetWorth);
        }

        // Joins the next league twice, which must cost coins only once. Items that have been shown can't be shown again there.
        Now = monday.AddDays(21);
        GetLeague();
        coins = Player.Wallet.sc;
        var next = JoinLeague();
        JoinLeague(PostRegisterPlayerAsync);
        Assert.Equal((coins - 500, 2), (Player.Wallet.sc, next.playerLeague!.divisionOrder));
        Assert.Empty(ShowItems([.. items.Select(static item => item.playerItemId)])!.items);
        Assert.Distinct(Player.Inventory.itemsData);
        Assert.Null(Player.SharedRecords.Find<LeagueGroupRecord>(finalResponse.playerLeague.groupId));
        Assert.NotNull(Player.SharedRecords.Find<LeagueGroupRecord>(next.playerLeague.groupId));
    }

    [Fact]
    public void Mission_to_own_vehicles_also_counts_those_shown_in_the_league()
    {
        JoinLeague();
        ShowItems(GiveItem("red_roadster").playerItemId);
        Player.Set(new PlayerMissionData { type = MissionType.OWN_X_VEHICLES, chapterOrder = 1, missionOrder = 1, goal = 2, status = MissionStatus.ONGOING });
        GetLeague();
        Assert.Equal(1, Player.Get<PlayerMissionData>().progress);
    }

    [Theory]
    [InlineData(0, LeagueStatus.ACTIVE, true)]
    [InlineData(95.9, LeagueStatus.ACTIVE, true)]
    [InlineData(143.9, LeagueStatus.ACTIVE, true)]
    [InlineData(144.1, LeagueStatus.ACTIVE, false)]
    [InlineData(152, LeagueStatus.SCHEDULED, false)]
    [InlineData(167.9, LeagueStatus.SCHEDULED, false)]
    [InlineData(168, LeagueStatus.ACTIVE, true)]
    public void League_registration_closes_six_days_after_the_week_starts(double hoursSinceMonday, LeagueStatus status, bool canJoin)
    {
        Now = monday.AddHours(hoursSinceMonday);
        var league = GetLeague().league!;
        Assert.Equal((status, canJoin), (league.GetLeagueStatus(Now), league.GetLeagueStatus(Now) == LeagueStatus.ACTIVE && league.openDivisions["1"]));
        if (canJoin)
            Assert.Equal(RegisterLeagueStatus.REGISTERED, JoinLeague().playerLeague!.status);
        else
            AssertRefused(PostRegisterPlayerSync, new { leagueId = league.id });
        Assert.Equal(canJoin ? 1 : 0, GetLeague().playerLeague!.divisionOrder);
    }

    [Fact]
    public void League_ignores_duplicate_dirty_and_already_used_items()
    {
        JoinLeague();
        var (good, twin, dirty, used, other) = (GiveItem(itemIds[0]), GiveItem(itemIds[0]),
            GiveItem(itemIds[1], ItemState.DIRTY), GiveItem(itemIds[2]), GiveItem(itemIds[3]));
        used.leagueUsed = true;
        Assert.Equal([good.playerItemId], Shown(good, twin, dirty, used, new() { playerItemId = "somebody else's" }));
        Assert.Equal([other.playerItemId, good.playerItemId], Shown(other, good));
        Assert.Equal([other.playerItemId], Shown(other, other));
        Assert.Contains(good, Player.Inventory.itemsData);
        Assert.Empty(Shown());
        AssertRefused(PostLeaguePostScore, new LeagueScoreItem?[] { null });
        Assert.Equal(5, Player.Inventory.itemsData.Count(item => new[] { good, twin, dirty, used, other }.Contains(item)));

        // tries to show an item after the time for this has ended
        Now = monday.AddHours(152);
        Assert.Empty(Shown(good));
        Assert.Contains(good, Player.Inventory.itemsData);

        IEnumerable<string> Shown(params RuntimeItemData[] items) =>
            ShowItems([.. items.Select(static item => item.playerItemId)])!.GetItems().Select(static item => item.playerItemId);
    }

    [Fact]
    public void Players_of_the_same_league_group_always_see_the_same_ranking()
    {
        var (ada, bea) = (Player, CreateOtherPlayer("bea"));
        (bea.Status.level, bea.Profile.username) = (12, "Bea");
        JoinLeague();
        var before = GetLeague().playerLeague!.scores;
        Player = bea;
        JoinLeague();
        bea.UpdatePublicProfile();
        ada.UpdatePublicProfile();
        ShowItems(GiveItem(itemIds[0]).playerItemId, GiveItem(itemIds[1]).playerItemId);
        foreach (var moment in new[] { Now, monday.AddDays(4), monday.AddDays(6.5), monday.AddDays(9) })
        {
            Now = moment;
            var tables = new[] { ada, bea }
                .Select(viewer => GameJson.Serialize((Player = viewer) is not null ? GetLeague().playerLeague!.scores : [])).Distinct();
            Assert.Single(tables);
            var scores = GetLeague().playerLeague!.scores;
            Assert.Equal((30, 2), (scores.Count, scores.Count(static entry => entry.userId is "ada" or "bea")));
            Assert.Equal(scores.OrderByDescending(static entry => entry.score), scores);
            Assert.Equal(28,
                scores.IntersectBy(before.Select(static entry => entry.userId), static entry => entry.userId).Count(static entry => entry.userId != "ada"));
        }
        // collects the rewards of both players; their group must exist until the second one has collected
        var group = GetLeague().playerLeague!.groupId;
        foreach (var (player, isLeft) in new[] { (ada, true), (bea, false) })
        {
            Player = player;
            CollectReward();
            Assert.Equal(isLeft, player.SharedRecords.Find<LeagueGroupRecord>(group) is not null);
        }
    }

    [Fact]
    public void League_can_be_rejoined_for_free_after_the_clock_is_set_back()
    {
        Player.Get<PlayerLeagueRecord>().divisionOrder = 2;
        var (item, today, coins) = (GiveItem(itemIds[0]), Now, Player.Wallet.sc);
        Now = today.AddDays(14);
        JoinLeague();
        ShowItems(item.playerItemId);
        Now = today;
        Assert.Equal(RegisterLeagueStatus.REWARDED, GetLeague().playerLeague!.status);
        Assert.Equal(RegisterLeagueStatus.REGISTERED, JoinLeague().playerLeague!.status);
        Assert.Equal(coins - 500, Player.Wallet.sc);
        Assert.Contains(item, Player.Inventory.itemsData);
        // joins the league again two weeks later
        Now = today.AddDays(14);
        CollectReward();
        Player.Get<PlayerLeagueRecord>().divisionOrder = 2;
        var scores = JoinLeague().playerLeague!.scores;
        Assert.Equal((30, 0), (scores.Count, scores.Single(static player => player.userId == "ada").score));
    }

    [Fact]
    public void Next_league_group_includes_rivals_that_stayed_in_the_division()
    {
        JoinLeague();
        Now = monday.AddDays(7);
        var last = GetLeague().playerLeague!.scores;
        var staying = last.Where(static player => player.nextAllocation == PlayerLeagueAllocation.STAY).Select(static player => player.userId);
        Assert.Equal(PlayerLeagueAllocation.STAY, GetLeague().playerLeague!.nextAllocation);
        CollectReward();
        JoinLeague();
        Assert.InRange(GetLeague().playerLeague!.scores.Select(static player => player.userId).Intersect(staying).Count(static id => id != "ada"), 10, 14);
    }

    [Theory]
    [InlineData(SamplePlayerProgress.Middle, 2, 9, 9)]
    [InlineData(SamplePlayerProgress.Full, 6, 20, 29)]
    public void Sample_player_is_ranked_in_the_league_and_can_still_improve(SamplePlayerProgress progress,
        int division, int firstPosition, int lastPosition)
    {
        Now = monday.AddDays(5);
        Player = new Player("prepared", database, 7, Player.SharedRecords);
        new NewPlayerFactory(settings, progress).CreatePlayerIfMissing(Player, Now);
        var response = GetLeague();
        Assert.Equal(division, response.playerLeague!.divisionOrder);
        Assert.InRange(response.playerLeagueScore!.position, firstPosition, lastPosition);
        var rules = GameJson.Deserialize<SettingsLeagueData>(response.league!.config)!;
        var scoring = new LeagueScoreCalculator(rules.seasonModifier, settings.Economy, AllowsVehicles: true);
        settings.Get<DatabaseItemsScriptable>().AdjustItemsReferences(Player.Inventory.itemsData);
        Assert.True(scoring.GetScore(scoring.FindBestItems(Player.Inventory.itemsData
            .Concat(Player.Get<PlayerLeagueRecord>().shown.Select(static slot => slot.item!)), rules.scoreItemAmount)) > response.playerLeagueScore.score);
        Assert.InRange(Player.Get<PlayerMilestonesNetworthData>().collectedLevels.Count, 1, Player.Status.highestLevelNetworth - 1);
    }
    /// <summary>In the first minute of a week, no player has shown any items yet. A sample player that is created then must still join the league.</summary>
    [Fact]
    public void Sample_player_can_join_the_league_one_minute_after_it_starts()
    {
        Now = monday.AddMinutes(1);
        Player = new Player("prepared", database, 7, Player.SharedRecords);
        new NewPlayerFactory(settings, SamplePlayerProgress.Full).CreatePlayerIfMissing(Player, Now);
        Assert.Equal((6, RegisterLeagueStatus.REGISTERED), (GetLeague().playerLeague!.divisionOrder, GetLeague().playerLeague!.status));
    }
}
