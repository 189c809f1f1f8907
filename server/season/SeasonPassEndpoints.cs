namespace Vantor.Server;

/// <summary>Handles requests under "season-pass/": gives the rewards for season levels, and the points for relics that the player has found.
/// Repeated requests change nothing.</summary>
public sealed class SeasonPassEndpoints : FeatureEndpoints
{
    readonly Settings settings;

    public SeasonPassEndpoints(Settings settings)
    {
        this.settings = settings;
        MapGet(EndpointType.GetSeasonPass, GetSeasonPass);
        MapPost<CollectSeasonRewardRequest>(EndpointType.PostCollectMilestoneSeasonPass, CollectLevelReward);
        MapPost<CollectRelicPointsRequest>(EndpointType.PostCollectRelicPointsSeasonPass, CollectRelicPoints);
        MapPost<CollectOldSeasonRewardsRequest>(EndpointType.PostSeasonPassCollectOldSeason, CollectOldSeasonRewards);
    }

    SettingsSeasonPassData Seasons => settings.Get<SettingsSeasonPassScriptable>().Data;

    /// <summary>Starts the season pass when the player reaches the level that unlocks it.</summary>
    public override void UpdateAfterEachRequest(Player player, DateTime now)
    {
        if (!player.GetReadOnly<PlayerSeasonPassData>().HasSeason && player.Status.level >= Seasons.unlockLevel)
            player.GetCurrentSeasonPass(settings, now);
    }

    public override void HandleEvent(Player player, PlayerEvent playerEvent, DateTime now)
    {
        if (playerEvent is AuctionFinishedEvent finishedAuction && finishedAuction.HauledItems.Count > 0)
            player.AddPointsOfLateRelics(finishedAuction.HauledItems, settings, now);
    }

    /// <summary>Updates the player's pass if another season has started. The response contains the pass only if it has changed.</summary>
    SeasonPassResponse GetSeasonPass(Player player, DateTime now)
    {
        player.GetCurrentSeasonPass(settings, now);
        return new() { changedAuctionData = [.. player.GetSeasonAuctionData(settings)] };
    }

    /// <summary>Gives the uncollected rewards of the previous season.</summary>
    SeasonPassResponse CollectOldSeasonRewards(Player player, CollectOldSeasonRewardsRequest request, DateTime now)
    {
        if (player.Get<PlayerSeasonPassData>().oldSeason?.id == request.seasonId)
            player.GiveOldSeasonRewards(settings, now);
        return new();
    }

    /// <summary>Gives the free or the premium reward of a season level. Repeated requests change nothing.</summary>
    SeasonPassResponse CollectLevelReward(Player player, CollectSeasonRewardRequest request, DateTime now)
    {
        var pass = player.GetCurrentSeasonPass(settings, now);
        var season = Seasons.GetSeasonPassById(pass.id);
        if (season is null || pass.id != request.seasonId)
            return new();

        var milestone = season.GetMilestoneByLevel(request.level) ?? throw ApiException.NotFound("The season has no such level");
        if (pass.HasCollectedReward(milestone, request.premium))
            return new();

        ApiException.ThrowUnless(pass.CanCollect(milestone, request.premium), "The player hasn't earned this yet");
        var collectedLevels = request.premium ? pass.premiumCollected : pass.rewardsCollected;
        collectedLevels.Add(milestone.level);

        var reward = milestone.GetReward(request.premium, player.Get<PlayerSkinsData>())!;
        player.GiveRewards([reward], settings, now);
        player.ReportEvent(new SeasonRewardCollectedEvent(milestone.level, request.premium));
        return new();
    }

    /// <summary>Gives the points for a relic of the season, if the player has found it. Repeated requests change nothing.</summary>
    SeasonPassResponse CollectRelicPoints(Player player, CollectRelicPointsRequest request, DateTime now)
    {
        var pass = player.GetCurrentSeasonPass(settings, now);
        if (pass.id != request.seasonId || pass.relicsCollected.Contains(request.itemConfigId))
            return new();

        var allRelics = Seasons.GetSeasonPassById(pass.id)?.relicItems ?? [];
        var relic = Array.Find(allRelics, candidate => candidate.itemConfigId == request.itemConfigId)
            ?? throw ApiException.NotFound("Nobody looks for this");
        ApiException.ThrowUnless(player.Get<ItemCatalogRecord>().kinds.ContainsKey(relic.itemConfigId), "The player hasn't found this yet");

        pass.relicsCollected.Add(relic.itemConfigId);
        pass.points += relic.points;
        return new();
    }
}

/// <summary>Reported when the player has collected the reward of a season level.</summary>
public sealed record SeasonRewardCollectedEvent(int Level, bool IsPremium) : PlayerEvent;
