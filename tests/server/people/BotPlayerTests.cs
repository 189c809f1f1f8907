using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class BotPlayerTests : OperationsTest
{
    static readonly TimeSpan[] testedDelays = [default, TimeSpan.FromDays(7), TimeSpan.FromDays(15 * 365)];

    VisitCityData VisitCity(string playerId) => SendRequest<VisitCityResponse>(PostVisitCity, new { playerId }).cityVisit!;

    GalleryData GetGallery(string playerId) => SendRequest<OthersGalleryInfoResponse>(GetOthersGallery, headers: new { playerId }).galleryList.Single();

    [Fact]
    public void Bot_players_keep_their_identity_and_never_lose_progress()
    {
        var startTime = Now;
        (Player.Status.level, Player.Wallet.busTicket) = (20, 1000);
        var ids = Player.FindRichestPlayers(40, settings, Now).Select(static profile => profile.Key)
            .Concat(Enumerable.Range(0, 3).SelectMany(day => Player.FindVisitablePlayerIds(settings, Now.AddDays(day)))).Distinct().Take(100).ToArray();
        Assert.Equal(100, ids.Length);
        foreach (var id in ids)
        {
            PlayerProfileRecord? before = null;
            Dictionary<string, BuildingSaveData> houses = [];
            foreach (var time in testedDelays)
            {
                Now = startTime + time;
                var card = Player.FindProfile(id, settings, Now)!;
                var (visit, gallery) = (VisitCity(id), GetGallery(id));
                Assert.Equal((card.username, card.avatarIndex, card.networth.GetTotalNetWorth(), id),
                    (visit.username, visit.avatarIndex, visit.networth, visit.playerId));
                Assert.Equal((card.username, card.networth.galleryNetWorth, id), (gallery.userName, gallery.visitedGalleryNetworth, gallery.userId));
                Assert.True(!gallery.IsEmpty && Enum.GetValues<EarningType>().All(type => card.networth.GetNetworthByEarningType(type) >= 0));
                if (before is not null)
                {
                    Assert.Equal((before.username, before.avatarIndex), (card.username, card.avatarIndex));
                    Assert.True(card.level >= before.level && card.networth.GetTotalNetWorth() >= before.networth.GetTotalNetWorth());
                }
                var now = visit.playerCity.buildingsData.ToDictionary(static house => house.playerBuildingId);
                Assert.All(houses, old => Assert.True(now.TryGetValue(old.Key, out var house) && house.buildingConfigId == old.Value.buildingConfigId
                    && (house.level, house.minorLevel).CompareTo((old.Value.level, old.Value.minorLevel)) >= 0, $"{old.Value.buildingConfigId} of {id}"));
                (before, houses) = (card, now);
            }
        }
    }

    [Fact]
    public void Default_city_visit_matches_the_profile_of_its_bot_player()
    {
        var firstVisit = settings.Get<SettingsDefaultCityVisitScriptable>().Data;
        var profile = Player.FindProfile(firstVisit.playerId, settings, Now)!;
        Assert.Equal((profile.username, profile.avatarIndex, profile.networth.GetTotalNetWorth()),
            (firstVisit.username, firstVisit.avatarIndex, firstVisit.networth));
    }

    [Fact]
    public void Bot_ranking_changes_over_time_but_keeps_its_net_worth_range()
    {
        List<string>[] orders = [.. testedDelays.Select(time =>
        {
            var richest = Player.FindRichestPlayers(100, settings, Now + time);
            var networths = richest.ConvertAll(static profile => profile.Value.networth.GetTotalNetWorth());
            Assert.InRange(networths[0], 2_700_000, 3_300_000);
            Assert.InRange(networths[9], 1_600_000, 1_900_000);
            Assert.InRange(networths[99], 990_000, 1_100_000);
            return richest.ConvertAll(static profile => profile.Key);
        })];
        Assert.NotEqual(orders[0], orders[2]);
        Assert.True(orders[0].Intersect(orders[2]).Count() > 90);
    }

    [Theory]
    [InlineData(8, 14, 3, 15)]
    [InlineData(12, 20, 5, 25)]
    [InlineData(18, 28, 10, 35)]
    [InlineData(26, 36, 15, 50)]
    [InlineData(34, 44, 20, 60)]
    [InlineData(40, 60, 60, 160)]
    public void Enough_bot_players_exist_for_every_level_and_activity_range(int fromLevel, int toLevel, int minAuctions, int maxAuctions) => Assert.All(testedDelays, time =>
    {
        var first = Choose(time, null);
        Assert.Equal(200, first.Count);
        Assert.Equal(first, Choose(time, null));
        Assert.Empty(first.Intersect(Choose(time, [.. first])));

        List<string> Choose(TimeSpan time, HashSet<string>? excludedIds) =>
            settings.Bots.PickRandomBots(200, fromLevel..toLevel, minAuctions..maxAuctions, new Random(3), Now + time, excludedIds)
                .ConvertAll(static bot => bot.Id);
    });

    [Fact]
    public void Bot_player_names_are_unique_valid_and_free_of_forbidden_words()
    {
        var people = settings.Bots.PickRandomBots(int.MaxValue, 1..60, null, Player.Random, Now);
        Assert.True(people.Count > 5000);
        Assert.Equal(people.Count, people.DistinctBy(static bot => bot.Username).Count());
        Assert.All(people, static bot => Assert.True(bot.Username.Length <= PlayerInfoData.MaxNameLength
            && PlayerInfoData.IsValidName(bot.Username) && !settings.ForbiddenWords.IsMatch(bot.Username), bot.Username));
    }

    [Fact]
    public void Bot_player_auction_times_are_reproducible_and_within_the_week()
    {
        var monday = new DateTime(2030, 5, 6, 0, 0, 0, DateTimeKind.Utc);
        Assert.All(settings.Bots.PickRandomBots(50, 1..60, null, Player.Random, Now), person =>
        {
            var times = person.GetAuctionTimes(monday);
            Assert.Equal(person.AuctionsPerWeek, times.Count);
            Assert.Equal(times, person.GetAuctionTimes(monday));
            Assert.All(times, time => Assert.InRange(time, monday, monday.AddDays(7).AddTicks(-1)));
            Assert.Equal(times.Order(), times);
        });
    }

    [Fact]
    public void City_visit_refuses_an_unknown_player_id_but_accepts_an_empty_one()
    {
        (Player.Status.level, Player.Wallet.busTicket) = (20, 5);
        AssertRefused(PostVisitCity, new { playerId = "nobody" });
        Assert.Contains(VisitCity("").playerId, Player.FindVisitablePlayerIds(settings, Now));
    }
}
