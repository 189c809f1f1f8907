using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class BotPlayerTests : OperationsTest
{
    /// <summary>The times at which the tests look at the made-up players: now, a week later and 15 years later.</summary>
    static readonly TimeSpan[] testedDelays = [default, TimeSpan.FromDays(7), TimeSpan.FromDays(15 * 365)];

    VisitCityData VisitCity(string playerId) => SendRequest<VisitCityResponse>(PostVisitCity, new { playerId }).cityVisit!;

    GalleryData VisitGallery(string playerId) =>
        Assert.Single(SendRequest<OthersGalleryInfoResponse>(GetOthersGallery, headers: new { playerId }).galleryList);

    [Fact]
    public void Bot_players_keep_their_identity_and_never_lose_progress()
    {
        // visiting cities requires a certain level and costs bus tickets
        Player.Status.level = 20;
        Player.Wallet.busTicket = 1000;
        var startTime = Now;
        foreach (var id in FindHundredBotIds())
            AssertNeverLosesProgress(id, startTime);
    }

    /// <summary>Looks at a made-up player at the start time, a week later and 15 years later. The player must never have less than before.</summary>
    void AssertNeverLosesProgress(string id, DateTime startTime)
    {
        PlayerProfileRecord? previousProfile = null;
        List<BuildingSaveData> previousBuildings = [];
        foreach (var delay in testedDelays)
        {
            Now = startTime + delay;
            var profile = Player.FindProfile(id, settings, Now)!;
            var visit = VisitCity(id);
            AssertVisitsMatchProfile(id, profile, visit, VisitGallery(id));

            var buildings = visit.playerCity.buildingsData;
            if (previousProfile is not null)
                AssertProfileHasGrown(previousProfile, profile);
            AssertBuildingsHaveGrown(previousBuildings, buildings);

            previousProfile = profile;
            previousBuildings = buildings;
        }
    }

    /// <summary>Returns the ids of the richest made-up players, and of those that the player can visit within three days.</summary>
    string[] FindHundredBotIds()
    {
        var richestIds = Player.FindRichestPlayers(40, settings, Now).Select(static profile => profile.Key);
        var visitableIds = Enumerable.Range(0, 3).SelectMany(day => Player.FindVisitablePlayerIds(settings, Now.AddDays(day)));
        string[] ids = [.. richestIds.Concat(visitableIds).Distinct().Take(100)];
        Assert.Equal(100, ids.Length);
        return ids;
    }

    /// <summary>Checks that a player's city and gallery show the name, the picture and the net worth of the player's profile.</summary>
    static void AssertVisitsMatchProfile(string id, PlayerProfileRecord profile, VisitCityData visit, GalleryData gallery)
    {
        Assert.Equal(id, visit.playerId);
        Assert.Equal(profile.username, visit.username);
        Assert.Equal(profile.avatarIndex, visit.avatarIndex);
        Assert.Equal(profile.networth.GetTotalNetWorth(), visit.networth);

        Assert.Equal(id, gallery.userId);
        Assert.Equal(profile.username, gallery.userName);
        Assert.Equal(profile.networth.galleryNetWorth, gallery.visitedGalleryNetworth);
        Assert.False(gallery.IsEmpty);

        // no part of the net worth is negative
        Assert.All(Enum.GetValues<EarningType>(), type => Assert.True(profile.networth.GetNetworthByEarningType(type) >= 0));
    }

    static void AssertProfileHasGrown(PlayerProfileRecord previousProfile, PlayerProfileRecord profile)
    {
        Assert.Equal(previousProfile.username, profile.username);
        Assert.Equal(previousProfile.avatarIndex, profile.avatarIndex);
        Assert.True(profile.level >= previousProfile.level);
        Assert.True(profile.networth.GetTotalNetWorth() >= previousProfile.networth.GetTotalNetWorth());
    }

    /// <summary>Checks that all previous buildings still exist, at the same or a higher level.</summary>
    static void AssertBuildingsHaveGrown(List<BuildingSaveData> previousBuildings, List<BuildingSaveData> buildings)
    {
        foreach (var previousBuilding in previousBuildings)
        {
            var building = buildings.Single(building => building.playerBuildingId == previousBuilding.playerBuildingId);
            Assert.Equal(previousBuilding.buildingConfigId, building.buildingConfigId);

            // the minor levels begin again with each new level
            Assert.True(building.level >= previousBuilding.level);
            if (building.level == previousBuilding.level)
                Assert.True(building.minorLevel >= previousBuilding.minorLevel);
        }
    }

    [Fact]
    public void Default_city_visit_matches_the_profile_of_its_bot_player()
    {
        var defaultVisit = settings.Get<SettingsDefaultCityVisitScriptable>().Data;
        var profile = Player.FindProfile(defaultVisit.playerId, settings, Now)!;
        Assert.Equal(profile.username, defaultVisit.username);
        Assert.Equal(profile.avatarIndex, defaultVisit.avatarIndex);
        Assert.Equal(profile.networth.GetTotalNetWorth(), defaultVisit.networth);
    }

    [Fact]
    public void Bot_ranking_changes_over_time_but_keeps_its_net_worth_range()
    {
        // the hundred richest players now, a week later and 15 years later
        var rankings = Array.ConvertAll(testedDelays, delay => Player.FindRichestPlayers(100, settings, Now + delay));
        foreach (var ranking in rankings)
        {
            // the net worth of these positions must stay in the same range
            Assert.InRange(GetNetWorth(position: 1), 2_700_000, 3_300_000);
            Assert.InRange(GetNetWorth(position: 10), 1_600_000, 1_900_000);
            Assert.InRange(GetNetWorth(position: 100), 990_000, 1_100_000);

            long GetNetWorth(int position) => ranking[position - 1].Value.networth.GetTotalNetWorth();
        }

        // after 15 years, most of the players are still in the ranking, but in another order
        var firstIds = rankings[0].ConvertAll(static profile => profile.Key);
        var lastIds = rankings[^1].ConvertAll(static profile => profile.Key);
        Assert.NotEqual(firstIds, lastIds);
        Assert.True(firstIds.Intersect(lastIds).Count() > 90);
    }

    [Theory]
    [InlineData(8, 14, 3, 15)] // players of the levels 8 to 14 who play 3 to 15 auctions per week
    [InlineData(12, 20, 5, 25)]
    [InlineData(18, 28, 10, 35)]
    [InlineData(26, 36, 15, 50)]
    [InlineData(34, 44, 20, 60)]
    [InlineData(40, 60, 60, 160)]
    public void Enough_bot_players_exist_for_every_level_and_activity_range(int minLevel, int maxLevel, int minAuctionsPerWeek, int maxAuctionsPerWeek)
    {
        const int neededBots = 200;

        foreach (var delay in testedDelays)
        {
            var time = Now + delay;
            var chosenIds = PickBots(time, excludedIds: null);
            Assert.Equal(neededBots, chosenIds.Count);

            // the same random numbers choose the same players again
            Assert.Equal(chosenIds, PickBots(time, excludedIds: null));

            // players who are excluded aren't chosen again
            var otherIds = PickBots(time, excludedIds: [.. chosenIds]);
            Assert.Empty(chosenIds.Intersect(otherIds));
        }

        List<string> PickBots(DateTime time, HashSet<string>? excludedIds)
        {
            var random = new Random(3);
            var bots = settings.Bots.PickRandomBots(neededBots, minLevel..maxLevel, minAuctionsPerWeek..maxAuctionsPerWeek, random, time, excludedIds);
            return bots.ConvertAll(static bot => bot.Id);
        }
    }

    [Fact]
    public void Bot_player_names_are_unique_valid_and_free_of_forbidden_words()
    {
        var allBots = settings.Bots.PickRandomBots(count: int.MaxValue, levelRange: 1..60, auctionsPerWeekRange: null, Player.Random, Now);
        Assert.True(allBots.Count > 5000);
        Assert.Distinct(allBots.Select(static bot => bot.Username));
        foreach (var name in allBots.Select(static bot => bot.Username))
        {
            Assert.True(name.Length <= PlayerInfoData.MaxNameLength, name);
            Assert.True(PlayerInfoData.IsValidName(name), name);
            Assert.False(settings.ForbiddenWords.IsMatch(name), name);
        }
    }

    [Fact]
    public void Bot_player_auction_times_are_reproducible_and_within_the_week()
    {
        var monday = new DateTime(2030, 5, 6, 0, 0, 0, DateTimeKind.Utc);
        foreach (var bot in settings.Bots.PickRandomBots(50, levelRange: 1..60, auctionsPerWeekRange: null, Player.Random, Now))
        {
            // a second call must return the same times
            var times = bot.GetAuctionTimes(monday);
            Assert.Equal(bot.AuctionsPerWeek, times.Count);
            Assert.Equal(times, bot.GetAuctionTimes(monday));

            // they are in this week, and sorted
            Assert.All(times, time => Assert.InRange(time, monday, monday.AddDays(7).AddTicks(-1)));
            Assert.Equal(times.Order(), times);
        }
    }

    [Fact]
    public void City_visit_refuses_an_unknown_player_id_but_accepts_an_empty_one()
    {
        Player.Status.level = 20;
        Player.Wallet.busTicket = 5;
        AssertRefused(PostVisitCity, new { playerId = "nobody" });

        // without an id, the server chooses a city
        Assert.Contains(VisitCity("").playerId, Player.FindVisitablePlayerIds(settings, Now));
    }
}
