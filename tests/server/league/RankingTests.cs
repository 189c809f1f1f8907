using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class RankingTests : OperationsTest
{
    [Fact]
    public void Ranking_shows_the_same_name_and_net_worth_as_a_city_visit()
    {
        (Player.Status.level, Player.Wallet.busTicket, Player.Status.galleryNetWorth, Player.Profile.username) = (20, 100, 1_200_000, "Ada");
        var response = SendRequest<RankingNetworthResponse>(GetRankingGlobal);
        Assert.Equal((100, "ada"), (response.topPlayers.Count, response.player.id));
        Assert.Contains(response.topPlayers, static player => player.id == "ada");
        foreach (var entry in response.topPlayers.Where(static player => player.id != "ada").Take(10))
        {
            var visit = SendRequest<VisitCityResponse>(PostVisitCity, new { playerId = entry.id }).cityVisit!;
            Assert.Equal((entry.username, entry.avatarIndex, entry.networth), (visit.username, visit.avatarIndex, visit.networth));
            Assert.Equal(entry.networth, entry.networthBreakdown!.GetTotalNetWorth());
        }
    }

    [Fact]
    public void Each_reached_net_worth_level_grants_its_mystery_box_once()
    {
        Player.Status.highestLevelNetworth = 3;
        for (var time = 0; time < 2; time++)
        {
            Player.OpenedMysteryBoxes.Clear();
            Assert.Equal([2], SendRequest<CollectMilestonesResponse>(PostCollectMilestone, new { milestoneLevel = 2 }).playerMilestones!.collectedLevels);
            Assert.Equal(time == 0 ? 1 : 0, Player.OpenedMysteryBoxes.Count);
        }
        AssertRefused(PostCollectMilestone, new { milestoneLevel = 4 });
        AssertRefused(PostCollectMilestone, new { milestoneLevel = 99 });
    }
}
