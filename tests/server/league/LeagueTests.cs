using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class LeagueTests : OperationsTest
{
    /// <summary>How many real and made-up players compete in a group.</summary>
    const int GroupSize = 30;

    /// <summary>The price for joining the second division. The first one is free.</summary>
    const int SecondDivisionPrice = 500;

    /// <summary>The time at which a league week begins.</summary>
    static readonly DateTime weekStart = new(2030, 5, 6, 10, 0, 0, DateTimeKind.Utc);

    /// <summary>The ids of seven kinds of valuable items, which can be shown in the league.</summary>
    static readonly string[] showableKinds = [.. settings.Get<DatabaseItemsScriptable>().items
        .Select(static item => item.Data)
        .Where(static item => item is { itemType: ItemType.NORMAL, rarity: Rarity.UNCOMMON })
        .Select(static item => item.id).Take(7)];

    public LeagueTests()
    {
        Now = weekStart.AddHours(1);
        Player.Status.level = 12;
        Player.Profile.username = "Ada";
    }

    static SettingsLeagueData LeagueSettings => settings.Get<SettingsLeagueScriptable>().Data;

    PlayerLeagueResponse GetLeague() => SendRequest<PlayerLeagueResponse>(GetPlayerLeagueInfo);

    List<PlayerLeagueRankingData> GetRanking() => GetLeague().playerLeague!.scores;

    PlayerLeagueData JoinLeague(EndpointType operation = PostRegisterPlayerSync) =>
        SendRequest<PlayerLeagueResponse>(operation, new { leagueId = GetLeague().league!.id }).playerLeague!;

    /// <summary>Shows these items in the league instead of the previous ones. Returns the player's new entry in the ranking.</summary>
    PlayerLeagueRankingData ShowItems(params RuntimeItemData[] items) => SendRequest<PlayerLeagueScoreResponse>(PostLeaguePostScore,
        items.Select(static (item, index) => new LeagueScoreItem { slotNumber = index + 1, playerItemId = item.playerItemId })).playerLeagueScore!;

    PlayerLeagueData CollectReward() => SendRequest<PlayerLeagueResponseBase>(PostLeagueCollectReward).playerLeague!;

    LeagueGroupRecord? FindGroup(string groupId) => Player.SharedRecords.Find<LeagueGroupRecord>(groupId);

    /// <summary>Lets the player join the league for the first time, and checks that this takes three seconds.</summary>
    void JoinFirstLeague()
    {
        Assert.Equal(RegisterLeagueStatus.NONE, GetLeague().playerLeague!.status);
        Assert.Equal(PlayerLeagueAllocation.UP, GetLeague().playerLeague!.nextAllocation);

        Assert.Equal(RegisterLeagueStatus.REGISTERING, JoinLeague(PostRegisterPlayerAsync).status);
        Now = Now.AddSeconds(3);
        Assert.Equal(RegisterLeagueStatus.REGISTERED, GetLeague().playerLeague!.status);

        // being in a division adds to the player's net worth
        Assert.Equal(LeagueSettings.GetDivisionByOrder(1)!.networth, Player.Status.leagueNetWorth);
    }

    /// <summary>Shows five items in the league, one of which is so valuable that the player takes the first place. Returns the items.</summary>
    RuntimeItemData[] ShowWinningItems()
    {
        var shownItems = showableKinds.Take(5).Select(kind => GiveItem(kind)).ToArray();
        shownItems[0].networth = 10_000_000;
        var ownEntry = ShowItems(shownItems);
        Assert.Equal(1, ownEntry.position);
        Assert.Equal(5, ownEntry.items.Count);
        Assert.Equal(PlayerLeagueAllocation.UP, ownEntry.nextAllocation);

        // the shown items are not in the storage
        Assert.DoesNotContain(shownItems, Player.Inventory.itemsData.Contains);
        return shownItems;
    }

    /// <summary>Checks that an item is back in the storage once, and marked as used.</summary>
    void AssertReturnedFromLeague(RuntimeItemData shownItem)
    {
        var returnedItem = Player.Inventory.itemsData.Single(item => item.playerItemId == shownItem.playerItemId);
        Assert.True(returnedItem.leagueUsed);
    }

    [Fact]
    public void League_winner_moves_up_and_pays_once_for_the_next_division()
    {
        const int winnerGems = 40;

        var gemsBefore = Player.Wallet.Gems;
        JoinFirstLeague();
        var shownItems = ShowWinningItems();

        // the storage is full when the league ends, but the shown items must return nevertheless
        Player.Inventory.itemsLimitCount = Player.Inventory.itemsData.Count;

        // two weeks later, the player can't join the current league before collecting the reward
        Now = weekStart.AddDays(20);
        var response = GetLeague();
        var finishedLeague = response.playerLeague!;
        Assert.Equal(RegisterLeagueStatus.REWARD_READY, finishedLeague.status);
        Assert.Equal(1, finishedLeague.endPosition);
        Assert.Equal(PlayerLeagueAllocation.UP, finishedLeague.nextAllocation);
        Assert.True(response.league!.startDate > weekStart.AddDays(7));
        Assert.Equal(RegisterLeagueStatus.REWARD_READY, JoinLeague().status);

        // counts the coins only from now on, because with the first request of a day, the server pays for the tasks of the day before
        var coinsBefore = Player.Wallet.Coins;

        // the repeated request must not pay again, nor move the player up again
        for (var time = 0; time < 2; time++)
        {
            var leagueAfterReward = CollectReward();
            Assert.Equal(RegisterLeagueStatus.REWARDED, leagueAfterReward.status);
            Assert.Equal(2, leagueAfterReward.divisionOrder);
            Assert.Equal(PlayerLeagueAllocation.STAY, leagueAfterReward.nextAllocation);
            Assert.Equal(coinsBefore, Player.Wallet.Coins);
            Assert.Equal(gemsBefore + winnerGems, Player.Wallet.Gems);
            Assert.Equal(LeagueSettings.GetDivisionByOrder(2)!.networth, Player.Status.leagueNetWorth);
            Assert.All(shownItems, AssertReturnedFromLeague);
        }

        // joins the next league twice, which must cost coins only once
        Now = weekStart.AddDays(21);
        GetLeague(); // the first request of the day
        coinsBefore = Player.Wallet.Coins;
        var nextLeague = JoinLeague();
        JoinLeague(PostRegisterPlayerAsync);
        Assert.Equal(coinsBefore - SecondDivisionPrice, Player.Wallet.Coins);
        Assert.Equal(2, nextLeague.divisionOrder);

        // the same items can't be shown again
        Assert.Empty(ShowItems(shownItems).items);
        Assert.Distinct(Player.Inventory.itemsData);

        // the server deletes a group when all its real players have collected their rewards
        Assert.Null(FindGroup(finishedLeague.groupId));
        Assert.NotNull(FindGroup(nextLeague.groupId));
    }

    [Fact]
    public void Mission_to_own_vehicles_also_counts_those_shown_in_the_league()
    {
        JoinLeague();
        ShowItems(GiveItem("red_roadster"));
        Player.Set(new PlayerMissionData { type = MissionType.OWN_X_VEHICLES, chapterOrder = 1, missionOrder = 1, goal = 2, status = MissionStatus.ONGOING });
        GetLeague(); // the server updates the mission with each request
        Assert.Equal(1, Player.Get<PlayerMissionData>().progress);
    }

    /// <summary>A week has 168 hours. Players can join for 144 hours, and the league pauses after 152 hours.</summary>
    [Theory]
    [InlineData(0, LeagueStatus.ACTIVE, true)]
    [InlineData(95.9, LeagueStatus.ACTIVE, true)]
    [InlineData(143.9, LeagueStatus.ACTIVE, true)]
    [InlineData(144.1, LeagueStatus.ACTIVE, false)]
    [InlineData(152, LeagueStatus.SCHEDULED, false)]
    [InlineData(167.9, LeagueStatus.SCHEDULED, false)]
    [InlineData(168, LeagueStatus.ACTIVE, true)]
    public void League_registration_closes_six_days_after_the_week_starts(double hoursSinceWeekStart, LeagueStatus expectedStatus, bool canJoin)
    {
        Now = weekStart.AddHours(hoursSinceWeekStart);
        var league = GetLeague().league!;
        var status = league.GetLeagueStatus(Now);
        Assert.Equal(expectedStatus, status);

        // the game offers new players to join if the league runs, and its first division is open
        var isFirstDivisionOpen = league.openDivisions["1"];
        var isJoiningOffered = status == LeagueStatus.ACTIVE && isFirstDivisionOpen;
        Assert.Equal(canJoin, isJoiningOffered);

        // the server must let the player join exactly then
        if (canJoin)
        {
            Assert.Equal(RegisterLeagueStatus.REGISTERED, JoinLeague().status);
            Assert.Equal(1, GetLeague().playerLeague!.divisionOrder);
        }
        else
        {
            var joinRequest = new { leagueId = league.id };
            AssertRefused(PostRegisterPlayerSync, joinRequest);
            Assert.Equal(0, GetLeague().playerLeague!.divisionOrder); // the player is in no division
        }
    }

    [Fact]
    public void League_ignores_duplicate_dirty_and_already_used_items()
    {
        JoinLeague();
        var item = GiveItem(showableKinds[0]);
        var itemOfSameKind = GiveItem(showableKinds[0]);
        var dirtyItem = GiveItem(showableKinds[1], ItemState.DIRTY);
        var usedItem = GiveItem(showableKinds[2]);
        usedItem.leagueUsed = true;
        var otherItem = GiveItem(showableKinds[3]);

        // of these five items, only the first one can be shown
        AssertShown([item], requestedItems: [item, itemOfSameKind, dirtyItem, usedItem, new() { playerItemId = "somebody else's" }]);

        // each request replaces the items shown so far, which return to the storage
        AssertShown([otherItem, item], requestedItems: [otherItem, item]);
        AssertShown([otherItem], requestedItems: [otherItem, otherItem]);
        Assert.Contains(item, Player.Inventory.itemsData);
        AssertShown([], requestedItems: []);

        // the storage contains all items again, and none of them twice
        Assert.Subset(Player.Inventory.itemsData.ToHashSet(), new HashSet<RuntimeItemData> { item, itemOfSameKind, dirtyItem, usedItem, otherItem });
        Assert.Distinct(Player.Inventory.itemsData);

        // a list that contains null instead of an item
        AssertRefused(PostLeaguePostScore, new LeagueScoreItem?[] { null });

        // the league has ended, so the item must stay in the storage
        Now = weekStart.AddHours(152);
        AssertShown([], requestedItems: [item]);
        Assert.Contains(item, Player.Inventory.itemsData);

        void AssertShown(RuntimeItemData[] expectedItems, RuntimeItemData[] requestedItems)
        {
            var shownItems = ShowItems(requestedItems).GetItems();
            Assert.Equal(expectedItems.Select(static shown => shown.playerItemId), shownItems.Select(static shown => shown.playerItemId));
        }
    }

    [Fact]
    public void Players_of_the_same_league_group_always_see_the_same_ranking()
    {
        var ada = Player;
        var bea = CreateOtherPlayer("bea");
        bea.Status.level = 12;
        bea.Profile.username = "Bea";

        // Ada joins first; Bea then takes the place of a made-up player in the same group
        JoinLeague();
        var botIdsBefore = FindBotIds(GetRanking());
        Player = bea;
        JoinLeague();
        ShowItems(GiveItem(showableKinds[0]), GiveItem(showableKinds[1]));

        // other players only see the public profile
        ada.UpdatePublicProfile();
        bea.UpdatePublicProfile();

        // at each of these times, during the league and after its end, both players must see the same ranking
        foreach (var time in new[] { Now, weekStart.AddDays(4), weekStart.AddDays(6.5), weekStart.AddDays(9) })
        {
            Now = time;
            var rankingOfAda = GetRankingOf(ada);
            var rankingOfBea = GetRankingOf(bea);
            Assert.Equal(GameJson.Serialize(rankingOfAda), GameJson.Serialize(rankingOfBea));

            Assert.Equal(GroupSize, rankingOfBea.Count);
            Assert.Equal(rankingOfBea.OrderByDescending(static entry => entry.score), rankingOfBea);

            // except for the two players, the group consists of the same made-up players as before
            var botIds = FindBotIds(rankingOfBea);
            Assert.Equal(GroupSize - 2, botIds.Length);
            Assert.Empty(botIds.Except(botIdsBefore));
        }

        // the group must exist until the second player has collected the reward
        var groupId = GetLeague().playerLeague!.groupId;
        Player = ada;
        CollectReward();
        Assert.NotNull(FindGroup(groupId));
        Player = bea;
        CollectReward();
        Assert.Null(FindGroup(groupId));

        List<PlayerLeagueRankingData> GetRankingOf(Player player)
        {
            Player = player;
            return GetRanking();
        }

        static string[] FindBotIds(IEnumerable<PlayerLeagueRankingData> ranking) =>
            [.. ranking.Select(static entry => entry.userId).Where(static id => id is not ("ada" or "bea"))];
    }

    [Fact]
    public void League_can_be_rejoined_for_free_after_the_clock_is_set_back()
    {
        var today = Now;
        var twoWeeksLater = today.AddDays(14);
        var item = GiveItem(showableKinds[0]);
        var coinsBefore = Player.Wallet.Coins;

        // the clock is two weeks ahead while the player pays for a league, and shows an item there
        Now = twoWeeksLater;
        JoinSecondDivision();
        ShowItems(item);

        // the clock is corrected; the player must have left that league, and can join today's league without paying again
        Now = today;
        Assert.Equal(RegisterLeagueStatus.REWARDED, GetLeague().playerLeague!.status);
        Assert.Equal(RegisterLeagueStatus.REGISTERED, JoinLeague().status);
        Assert.Equal(coinsBefore - SecondDivisionPrice, Player.Wallet.Coins);

        // the shown item must be back in the storage
        Assert.Contains(item, Player.Inventory.itemsData);

        // two weeks later, the player joins the first league again, and must be in its ranking only once, without the item
        Now = twoWeeksLater;
        CollectReward();
        var ranking = JoinSecondDivision().scores;
        Assert.Equal(GroupSize, ranking.Count);
        var ownEntry = ranking.Single(static entry => entry.userId == "ada");
        Assert.Equal(0, ownEntry.score);

        PlayerLeagueData JoinSecondDivision()
        {
            Player.Get<PlayerLeagueRecord>().divisionOrder = 2;
            return JoinLeague();
        }
    }

    [Fact]
    public void Next_league_group_includes_rivals_that_stayed_in_the_division()
    {
        const int invitedRivals = 10;
        const int maxRivalsByChance = 4;

        // after a week, the player stays in the same division, and so do some of the rivals
        JoinLeague();
        Now = weekStart.AddDays(7);
        Assert.Equal(PlayerLeagueAllocation.STAY, GetLeague().playerLeague!.nextAllocation);
        var stayingRivals = GetRanking().Where(static entry => entry.nextAllocation == PlayerLeagueAllocation.STAY && entry.userId != "ada")
            .Select(static entry => entry.userId).ToArray();

        CollectReward();
        JoinLeague();

        // the server puts ten of these rivals into the player's new group, and may choose a few more of them by chance
        var familiarRivals = GetRanking().Select(static entry => entry.userId).Intersect(stayingRivals);
        Assert.InRange(familiarRivals.Count(), invitedRivals, invitedRivals + maxRivalsByChance);
    }

    [Theory]
    [InlineData(SamplePlayerProgress.Middle, 2, 9, 9)]
    [InlineData(SamplePlayerProgress.Full, 6, 20, 29)]
    public void Sample_player_is_ranked_in_the_league_and_can_still_improve(SamplePlayerProgress progress,
        int expectedDivision, int firstPosition, int lastPosition)
    {
        Now = weekStart.AddDays(5);
        ChangeToSamplePlayer(progress);
        var response = GetLeague();
        var ownEntry = response.playerLeagueScore!;
        Assert.Equal(expectedDivision, response.playerLeague!.divisionOrder);
        Assert.InRange(ownEntry.position, firstPosition, lastPosition);

        // the player's best items have a higher score than those that the player shows now
        var leagueRules = GameJson.Deserialize<SettingsLeagueData>(response.league!.config)!;
        var scoreCalculator = new LeagueScoreCalculator(leagueRules.seasonModifier, settings.Economy, AllowsVehicles: true);
        settings.Get<DatabaseItemsScriptable>().AdjustItemsReferences(Player.Inventory.itemsData);
        var allItems = Player.Inventory.itemsData.Concat(Player.Get<PlayerLeagueRecord>().shown.Select(static slot => slot.item!));
        var bestItems = scoreCalculator.FindBestItems(allItems, leagueRules.scoreItemAmount);
        Assert.True(scoreCalculator.GetScore(bestItems) > ownEntry.score);

        // the player has collected some rewards for net worth levels, but not all
        Assert.InRange(Player.Get<PlayerMilestonesNetworthData>().collectedLevels.Count, 1, Player.Status.highestLevelNetworth - 1);
    }

    /// <summary>In the first minute of a week, no player has shown any items yet. A sample player that is created then must still join the league.</summary>
    [Fact]
    public void Sample_player_can_join_the_league_one_minute_after_it_starts()
    {
        Now = weekStart.AddMinutes(1);
        ChangeToSamplePlayer(SamplePlayerProgress.Full);
        var league = GetLeague().playerLeague!;
        Assert.Equal(6, league.divisionOrder);
        Assert.Equal(RegisterLeagueStatus.REGISTERED, league.status);
    }
}
