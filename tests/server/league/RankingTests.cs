using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class RankingTests : OperationsTest
{
    [Fact]
    public void Ranking_shows_the_same_name_and_net_worth_as_a_city_visit()
    {
        // with this net worth, the player is one of the hundred players in the ranking
        Player.Status.galleryNetWorth = 1_200_000;
        Player.Status.level = 20;
        Player.Profile.username = "Ada";
        var ranking = SendRequest<RankingNetworthResponse>(GetRankingGlobal);
        Assert.Equal(100, ranking.topPlayers.Count);
        Assert.Equal("ada", ranking.player.id);
        Assert.Contains(ranking.topPlayers, static player => player.id == "ada");

        // the player visits the cities of ten others, which costs bus tickets
        Player.Wallet.busTicket = 100;
        foreach (var entry in ranking.topPlayers.Where(static player => player.id != "ada").Take(10))
        {
            var visit = SendRequest<VisitCityResponse>(PostVisitCity, new { playerId = entry.id }).cityVisit!;
            Assert.Equal(entry.username, visit.username);
            Assert.Equal(entry.avatarIndex, visit.avatarIndex);
            Assert.Equal(entry.networth, visit.networth);
            Assert.Equal(entry.networth, entry.networthBreakdown!.GetTotalNetWorth());
        }
    }

    [Fact]
    public void Each_reached_net_worth_level_grants_its_mystery_box_once()
    {
        // the player has reached the third net worth level, and collects the reward of the second one
        Player.Status.highestLevelNetworth = 3;
        CollectLevelTwo();
        Assert.Single(Player.OpenedMysteryBoxes);

        // the repeated request must not bring a second box
        CollectLevelTwo();
        Assert.Single(Player.OpenedMysteryBoxes);

        // the player hasn't reached level 4, and there is no level 99
        AssertRefused(PostCollectMilestone, new { milestoneLevel = 4 });
        AssertRefused(PostCollectMilestone, new { milestoneLevel = 99 });

        void CollectLevelTwo()
        {
            var response = SendRequest<CollectMilestonesResponse>(PostCollectMilestone, new { milestoneLevel = 2 });
            Assert.Equal([2], response.playerMilestones!.collectedLevels);
        }
    }
}
